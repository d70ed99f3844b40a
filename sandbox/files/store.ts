import { createHash, randomUUID } from 'node:crypto'
import type { Random } from '../machinery/random'
import { defineRecords, type World } from '../machinery/world'
import { documents } from './documents'
import { drawPortrait, drawScene } from './drawings'
import { drawSignature } from './signatures'

export interface StoredFile {
  name: string
  type: string
  body: Uint8Array<ArrayBuffer>
}

/** Bytes of users' files that the memory holds: the oldest go before the process does. */
const ROOM = 300_000_000

/** What users have stored, by id, the oldest first. */
const uploaded = defineRecords('files', () => new Map<string, StoredFile>())

const fileOf = (name: string, type: string, body: string | StoredFile['body']): StoredFile => ({
  name,
  type,
  body: typeof body === 'string' ? new TextEncoder().encode(body) : body,
})

/** Records refer to demo files by id: `picture-` and `portrait-` with any ending, `signature-` with a name, and the ids of `documents`. */
export function demoFile(id: string) {
  const document = documents[id]
  if (document) return fileOf(document.fileName, document.type, document.body())
  if (id.startsWith('picture-')) return fileOf(`${id}.svg`, 'image/svg+xml', drawScene(id))
  if (id.startsWith('portrait-')) return fileOf(`${id}.svg`, 'image/svg+xml', drawPortrait(id))
  if (id.startsWith('signature-')) return fileOf(`${id}.svg`, 'image/svg+xml', drawSignature(id))
  return undefined
}
export const findFile = (world: World, id: string) => demoFile(id) ?? uploaded(world).get(id)

/** Files as records keep them. */
export const filesOf = (world: World, ids: string[]) =>
  ids.map((id) => ({ id, name: findFile(world, id)?.name ?? '' }))

export async function storeFile(
  world: World,
  file: File,
  id = `file-${randomUUID()}-${uploaded(world).size}`,
) {
  const body = new Uint8Array(await file.arrayBuffer())
  const files = uploaded(world)
  files.delete(id)
  files.set(id, { name: file.name, type: file.type, body })
  let held = [...files.values()].reduce((sum, { body }) => sum + body.length, 0)
  for (const [oldest, { body }] of files) {
    if (held <= ROOM || oldest === id) break
    files.delete(oldest)
    held -= body.length
  }
  return id
}

export const digestOf = ({ body }: StoredFile) => createHash('md5').update(body).digest('hex')

/** Ids of some demo pictures, for a record's attachments. */
export const somePictures = (random: Random, from = 1, to = 3) =>
  Array.from({ length: random.int(from, to) }, () => `picture-${random.int(1, 60)}`)
