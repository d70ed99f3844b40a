/*
 * Checks how byte counts are written, and which of the kept files count as cache and go when it is
 * cleared.
 */
import { expect, test } from 'vitest'
import { cacheSize, clearCache, sizeText } from './cache'
import { uuid } from './device'
import { localFiles } from './localFiles'

test.each([
  [0, '0B'],
  [1023, '1023B'],
  [1536, '1.50K'],
  [1024 ** 2 - 1, '1024.00K'],
  [1024 ** 2, '1.00M'],
  [2.5 * 1024 ** 4, '2560.00G'],
])('%d bytes read "%s"', (bytes, text) => expect(sizeText(bytes)).toBe(text))

test('clearing takes what was fetched to be read, and leaves what is the user’s own', async () => {
  const photo = uuid()
  for (const id of ['7/governance/file-1', 'im_7/message-1', 'background/single_8', photo])
    await localFiles.keep(id, id, new Blob(['1234']))
  // Two of the four ids have a slash and don't start with `background/`, at four bytes each.
  expect(await cacheSize()).toBe(8)
  await clearCache()
  expect([...(await localFiles.sizes()).keys()].sort()).toEqual(['background/single_8', photo].sort())
})
