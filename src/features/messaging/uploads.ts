import type { Outcome } from '@/kit/messaging'
import { until } from '@/kit/until'
import { hear, IMApi, uuidv4 } from './compatibleIM'
import { store } from './store'

async function upload(file: Blob, goOn: () => void) {
  // The app may still be signing in.
  await until(() => store.storeAuthData.userID || store.storeIsConnected === false)
  const path = URL.createObjectURL(file)
  const id = uuidv4()
  function isOwn({ operationID }: Outcome) {
    if (operationID) goOn()
    return !operationID || operationID === id
  }
  const stops: (() => void)[] = []
  try {
    return await new Promise<string>((resolve, reject) => {
      stops.push(
        hear('uploadFileSuccess', (address, told) => isOwn(told) && resolve(address)),
        hear('uploadFileFailed', (_, told) => isOwn(told) && reject(new Error(told.errMsg))),
        hear('uploadFileProgress', (_, told) => isOwn(told)),
      )
      IMApi.uploadFile(id, path)
    })
  } finally {
    for (const stop of stops) stop()
    URL.revokeObjectURL(path)
  }
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Stores a file with the messaging server and answers its address. Some native plugins don't say which upload they tell
 * of: the next one waits until this has ended, or the plugin has told of it by its id.
 */
export function uploadFile(file: Blob) {
  const before = last
  let goOn!: () => void
  last = new Promise<void>((resolve) => (goOn = resolve))
  return before.then(() => upload(file, goOn)).finally(goOn)
}
