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
 * A wheel is one stop for the key Tab, at what it shows; the arrows turn it. Those of a tab that is not open are none: the
 * browser would push the open ones aside for them. Nor is a field that nobody can type into: what it shows is chosen by the
 * row around it.
 */
function passOver() {
  for (const row of document.querySelectorAll<HTMLElement>('.van-picker-column__item'))
    row.tabIndex = row.matches('.van-picker-column__item--selected:not([aria-hidden=true] *)') ? 0 : -1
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
