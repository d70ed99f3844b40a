/*
 * Checks how a fresh answer, the one in memory and the one the phone keeps give way to each other
 * when the line fails, stays silent or is slow. Each call of start makes a reader with an empty
 * memory, as a restarted app has, while what was stored under the same name and key outlives it.
 * Fake timers step past the patience of nowOrLast.
 */
import { expect, test, vi } from 'vitest'
import { asReply } from './envelope'
import { readOnce } from './readOnce'
import { replyOrLast } from './replyOrLast'

const start = (read: (key: string) => Promise<string[] | undefined>) => readOnce('kinds', read)
const lost = () => Promise.reject(new Error('no signal'))

test('an app that was started without a signal offers what it read the last time', async () => {
  await expect(start(lost).needed('a')).rejects.toThrow('no signal')
  expect(await start(() => Promise.resolve(['barn']))('a')).toEqual(['barn'])
  expect(await start(lost)('a')).toEqual(['barn'])
  // The phone keeps values by name and key, so what was stored for "a" does not serve "b".
  expect(await start(lost)('b')).toBeUndefined()

  vi.useFakeTimers()
  const silent = start(() => new Promise(() => undefined))('a')
  await vi.advanceTimersByTimeAsync(3000)
  expect(await silent).toEqual(['barn'])
})

test('a list that a backend in trouble has left out is asked for again, and the phone keeps what it had', async () => {
  const answers = [['barn'], [], ['barn', 'shed']]
  const read = () => Promise.resolve(answers.shift())
  await start(read)('c')
  const kinds = start(read)
  // The empty list is handed on, but neither stored nor kept in memory: "barn" survives on the
  // phone, and the next call takes the third answer.
  expect(await kinds('c')).toEqual([])
  expect(await start(lost)('c')).toEqual(['barn'])
  expect(await kinds('c')).toEqual(['barn', 'shed'])
})

test('what it read the last time gives way to what comes late or with the next signal', async () => {
  await start(() => Promise.resolve(['barn']))('a')
  // The first call fails and the second brings "mill" after 5000 ms; a third would give "barn" and
  // "mill" and so betray a needless request.
  const news = vi
    .fn(() => Promise.resolve(['barn', 'mill']))
    .mockRejectedValueOnce(new Error('no signal'))
    .mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 5000, ['mill'])))
  const kinds = start(news)
  expect(await kinds('a')).toEqual(['barn'])

  vi.useFakeTimers()
  const slow = kinds('a')
  await vi.advanceTimersByTimeAsync(3000)
  expect(await slow).toEqual(['barn'])
  // This makes 6000 ms in all: "mill" came at 5000 and took the place in memory, so the next call
  // reads nothing.
  await vi.advanceTimersByTimeAsync(3000)
  expect(await kinds('a')).toEqual(['mill'])
  expect(news).toHaveBeenCalledTimes(2)
})

test('a reply that was there before does not wait for a silent line or a backend in trouble, but a refusal counts', async () => {
  const refused = { code: 4004, desc: '文件已撤回', data: '' }
  const ask = (reply: Promise<ReturnType<typeof asReply<string>>>) => replyOrLast('file 1', reply)
  await expect(ask(Promise.reject(new Error('no signal')))).rejects.toThrow('no signal')
  // With nothing stored yet, the troubled reply itself comes back instead of an error.
  expect(await ask(Promise.resolve({ ...refused, code: 500 }))).toMatchObject({ code: 500 })
  await ask(Promise.resolve(asReply('平安建设文件汇编')))
  // A refusal passes through as the same object, but its code is not 0, so it does not overwrite
  // the stored reply that the next line gets.
  expect(await ask(Promise.resolve(refused))).toBe(refused)
  expect(await ask(Promise.resolve({ ...refused, code: 500 }))).toEqual(asReply('平安建设文件汇编'))

  vi.useFakeTimers()
  const silent = ask(new Promise(() => {}))
  await vi.advanceTimersByTimeAsync(6000)
  expect(await silent).toEqual(asReply('平安建设文件汇编'))
})
