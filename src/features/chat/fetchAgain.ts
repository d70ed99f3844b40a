import { store } from '@/features/messaging'
import { until } from '@/kit/until'

/** Milliseconds before the first new try; each next one waits twice as long. */
const PAUSE = 2000
const pauses = new WeakMap<HTMLImageElement, number>()

/** Fetches a picture anew that broke off on its way, once there is a signal: browsers leave it broken. */
export async function fetchAgain({ target: picture }: Event) {
  if (!(picture instanceof HTMLImageElement)) return
  const pause = pauses.get(picture) ?? PAUSE
  pauses.set(picture, 2 * pause)
  await new Promise((resolve) => setTimeout(resolve, pause))
  await until(() => store.storeIsConnected)
  const { src } = picture
  if (picture.isConnected) picture.src = src
}
