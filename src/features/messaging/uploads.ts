import { until } from '@/kit/until'
import { hear, IMApi, uuidv4 } from './compatibleIM'
import { store } from './store'

/** Stores a file with the messaging server and answers its address; of several uploads each hears its own outcome. */
export async function uploadFile(file: Blob, progress?: (percent: number) => void) {
  // The app may still be signing in.
  await until(() => store.storeAuthData.userID || store.storeIsConnected === false)
  const path = URL.createObjectURL(file)
  const own = uuidv4()
  const stops: (() => void)[] = []
  try {
    return await new Promise<string>((resolve, reject) => {
      stops.push(
        hear('uploadFileSuccess', (address, { operationID }) => operationID === own && resolve(address)),
        hear(
          'uploadFileFailed',
          (_, { operationID, errMsg }) => operationID === own && reject(new Error(errMsg)),
        ),
        hear(
          'uploadFileProgress',
          (_, { operationID, progress: percent = 0 }) => operationID === own && progress?.(percent),
        ),
      )
      IMApi.uploadFile(own, path)
    })
  } finally {
    for (const stop of stops) stop()
    URL.revokeObjectURL(path)
  }
}
