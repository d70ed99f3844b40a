import { beforeEach, expect, test, vi } from 'vitest'
import { GroupMemberRole, MessageType, OptType, SessionType } from '@/kit/messaging/codes'
import type { LocalSearchParams, Message } from '@/kit/messaging/records'
import { imIdOf, startPhone, startPhones, type TestPhone } from '@test/messaging'
import type { User } from '../prefecture/users'
import { createWorld, type World } from '../machinery/world'

let world: World
let anna: User
let boris: User
let a: TestPhone
let b: TestPhone
/** Boris' conversation with Anna, and hers with him. */
let ofBoris: string
let ofAnna: string

beforeEach(async () => {
  world = createWorld()
  const { people, phones } = await startPhones(world, 2)
  ;[anna, boris] = people as [User, User]
  ;[a, b] = phones as [TestPhone, TestPhone]
  ;[ofBoris, ofAnna] = [`single_${imIdOf(anna)}`, `single_${imIdOf(boris)}`]
})

const arrived = (phone: TestPhone) => phone.told('onRecvNewMessages').flat()
const page = (phone: TestPhone, conversationID: string, more = {}) =>
  phone.call('getAdvancedHistoryMessageList', { conversationID, count: 20, ...more })
const texts = (messages: Message[]) => messages.map(({ content }) => content)
const unread = async (phone: TestPhone) => (await phone.call('getAllConversationList'))[0]?.unreadCount
async function talk(from: number, to: number) {
  for (let number = from; number <= to; number++) a.write(String(number), { user: boris })
  await expect.poll(() => arrived(b)).toHaveLength(to)
}

test('a read mark reaches as far as the user has seen, with the next message on its way', async () => {
  await talk(1, 3)
  const [, second] = arrived(b)
  await b.call('markMessageAsReadByConID', ofBoris, [second!.clientMsgID])
  expect(await unread(b)).toBe(1)
  // It arrives at the server while the phone still says that everything it knows has been read.
  b.loseSignal()
  const marking = b.call('markMessageAsReadByConID', ofBoris, [])
  a.write('4', { user: boris })
  await expect.poll(() => a.told('sendMessageSuccess')).toHaveLength(4)
  await b.findSignal()
  await marking
  expect(await unread(b)).toBe(1)
})

test('what was read without a signal is told once there is one, however late', async () => {
  await talk(1, 2)
  const ids = arrived(b).map(({ clientMsgID }) => clientMsgID)
  vi.useFakeTimers({ shouldAdvanceTime: true })
  b.loseSignal()
  const marking = Promise.all([
    b.call('markMessageAsReadByConID', ofBoris, []),
    b.call('markC2CMessageAsRead', imIdOf(anna), ids),
  ])
  await vi.advanceTimersByTimeAsync(600_000)
  await b.findSignal()
  await marking
  expect(await unread(b)).toBe(0)
  await expect.poll(() => a.told('onRecvC2CReadReceipt').flat()).toMatchObject([{ msgIDList: ids }])
})

test.each([
  ['clearC2CHistoryMessageFromLocalAndSvr', () => imIdOf(anna), ['2']],
  ['deleteConversationFromLocalAndSvr', () => ofBoris, ['1', '2']],
] as const)('%s leaves what the user has not seen yet', async (method, id, left) => {
  await talk(1, 1)
  await b.call('markMessageAsReadByConID', ofBoris, [])
  b.loseSignal()
  const removal = b.call(method, id())
  a.write('2', { user: boris })
  await expect.poll(() => a.told('sendMessageSuccess')).toHaveLength(2)
  await b.findSignal()
  await removal
  expect(await unread(b)).toBe(1)
  expect(texts((await page(b, ofBoris)).messageList)).toEqual(left)
})

test('a quote holds what was said, and a merged message nothing of the phone it comes from', async () => {
  const sent = async (message: string) => {
    const id = a.send(message, { user: boris })
    await expect.poll(() => a.told('sendMessageSuccess').at(-1)?.clientMsgID).toBe(id)
    return JSON.stringify(a.told('sendMessageSuccess').at(-1))
  }
  let last = await sent(a.plugin.createTextMessage('', '开头'))
  for (let depth = 1; depth <= 14; depth++)
    last = await sent(a.plugin.createQuoteMessage('', `第${depth}层`, last))
  expect(last.length).toBeLessThan(2000)
  expect(JSON.parse(last)).toMatchObject({ quoteElem: { quoteMessage: { quoteElem: { text: '第13层' } } } })
  const at = JSON.parse(a.plugin.createTextAtMessage('', '看', [], [], last)) as Message
  expect(JSON.parse(at.atElem!.quoteMessage)).toMatchObject({ quoteElem: { text: '第14层' } })

  const shown = { ...(JSON.parse(last) as Message), checked: true, isAppend: true, uploadProgress: 50 }
  const merged = JSON.parse(a.plugin.createMergerMessage('', [shown], '聊天记录', [])) as Message
  expect(merged.mergeElem!.multiMessage).toMatchObject([{ quoteElem: { text: '第14层' } }])
  expect(JSON.stringify(merged)).not.toMatch(/checked|isAppend|uploadProgress/)
})

test('what is removed on one device goes on the other', async () => {
  const tab = startPhone(world, b.device)
  await tab.signIn(boris)
  await talk(1, 3)
  const [first] = arrived(b)
  await b.call('deleteMessageFromLocalAndSvr', first!)
  await expect
    .poll(() => tab.told('onMessageDeleted'))
    .toEqual([{ conversationID: ofBoris, ids: [first!.clientMsgID] }])
  await b.call('clearC2CHistoryMessageFromLocalAndSvr', imIdOf(anna))
  await b.call('deleteConversationFromLocalAndSvr', ofBoris)
  await expect.poll(() => tab.told('onConversationDeleted')).toEqual([ofBoris])
  expect(tab.told('onMessageDeleted')[1]).toEqual({ conversationID: ofBoris, upTo: 3 })
  expect((await page(tab, ofBoris)).messageList).toEqual([])
})

test.each([true, false])(
  'history goes on from a message, both ways; with a database: %s',
  async (hasDatabase) => {
    await talk(1, 45)
    let phone = b
    if (!hasDatabase) {
      vi.spyOn(console, 'warn').mockImplementation(() => undefined)
      const refused = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
        throw new DOMException('not here', 'SecurityError')
      })
      phone = startPhone(world, b.device)
      await phone.signIn(boris)
      refused.mockRestore()
    }
    const newest = await page(phone, ofBoris)
    // Some pages know nothing but the message.
    const older = await page(phone, ofBoris, { startClientMsgID: newest.messageList[0]!.clientMsgID })
    expect([older.messageList[0], older.messageList.at(-1)]).toMatchObject([
      { content: '6' },
      { content: '25' },
    ])
    const newer = (startClientMsgID: string, count = 20) =>
      phone.call('getHistoryMessageListReverse', { conversationID: ofBoris, count, startClientMsgID })
    expect(texts(await newer(older.messageList[0]!.clientMsgID, 3))).toEqual(['7', '8', '9'])
    expect(await newer(newest.messageList.at(-1)!.clientMsgID)).toEqual([])
  },
)

const everything: LocalSearchParams = {
  conversationID: '',
  keywordList: [],
  keywordListMatchType: 0,
  senderUserIDList: [],
  messageTypeList: [],
  searchTimePosition: 0,
  searchTimePeriod: 0,
  pageIndex: 0,
  count: 0,
}
test('messages are found by word and kind, also those that the phone never held', async () => {
  a.write('河边护栏松了', { user: boris })
  a.write('护栏已经加固', { user: boris })
  const colleague = { atUserID: imIdOf(boris), groupNickname: '李明' }
  const at = `@${imIdOf(boris)} 护栏在哪里？`
  a.send(a.plugin.createTextAtMessage('', at, [imIdOf(boris)], [colleague], ''), { user: boris })
  a.send(a.plugin.createCardMessage('', { userID: '1', nickname: '王护林', faceURL: '', gender: 0 }), {
    user: boris,
  })
  await expect.poll(() => arrived(b)).toHaveLength(4)
  const members = [{ userID: imIdOf(boris), roleLevel: GroupMemberRole.Nomal }]
  const { groupID } = await a.call('createGroup', { groupName: '巡逻组', groupType: 0 }, members)
  await a.call('setGroupInfo', groupID, { notification: '周五开会' })
  const phone = startPhone(world, b.device)
  await phone.signIn(boris)

  const find = async (more: Partial<LocalSearchParams>) => {
    const { searchResultItems } = await phone.call('searchLocalMessages', { ...everything, ...more })
    return searchResultItems.map(({ showName, messageCount, messageList }) => [
      ...[showName, messageCount],
      ...messageList.map(({ seq }) => seq),
    ])
  }
  const cases: [Partial<LocalSearchParams>, (string | number)[][]][] = [
    [{ keywordList: ['护栏'] }, [[anna.name, 3, 3, 2, 1]]],
    [{ keywordList: ['护栏'], pageIndex: 2, count: 2 }, [[anna.name, 3, 1]]],
    [{ keywordList: ['李明'], conversationID: ofBoris }, [[anna.name, 1, 3]]],
    [{ keywordList: ['李明'], conversationID: 'single_nobody' }, []],
    [{ keywordList: ['护栏', '加固'], keywordListMatchType: 1 }, [[anna.name, 1, 2]]],
    [{ messageTypeList: [MessageType.CARDMESSAGE] }, [[anna.name, 1, 4]]],
    [{ keywordList: ['护栏'], senderUserIDList: [imIdOf(boris)] }, []],
    [{ keywordList: ['开会'] }, [['巡逻组', 1, 2]]],
  ]
  for (const [params, found] of cases) expect([params, await find(params)]).toEqual([params, found])

  await page(phone, ofBoris)
  phone.loseSignal()
  await expect.poll(() => phone.told('onConnectFailed')).toHaveLength(1)
  expect(await find({ keywordList: ['护栏'] })).toEqual([[anna.name, 3, 3, 2, 1]])
})

test('messages that burn are told to both, and carry it from then on', async () => {
  a.write('公开', { user: boris })
  await expect.poll(() => arrived(b)).toHaveLength(1)
  await a.call('setOneConversationBurnDuration', ofAnna, 300)
  await a.call('setOneConversationPrivateChat', ofAnna, true)
  a.write('秘密', { user: boris })
  await expect.poll(() => arrived(b)).toHaveLength(3)
  const [open, notice, secret] = arrived(b)
  expect(open!.attachedInfoElem?.isPrivateChat).toBeFalsy()
  expect(notice).toMatchObject({ contentType: 1701, notificationElem: { detail: '{"isPrivate":true}' } })
  expect(secret).toMatchObject({ attachedInfoElem: { isPrivateChat: true, burnDuration: 300 } })
  expect((await b.call('getAllConversationList'))[0]).toMatchObject({
    isPrivateChat: true,
    burnDuration: 300,
  })
  const { groupID } = await a.call('createGroup', { groupName: '群', groupType: 0 }, [])
  await expect(a.call('setOneConversationPrivateChat', `group_${groupID}`, true)).rejects.toThrow()
})

test('a draft stays through other changes, until it is cleared', async () => {
  await a.call('getOneConversation', SessionType.Single, imIdOf(boris))
  await a.call('setConversationDraft', ofAnna, '')
  expect(await a.call('getAllConversationList')).toEqual([])
  await a.call('setConversationDraft', ofAnna, '明天')
  expect(await a.call('getAllConversationList')).toHaveLength(1)
  await a.call('setConversationDraft', ofAnna, '')
  expect(await a.call('getAllConversationList')).toEqual([])
  await a.call('getOneConversation', SessionType.Single, imIdOf(boris))
  await a.call('setConversationDraft', ofAnna, '明天')
  b.write('在吗', { user: anna })
  await expect.poll(() => arrived(a)).toHaveLength(1)
  expect(await a.call('getMultipleConversation', [ofAnna, 'single_nobody'])).toMatchObject([
    { draftText: '明天', unreadCount: 1 },
  ])
  await a.call('setConversationDraft', ofAnna, '')
  expect((await a.call('getAllConversationList'))[0]).toMatchObject({ draftText: '', draftTextTime: 0 })
})

test('the record of a call stands in the chat of this phone, as the latest there', async () => {
  await talk(1, 2)
  const record = () => JSON.parse(b.plugin.createCustomMessage('', { customType: 901 }, '', 'RTC')) as Message
  // The caller's name stands on it, on both phones.
  const stored = await b.call('insertSingleMessageToLocalStorage', record(), imIdOf(boris), imIdOf(anna))
  expect(stored).toMatchObject({ senderNickname: anna.name, recvID: imIdOf(boris), status: 2 })
  await b.call('markMessageAsReadByConID', ofBoris, [])
  expect((await b.call('getAllConversationList'))[0]!.latestMsg).toContain(stored.clientMsgID)
  await talk(3, 3)
  const ids = async () => (await page(b, ofBoris)).messageList.map(({ clientMsgID }) => clientMsgID)
  expect((await ids()).indexOf(stored.clientMsgID)).toBe(2)
  expect((await b.call('getAllConversationList'))[0]!.latestMsg).toContain('"content":"3"')
  await b.call('deleteMessageFromLocalAndSvr', stored)
  expect(await ids()).toHaveLength(3)
  expect((await page(a, ofAnna)).messageList).toHaveLength(3)
})

test('a missed call counts as unread until its chat is opened, also with somebody never written to', async () => {
  const insert = async (isRead: boolean) => {
    const record = JSON.parse(b.plugin.createCustomMessage('', { customType: 901 }, '', 'RTC')) as Message
    await b.call('insertSingleMessageToLocalStorage', { ...record, isRead }, imIdOf(boris), imIdOf(anna))
  }
  const total = () => b.call('getTotalUnreadMsgCount')
  await insert(true)
  expect([await unread(b), await total()]).toEqual([0, 0])
  await insert(false)
  await insert(false)
  expect([await unread(b), await total()]).toEqual([2, 2])
  expect(b.told('onTotalUnreadMessageCountChanged').at(-1)).toBe(2)
  await b.call('markMessageAsReadByConID', ofBoris, [])
  expect([await unread(b), await total()]).toEqual([0, 0])
  await talk(1, 1)
  await insert(false)
  expect(await unread(b)).toBe(2)
  await b.call('markMessageAsReadByConID', ofBoris, [])
  expect(await unread(b)).toBe(0)
})

test('a missed call still counts after its caller has written, and after the chat was pinned or muted', async () => {
  const window = startPhone(world, b.device)
  await window.signIn(boris)
  const both = () => Promise.all([unread(b), unread(window)])
  for (const { plugin, call } of [b, window]) {
    const record = JSON.parse(plugin.createCustomMessage('', { customType: 901 }, '', 'RTC')) as Message
    const missed = { ...record, isRead: false }
    await call('insertSingleMessageToLocalStorage', missed, imIdOf(boris), imIdOf(anna))
  }
  await talk(1, 1)
  await expect.poll(both).toEqual([2, 2])
  await b.call('pinConversation', ofBoris, true)
  await expect.poll(both).toEqual([2, 2])
  await b.call('setConversationRecvMessageOpt', [ofBoris], OptType.WithoutNotify)
  await expect.poll(both).toEqual([2, 2])
  await b.call('markMessageAsReadByConID', ofBoris, [])
  await expect.poll(both).toEqual([0, 0])
})

test('friends and groups are found by what is asked for', async () => {
  await a.call('addFriend', { toUserID: imIdOf(boris), reqMsg: '' })
  await b.call('acceptFriendApplication', { toUserID: imIdOf(anna), handleMsg: '' })
  await a.call('setFriendRemark', { toUserID: imIdOf(boris), remark: 'Boss' })
  const { groupID } = await a.call('createGroup', { groupName: '防汛值班群', groupType: 0 }, [])
  const friends = async (keyword: string, isSearchRemark = true) => {
    const fields = { isSearchUserID: false, isSearchNickname: false, isSearchRemark }
    return (await a.call('searchFriends', { keywordList: [keyword], ...fields })).length
  }
  expect([await friends('boss'), await friends('boss', false), await friends('')]).toEqual([1, 0, 0])
  const byName = { isSearchGroupID: false, isSearchGroupName: true }
  expect(await a.call('searchGroups', { keywordList: ['值班'], ...byName })).toMatchObject([{ groupID }])
})
