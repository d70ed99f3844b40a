import { store } from '@/features/messaging'
import { until } from '@/kit/until'

/** Milliseconds before the first new try; each next one waits twice as long. */
const PAUSE = 2000
/** What has not come by then is nothing that this phone can draw. */
const LONGEST_PAUSE = 60_000
const pauses = new WeakMap<HTMLImageElement, number>()

/** Fetches a picture anew that broke off on its way, once there is a signal: browsers leave it broken. */
export async function fetchAgain({ target: picture }: Event) {
  if (!(picture instanceof HTMLImageElement)) return
  const pause = pauses.get(picture) ?? PAUSE
  if (pause > LONGEST_PAUSE) return
  pauses.set(picture, 2 * pause)
  await new Promise((resolve) => setTimeout(resolve, pause))
  await until(() => store.storeIsConnected)
  const { src } = picture
  if (picture.isConnected) picture.src = src
}
