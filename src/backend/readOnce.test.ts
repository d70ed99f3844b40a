import { expect, test, vi } from 'vitest'
import { readOnce } from './readOnce'

const start = (read: (key: string) => Promise<string[] | undefined>) => readOnce('kinds', read)
const lost = () => Promise.reject(new Error('no signal'))

test('an app that was started without a signal offers what it read the last time', async () => {
  await expect(start(lost).needed('a')).rejects.toThrow('no signal')
  expect(await start(() => Promise.resolve(['barn']))('a')).toEqual(['barn'])
  expect(await start(lost)('a')).toEqual(['barn'])
  expect(await start(lost)('b')).toBeUndefined()

  vi.useFakeTimers()
  const silent = start(() => new Promise(() => undefined))('a')
  await vi.advanceTimersByTimeAsync(3000)
  expect(await silent).toEqual(['barn'])
})
