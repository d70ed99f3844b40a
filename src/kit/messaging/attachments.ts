import { uuid } from '../device'
import { keepable } from '../localFiles'
import { compressPicture } from '../media'
import { table } from '../tables'
import { isReadable } from '../transfer'
import { SendMessageFailedType } from './codes'
import { Refusal } from './protocol'

interface Row {
  id: string
  name: string
  type: string
  body: ArrayBuffer | Blob
}
const rows = table<Row>('unsent_files', 'id')
const fileOf = ({ name, type, body }: Row) => new File([body], name, { type })

interface Attachment {
  id: string
  file: File
  /** Of a picture. */
  width?: number
  height?: number
  /** The path of its small copy. */
  snapshot?: string
}
/** The files of this phone that messages may name, by path. */
const attachments = new Map<string, Attachment>()

async function sizeOf(file: Blob) {
  if (!file.type.startsWith('image/') || !globalThis.createImageBitmap) return {}
  const image = await createImageBitmap(file).catch(() => undefined)
  if (!image) return {}
  const { width, height } = image
  image.close()
  return { width, height }
}

async function keep(path: string, given: Blob, id: string) {
  const { name = 'file', type } = given as File
  const file = given instanceof File ? given : new File([given], name, { type })
  attachments.set(path, { id, file, ...(await sizeOf(file)) })
  // A full phone sends it all the same, as long as the app runs.
  const body = await keepable(file)
  await rows.put({ id, name, type, body }).catch(console.warn)
  return path
}

/**
 * Keeps a file on the phone until it is sent, also across a reload, and answers the path by which messages are
 * created with it.
 */
export const attach = (file: Blob) => keep(URL.createObjectURL(file), file, uuid())

/** The longer edge of the small copy of a picture, and how many bytes a picture may have without one. */
const SNAPSHOT = 720
const LIGHT = 200_000

/** Keeps a picture. Chats show a heavy one by a small copy, so that only who opens it has to wait for it. */
export async function attachPicture(picture: File) {
  const path = await attach(picture)
  const small = picture.size > LIGHT && (await compressPicture(picture, SNAPSHOT).catch(console.warn))
  if (small && small !== picture) attachments.get(path)!.snapshot = await attach(small)
  return path
}

export const attachmentAt = (path: string) => attachments.get(path)

/** What was attached at a path, or its copy where the phone has lost it meanwhile. */
export async function attachedFile(path: string) {
  const kept = attachments.get(path)
  if (!kept || (await isReadable(kept.file))) return kept?.file
  const row = await rows.get(kept.id).catch(() => undefined)
  if (row) kept.file = fileOf(row)
  return kept.file
}

/** The id under which the file at a path is kept; `read` fetches one that nobody has attached. */
export async function attachedAs(path: string, read: (path: string) => Promise<Blob>) {
  if (!attachments.has(path)) {
    const file = await read(path).catch(() => undefined)
    if (!file) throw new Refusal(SendMessageFailedType.Unknown, '文件已经不在手机上')
    await keep(path, file, uuid())
  }
  return attachments.get(path)!.id
}

/** Gives a file that was kept before the app ended a path of today. */
export async function reattach(id: string) {
  const row = await rows.get(id).catch(() => undefined)
  if (!row) return undefined
  const file = fileOf(row)
  const path = URL.createObjectURL(file)
  attachments.set(path, { id, file, ...(await sizeOf(file)) })
  return path
}

/** Removes what was attached and then never sent, before the app ended. */
export async function tidy(wanted: string[]) {
  const ids = new Set([...wanted, ...[...attachments.values()].map(({ id }) => id)])
  const left: string[] = []
  await rows.each(({ id }) => ids.has(id) || left.push(id))
  for (const id of left) await rows.remove(id)
}

/** Milliseconds that the path of a sent file stays good: its sender may be looking at the film. */
const AFTERGLOW = 3_600_000

/** Lets go of a file that has been sent. */
export function release(id: string) {
  for (const [path, kept] of attachments)
    if (kept.id === id) {
      attachments.delete(path)
      setTimeout(() => URL.revokeObjectURL(path), AFTERGLOW)
    }
  rows.remove(id).catch(console.warn)
}
