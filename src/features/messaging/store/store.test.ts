import { beforeEach, expect, test, vi } from 'vitest'
import { tabMarks } from '@/kit/badges'
import { dialogs } from '@/kit/dialogs'
import { storage } from '@/kit/storage'
import { signIn, startWorld } from '@test/app'
import { imIdOf, startMessaging } from '@test/messaging'
import { IMApi } from '../compatibleIM'
import { MessageStatus, MessageType } from '../imConstants'
import type { FriendApplication, FriendInfo, GroupApplication, GroupInfo, Message } from '../records'
import { fillStore, store } from './index'
import { previewOf } from './previews'

beforeEach(() => void vi.spyOn(console, 'info').mockImplementation(() => undefined))

const messages = (from: number, to: number, more: Partial<Message> = {}) =>
  Array.from(
    { length: to - from + 1 },
    (_, index) => ({ clientMsgID: String(from + index), ...more }) as Message,
  )
const picture = (id: string, status: number = MessageStatus.Succeed) =>
  ({
    clientMsgID: id,
    contentType: MessageType.PICTUREMESSAGE,
    status,
    pictureElem: { sourcePicture: { url: `/${id}.jpg` } },
  }) as Message
const ids = () => store.storeHistoryMessageList.map(({ clientMsgID }) => clientMsgID)

/** Lets the test answer the next pages of history, in any order. */
function answerPages() {
  const answers: ((messageList: Message[], isEnd?: boolean) => void)[] = []
  const failures: (() => void)[] = []
  const method = vi.spyOn(IMApi, 'getAdvancedHistoryMessageList').mockImplementation((_, __, callback) => {
    answers.push((messageList, isEnd = false) =>
      callback({ errCode: 0, errMsg: '', data: JSON.stringify({ messageList, isEnd, lastMinSeq: 7 }) }),
    )
    failures.push(() => callback({ errCode: 302, errMsg: '', data: '' }))
  })
  return { answers, failures, restore: () => method.mockRestore() }
}
const first = { conversationID: 'single_1', count: 20 }
const older = { ...first, startClientMsgID: '21', lastMinSeq: 7 }

test('fills itself after a sign-in', async () => {
  const world = startWorld()
  const user = signIn(world, 'xiangjizongzhizhongxin_06')
  await startMessaging(world, user)
  fillStore()
  await expect.poll(() => store.storeCurrentUserID).toBe(imIdOf(user))
  await expect.poll(() => store.storeRecvFriendApplications).toHaveLength(1)
  expect(store.storeGroupList.map(({ groupName }) => groupName)).toContain('平安建设工作群')
  const unread = store.storeConversationList.reduce((sum, { unreadCount }) => sum + unreadCount, 0)
  expect(store.storeUnReadCount).toBe(unread)
  await store.user.updateBusinessInfo()
  expect(store.storeSelfInfo).toMatchObject({ nickname: user.name, allowBeep: 1, allowVibration: 1 })
})

test('an own record that cannot be read is told, and stays', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const before = store.storeSelfInfo
  await store.user.getSelfInfo()
  expect(dialogs.toast).toBe('获取个人信息失败')
  expect(store.storeSelfInfo).toBe(before)
  expect(await store.conversation.getConversationList()).toEqual([])
})

test.each([
  [98, '98'],
  [99, '99+'],
  [0, undefined],
])('%i unread messages mark the tab with %s', (count, mark) => {
  store.conversation.SET_UNREAD_COUNT(count)
  expect([tabMarks.get(1), storage.get('unreadMessage'), store.storeUnReadCount]).toEqual([
    mark,
    count,
    count,
  ])
})

test('contacts follow what is reported of them', () => {
  const friend = (userID: string, remark = '') => ({ userID, remark }) as FriendInfo
  const { contact, conversation } = store
  contact.SET_FRIEND_LIST([friend('a')])
  contact.pushNewFriend(friend('a', 'new'))
  contact.pushNewFriend(friend('b'))
  contact.updateFriendInfo({ friendInfo: friend('a', '老王') })
  contact.updateFriendInfo({ friendInfo: friend('b'), isRemove: true })
  contact.updateFriendInfo({ friendInfo: friend('c') })
  expect(store.storeFriendList).toEqual([friend('a', '老王')])

  contact.SET_RECV_FRIEND_APPLICATIONS([])
  contact.SET_RECV_GROUP_APPLICATIONS([])
  const applied = (fromUserID: string, createTime: number) =>
    ({ fromUserID, createTime }) as FriendApplication
  for (const [user, time] of [
    ['a', 1],
    ['b', 2],
    ['a', 3],
  ] as const)
    contact.pushNewRecvFriendApplition(applied(user, time))
  expect(store.storeRecvFriendApplications).toEqual([applied('b', 2), applied('a', 3)])

  const joins = (groupID: string) => ({ userID: 'a', groupID }) as GroupApplication
  contact.pushNewRecvGroupApplition(joins('g1'))
  contact.pushNewRecvGroupApplition(joins('g2'))
  expect(store.storeRecvGroupApplications).toEqual([joins('g1'), joins('g2')])

  conversation.SET_CURRENT_GROUP({ groupID: 'g1', status: 0 } as GroupInfo)
  contact.updateGroupInfo({ groupInfo: { groupID: 'g1', status: 2 } as GroupInfo, isRemove: true })
  expect(store.storeCurrentGroup.status).toBe(2)
})

test('history grows at its beginning while more may follow', async () => {
  const { message } = store
  message.resetMessageState()
  const { answers, failures, restore } = answerPages()
  const opening = message.getHistoryMesageList(first)
  message.pushNewMessage(messages(40, 40)[0]!)
  message.pushNewMessage(messages(41, 41)[0]!)
  answers[0]!([...messages(21, 39), picture('40')])
  expect(await opening).toEqual({ emptyFlag: false, lastMinSeq: 7 })
  expect(ids()).toEqual(messages(21, 41).map(({ clientMsgID }) => clientMsgID))
  expect(store.storeHasMoreMessage).toBe(true)

  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const failing = message.getHistoryMesageList(older)
  failures[1]!()
  expect(await failing).toEqual({ emptyFlag: true, lastMinSeq: 0 })
  expect(ids()).toHaveLength(21)

  const growing = message.getHistoryMesageList(older)
  answers[2]!([picture('2'), ...messages(3, 20)])
  await growing
  expect(ids()).toHaveLength(40)
  expect(store.storePreviewImageList).toEqual(['/40.jpg', '/2.jpg'])
  expect(store.storeHasMoreMessage).toBe(false)
  restore()
})

test('what is written while history does not come stays', async () => {
  const { message } = store
  message.resetMessageState()
  const { failures, restore } = answerPages()
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const opening = message.getHistoryMesageList(first)
  message.pushNewMessage(messages(1, 1)[0]!)
  failures[0]!()
  await opening
  expect(ids()).toEqual(['1'])
  restore()
})

test('history of a chat that was left does not show in the next', async () => {
  const { message } = store
  const { answers, restore } = answerPages()
  message.resetMessageState()
  const left = message.getHistoryMesageList(first)
  message.resetMessageState()
  const opened = message.getHistoryMesageList(first)
  answers[1]!(messages(1, 20), true)
  answers[0]!(messages(50, 69))
  await Promise.all([left, opened])
  expect(ids()).toEqual(messages(1, 20).map(({ clientMsgID }) => clientMsgID))
  expect(store.storeHasMoreMessage).toBe(false)
  restore()
})

test('a picture joins the preview once it has been sent', () => {
  const { message } = store
  message.resetMessageState()
  message.pushNewMessage(picture('sent', MessageStatus.Sending))
  message.updateOneMessage({
    message: { clientMsgID: 'sent' },
    type: 'KeyWords',
    keyWords: { key: 'uploadProgress', value: 50 },
  })
  expect([store.storePreviewImageList, store.storeHistoryMessageList[0]!.uploadProgress]).toEqual([[], 50])
  message.updateOneMessage({ message: picture('sent'), isSuccess: true })
  expect(store.storePreviewImageList).toEqual(['/sent.jpg'])
  message.deleteMessages([{ clientMsgID: 'sent' }])
  expect(ids()).toEqual([])
  expect(store.storePreviewImageList).toEqual([])
})

test.each([{ SourcePicture: { Url: '/1.jpg' } }, { sourcePicture: { url: '/1.jpg' } }])(
  'the picture of a notice is known by %j',
  (pictureElem) => {
    const detail = JSON.stringify({ mixType: 1, pictureElem })
    const notice = { contentType: MessageType.NOTIFICATION, notificationElem: { detail, defaultTips: '' } }
    expect(previewOf(notice as Message)).toBe('/1.jpg')
  },
)

test('a picture that was taken back can’t be paged to any more', () => {
  const { message } = store
  message.resetMessageState()
  // The same picture may have been sent twice.
  for (const id of ['2', '3', '4']) message.pushNewMessage({ ...picture('2'), clientMsgID: id })
  message.pushNewMessage(picture('5'))
  message.updateOneMessage({
    message: { clientMsgID: '3' },
    type: 'KeyWords',
    keyWords: { key: 'contentType', value: MessageType.ADVANCEREVOKEMESSAGE },
  })
  message.updateOneMessage({ message: { ...picture('5'), contentType: MessageType.ADVANCEREVOKEMESSAGE } })
  expect(store.storePreviewImageList).toEqual(['/2.jpg', '/2.jpg'])
})

test('a message that is read later stays above the call that followed it', () => {
  const { message } = store
  const [before, after] = messages(111, 112)
  const call = { clientMsgID: 'call', seq: 0 } as Message
  message.SET_HISTORY_MESSAGE_LIST([before!, call, after!])
  message.updateOneMessage({ message: before!, type: 'KeyWords', keyWords: { key: 'isRead', value: true } })
  expect(ids()).toEqual(['111', 'call', '112'])
})

test('what was taken back or deleted while somebody answers is quoted no more', () => {
  const { message } = store
  const [first, second, third] = messages(101, 103)
  message.SET_HISTORY_MESSAGE_LIST([first!, second!, third!])
  message.SET_QUOTE_MESSAGE(first)
  message.deleteMessages([third!])
  expect(store.storeQuoteMessage).toBe(first)
  message.updateOneMessage({ message: { ...first!, contentType: MessageType.ADVANCEREVOKEMESSAGE } })
  expect(store.storeQuoteMessage).toBeUndefined()
  message.SET_QUOTE_MESSAGE(second)
  message.deleteMessages([second!])
  expect(store.storeQuoteMessage).toBeUndefined()
})
