/*
 * Raises native messaging events and checks what becomes of them in the store, on the tab's mark
 * and in the open page. The payloads go through the handlers that setGlobalIMlistener registers,
 * so decoding, filtering by the open chat and the counting of applications are tested together.
 * The store is shared by the tests: conversations and messages are reset before each, while a test
 * about friend applications sets their list itself. Checks that hang on a watcher or a page change
 * wait; those on direct store changes follow at once.
 */
import { screen, waitFor } from '@testing-library/vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { tabMarks } from '@/kit/badges'
import { nativeEvents } from '@/kit/native'
import { topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { openApp } from '@test/app'
import { setGlobalIMlistener } from './listeners'
import type { Conversation, FriendApplication, GroupApplication, Message, SelfInfo } from './records'
import { signOutMessaging } from './session'
import { store } from './store'

const ME = 'im-1'
const raise = (event: string, payload: Record<string, unknown> = {}) => nativeEvents.raise(event, payload)

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => undefined)
  // Registers during the first test alone; the later calls return at once, so the handlers are not
  // doubled.
  setGlobalIMlistener()
  store.user.SET_SELF_INFO({ userID: ME } as SelfInfo)
  store.conversation.resetConversationState()
  store.message.resetMessageState()
})

test.each([
  ['onKickedOffline', {}, '您的账号在其他设备登录，请重新登陆！'],
  ['onUserTokenExpired', {}, '您的登录已过期，请重新登陆！'],
  ['onConnectFailed', { errCode: 705 }, '您的登录已过期，请重新登陆！'],
])('%s says so and leads to the sign-in page', async (event, payload, text) => {
  openApp('/pages/my/changePassword')
  // A failure with code 0 just marks the connection as lost; leaving for the sign-in page has to
  // come from the event that follows.
  raise('onConnectFailed', { errCode: 0 })
  raise(event, payload)
  await screen.findByText(text)
  await waitFor(() => expect(topPage()?.path).toBe('/pages/login/index'))
  await waitFor(() => expect(storage.get('IMToken')).toBeUndefined())
})

test('a sign-out in the middle of the first load leaves nothing loading', async () => {
  openApp('/pages/my/changePassword')
  raise('onSyncServerStart')
  await signOutMessaging()
  // Totals are dropped while a first load runs, so the 2 arrives just because the sign-out has
  // cleared the flag set by onSyncServerStart.
  raise('onTotalUnreadMessageCountChanged', { totalUnreadCount: 2 })
  expect(store.storeUnReadCount).toBe(2)
})

const friend = (fromUserID: string, handleResult = 0) =>
  ({ fromUserID, toUserID: ME, createTime: 5, handleResult }) as FriendApplication
const member = (userID: string, groupID = 'g') =>
  ({ userID, groupID, createTime: 7, handleResult: 0 }) as GroupApplication

test('a sign-out leaves no requests to the next user of the phone', async () => {
  store.contact.SET_RECV_FRIEND_APPLICATIONS([friend('a')])
  // The count has to reach 1 first, or a mark that was never set would pass the last check.
  await waitFor(() => expect(store.storeUnHandleFriendApplicationNum).toBe(1))
  await signOutMessaging()
  await waitFor(() => expect(tabMarks.has(1)).toBe(false))
})

test('applications that the user has not seen mark the tab together with unread messages', async () => {
  raise('onTotalUnreadMessageCountChanged', { totalUnreadCount: 3 })
  expect(tabMarks.get(1)).toBe('3')
  store.contact.SET_RECV_FRIEND_APPLICATIONS([
    friend('a', 1),
    ...Array.from({ length: 97 }, (_, i) => friend(`f${i}`)),
  ])
  raise('onGroupApplicationAdded', { groupApplication: JSON.stringify(member('a')) })
  // 3 unread messages, 97 open friend applications and 1 for a group make 101; the friend with
  // handleResult 1 isn't counted. Without the unread messages 98 remain, and one more friend gives
  // 99, which already shows as 99+.
  await waitFor(() => expect(tabMarks.get(1)).toBe('99+'))
  raise('onTotalUnreadMessageCountChanged', { totalUnreadCount: 0 })
  expect(tabMarks.get(1)).toBe('98')
  raise('onFriendApplicationAdded', { friendApplication: JSON.stringify(friend('b')) })
  await waitFor(() => expect(tabMarks.get(1)).toBe('99+'))
  expect([store.storeUnHandleFriendApplicationNum, store.storeUnHandleGroupApplicationNum]).toEqual([98, 1])

  // The entry joins the applicant's userID and createTime, a and 7 from member('a'); once it is
  // stored, the group application counts as seen and 98 remain.
  storage.set(`${ME}_accessedGroupApplications`, ['a_7'])
  await waitFor(() => expect(tabMarks.get(1)).toBe('98'))
  store.contact.SET_RECV_FRIEND_APPLICATIONS([])
  await waitFor(() => expect(tabMarks.has(1)).toBe(false))
  // What the user asked of others waits for them.
  raise('onGroupApplicationAdded', { groupApplication: JSON.stringify(member(ME)) })
  // A recipient other than ME makes it a request the user has sent, so it goes to the sent list
  // and leaves the tab unmarked.
  raise('onFriendApplicationAdded', { friendApplication: JSON.stringify({ ...friend(ME), toUserID: 'b' }) })
  expect([store.storeSentGroupApplications, store.storeSentFriendApplications]).toMatchObject([
    [{ userID: ME }],
    [{ toUserID: 'b' }],
  ])
  expect(tabMarks.has(1)).toBe(false)
})

test('readers of a group message are counted up to all others, in the open group alone', () => {
  const read = (hasReadUserIDList: string[]) => ({
    groupHasReadInfo: { hasReadUserIDList, hasReadCount: hasReadUserIDList.length, groupMemberCount: 3 },
  })
  store.conversation.SET_CURRENT_CONVERSATION({ conversationID: 'g', groupID: 'g' } as Conversation)
  store.message.SET_HISTORY_MESSAGE_LIST([
    { clientMsgID: '1', attachedInfoElem: read([]) } as unknown as Message,
  ])
  const receipts = (groupID: string, ...readers: string[]) =>
    raise('onRecvGroupReadReceipt', {
      groupMsgReceiptList: JSON.stringify(
        readers.map((userID) => ({ groupID, userID, msgIDList: ['1', 'unknown'] })),
      ),
    })
  const counted = () => store.storeHistoryMessageList[0]!.attachedInfoElem!.groupHasReadInfo.hasReadCount
  receipts('other', 'a')
  expect(counted()).toBe(0)
  receipts('g', 'a', 'a')
  expect(counted()).toBe(1)
  // In a group of 3 the sender leaves two readers: b raises the count from 1 to 2, and c no longer
  // moves it.
  receipts('g', 'b', 'c')
  expect(counted()).toBe(2)
})

test('messages of the open chat are marked as read or taken back where they stand', () => {
  store.message.SET_HISTORY_MESSAGE_LIST([{ clientMsgID: '1' } as Message, { clientMsgID: '2' } as Message])
  const revoked = { clientMsgID: '2', revokerID: 'anna' }
  const happen = () => {
    raise('onRecvC2CReadReceipt', { msgReceiptList: '[{"userID":"anna","msgIDList":["1"]}]' })
    raise('onNewRecvMessageRevoked', { msgRevoked: JSON.stringify(revoked) })
  }
  // No chat is open yet, so neither the receipt nor the revocation touches the list.
  happen()
  expect(store.storeHistoryMessageList).toEqual([{ clientMsgID: '1' }, { clientMsgID: '2' }])
  store.conversation.SET_CURRENT_CONVERSATION({ conversationID: 'anna', userID: 'anna' } as Conversation)
  happen()
  expect(store.storeHistoryMessageList).toEqual([
    { clientMsgID: '1', isRead: true },
    { clientMsgID: '2', contentType: 118, content: JSON.stringify(revoked) },
  ])
})

const invitation = (more: object) => ({
  data: JSON.stringify({
    invitation: { groupID: '', inviteeUserIDList: [ME], ...more },
    participant: { userInfo: { nickname: '安娜' } },
    opUserID: 'anna',
  }),
})

test('a call opens its page, once', async () => {
  openApp('/pages/my/changePassword')
  raise('onReceiveNewInvitation', invitation({ roomID: 'first' }))
  await waitFor(() => expect(topPage()?.path).toBe('/pages/common/livePage/index'))
  expect(topPage()!.query).toMatchObject({ isCalled: 'true', memberList: '[]' })
  raise('onReceiveNewInvitation', invitation({ roomID: 'second' }))
  // Leaves the second invitation a turn of the event loop in which it could replace the first
  // page.
  await new Promise((resolve) => setTimeout(resolve))
  expect(topPage()!.query.invitationData).toContain('first')
})
