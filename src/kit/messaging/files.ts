import { ASLEEP, NETWORK_TIMEOUT, PAUSE } from '../transfer'
import { attachedAs, attachedFile, attachmentAt, reattach } from './attachments'
import { SendMessageFailedType } from './codes'
import type { Outbox } from './outbox'
import { Refusal } from './protocol'
import type { Message } from './records'
import type { Session } from './session'

/** Tells how much of a file has gone out, in percent. */
type Progress = (percent: number) => void

/** The address in the reply to an upload; other servers may answer in their own words. */
function addressIn(reply: string) {
  try {
    return (JSON.parse(reply) as { data?: { url?: string } }).data?.url
  } catch {
    return undefined
  }
}

/**
 * Stores a file of this phone with the messaging server and answers its address. On a weak signal it begins again
 * as long as it gets further; one that can be cancelled also waits for a signal.
 */
export async function storeFile(
  { config, phone, token, server }: Session,
  path: string,
  progress: Progress,
  signal?: AbortSignal,
) {
  let furthest = 0
  let lastStep = Date.now()
  /** A try that gets no further than an earlier one gives signs of life all the same. */
  let lastSign = lastStep
  function heard(done: number) {
    lastSign = Date.now()
    if (done <= furthest) return
    lastStep = lastSign
    if (Math.floor(100 * done) > Math.floor(100 * furthest)) progress(Math.floor(100 * done))
    furthest = done
  }
  for (;;) {
    const file = (await attachedFile(path)) ?? (await phone.readFile(path))
    const reply = await phone
      .upload(`${config.api_addr}third/upload`, file, { header: { token }, progress: heard, cancel: signal })
      .catch(() => undefined)
    const address = reply && addressIn(reply.data)
    if (address) return address
    if (reply?.statusCode === 413) throw new Refusal(SendMessageFailedType.TooLarge, '文件太大，无法上传')
    // A server that is away may come back.
    if (reply && reply.statusCode < 500) throw new Refusal(SendMessageFailedType.Unknown, '文件上传失败')
    if (signal) lastStep = Math.max(lastStep, server.openSince())
    // No try is silent for so long, unless the phone has stopped the app over it.
    if (Date.now() - lastSign > NETWORK_TIMEOUT + ASLEEP) lastStep = Date.now()
    if (signal?.aborted || Date.now() - lastStep > NETWORK_TIMEOUT)
      throw new Refusal(SendMessageFailedType.Unknown, '网络连接失败')
    lastSign = Date.now()
    await new Promise((resolve) => setTimeout(resolve, PAUSE))
  }
}

/** Addresses of servers are no files of this phone. */
const isPath = (address?: string): address is string => Boolean(address && !/^(https?:\/)?\//.test(address))

/** The phone's files that a message names. */
export const pathsIn = ({ pictureElem, soundElem, videoElem, fileElem }: Message) =>
  [
    pictureElem?.sourcePicture.url,
    pictureElem?.snapshotPicture?.url,
    soundElem?.sourceUrl,
    videoElem?.videoUrl,
    videoElem?.snapshotUrl,
    fileElem?.sourceUrl,
  ].filter(isPath)

/** The message with another address for one of its files. */
export const readdressed = (message: Message, path: string, address: string) =>
  JSON.parse(
    JSON.stringify(message).replaceAll(JSON.stringify(path), () => JSON.stringify(address)),
  ) as Message

/** Adds what the phone knows of the files: of attached ones at once, of others when they have been read. */
export function measured(message: Message): Message {
  const { pictureElem, videoElem, fileElem } = message
  const picture = pictureElem && attachmentAt(pictureElem.sourcePicture.url)
  const snapshot = videoElem && attachmentAt(videoElem.snapshotUrl)
  const document = fileElem && attachmentAt(fileElem.sourceUrl)
  return {
    ...message,
    ...(picture?.height && {
      pictureElem: {
        ...pictureElem,
        sourcePicture: { ...pictureElem!.sourcePicture, width: picture.width!, height: picture.height },
      },
    }),
    ...(snapshot?.height && {
      videoElem: { ...videoElem!, snapshotWidth: snapshot.width!, snapshotHeight: snapshot.height },
    }),
    ...(document && { fileElem: { ...fileElem!, fileSize: document.file.size } }),
  }
}

/** Paths end with the app: what was not sent then gets paths of today for the files that were kept. */
export async function refreshPaths(outbox: Outbox) {
  for (const unsent of outbox.all()) {
    let { message } = unsent
    const files: Record<string, string> = {}
    for (const [path, id] of Object.entries(unsent.files)) {
      const today = await reattach(id)
      if (!today) continue
      files[today] = id
      message = readdressed(message, path, today)
    }
    if (Object.keys(unsent.files).length) outbox.put({ ...unsent, message, files })
  }
}

/** The ids of the files of a message that are on the phone already, by path. */
export const attachedTo = (message: Message) =>
  Object.fromEntries(
    pathsIn(message).flatMap((path) => {
      const kept = attachmentAt(path)
      return kept ? [[path, kept.id]] : []
    }),
  )

/** Keeps the files of a message on the phone; answers their ids by path. */
export async function keepFiles({ phone }: Session, message: Message) {
  const kept: Record<string, string> = {}
  for (const path of pathsIn(message)) kept[path] = await attachedAs(path, phone.readFile)
  return kept
}
