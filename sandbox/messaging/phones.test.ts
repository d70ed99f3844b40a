import { beforeEach, expect, test, vi } from 'vitest'
import { MessageStatus, SessionType } from '@/kit/messaging/codes'
import { imIdOf, imTokenOf, startPhone, startPhones, type TestPhone } from '@test/messaging'
import type { User } from '../users'
import { createWorld, type World } from '../world'

let world: World
let anna: User
let boris: User
let a: TestPhone
let b: TestPhone

beforeEach(async () => {
  world = createWorld()
  const { people, phones } = await startPhones(world, 2)
  ;[anna, boris] = people as [User, User]
  ;[a, b] = phones as [TestPhone, TestPhone]
})

const texts = (phone: TestPhone) =>
  phone
    .told('onRecvNewMessages')
    .flat()
    .map(({ content }) => content)
const history = async (phone: TestPhone, user: User, more = {}) => {
  const query = { conversationID: `single_${imIdOf(user)}`, count: 20, ...more }
  const { messageList, ...rest } = await phone.call('getAdvancedHistoryMessageList', query)
  return { ...rest, messageList, texts: messageList.map(({ content }) => content) }
}
/** The app starts anew on the same phone, as after a reload. */
const restarted = async (phone: TestPhone, user: User) => {
  const next = startPhone(phone.phone.world, phone.device)
  await next.signIn(user)
  return next
}

test('a message arrives, is counted and read, and all of it holds after a reload', async () => {
  const id = a.write('你好', { user: boris })
  await expect.poll(() => texts(b)).toEqual(['你好'])
  expect(a.told('sendMessageSuccess')).toMatchObject([
    { clientMsgID: id, seq: 1, status: 2, recvID: imIdOf(boris) },
  ])
  expect(texts(a)).toEqual([])
  expect(b.told('onNewConversation')).toMatchObject([[{ userID: imIdOf(anna), unreadCount: 1 }]])
  expect(b.told('onTotalUnreadMessageCountChanged')).toEqual([1])

  await b.call('markMessageAsReadByConID', `single_${imIdOf(anna)}`, [])
  expect(await b.call('getTotalUnreadMsgCount')).toBe(0)
  expect((await history(a, boris)).messageList).toMatchObject([{ isRead: false }])
  await b.call('markC2CMessageAsRead', imIdOf(anna), [id])
  await expect
    .poll(() => a.told('onRecvC2CReadReceipt'))
    .toEqual([[{ userID: imIdOf(boris), msgIDList: [id] }]])

  for (const [phone, user, peer] of [
    [a, anna, boris],
    [b, boris, anna],
  ] as const) {
    const next = await restarted(phone, user)
    expect(next.told('onSyncServerStart')).toEqual([])
    expect((await history(next, peer)).messageList).toMatchObject([
      { content: '你好', isRead: true, status: 2 },
    ])
    expect(await next.call('getAllConversationList')).toMatchObject([
      { userID: imIdOf(peer), unreadCount: 0 },
    ])
  }
})

test('what was missed without a signal comes afterwards, once', async () => {
  a.write('一', { user: boris })
  await expect.poll(() => texts(b)).toEqual(['一'])
  b.loseSignal()
  a.write('二', { user: boris })
  a.write('三', { user: boris })
  await expect.poll(() => a.told('sendMessageSuccess')).toHaveLength(3)
  const answered = b.write('四', { user: anna })
  await b.findSignal()
  await expect.poll(() => texts(b)).toEqual(['一', '二', '三'])
  await expect.poll(() => texts(a)).toEqual(['四'])
  expect(b.told('sendMessageSuccess')).toMatchObject([{ clientMsgID: answered, seq: 4 }])
  expect(b.told('onSyncServerStart')).toHaveLength(1)
  expect((await history(b, anna)).texts).toEqual(['一', '二', '三', '四'])
  expect((await history(a, boris)).texts).toEqual(['一', '二', '三', '四'])
})

test('a message whose answer got lost is there once and counts as sent', async () => {
  world.troubles.set('sendMessage', [{ lost: true }])
  a.write('你好', { user: boris })
  await expect.poll(() => a.told('sendMessageSuccess'), { timeout: 3000 }).toHaveLength(1)
  expect(texts(b)).toEqual(['你好'])
  expect((await history(a, boris)).texts).toEqual(['你好'])
})

test('a message that could not be sent stays, and can be sent again', async () => {
  world.troubles.set('sendMessage', [{ refuse: '服务器繁忙' }])
  a.write('你好', { user: boris })
  await expect.poll(() => a.told('sendMessageFailed')).toMatchObject([{ status: MessageStatus.Failed }])
  const next = await restarted(a, anna)
  const [failed] = (await history(next, boris)).messageList
  expect(failed).toMatchObject({ content: '你好', status: MessageStatus.Failed })
  next.plugin.sendMessage('', JSON.stringify(failed), imIdOf(boris), '', {} as never)
  await expect.poll(() => texts(b)).toEqual(['你好'])
  expect((await history(next, boris)).messageList).toMatchObject([{ status: MessageStatus.Succeed }])
})

test('history comes in pages, from the phone or from the server', async () => {
  for (let number = 1; number <= 45; number++) a.write(String(number), { user: boris })
  await expect.poll(() => texts(b)).toHaveLength(45)
  const numbers = (from: number, to: number) =>
    Array.from({ length: to - from + 1 }, (_, index) => String(from + index))

  const fresh = startPhone(world)
  for (const phone of [b, fresh, fresh]) {
    if (phone === fresh && !fresh.heard.length) await fresh.signIn(boris)
    const newest = await history(phone, anna)
    expect(newest).toMatchObject({ texts: numbers(26, 45), isEnd: false })
    const older = (oldest: typeof newest) =>
      history(phone, anna, {
        startClientMsgID: oldest.messageList[0]!.clientMsgID,
        lastMinSeq: oldest.lastMinSeq,
      })
    const middle = await older(newest)
    expect(middle).toMatchObject({ texts: numbers(6, 25), isEnd: false })
    expect(await older(middle)).toMatchObject({ texts: numbers(1, 5), isEnd: true })
    if (phone === fresh) phone.loseSignal()
  }
})

test('a phone that finds a new world begins anew with it', async () => {
  a.write('你好', { user: boris })
  await expect.poll(() => texts(b)).toEqual(['你好'])
  b.loseSignal()
  b.phone.world = createWorld()
  await b.findSignal()
  await expect.poll(() => b.told('onSyncServerFinish')).toHaveLength(2)
  expect(b.told('onSyncServerStart')).toHaveLength(1)
  expect((await b.call('getAllConversationList')).map(({ userID }) => userID)).not.toContain(imIdOf(anna))
})

test('another phone of the same kind displaces a session, a second tab does not', async () => {
  const tab = startPhone(world, b.device)
  await tab.signIn(boris, imTokenOf(world, boris))
  a.write('你好', { user: boris })
  for (const phone of [b, tab]) await expect.poll(() => texts(phone)).toEqual(['你好'])

  const newer = world.now() + 90_000_000
  await startPhone(world).signIn(boris, imTokenOf(world, boris, newer))
  for (const phone of [b, tab]) {
    await expect.poll(() => phone.told('onKickedOffline')).toHaveLength(1)
    await expect(phone.call('getUsersInfo', [])).rejects.toThrow('nobody is signed in')
  }
  await expect(b.signIn(boris)).rejects.toMatchObject({ errCode: 706 })
})

test('a session ends with its token', async () => {
  await expect(startPhone(world).signIn(anna, imTokenOf(world, anna, world.now() - 1))).rejects.toMatchObject(
    {
      errCode: 50001,
    },
  )
  await expect(startPhone(world).signIn(anna, imTokenOf(world, boris))).rejects.toMatchObject({
    errCode: 50002,
  })
  world.setClock(new Date(world.now() + 100_000_000))
  await a.findSignal()
  await expect.poll(() => a.told('onUserTokenExpired')).toHaveLength(1)
})

test('without a signal a sign-in goes on with what the phone holds', async () => {
  a.write('你好', { user: boris })
  await expect.poll(() => a.told('sendMessageSuccess')).toHaveLength(1)
  const next = startPhone(world, a.device)
  next.loseSignal()
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  await next.signIn(anna)
  expect((await history(next, boris)).texts).toEqual(['你好'])
  expect(await next.call('getAllConversationList')).toHaveLength(1)
  await next.findSignal()
  await expect.poll(() => next.told('onConnectSuccess')).toHaveLength(1)
})

test('a conversation opens with a colleague never written to, and with nobody else', async () => {
  const opened = await a.call('getOneConversation', SessionType.Single, imIdOf(boris))
  expect(opened).toMatchObject({ userID: imIdOf(boris), showName: boris.name, latestMsg: '', unreadCount: 0 })
  expect(await a.call('getAllConversationList')).toEqual([])
  for (const nobody of ['', 'im-nobody'])
    await expect(a.call('getOneConversation', SessionType.Single, nobody)).rejects.toThrow()
  a.write('你好', { user: boris })
  await expect.poll(() => a.told('onNewConversation')).toHaveLength(1)
})

test('pinning, muting, deleting and clearing act for the user alone', async () => {
  const [first, second] = [a.write('一', { user: boris }), a.write('二', { user: boris })]
  await expect.poll(() => texts(b)).toHaveLength(2)
  const conversationID = `single_${imIdOf(anna)}`
  await b.call('pinConversation', conversationID, true)
  await b.call('setConversationRecvMessageOpt', [conversationID], 2)
  expect(b.told('onConversationChanged').at(-1)).toMatchObject([
    { isPinned: true, recvMsgOpt: 2, unreadCount: 2 },
  ])
  expect(await b.call('getTotalUnreadMsgCount')).toBe(0)

  const [, newest] = (await history(b, anna)).messageList
  expect(newest).toMatchObject({ clientMsgID: second })
  await b.call('deleteMessageFromLocalAndSvr', newest!)
  expect((await history(b, anna)).messageList).toMatchObject([{ clientMsgID: first }])
  await b.call('clearC2CHistoryMessageFromLocalAndSvr', imIdOf(anna))
  expect((await history(b, anna)).texts).toEqual([])
  expect((await history(await restarted(b, boris), anna)).texts).toEqual([])
  await b.call('deleteConversationFromLocalAndSvr', conversationID)
  expect(await b.call('getAllConversationList')).toEqual([])
  expect((await history(a, boris)).texts).toEqual(['一', '二'])

  a.write('三', { user: boris })
  await expect
    .poll(() => b.call('getAllConversationList'))
    .toMatchObject([{ unreadCount: 1, isPinned: false }])
})
