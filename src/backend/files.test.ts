/*
 * Sends files through the stores and back, so that upload path, id field and download path of a
 * store are tested together. Failures are expected as `RequestFailed`, whether the backend
 * refuses, the id is unknown or the answer is no file.
 */
import { expect, test } from 'vitest'
import { fileRecordApi } from '@/backend/fileApi'
import { signIn, startWorld } from '@test/app'
import { RequestFailed } from './envelope'
import { downloadFile, downloadwmFile, fileStores, uploadFile, uploadwmFile } from './files'

const photo = new File(['photo'], 'photo.jpg', { type: 'image/jpeg' })

// `workVideo` uploads to one service and downloads from another, so its id must be valid in both.
test.each(['governance', 'worker', 'workVideo'] as const)('%s gives back what was stored', async (store) => {
  signIn(startWorld(), 'wg_01')
  const id = await uploadFile(photo, store)
  expect(await (await downloadFile(id, store)).text()).toBe('photo')
})

test('whoever has no account stores and reads over signed addresses, and nobody else’s files', async () => {
  const world = startWorld()
  signIn(world, 'wg_01')
  const id = await uploadFile(photo, 'tobaccoOpen')
  expect(await (await downloadFile(id, 'tobaccoOpen')).text()).toBe('photo')
  // Goes to the governance store by default, so its id means nothing to the open one.
  const inside = await uploadFile(photo)
  await expect(downloadFile(inside, 'tobaccoOpen')).rejects.toThrow(RequestFailed)
})

test('a watermarked file is kept under the caller’s id, with its MD5', async () => {
  signIn(startWorld(), 'wg_01')
  await uploadwmFile('WM 1', photo)
  expect(await (await downloadwmFile('WM 1')).text()).toBe('photo')
  expect((await fileRecordApi.getwmMD5({ id: 'WM 1' })).data).toBe('5ae0c1c8a5260bc7b6648f6fbd115c35')
})

test('what was refused or never existed rejects', async () => {
  const world = startWorld()
  signIn(world, 'wg_01')
  world.troubles.set(fileStores.governance.upload, [{ refuse: '文件过大' }])
  // The refusal travels as the error's `data`. Its text has Chinese characters, so `envelopeOf`
  // keeps it instead of putting the busy text in its place.
  await expect(uploadFile(photo)).rejects.toMatchObject({ data: { desc: '文件过大' } })
  await expect(downloadFile('nothing')).rejects.toThrow(RequestFailed)
})

test('a page that a gateway answers is no file, unless a page was stored', async () => {
  signIn(startWorld(), 'wg_01')
  const id = await uploadFile(new File(['<p>busy'], 'busy.html', { type: 'text/html' }))
  // Both downloads fetch the same HTML; only the expected name decides whether it passes as the
  // file.
  await expect(downloadFile(id, 'governance', '通知.pdf')).rejects.toThrow(RequestFailed)
  expect(await (await downloadFile(id, 'governance', '通知.html')).text()).toBe('<p>busy')
})
