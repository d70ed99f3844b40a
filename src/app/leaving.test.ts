/*
 * Closing the app is played by putting older texts into localStorage and running the start again,
 * while the copy made on leaving lies in IndexedDB. The tests check when that copy wins over
 * localStorage: if its leftAt differs from the one there, and if it arrives in time.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { foreground } from '@/kit/foreground'
import { storage } from '@/kit/storage'
import { outlastClosing } from './leaving'

const see = async (isSeen: boolean) => {
  foreground.value = isSeen
  // Lets the watcher run, which writes the copy or clears it.
  await nextTick()
}
/** The phone closes the app behind another one; what it had written down is there at the next start. */
async function startWith(texts: Record<string, string>) {
  localStorage.clear()
  Object.assign(localStorage, texts)
  // The storage module has to read the replaced texts before the copy is compared.
  storage.refresh()
  await outlastClosing()
  await see(true)
}

test('what was written and who has signed out in the last minute outlasts the closing of the app', async () => {
  storage.set('account', '13800040006')
  storage.set('tokenexp', 1)
  await outlastClosing()
  // Taken before cameraOpened and the next leftAt are written, so the copy counts as newer.
  const minuteAgo = { ...localStorage }

  storage.set('cameraOpened', 5)
  await see(false)
  await startWith(minuteAgo)
  expect(storage.get('cameraOpened')).toBe(5)

  storage.remove('tokenexp')
  await see(false)
  await startWith(minuteAgo)
  expect(storage.get('tokenexp')).toBeUndefined()
})

test('what came while its user was away counts, once it was written down', async () => {
  await outlastClosing()
  storage.set('cameraOpened', 5)
  await see(false)
  storage.remove('cameraOpened')
  // These texts hold the same leftAt as the copy, so the copy is left alone and the removal
  // stands.
  await startWith({ ...localStorage })
  expect(storage.get('cameraOpened')).toBeUndefined()
})

test('a copy that comes late replaces nothing that was done since the start', async () => {
  storage.set('account', '13800040006')
  await outlastClosing()
  await see(false)
  await expect
    .poll(() => indexedDB.databases())
    .toContainEqual(expect.objectContaining({ name: 'left_storage' }))
  const slow = vi.spyOn(IDBObjectStore.prototype, 'get')
  let answer = () => {}
  // Only the first read is held back: the spy removes itself, asks the real store, and keeps the
  // success callback in answer until the test calls it.
  slow.mockImplementationOnce(function (this: IDBObjectStore, key) {
    slow.mockRestore()
    const request = this.get(key)
    return {
      get result() {
        return request.result as unknown
      },
      set onsuccess(tell: () => void) {
        answer = tell
      },
    } as unknown as IDBRequest
  })
  // Returns without the copy once the patience of the start has run out.
  await startWith({})
  storage.set('account', '13800080001')
  answer()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(storage.get('account')).toBe('13800080001')
})
