import { scene } from '@/kit/pages'
import './paper'
import './scrolling'

/**
 * Wheels, signatures and photos know fingers only, so on a computer the mouse is one: with its button held down it touches.
 * As with a finger, no click follows where it has moved on, or where somebody has answered its touch.
 */

/** Pixels that a hand may slip in a click. */
const SLIP = 10

let touched: EventTarget | undefined
let from = { x: 0, y: 0 }
/** The button that was pressed is no click any more. */
let isOver = false

function touch(type: 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel', event: MouseEvent) {
  const { clientX, clientY, pageX, pageY, screenX, screenY } = event
  const finger = { identifier: 0, target: touched, clientX, clientY, pageX, pageY, screenX, screenY }
  const touches = type === 'touchstart' || type === 'touchmove' ? [finger] : []
  // Some browsers of computers have no TouchEvent.
  const told = new Event(type, { bubbles: true, cancelable: true, composed: true })
  Object.assign(told, { touches, targetTouches: touches, changedTouches: [finger] })
  if (!touched!.dispatchEvent(told)) isOver = true
}

let isMouse = false
/** What a click turns on and off. */
const SWITCHES = ['aria-checked', 'aria-pressed', 'aria-expanded']
/** A finger on the rim of a card or a row reaches its button, since phones look for one nearby. */
const reachedAt = (target: Element) =>
  ((target.matches('article') && target.querySelector(':scope > button:only-child')) || target) as HTMLElement
/** What the user has before him, and how the row or button under the mouse stands. */
function shownAt(target: Element) {
  const control = reachedAt(target).closest(SWITCHES.map((name) => `[${name}]`).join())
  return [scene.value, ...SWITCHES.map((name) => control?.getAttribute(name))].join()
}
/** What it was as he pressed last. */
let pressedAt = ''

addEventListener('pointerdown', ({ pointerType }) => {
  isOver = false
  isMouse = pointerType === 'mouse'
})
/** Only this tells of a double click. */
addEventListener(
  'mousedown',
  (event) => {
    if (!isMouse || event.button) return
    const target = event.composedPath()[0] as Element
    const shown = shownAt(target)
    // Many open, tick and play everything that way, and the system lets slow hands take longer for the second one than the
    // shield stays.
    isOver = event.detail === 2 && shown !== pressedAt
    pressedAt = shown
    // It would mark the words that stand there now.
    if (isOver) return event.preventDefault()
    touched = target
    from = { x: event.clientX, y: event.clientY }
    touch('touchstart', event)
  },
  true,
)
addEventListener('pointermove', (event) => {
  if (!touched || event.pointerType !== 'mouse') return
  // A menu of the system keeps to itself that the button was let go.
  if (!event.buttons) return lift('touchcancel', event)
  isOver ||= Math.hypot(event.clientX - from.x, event.clientY - from.y) > SLIP
  if (isOver) touch('touchmove', event)
})
function lift(type: 'touchend' | 'touchcancel', event: PointerEvent) {
  if (!touched || event.pointerType !== 'mouse') return
  touch(type, event)
  touched = undefined
}
addEventListener('pointerup', (event) => lift('touchend', event))
addEventListener('pointercancel', (event) => lift('touchcancel', event))

addEventListener(
  'click',
  (event) => {
    // What a key or the app itself clicks has no detail.
    if (!isOver || !event.detail) return
    event.preventDefault()
    event.stopImmediatePropagation()
  },
  true,
)

addEventListener('click', ({ target }) => {
  const reached = reachedAt(target as Element)
  if (reached !== target) reached.click()
})

/** Pixels that a touchpad rolls for a row; a mouse rolls more with each notch. */
const ROW = 40

let rolled = 0
/** What a mouse rolls turns the app's wheels as well, by a row with each notch. */
addEventListener(
  'wheel',
  (event) => {
    const wheel = event.target instanceof Element && event.target.closest('.van-picker-column')
    if (!wheel || event.ctrlKey) return
    event.preventDefault()
    rolled += event.deltaY
    if (Math.abs(rolled) < ROW) return
    const shown = wheel.querySelector('.van-picker-column__item--selected')
    const next = rolled > 0 ? shown?.nextElementSibling : shown?.previousElementSibling
    rolled = 0
    if (next instanceof HTMLElement) next.click()
  },
  { passive: false },
)

// The browser would take a photo or a link along, and the touch with it.
addEventListener('dragstart', (event) => event.target instanceof Element && event.preventDefault())

/**
 * The field of a row that opens a chooser gives the focus away at once: the row keeps it, so that the key Tab goes on from
 * there once something is chosen.
 */
document.addEventListener(
  'focus',
  ({ target }) => {
    if (!(target instanceof Element && target.matches('[readonly]'))) return
    target.closest<HTMLElement>('[role=button]')?.focus({ preventScroll: true })
  },
  true,
)
