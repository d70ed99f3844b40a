/*
 * Plays phones against a world that stands in for the server, and checks what becomes of messages
 * when the line is cut, falls silent or the app ends. A fresh world and two phones are made before
 * each test and kept in shared variables; a test that restarts the app goes on with the phone it
 * gets back. The tests write or send, change the signal or the clock, and then look at what the
 * partner's phone holds and which events the sender was told. Delivery runs in the background, so
 * results are mostly polled for rather than read once.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { MessageStatus, SessionType } from '@/kit/messaging/codes'
import { startWorld } from '@test/app'
import { imIdOf, startPhone, startPhones, type TestPhone } from '@test/messaging'
import { loseFiles } from '@test/pictures'
import type { User } from '../prefecture/users'
import type { World } from '../machinery/world'

let world: World
let anna: User
let boris: User
/**
 * A restart yields a new TestPhone, so some tests assign to this variable; the old object has lost
 * its signal by then.
 */
let a: TestPhone
let b: TestPhone

beforeEach(async () => {
  // Lost lines are told there.
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  world = startWorld()
  // People and phones are matched by position: anna writes on a, boris on b.
  const { people, phones } = await startPhones(world, 2)
  ;[anna, boris] = people as [User, User]
  ;[a, b] = phones as [TestPhone, TestPhone]
})

/**
 * The user is the partner in the chat, not the owner of the phone. What is given in more comes
 * last and so replaces the count of 20.
 */
const history = async (phone: TestPhone, user: User, more = {}) => {
  const query = { conversationID: `single_${imIdOf(user)}`, count: 20, ...more }
  return phone.call('getAdvancedHistoryMessageList', query)
}
const texts = async (...args: Parameters<typeof history>) =>
  (await history(...args)).messageList.map(({ content }) => content)
/** The app ends, and starts anew on the same phone. */
const restarted = async (phone: TestPhone, user: User, hasSignal = true) => {
  // The old phone is cut off first, so that it cannot go on sending beside its successor. Both
  // share phone.device, which is how unsent messages reach the new one; without a signal the new
  // phone is cut off before it signs in.
  phone.loseSignal()
  const next = startPhone(world, phone.device)
  if (!hasSignal) next.loseSignal()
  await next.signIn(user)
  return next
}
const sent = (phone: TestPhone) => phone.told('sendMessageSuccess').length

test('nothing is lost, doubled or out of order under cut lines and restarts', async () => {
  const written = { a: [] as string[], b: [] as string[] }
  for (let round = 0; round < 12; round++) {
    for (let number = 0; number < 10; number++) {
      const text = `${round}.${number}`
      a.write(`a${text}`, { user: boris })
      b.write(`b${text}`, { user: anna })
      written.a.push(`a${text}`)
      written.b.push(`b${text}`)
      // The cut moves on by one message a round and changes sides: b after message 0 in round 0, a
      // after message 1 in round 1. What follows in that round is written without a line.
      if (number === round % 10) (round % 2 ? a : b).loseSignal()
    }
    // Rounds 2, 5, 8 and 11 end with a restart of a, and b gets no signal back there. After round
    // 2, for example, b writes on without a line until the end of round 3.
    if (round % 3 === 2) a = await restarted(a, anna)
    else await Promise.all([a.findSignal(), b.findSignal()])
  }
  await b.findSignal()
  for (const [phone, partner] of [
    [a, boris],
    [b, anna],
  ] as const) {
    // Twelve rounds of ten messages from two writers make 240, and a count of 999 fetches them in
    // one page.
    await expect.poll(() => texts(phone, partner, { count: 999 })).toHaveLength(240)
    const all = await history(phone, partner, { count: 999 })
    expect(new Set(all.messageList.map(({ status }) => status))).toEqual(new Set([MessageStatus.Succeed]))
    const by = (letter: string) =>
      all.messageList.map(({ content }) => content).filter((text) => text.startsWith(letter))
    // The two writers are compared separately, as how their messages interleave is not fixed;
    // within one writer a gap, a double or a swap would show.
    expect([by('a'), by('b')]).toEqual([written.a, written.b])
  }
})

test('what is not sent stands where it was written, at the time of the server', async () => {
  // The server is two hours ahead of the phone, so a message stamped with the phone's own time
  // would miss the limit of 5000 ms below by far.
  world.setClock(new Date(Date.now() + 7_200_000))
  a = await restarted(a, anna)
  for (let number = 1; number <= 25; number++) b.write(String(number), { user: anna })
  await expect.poll(() => a.told('onRecvNewMessages').flat()).toHaveLength(25)
  a.loseSignal()
  a.write('甲', { user: boris })
  a.write('乙', { user: boris })
  // Of 25 received and 2 unsent messages the newest 20 make the page: '8' to '25' at 0 to 17, then
  // the unsent ones at 18 and 19.
  const page = await history(a, boris)
  expect(page.messageList).toMatchObject({
    17: { content: '25' },
    18: { content: '甲' },
    19: { content: '乙' },
  })
  expect(Math.abs(page.messageList[18]!.sendTime - world.now())).toBeLessThan(5000)
  // The place to read on from is taken while two messages are still unsent. It must hold after
  // they are sent too, so that exactly '1' to '7' follow, with no message skipped or repeated.
  const older = { startClientMsgID: page.messageList[0]!.clientMsgID, lastMinSeq: page.lastMinSeq }
  await a.findSignal()
  await expect.poll(() => sent(a)).toBe(2)
  expect(await texts(a, boris, older)).toEqual(['1', '2', '3', '4', '5', '6', '7'])
  expect((await texts(b, anna)).slice(-2)).toEqual(['甲', '乙'])
})

test('what was on its way when the app ended goes out by itself, what had failed waits for the user', async () => {
  // The list holds a single refusal, which the first message meets; the later one gets through.
  world.troubles.set('sendMessage', [{ refuse: '服务器繁忙' }])
  a.write('被拒', { user: boris })
  await expect.poll(() => a.told('sendMessageFailed')).toHaveLength(1)
  await a.call('getOneConversation', SessionType.Single, imIdOf(boris))
  a.loseSignal()
  a.write('在路上', { user: boris })
  const offline = await restarted(a, anna, false)
  expect((await history(offline, boris)).messageList).toMatchObject([
    { content: '被拒', status: MessageStatus.Failed },
    { content: '在路上', status: MessageStatus.Sending },
  ])
  const [latest] = await offline.call('getAllConversationList')
  expect(latest?.latestMsg).toContain('在路上')
  await offline.findSignal()
  // The refused message does not reach b, though it stays in the history of its writer.
  await expect.poll(() => texts(b, anna)).toEqual(['在路上'])
  await expect.poll(() => sent(offline)).toBe(1)
  expect(await texts(offline, boris)).toEqual(['被拒', '在路上'])
})

test('a picture that is sent while the chat is being cleared arrives', async () => {
  a.write('早', { user: boris })
  await expect.poll(() => sent(a)).toBe(1)
  a.loseSignal()
  // The promise is kept and not awaited, so that the picture is sent while the clearing is still
  // open.
  const clearing = a.call('clearC2CHistoryMessageFromLocalAndSvr', imIdOf(boris))
  a.send(a.plugin.createImageMessageFromFullPath('', 'photo.jpg'), { user: boris })
  await a.findSignal()
  await clearing
  await expect.poll(() => sent(a)).toBe(2)
  // Clearing the chat on a leaves b with both messages.
  expect((await history(b, anna)).messageList).toHaveLength(2)
})

test('what is written in a valley without a signal waits there for hours, and then goes out in the order of writing, a picture too', async () => {
  // The fake clock also moves along with real time, so that work waiting on timers goes on between
  // the jumps.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  a.loseSignal()
  a.send(a.plugin.createImageMessageFromFullPath('', 'photo.jpg'), { user: boris })
  a.write('桥断了', { user: boris })
  a.write('请绕行', { user: boris })
  await vi.advanceTimersByTimeAsync(3 * 3_600_000)
  expect(a.told('sendMessageFailed')).toEqual([])
  await a.findSignal()
  // The first entry is the picture: the texts written after it must not overtake it, although it
  // has to be uploaded.
  await expect.poll(() => texts(b, anna)).toEqual(['', '桥断了', '请绕行'])
})

test('whoever writes after a long dead spot waits for no further try', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  a.loseSignal()
  await vi.advanceTimersByTimeAsync(100_000)
  // The flag is set directly instead of calling findSignal(), so the writing itself has to get the
  // line going. Waiting out a pause that grew over 100 seconds would miss the one second allowed.
  a.phone.hasSignal = true
  a.write('路通了', { user: boris })
  await vi.advanceTimersByTimeAsync(1000)
  expect(await texts(b, anna)).toEqual(['路通了'])
})

test('whoever writes within a dead spot gets through seconds after its end', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  a.loseSignal()
  await vi.advanceTimersByTimeAsync(20_000)
  a.write('桥断了', { user: boris })
  await vi.advanceTimersByTimeAsync(3000)
  // The signal is back 23 seconds into the test and the text must be there by 25, so tries after a
  // writing have to follow one another closely.
  a.phone.hasSignal = true
  await vi.advanceTimersByTimeAsync(2000)
  expect(await texts(b, anna)).toEqual(['桥断了'])
})

test('a picture that was on its way when the signal went away goes out again once it is back', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  // An upload that takes 31 seconds and is then lost. At 40 seconds, when the signal goes, the
  // first one is already over.
  const breaksOff = { delay: 31_000, lost: true } as const
  world.troubles.set('messagingUpload', [breaksOff, breaksOff])
  a.send(a.plugin.createImageMessageFromFullPath('', 'photo.jpg'), { user: boris })
  await vi.advanceTimersByTimeAsync(40_000)
  a.loseSignal()
  await vi.advanceTimersByTimeAsync(10_000)
  await a.findSignal()
  await vi.advanceTimersByTimeAsync(20_000)
  await expect.poll(() => texts(b, anna)).toEqual([''])
  expect(a.told('sendMessageFailed')).toEqual([])
})

test('a message that is deleted before it could be sent never goes out', async () => {
  a.loseSignal()
  const id = a.write('发错了', { user: boris })
  a.write('对的', { user: boris })
  const [wrong] = (await history(a, boris)).messageList
  expect(wrong!.clientMsgID).toBe(id)
  // This is awaited while there is no signal, so deleting must come to an end without the server.
  await a.call('deleteMessageFromLocalAndSvr', wrong!)
  await a.findSignal()
  await expect.poll(() => texts(b, anna)).toEqual(['对的'])
  expect(await texts(a, boris)).toEqual(['对的'])
})

test('a line that has silently died is noticed within five seconds', async () => {
  // What was answered a moment ago says nothing about now.
  a.write('早', { user: boris })
  await expect.poll(() => sent(a)).toBe(1)
  a.goSilent()
  const start = performance.now()
  a.write('在吗', { user: boris })
  await expect.poll(() => a.told('onConnectFailed')).toHaveLength(1)
  expect(performance.now() - start).toBeLessThan(5000)
  // No findSignal() is called here: the phone has to get a new line by itself and send the waiting
  // text over it.
  await expect.poll(() => texts(b, anna)).toEqual(['早', '在吗'])
})

test('a picture is kept until it is sent, also over a restart, and arrives with its own type', async () => {
  a.loseSignal()
  const picture = a.plugin.createImageMessageFromFullPath('', 'photo.jpg')
  expect(JSON.parse(picture)).toMatchObject({
    status: 1,
    pictureElem: { sourcePicture: { url: 'photo.jpg' } },
  })
  a.send(picture, { user: boris })
  // It is read at once: the page may let go of it.
  await new Promise((resolve) => setTimeout(resolve, 100))
  const next = await restarted(a, anna)
  next.write('请看上图', { user: boris })
  await expect.poll(() => b.told('onRecvNewMessages').flat()).toHaveLength(2)
  // Progress told by the restarted phone shows that the upload took place there.
  expect(next.told('sendMessageProgress').length).toBeGreaterThan(0)
  const [arrived, text] = b.told('onRecvNewMessages').flat()
  expect(text!.content).toBe('请看上图')
  const { url } = arrived!.pictureElem!.sourcePicture
  // The test files have their own path as content, so this text proves that the right bytes
  // arrived.
  expect(await (await fetch(url)).text()).toBe('photo.jpg')
})

test('a picture that waits for a signal arrives also from an iPhone that was locked meanwhile', async () => {
  a.loseSignal()
  a.send(a.plugin.createImageMessageFromFullPath('', 'photo.jpg'), { user: boris })
  // Gives the phone time to read and keep the picture before the files are lost.
  await new Promise((resolve) => setTimeout(resolve, 100))
  await loseFiles()
  await a.findSignal()
  await expect.poll(() => texts(b, anna)).toEqual([''])
})

test('a file that is no longer on the phone fails, and says why', async () => {
  a.phone.readFile = async () => {
    throw new TypeError('gone')
  }
  a.send(a.plugin.createFileMessageFromFullPath('', 'blob:gone', '名单.xlsx'), { user: boris })
  await expect
    .poll(() => a.heard.find(({ event }) => event === 'sendMessageFailed')?.payload)
    .toMatchObject({ errMsg: '文件已经不在手机上' })
})

// Both ends of a range count, so 2-4 is three of the ten bytes. A missing start means the last
// bytes, an end beyond the file is cut to 9, a start at 10 cannot be met, and a unit other than
// bytes is ignored, which gives the whole file.
test.each([
  ['bytes=2-4', 206, '234', 'bytes 2-4/10'],
  ['bytes=7-', 206, '789', 'bytes 7-9/10'],
  ['bytes=-2', 206, '89', 'bytes 8-9/10'],
  ['bytes=0-99', 206, '0123456789', 'bytes 0-9/10'],
  ['bytes=10-', 416, '', 'bytes */10'],
  ['lines=1-2', 200, '0123456789', null],
])('of a stored file %s answers %i', async (range, status, body, part) => {
  const path = '0123456789'
  a.plugin.uploadFile('own', path)
  await expect.poll(() => a.told('uploadFileSuccess')).toHaveLength(1)
  expect(a.heard.at(-1)?.payload).toMatchObject({ operationID: 'own' })
  const reply = await fetch(a.told('uploadFileSuccess')[0]!, { headers: { range } })
  expect([reply.status, await reply.text(), reply.headers.get('content-range')]).toEqual([status, body, part])
})
