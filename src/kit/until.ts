import { watch } from 'vue'

/** Waits until something holds that Vue can watch. */
export async function until(holds: () => unknown) {
  const isSo = () => Boolean(holds())
  if (!isSo()) await new Promise((resolve) => watch(isSo, resolve, { once: true }))
}

/** What comes within so many milliseconds, if anything. */
export const inTime = <Result>(work: Promise<Result>, limit: number) =>
  Promise.race([work, new Promise<undefined>((resolve) => setTimeout(resolve, limit))])
