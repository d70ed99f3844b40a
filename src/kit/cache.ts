import { localFiles } from './localFiles'

// What can be cleared: documents that were fetched to be read, which have a path each. What the user himself has given
// stays, such as the pictures behind his chats and files that wait for their upload. So does the app, or it would not
// start without a signal.
const isFetched = (id: string) => id.includes('/') && !id.startsWith('background/')
const fetched = async () => [...(await localFiles.sizes())].filter(([id]) => isFetched(id))

export const cacheSize = async () => (await fetched()).reduce((sum, [, bytes]) => sum + bytes, 0)
export async function clearCache() {
  for (const [id] of await fetched()) await localFiles.remove(id)
}

/** "1.50K": whole bytes below a kilobyte, two decimals above. */
export function sizeText(bytes: number) {
  const power = Math.min(3, Math.floor(Math.log2(bytes || 1) / 10))
  return power ? (bytes / 1024 ** power).toFixed(2) + 'BKMG'[power] : `${bytes}B`
}
