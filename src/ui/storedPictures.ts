import { downloadFile, type FileStoreName } from '@/backend/files'

export type PictureStore = FileStoreName | 'residentPhoto'

/** Addresses of the pictures fetched since the app started, by store and id. */
const fetched = new Map<string, Promise<string>>()
const keyOf = (id: string, store: PictureStore) => `${store} ${id}`

/** A local address of a stored picture; each is fetched once, and again after a failure. */
export function pictureUrl(id: string, store: PictureStore = 'governance') {
  const key = keyOf(id, store)
  const known = fetched.get(key)
  if (known) return known
  const url = downloadFile(id, store).then((file) => URL.createObjectURL(file))
  fetched.set(key, url)
  url.catch(() => fetched.delete(key))
  return url
}

/** A picture that was just stored from this phone need not come back. */
export const rememberPicture = (id: string, store: PictureStore, url: string) =>
  void fetched.set(keyOf(id, store), Promise.resolve(url))
