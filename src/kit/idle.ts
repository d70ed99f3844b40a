/** Waits until the phone has nothing more urgent to do, but not for long. */
export const idle = () =>
  new Promise<void>((resolve) => {
    // iPhones can't tell.
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve(), { timeout: 2000 })
    else setTimeout(resolve, 300)
  })
