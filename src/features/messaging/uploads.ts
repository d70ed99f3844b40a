import type { Outcome } from '@/kit/messaging'
import { until } from '@/kit/until'
import { hear, IMApi, uuidv4 } from './compatibleIM'
import { store } from './store'

/** The operations of the uploads under way. */
const running = new Set<string>()

/** Stores a file with the messaging server and answers its address; of several uploads each hears its own outcome. */
export async function uploadFile(file: Blob, progress?: (percent: number) => void) {
  // The app may still be signing in.
  await until(() => store.storeAuthData.userID || store.storeIsConnected === false)
  const path = URL.createObjectURL(file)
  const own = uuidv4()
  running.add(own)
  // Native plugins don't say which upload they tell of: it is the one that began first.
  const isOwn = ({ operationID = [...running][0] }: Outcome) => operationID === own
  const stops: (() => void)[] = []
  try {
    return await new Promise<string>((resolve, reject) => {
      stops.push(
        hear('uploadFileSuccess', (address, outcome) => isOwn(outcome) && resolve(address)),
        hear('uploadFileFailed', (_, outcome) => isOwn(outcome) && reject(new Error(outcome.errMsg))),
        hear('uploadFileProgress', (_, outcome) => isOwn(outcome) && progress?.(outcome.progress ?? 0)),
      )
      IMApi.uploadFile(own, path)
    })
  } finally {
    running.delete(own)
    for (const stop of stops) stop()
    URL.revokeObjectURL(path)
  }
}
