const REST = 500
/** Pixels that a resting finger may move. */
const SLIP = 10

/**
 * Handlers for an element that acts when a finger rests on it, or at a right click: `v-on="press"`, of one `press` for as long
 * as the element lives. Where `run` answers false, nothing has opened, and a slow tap is a tap.
 */
export function longPress(run: () => unknown) {
  let rest: ReturnType<typeof setTimeout> | undefined
  let from = { x: 0, y: 0 }
  let isHeld = false
  /** The finger that rests there has acted. */
  let isDone = false
  /** The mouse has marked a part of the text. */
  let isMarked = false
  const stop = () => clearTimeout(rest)
  function act() {
    stop()
    if (!isDone) isDone = run() !== false && isHeld
  }
  return {
    touchstart({ touches: [finger] }: TouchEvent) {
      stop()
      isHeld = true
      isDone = false
      from = { x: finger!.clientX, y: finger!.clientY }
      rest = setTimeout(act, REST)
    },
    touchmove({ touches: [finger] }: TouchEvent) {
      if (Math.hypot(finger!.clientX - from.x, finger!.clientY - from.y) > SLIP) stop()
    },
    touchend(event: TouchEvent) {
      stop()
      // What has opened under the finger isn't tapped as it is lifted.
      if (isDone && event.cancelable) event.preventDefault()
      isHeld = isDone = false
    },
    touchcancel() {
      stop()
      isHeld = isDone = false
    },
    /** A Mac marks the word under a right click by itself, before it tells of the click. */
    mousedown({ target }: Event) {
      const marked = getSelection()
      isMarked = Boolean(marked?.toString() && marked.containsNode(target as Node, true))
    },
    /** Some phones tell by this that a finger rests, and earlier. What a mouse has marked is copied by the browser's own menu. */
    contextmenu(event: Event) {
      if (isMarked && (event as PointerEvent).pointerType === 'mouse') return
      event.preventDefault()
      act()
    },
  }
}
