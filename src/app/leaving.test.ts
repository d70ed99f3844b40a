import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { foreground } from '@/kit/foreground'
import { storage } from '@/kit/storage'
import { outlastClosing } from './leaving'

const see = async (isSeen: boolean) => {
  foreground.value = isSeen
  await nextTick()
}
/** The phone closes the app behind another one; what it had written down is there at the next start. */
async function startWith(texts: Record<string, string>) {
  localStorage.clear()
  Object.assign(localStorage, texts)
  storage.refresh()
  await outlastClosing()
  await see(true)
}

test('what was written and who has signed out in the last minute outlasts the closing of the app', async () => {
  storage.set('account', '13800040006')
  storage.set('tokenexp', 1)
  await outlastClosing()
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
  await startWith({ ...localStorage })
  expect(storage.get('cameraOpened')).toBeUndefined()
})
