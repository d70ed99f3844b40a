import { until } from '@/kit/until'
import { hear, IMApi, uuidv4 } from './compatibleIM'
import { store } from './store'

async function upload(file: Blob, progress?: (percent: number) => void) {
  // The app may still be signing in.
  await until(() => store.storeAuthData.userID || store.storeIsConnected === false)
  const path = URL.createObjectURL(file)
  const stops: (() => void)[] = []
  try {
    return await new Promise<string>((resolve, reject) => {
      stops.push(
        hear('uploadFileSuccess', resolve),
        hear('uploadFileFailed', (_, { errMsg }) => reject(new Error(errMsg))),
        hear('uploadFileProgress', (_, { progress: percent = 0 }) => progress?.(percent)),
      )
      IMApi.uploadFile(uuidv4(), path)
    })
  } finally {
    for (const stop of stops) stop()
    URL.revokeObjectURL(path)
  }
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Stores a file with the messaging server and answers its address. One goes after the other: native plugins don't say
 * which upload they tell of.
 */
export function uploadFile(...file: Parameters<typeof upload>) {
  const stored = last.then(() => upload(...file))
  last = stored.catch(() => undefined)
  return stored
}
