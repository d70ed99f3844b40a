const REST = 500

/** Handlers for an element that acts when a finger rests on it: `v-on="longPress(run)"`. */
export function longPress(run: () => unknown) {
  let rest: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(rest)
  return {
    touchstart: () => void (rest = setTimeout(run, REST)),
    touchmove: stop,
    touchend: stop,
    touchcancel: stop,
  }
}
