import { store } from '@/features/messaging'
import { localFiles } from '@/kit/localFiles'
import type { Message } from '@/kit/messaging/records'
import { openPage, packed } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { download, isFile } from '@/kit/transfer'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** Where the phone keeps files of messages that the user has downloaded, by the message's id. */
    [key: `${string}_downloaded`]: Record<string, string>
  }
}
type FileElem = NonNullable<Message['fileElem']>

const key = () => `${store.storeCurrentUserID}_downloaded` as const

/** The path of a file that was downloaded before and is still there. */
export async function downloaded(clientMsgID: string) {
  const { [clientMsgID]: path, ...others } = storage.get(key()) ?? {}
  if (!path || (await localFiles.find(path).catch(() => undefined))) return path
  storage.set(key(), others)
  return undefined
}

/** Downloads the file of a message, keeps it on the phone and answers its path. */
export async function downloadFile(
  clientMsgID: string,
  { sourceUrl, fileName }: FileElem,
  progress: (bytes: number) => void,
) {
  const reply = await download(sourceUrl, { progress })
  const { statusCode, file } = reply
  if (!isFile(reply, fileName)) throw new Error(`the file was answered with ${statusCode} ${file.type}`)
  const path = `${store.storeCurrentUserID}/${clientMsgID}`
  try {
    await localFiles.keep(path, fileName, file)
  } catch {
    // A full phone still shows it.
    return URL.createObjectURL(file)
  }
  storage.set(key(), { ...storage.get(key()), [clientMsgID]: path })
  return path
}

export const readFile = (path: string, fileName: string) =>
  openPage('/pages/common/plugin_android_reader', { path, fileName })

/** Opens the file of a message, or the page that downloads it first. */
export async function openFile({ clientMsgID, fileElem }: Message) {
  const path = await downloaded(clientMsgID)
  if (path) readFile(path, fileElem!.fileName)
  else openPage('/pages/conversation/previewFile/index', { fileEl: packed(fileElem), msgID: clientMsgID })
}
