const REST = 500
/** Pixels that a resting finger may move. */
const SLIP = 10

/** Handlers for an element that acts when a finger rests on it: `v-on="longPress(run)"`. */
export function longPress(run: () => unknown) {
  let rest: ReturnType<typeof setTimeout> | undefined
  let from = { x: 0, y: 0 }
  const stop = () => clearTimeout(rest)
  return {
    touchstart({ touches: [finger] }: TouchEvent) {
      stop()
      from = { x: finger!.clientX, y: finger!.clientY }
      rest = setTimeout(run, REST)
    },
    touchmove({ touches: [finger] }: TouchEvent) {
      if (Math.hypot(finger!.clientX - from.x, finger!.clientY - from.y) > SLIP) stop()
    },
    touchend: stop,
    touchcancel: stop,
  }
}
