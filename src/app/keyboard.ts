import { pressBack } from '@/kit/pages'

const SIBLINGS = { ArrowLeft: 'previousElementSibling', ArrowRight: 'nextElementSibling' } as const

/** Rows, tabs and choices that are no buttons of the browser do for keys what they do for a tap. */
document.addEventListener('keydown', (event) => {
  const { key, target, defaultPrevented, isComposing } = event
  if (defaultPrevented || isComposing || !(target instanceof HTMLElement)) return
  if (key === 'Escape') return pressBack()
  const acts = target.matches('[role][tabindex]:not(button, a)')
  const sibling = target.matches('[role=tab]') && SIBLINGS[key as keyof typeof SIBLINGS]
  const chosen = sibling ? target[sibling] : acts && (key === 'Enter' || key === ' ') ? target : undefined
  if (!(chosen instanceof HTMLElement)) return
  event.preventDefault()
  chosen.focus()
  chosen.click()
})

/**
 * The return key ends a form's field, which formats and limits what was typed. It sends the form only where the field
 * says so by `enterkeyhint`. Whoever still composes a word gets no keypress.
 */
document.addEventListener('keypress', (event) => {
  const { key, target } = event
  if (key !== 'Enter' || !(target instanceof HTMLElement)) return
  if (!target.matches('form input:not([enterkeyhint])')) return
  event.preventDefault()
  target.blur()
})

/** What is typed into a counter takes the place of what stands there. The tap that enters the field still puts its caret. */
document.addEventListener('focusin', ({ target }) => {
  if (target instanceof HTMLInputElement && target.matches('[type=number], [role=spinbutton]'))
    setTimeout(() => target.select())
})
