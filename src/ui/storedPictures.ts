import { downloadFile, type FileStoreName } from '@/backend/files'
import { localUrl } from '@/kit/localUrl'
import { previewPictures } from '@/kit/preview'

export type PictureStore = FileStoreName | 'residentPhoto'

const keyOf = (id: string, store: PictureStore) => `${store} ${id}`
/** Local addresses of the pictures fetched since the app started, and those on their way. */
const arrived = new Map<string, string>()
const asked = new Map<string, Promise<string>>()

/** A local address of a stored picture; each is fetched once, and again after a failure. */
export async function pictureUrl(id: string, store: PictureStore) {
  const key = keyOf(id, store)
  const known = arrived.get(key) ?? asked.get(key)
  if (known) return known
  const url = downloadFile(id, store).then(localUrl)
  asked.set(key, url)
  try {
    arrived.set(key, await url)
  } finally {
    asked.delete(key)
  }
  return url
}

export const arrivedPicture = (id: string, store: PictureStore) => arrived.get(keyOf(id, store))

/** A picture that was just stored from this phone need not come back. */
export const rememberPicture = (id: string, store: PictureStore, url: string) =>
  void arrived.set(keyOf(id, store), url)

/** Shows the pictures that have arrived over the whole screen, the tapped one first. */
export function previewStored(ids: string[], tapped: string, store: PictureStore) {
  const there = ids.filter((id) => arrivedPicture(id, store))
  return previewPictures(
    there.map((id) => arrivedPicture(id, store)!),
    there.indexOf(tapped),
  )
}
