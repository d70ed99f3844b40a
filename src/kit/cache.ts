import { localFiles } from './localFiles'

// What can be cleared: documents that were fetched to be read. The app itself stays, or it would not start without a
// signal.
export const { size: cacheSize, clear: clearCache } = localFiles

/** "1.50K": whole bytes below a kilobyte, two decimals above. */
export function sizeText(bytes: number) {
  const power = Math.min(3, Math.floor(Math.log2(bytes || 1) / 10))
  return power ? (bytes / 1024 ** power).toFixed(2) + 'BKMG'[power] : `${bytes}B`
}
