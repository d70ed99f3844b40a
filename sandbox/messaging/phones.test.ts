/*
 * Plays two users and their phones against the messaging server of a fresh world and checks what
 * each phone is told, what its history and conversation list hold, and what survives reloads and
 * broken connections. Before each test anna gets phone a and boris phone b. Messages travel
 * asynchronously, so the tests poll the events a phone was told before they look further. More
 * phones join through startPhone: with the device of an earlier one they stand for a reload or a
 * second tab, without it for a new phone. Some tests go past the phone and use openLine or post.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { MessageStatus, MessageType, SessionType } from '@/kit/messaging/codes'
import { imIdOf, imTokenOf, startPhone, startPhones, type TestPhone } from '@test/messaging'
import type { User } from '../prefecture/users'
import { createWorld, type World } from '../machinery/world'
import { channelBetween } from './conversations'
import { openLine } from './lines'
import { post } from './messages'
import { messaging } from './messaging'
import { personWith, type Person } from './state'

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

/**
 * Each event carries a list of messages, hence flat. What the phone's own user wrote from it is
 * not among them.
 */
const texts = (phone: TestPhone) =>
  phone
    .told('onRecvNewMessages')
    .flat()
    .map(({ content }) => content)
/**
 * A page holds up to 20 messages, oldest first, unless more says otherwise; isEnd and lastMinSeq
 * are passed on for the tests that turn pages.
 */
const history = async (phone: TestPhone, user: User, more = {}) => {
  const query = { conversationID: `single_${imIdOf(user)}`, count: 20, ...more }
  const { messageList, ...rest } = await phone.call('getAdvancedHistoryMessageList', query)
  return { ...rest, messageList, texts: messageList.map(({ content }) => content) }
}
/** The app starts anew on the same phone, as after a reload. */
const restarted = async (phone: TestPhone, user: User) => {
  // The same device is what lets the new phone find what the old one had stored; the world is
  // taken from the phone, since a test may have given it another.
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

  // Without ids only the counter of boris goes to zero. His reading reaches anna as a receipt once
  // the ids are named below, which is why her copy is still unread in between.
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
  // The server must have counted all three before b is back, or 四 might not get seq 4.
  await expect.poll(() => a.told('sendMessageSuccess')).toHaveLength(3)
  // Written without a signal, it waits on the phone and is sent after findSignal, behind the three
  // of anna.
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
  // One entry spoils one call: the server takes the message, its answer never arrives, and the
  // phone asks again. The repeat must not make a second message.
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
  // The record goes back as it was stored, with its old clientMsgID, so the new try replaces the
  // failed entry; toMatchObject compares the length of a list, and a second copy would fail below.
  next.plugin.sendMessage('', JSON.stringify(failed), imIdOf(boris), '', {} as never)
  await expect.poll(() => texts(b)).toEqual(['你好'])
  expect((await history(next, boris)).messageList).toMatchObject([{ status: MessageStatus.Succeed }])
})

test('history comes in pages, from the phone or from the server', async () => {
  // 45 messages make two full pages and a rest: 26 to 45, 6 to 25, then 1 to 5 with isEnd.
  for (let number = 1; number <= 45; number++) a.write(String(number), { user: boris })
  await expect.poll(() => texts(b)).toHaveLength(45)
  const numbers = (from: number, to: number) =>
    Array.from({ length: to - from + 1 }, (_, index) => String(from + index))

  const fresh = startPhone(world)
  // b heard every message as it came. fresh signs in afterwards and first pages through what the
  // server has; its second round runs without a signal and must give the same pages from the phone
  // alone.
  for (const phone of [b, fresh, fresh]) {
    if (phone === fresh && !fresh.heard.length) await fresh.signIn(boris)
    const newest = await history(phone, anna)
    expect(newest).toMatchObject({ texts: numbers(26, 45), isEnd: false })
    // The oldest message of a page, with the page's lastMinSeq, marks the place before which the
    // next older page ends.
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
  // A new world has a messaging server with another id, by which the phone notices that what it
  // holds is out of date.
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

  // 25 hours ahead: the token that ends later belongs to the newer sign-in, which displaces the
  // others.
  const newer = world.now() + 90_000_000
  await startPhone(world).signIn(boris, imTokenOf(world, boris, newer))
  for (const phone of [b, tab]) {
    await expect.poll(() => phone.told('onKickedOffline')).toHaveLength(1)
    await expect(phone.call('getUsersInfo', [])).rejects.toThrow('nobody is signed in')
  }
  await expect(b.signIn(boris)).rejects.toMatchObject({ errCode: 706 })
})

test('a session ends with its token', async () => {
  // First a token that ended a millisecond ago, then one that belongs to somebody else; each has
  // its own code.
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

test('on a new phone the own record comes with the first load, however late that is', async () => {
  const fresh = startPhone(world)
  fresh.loseSignal()
  await fresh.signIn(anna)
  // Not awaited yet: the phone holds no record of anna, and waiting here would never end, as the
  // signal comes back only on the next line.
  const own = fresh.call('getSelfUserInfo')
  await fresh.findSignal()
  expect(await own).toMatchObject({ userID: imIdOf(anna), nickname: anna.name })
})

test('a conversation opens with a colleague never written to, and with nobody else', async () => {
  const opened = await a.call('getOneConversation', SessionType.Single, imIdOf(boris))
  expect(opened).toMatchObject({ userID: imIdOf(boris), showName: boris.name, latestMsg: '', unreadCount: 0 })
  // Opening alone lists nothing; the conversation enters the list with the first message, which is
  // also when onNewConversation is told.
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
  // The muted conversation keeps its own count of 2 but adds nothing to the total.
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

  // A new message brings the deleted conversation back, counted from 1 and without its pin.
  a.write('三', { user: boris })
  await expect
    .poll(() => b.call('getAllConversationList'))
    .toMatchObject([{ unreadCount: 1, isPinned: false }])
})

test('a sign-out counts also while the sign-in is still opening what the phone holds', async () => {
  const phone = startPhone(world)
  const entering = phone.signIn(anna)
  // signIn is not awaited, so the logout falls into the middle of it; entering must then fail
  // instead of leaving anna signed in.
  await phone.call('logout')
  await expect(entering).rejects.toThrow()
  await expect(phone.call('getSelfUserInfo')).rejects.toThrow('nobody is signed in')
})

test('a message whose outcome the app has missed can be sent again and is there once', async () => {
  a.write('你好', { user: boris })
  await expect.poll(() => a.told('sendMessageSuccess')).toHaveLength(1)
  const next = await restarted(a, anna)
  // What an app would hold that closed before the answer came: the same clientMsgID, but no seq
  // and a failed status. The server knows the id and answers with the old seq 1 instead of adding
  // a seq 2.
  const missed = { ...a.told('sendMessageSuccess')[0]!, seq: 0, status: MessageStatus.Failed }
  next.plugin.sendMessage('', JSON.stringify(missed), imIdOf(boris), '', {} as never)
  await expect.poll(() => next.told('sendMessageSuccess')).toMatchObject([{ seq: 1 }])
  expect((await history(next, boris)).messageList).toMatchObject([{ seq: 1, status: MessageStatus.Succeed }])
  expect(texts(b)).toEqual(['你好'])
})

test('a message that nobody is signed in to send tells so', async () => {
  const message = a.plugin.createTextMessage('', '你好')
  await a.call('logout')
  a.plugin.sendMessage('', message, imIdOf(boris), '', {} as never)
  // No poll here: the failure is told before sendMessage returns.
  expect(a.told('sendMessageFailed')).toMatchObject([{ content: '你好', status: MessageStatus.Failed }])
})

test('a new world leaves no gap in a chat that was open', async () => {
  const talk = async (phone: TestPhone, count: number) => {
    for (let number = 1; number <= count; number++) phone.write(String(number), { user: boris })
    await expect.poll(() => phone.told('sendMessageSuccess')).toHaveLength(count)
  }
  await talk(a, 25)
  await expect.poll(() => texts(b)).toHaveLength(25)
  const open = await history(b, anna)
  b.loseSignal()
  b.phone.world = createWorld()
  const other = startPhone(b.phone.world)
  await other.signIn(anna)
  await talk(other, 45)
  await b.findSignal()
  await expect.poll(() => b.told('onSyncServerFinish')).toHaveLength(2)
  // The open page showed 6 to 25 of the old world, so this cursor stands at seq 6, at a message
  // the new world doesn't have. The phone must still answer with what ends at 5 of the new 45, so
  // that the chat goes on without a hole.
  const older = { startClientMsgID: open.messageList[0]!.clientMsgID, lastMinSeq: open.lastMinSeq }
  expect((await history(b, anna, older)).texts.at(-1)).toBe('5')
  expect((await history(b, anna)).texts).toMatchObject({ 0: '26', 19: '45' })
})

test('a conversation deleted elsewhere stays away, whatever came there before', async () => {
  const tab = startPhone(world, b.device)
  await tab.signIn(boris)
  b.loseSignal()
  a.write('你好', { user: boris })
  await expect.poll(() => texts(tab)).toEqual(['你好'])
  // b misses both the message and the deletion. On its return it hears them in order: the message
  // is still told, but must not list the conversation again.
  await tab.call('deleteConversationFromLocalAndSvr', `single_${imIdOf(anna)}`)
  await b.findSignal()
  await expect.poll(() => texts(b)).toEqual(['你好'])
  expect(await b.call('getAllConversationList')).toEqual([])
  expect(await b.call('getTotalUnreadMsgCount')).toBe(0)
})

test('a phone without a database still has its conversations', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  // open throws only until phone is signed in; from then on this phone has no database to read
  // from, and its history and list still have to work.
  const refused = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('not here', 'SecurityError')
  })
  const phone = startPhone(world)
  await phone.signIn(anna)
  refused.mockRestore()
  phone.write('一', { user: boris })
  b.write('二', { user: anna })
  await expect.poll(() => texts(phone)).toEqual(['二'])
  expect(await history(phone, boris)).toMatchObject({ texts: ['一', '二'], isEnd: true })
  expect(await phone.call('getAllConversationList')).toHaveLength(1)
})

test('what a full phone could not keep is there once it has room again', async () => {
  a.write('一', { user: boris })
  await expect.poll(() => texts(b)).toEqual(['一'])
  expect((await history(b, anna)).texts).toEqual(['一'])

  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  // Taken before the spy goes in; calling the prototype's put from within the mock would call the
  // mock again.
  const { put } = IDBObjectStore.prototype
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    row,
  ) {
    if (this.name === 'messages') throw new DOMException('full', 'QuotaExceededError')
    return put.call(this, row)
  })
  a.write('二', { user: boris })
  await expect.poll(() => texts(b)).toEqual(['一', '二'])
  expect((await history(b, anna)).texts).toEqual(['一', '二'])
  full.mockRestore()

  const next = await restarted(b, boris)
  a.write('三', { user: boris })
  await expect.poll(() => texts(next)).toContain('三')
  // With the signal gone the history can come from the device alone, which proves that 二 was
  // stored after all once there was room.
  next.loseSignal()
  expect((await history(next, anna)).texts).toEqual(['一', '二', '三'])
})

test('only what its author says travels with a message', async () => {
  const send = (more: object) => {
    const message = JSON.parse(a.plugin.createTextMessage('', '你好')) as object
    a.plugin.sendMessage('', JSON.stringify({ ...message, ...more }), imIdOf(boris), '', {} as never)
  }
  // These fields overwrite those of the message: sendID and senderNickname name somebody else,
  // checked and attachedInfoElem are not the author's to set. What the server knows of anna must
  // win.
  send({ checked: true, attachedInfoElem: {}, sendID: imIdOf(boris), senderNickname: '县委书记' })
  await expect.poll(() => texts(b)).toEqual(['你好'])
  const [arrived] = b.told('onRecvNewMessages').flat()
  expect(arrived).toMatchObject({ sendID: imIdOf(anna), senderNickname: anna.name })
  expect(arrived).not.toHaveProperty('checked')
  expect(await b.call('getOneConversation', SessionType.Single, imIdOf(anna))).toMatchObject({
    unreadCount: 1,
  })

  for (const contentType of [MessageType.ADVANCEREVOKEMESSAGE, MessageType.NOTIFICATION])
    send({ contentType })
  await expect.poll(() => a.told('sendMessageFailed')).toHaveLength(2)
  expect(texts(b)).toEqual(['你好'])
})

test('a message that no phone could keep takes no others along', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const im = messaging(world)
  const [author, reader] = [anna, boris].map((user) => personWith(im, imIdOf(user))) as [Person, Person]
  a.write('一', { user: boris })
  await expect.poll(() => texts(b)).toEqual(['一'])
  // Posted on the server itself, since a phone gives its messages an id. null is no valid key in
  // IndexedDB, so this one can't be stored, while b is still told of it.
  post(im, channelBetween(im, author, reader), author, { content: '二', clientMsgID: null as never })
  a.write('三', { user: boris })
  await expect.poll(() => texts(b)).toEqual(['一', '二', '三'])
  b.loseSignal()
  expect((await history(b, anna)).texts).toEqual(['一', '三'])
})

/**
 * nested(1) gives { quoteMessage: { quoteMessage: '' } }, so nested(200) makes 201 objects inside
 * each other.
 */
const nested = (levels: number): object => ({ quoteMessage: levels ? nested(levels - 1) : '' })
test.each<[string, string, object]>([
  ['an id that is none', 'sendMessage', { clientMsgID: 5, contentType: 101, content: '' }],
  ['hundreds of quotes in each other', 'sendMessage', { contentType: 114, quoteElem: nested(200) }],
  ['an own name that is none', 'setSelfInfo', { nickname: { a: 1 } }],
  ['the name of a group that is none', 'createGroup', { groupName: 7, groupType: 2 }],
])('the server refuses %s, which others could not read', async (_, method, given) => {
  const said: object[] = []
  const line = openLine(
    world,
    (frame) => said.push(frame),
    () => undefined,
  )
  const login = { userID: imIdOf(anna), token: imTokenOf(world, anna), platform: 1, device: 'other' }
  await line.hear(JSON.stringify({ login }))
  const args = [{ recvID: imIdOf(boris), ...given }, []]
  await line.hear(JSON.stringify({ id: '1', method, args }))
  expect(said.at(-1)).toEqual({ id: '1', errCode: 302, errMsg: '数据格式错误' })
})

test('messages are marked as read although others of the page are gone', async () => {
  const id = a.write('你好', { user: boris })
  await expect.poll(() => texts(b)).toEqual(['你好'])
  // An id that the server doesn't know is passed over; the receipt names only the one that exists.
  await b.call('markC2CMessageAsRead', imIdOf(anna), ['gone', id])
  await expect.poll(() => a.told('onRecvC2CReadReceipt').flat()).toMatchObject([{ msgIDList: [id] }])
})

// The first is no JSON, the second parses to something without fields, the third names a method
// that plain objects inherit, so a bare lookup by name would find it. The first two end the line;
// the third gets a refusal under its id.
test.each(['nonsense', 'null', '{"id":"1","method":"constructor","args":[]}'])(
  'the server outlives a phone that says %s',
  async (text) => {
    const said: object[] = []
    const line = openLine(
      world,
      (frame) => said.push(frame),
      () => said.push({ closed: true }),
    )
    const login = { userID: imIdOf(anna), token: imTokenOf(world, anna), platform: 1, device: 'other' }
    await line.hear(JSON.stringify({ login }))
    await line.hear(text)
    expect(said.at(-1)).toEqual(
      text.startsWith('{') ? { id: '1', errCode: 302, errMsg: '沙箱尚不支持 constructor' } : { closed: true },
    )
  },
)
