/** What the user is waiting for. */
let awaited = 0

/** Lets a request or a page that the user waits for go before whatever waits for `idle`. */
export async function urgent<Result>(work: Promise<Result>) {
  awaited++
  try {
    return await work
  } finally {
    awaited--
  }
}

const LONGEST = 3000
const pause = () =>
  new Promise<void>((resolve) => {
    // iPhones can't tell.
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve(), { timeout: 2000 })
    else setTimeout(resolve, 300)
  })

/** Waits until the phone and its line have nothing more urgent to do, but not for long. */
export async function idle() {
  const end = performance.now() + LONGEST
  do await pause()
  while (awaited && performance.now() < end)
}
