/** The first call acts at once; those that follow within so many milliseconds are dropped. */
export function firstOfBurst(run: () => unknown, window: number) {
  let last = -Infinity
  return () => {
    const now = performance.now()
    if (now - last < window) return
    last = now
    run()
  }
}

/** Only the last call acts, once no other has followed for so many milliseconds. */
export function lastOfBurst<Args extends unknown[]>(run: (...args: Args) => unknown, quiet: number) {
  let waiting: ReturnType<typeof setTimeout> | undefined
  return (...args: Args) => {
    clearTimeout(waiting)
    waiting = setTimeout(() => run(...args), quiet)
  }
}
