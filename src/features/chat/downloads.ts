import { store } from '@/features/messaging'
import type { Message } from '@/kit/messaging/records'
import { localFiles } from '@/kit/localFiles'
import { openPage, packed } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { fileKindOf } from '@/ui/fileKinds'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** Where the phone keeps files of messages that the user has downloaded, by the message's id. */
    [key: `${string}_downloaded`]: Record<string, string>
  }
}

/** The path of a file that was downloaded before and is still there. */
async function downloaded(clientMsgID: string) {
  const key = `${store.storeCurrentUserID}_downloaded` as const
  const { [clientMsgID]: path, ...others } = storage.get(key) ?? {}
  if (!path || (await localFiles.find(path).catch(() => undefined))) return path
  storage.set(key, others)
  return undefined
}

/** Opens the file of a message, or the page that downloads it first. */
export async function openFile({ clientMsgID, fileElem }: Message) {
  const { fileName } = fileElem!
  const path = await downloaded(clientMsgID)
  if (!path)
    openPage('/pages/conversation/previewFile/index', { fileEl: packed(fileElem), msgID: clientMsgID })
  else if (fileKindOf(fileName) === 'video')
    openPage('/pages/conversation/previewVideo/index', { previewVideoUrl: path })
  else openPage('/pages/common/plugin_android_reader', { path, fileName })
}
