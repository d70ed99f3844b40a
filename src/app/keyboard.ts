import { pressBack } from '@/kit/pages'

const TABS = { ArrowLeft: 'previousElementSibling', ArrowRight: 'nextElementSibling' } as const
const WHEEL = { ArrowUp: 'previousElementSibling', ArrowDown: 'nextElementSibling' } as const

/**
 * Rows, tabs and choices that are no buttons of the browser do for keys what they do for a tap. With Alt or Cmd the arrows
 * are the browser's own way back.
 */
document.addEventListener('keydown', (event) => {
  const { key, target, defaultPrevented, isComposing, altKey, metaKey } = event
  if (defaultPrevented || isComposing || altKey || metaKey || !(target instanceof HTMLElement)) return
  if (key === 'Escape') return pressBack()
  if (key === 'Tab') return passOver()
  const acts = target.matches('[role][tabindex]:not(button, a)')
  const way =
    (target.matches('[role=tab]') && TABS[key as keyof typeof TABS]) ||
    (target.matches('.van-picker-column__item') && WHEEL[key as keyof typeof WHEEL])
  // A mouse that has turned a wheel leaves the focus on another row than the one shown.
  const start = target.parentElement?.querySelector('.van-picker-column__item--selected') ?? target
  const chosen = way ? start[way] : acts && (key === 'Enter' || key === ' ') ? start : undefined
  if (!(chosen instanceof HTMLElement)) return
  event.preventDefault()
  chosen.focus()
  chosen.click()
})

/**
 * A wheel is one stop for the key Tab, at what it shows; the arrows turn it. A field that nobody can type into is none: what
 * it shows is chosen by the row around it.
 */
function passOver() {
  for (const row of document.querySelectorAll<HTMLElement>('.van-picker-column__item'))
    row.tabIndex = row.matches('.van-picker-column__item--selected') ? 0 : -1
  for (const field of document.querySelectorAll<HTMLInputElement>('.van-field__control:is(input, textarea)'))
    field.tabIndex = field.readOnly ? -1 : 0
}

/**
 * The return key ends a field, which formats what was typed, and one that grows with a single line. It sends the
 * form only where the field says so by `enterkeyhint`. Whoever still composes a word gets no keypress.
 */
document.addEventListener('keypress', (event) => {
  const { key, target } = event
  if (key !== 'Enter' || !(target instanceof HTMLElement)) return
  if (!target.matches('input:not([enterkeyhint]), textarea[rows="1"]')) return
  event.preventDefault()
  target.blur()
})

/**
 * Nor does a copied text bring line feeds into a single line: names below one another stay apart by a blank, while the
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

/**
 * The tap that enters a field puts its caret first. What is typed into a counter, or over the dots of a known password, takes
 * the place of what stands there. A new password goes on behind its dots. Beside a text at the right edge the tap has put the
 * caret before it, where nothing is added nor deleted.
 */
const TYPED_ANEW = '[type=number], [role=spinbutton], [type=password][autocomplete=current-password]'
const isBeforeText = (field: HTMLInputElement | HTMLTextAreaElement) =>
  field.selectionEnd === 0 && !field.readOnly && getComputedStyle(field).textAlign === 'right'
document.addEventListener('focusin', ({ target }) => {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
  setTimeout(() => {
    if (target.matches(TYPED_ANEW)) target.select()
    else if (target.type === 'password' || isBeforeText(target))
      target.setSelectionRange(target.value.length, target.value.length)
  })
})

/**
 * Browsers remember for months what stood in the fields of a page, such as identity numbers, also what the app has filled in,
 * and offer it to whoever uses the phone next, unless a field says what it takes. Longer texts they don't keep, and
 * with an "off" there the keyboards of Android would suggest no words.
 */
document.addEventListener('focusin', () => {
  for (const field of document.querySelectorAll('input:not([autocomplete])'))
    field.setAttribute('autocomplete', 'off')
})

/**
 * A field that grows with its text collapses for a moment to be measured, where the phone doesn't do that by itself. What
 * is scrolled around it keeps its place, and the button below stays under the finger that has left the field for it.
 */
function holdHeight({ target }: Event) {
  if (!(target instanceof HTMLTextAreaElement && target.parentElement)) return
  const { style, offsetHeight } = target.parentElement
  style.minHeight = `${offsetHeight}px`
  setTimeout(() => (style.minHeight = ''))
}
for (const event of ['focus', 'input', 'blur']) document.addEventListener(event, holdHeight, true)
