import { endWord } from '@/kit/words'

// What was typed, said or copied into a field stands there as it was meant. It comes after the first screen.

/**
 * A copied text brings no line feeds into a single line: names below one another stay apart by a blank, while the
 * lines of an official title are one. A word that is still composed would break off: its field tells once more when it
 * stands.
 */
document.addEventListener(
  'input',
  (event) => {
    const { target } = event
    if (!(target instanceof HTMLTextAreaElement) || (event as InputEvent).isComposing) return
    if (target.rows !== 1 || !target.value.includes('\n')) return
    const blank = /关于[^]+的(\s*\S){1,4}\s*(（[^）]+）\s*)?$/.test(target.value) ? '' : ' '
    const joined = (text: string) => text.replace(/\s*\n\s*$/, '').replace(/\s*\n\s*/g, blank)
    const caret = joined(target.value.slice(0, target.selectionEnd)).length
    target.value = joined(target.value)
    target.setSelectionRange(caret, caret)
  },
  true,
)

/**
 * Chinese keyboards of computers also write wide digits, and copied texts hold some. A field for numbers would drop them
 * without a word.
 */
document.addEventListener(
  'input',
  (event) => {
    const { target } = event
    if (!(target instanceof HTMLInputElement) || (event as InputEvent).isComposing) return
    if (!target.matches('[inputmode], [type=tel]') || !/[０-９．]/.test(target.value)) return
    const caret = target.selectionEnd
    target.value = target.value.normalize('NFKC')
    target.setSelectionRange(caret, caret)
  },
  true,
)

/**
 * Voice keyboards end a name or a title with a full stop, as if it were a sentence; among several ones it stays. Printed
 * lists set the two characters of a short name apart, and nobody who searches for it would find one that is stored so.
 */
const asMeant = (text: string) =>
  text.replace(/^([^。]+)。\s*$/, '$1').replace(/^\s*(\p{Script=Han})\s+(\p{Script=Han})\s*$/u, '$1$2')
document.addEventListener('change', ({ target }) => {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
  if (!target.matches('[type=text], [type=tel], [rows="1"]')) return
  const meant = asMeant(target.value)
  if (meant === target.value) return
  target.value = meant
  target.dispatchEvent(new Event('input', { bubbles: true }))
})

/** The cross of a field empties it at the touch, amid a word that is still composed. */
document.addEventListener(
  'touchstart',
  ({ target }) => (target as Element).closest('.van-field__clear') && endWord(),
  true,
)

/**
 * What is typed into a counter, or over the dots of a known password, takes the place of what stands there. A new password
 * goes on behind its dots. Beside a text at the right edge a tap puts the caret before it, where nothing is added nor deleted.
 */
const TYPED_ANEW = '[type=number], [role=spinbutton], [type=password][autocomplete=current-password]'
const isBeforeText = (field: HTMLInputElement | HTMLTextAreaElement) =>
  field.selectionEnd === 0 && !field.readOnly && getComputedStyle(field).textAlign === 'right'
document.addEventListener('focusin', ({ target }) => {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
  const { value } = target
  const placeCaret = () => {
    // Whoever types at once would lose his first letters.
    if (target.value !== value) return
    if (target.matches(TYPED_ANEW)) target.select()
    else if (target.type === 'password' || isBeforeText(target))
      target.setSelectionRange(value.length, value.length)
  }
  // The first letter may come before the caret does. Whatever fills in a text selects the old one itself, which has to hold.
  if (target.matches(TYPED_ANEW)) target.select()
  // A tap puts its own caret after that, on some phones only once it is over.
  target.addEventListener('click', placeCaret)
  setTimeout(() => {
    target.removeEventListener('click', placeCaret)
    placeCaret()
  })
})
