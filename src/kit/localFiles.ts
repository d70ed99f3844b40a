import { table } from './tables'
import { isReadable } from './transfer'

interface LocalFile {
  id: string
  name: string
  type: string
  bytes: ArrayBuffer | Blob
}

const LARGE = 20_000_000
/** A file as every phone can keep it: its bytes. A large one stays as it is, so that it never fills the memory. */
export const keepable = async (file: Blob) => (file.size > LARGE ? file : file.arrayBuffer())

const files = table<LocalFile>('local_files', 'id')

/** A name without folders and without characters that a file system refuses. */
const cleaned = (name: string) =>
  name
    .split(/[\\/]/)
    .at(-1)!
    .replace(/[\u0000-\u001f<>:"|?*]/g, '_')
    .trim() || 'file'

/** Files that were fetched once and stay on the phone, by id: two files of one name are two files. */
export const localFiles = {
  async find(id: string) {
    const kept = await files.get(id)
    const file = kept && new File([kept.bytes], kept.name, { type: kept.type })
    // A large one lies beside the database, where phones may lose it: it counts as gone, or it would never come anew.
    return file && (await isReadable(file)) ? file : undefined
  },

  async keep(id: string, name: string, file: Blob) {
    await files.put({
      id,
      name: cleaned(name),
      type: file.type,
      bytes: await keepable(file),
    })
  },
  remove: files.remove,

  /** Bytes on the phone, by id. */
  async sizes() {
    const found = new Map<string, number>()
    await files.each(({ id, bytes }) => found.set(id, bytes instanceof Blob ? bytes.size : bytes.byteLength))
    return found
  },
  clear: files.clear,
}
