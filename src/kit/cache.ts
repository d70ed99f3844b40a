import { localFiles } from './localFiles'

/** What the phone keeps only to be faster: everything in it can be fetched again. */
const KEPT_FILES = 'files'

/** Bytes. */
export async function cacheSize() {
  const files = await globalThis.caches?.open(KEPT_FILES)
  const replies = (await files?.matchAll()) ?? []
  const sizes = await Promise.all(replies.map(async (reply) => (await reply.blob()).size))
  return sizes.reduce((sum, size) => sum + size, await localFiles.size())
}

export const clearCache = async () =>
  void (await Promise.all([globalThis.caches?.delete(KEPT_FILES), localFiles.clear()]))

/** "1.50K": whole bytes below a kilobyte, two decimals above. */
export function sizeText(bytes: number) {
  const power = Math.min(3, Math.floor(Math.log2(bytes || 1) / 10))
  return power ? (bytes / 1024 ** power).toFixed(2) + 'BKMG'[power] : `${bytes}B`
}
