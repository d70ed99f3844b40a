/*
 * Runs the real app on its Messages tab against a sandbox world and checks what the list shows and
 * how a messaging session begins, is renewed and ends. Most tests start with `openMessages`, let a
 * second phone act in the same world, and then read the page, the store or the storage. Much of
 * the work goes on after a call has returned, so results are awaited on the page or polled before
 * they are compared.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/vue'
import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { imAccountApi } from '@/backend/imAccountApi'
import { topPage } from '@/kit/pages'
import { openDatabase } from '@/kit/messaging/database'
import { storage } from '@/kit/storage'
import { openApp, trouble } from '@test/app'
import { connectMessaging } from '@test/chats'
import { imIdOf, imTokenOf, startPhone } from '@test/messaging'
import { userByRole, type User } from '@sandbox/prefecture/users'
import { GroupAtType, OptType, SessionType } from './imConstants'
import type { Conversation } from './records'
import { signInMessaging, signOutMessaging, tryLogin } from './session'
import { store } from './store'

const TAB = '/pages/conversation/conversationList/index'

/** The app on its Messages tab, signed in to messaging as its start does it. */
async function openMessages(who?: User) {
  // The app logs while it signs in; both channels are silenced to keep the test output readable.
  vi.spyOn(console, 'info').mockImplementation(() => undefined)
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const opened = openApp(TAB, who)
  // Needs the world that `openApp` has made, and has to be in place before `tryLogin` looks for
  // the messaging service.
  connectMessaging(opened.world)
  await tryLogin()
  // Once this group is on the page the list has been loaded, so tests may look up rows at once.
  await screen.findByText('平安建设工作群')
  return opened
}
/**
 * Goes up from the name to the whole swipe cell, because the buttons for pinning, marking and
 * removing lie beside the row and not inside its name. A name that appears twice on the page makes
 * `getByText` throw.
 */
const rowOf = (name: string) => screen.getByText(name).closest<HTMLElement>('.van-swipe-cell')!
/**
 * Names in page order, so `names()[0]` is the top row. The unread badge is also a `b` and is left
 * out.
 */
const names = () =>
  [...document.querySelectorAll('.van-swipe-cell b:not(.badge)')].map((name) => name.textContent)

test('without a connection nobody is told that there are no messages', async () => {
  openApp(TAB)
  // Taken away after the app has opened, so that `tryLogin` finds no token to connect with.
  storage.remove('IMToken')
  await tryLogin()
  await screen.findByText('暂时连接不上消息服务，请稍后再试')
  // The list is still empty, but now the app counts as connected, and only then may it say that
  // there are no messages.
  store.user.SET_IS_CONNECTED(true)
  await screen.findByText('暂无消息')
})

test('a new message comes to the top, is counted, pinned, read and removed', async () => {
  const { world, user } = await openMessages()
  const colleague = userByRole(world, 'wg_02')
  const phone = startPhone(world)
  await phone.signIn(colleague)
  phone.write('收到[微笑]', { user })
  // An inexact match, since the row's text may hold more than this word; the emoji code becomes a
  // picture, which its alt text finds.
  await screen.findByText('收到', { exact: false })
  expect(names()[0]).toBe(colleague.name)
  const row = within(rowOf(colleague.name))
  row.getByAltText('[微笑]')
  await fireEvent.click(row.getByText('标记已读'))
  // The button disappears once nothing in the row is unread.
  await waitFor(() => expect(row.queryByText('标记已读')).toBeNull())

  const group = within(rowOf('平安建设工作群'))
  await fireEvent.click(group.getByText('置顶'))
  // A pinned chat stands above one with a newer message; with the group removed, the colleague is
  // first again.
  await waitFor(() => expect(names()[0]).toBe('平安建设工作群'))
  await fireEvent.click(group.getByText('移除'))
  await waitFor(() => expect(names()[0]).toBe(colleague.name))
  // A unit's group can't be removed: the user is told so and the row stays.
  await fireEvent.click(within(rowOf('云溪乡综治中心')).getByText('移除'))
  await screen.findByText('该群为单位群，不可删除')
  expect(names()).toContain('云溪乡综治中心')

  await fireEvent.click(screen.getByText(colleague.name))
  expect(topPage()).toMatchObject({ path: '/pages/conversation/chating/index', query: { back2Tab: 'false' } })
  // The chat page reads its partner from the store, so opening a row has to set the current
  // conversation too.
  expect(store.storeCurrentConversation.userID).toBe(imIdOf(colleague))
})

/**
 * A plain group chat with nothing unread, muted, pinned or drafted. Each case overrides just the
 * fields it is about, so its expected text shows their effect alone.
 */
const conversation = (more: Partial<Conversation>): Conversation => ({
  conversationID: 'c',
  conversationType: SessionType.Group,
  userID: '',
  groupID: 'g',
  showName: '群',
  faceURL: '',
  recvMsgOpt: OptType.Nomal,
  unreadCount: 0,
  groupAtType: GroupAtType.AtNormal,
  maxSeq: 1,
  isPrivateChat: false,
  burnDuration: 30,
  latestMsg: '{"contentType":101,"content":"好的"}',
  latestMsgSendTime: 0,
  draftText: '',
  draftTextTime: 0,
  isPinned: false,
  ...more,
})
/**
 * Muted chats tell their count in the text, as `[3条]`.
 */
const muted = { recvMsgOpt: OptType.Mute, unreadCount: 3 }
const draft =
  '<p>请<img class="at_el" data-custom="sendID=im-2&amp;senderNickname=安娜"><img class="emoji_el" data-custom="emojiText=[呲牙]">看&lt;b&gt;</p>'

test('rows tell what is new and what the user has begun to write', async () => {
  openApp(TAB)
  await screen.findByText('聊天(0)')
  // What the page itself has asked for comes first.
  await store.conversation.getConversationList()
  // Pairs of changed fields and the row's whole text. They also fix what wins: a draft hides a
  // mention, and a mention hides the muted count. 100 unread messages read `99+`; a name of 16
  // characters stays whole, while one of 17 is cut to 16 and gets two dots.
  const cases: [Partial<Conversation>, string][] = [
    [{}, '群好的'],
    [{ unreadCount: 100 }, '群好的99+'],
    [muted, '群[3条] 好的'],
    [{ ...muted, groupAtType: GroupAtType.AtAllAtMe }, '群[有人@你]好的'],
    [{ groupAtType: GroupAtType.AtAll }, '群[所有人]好的'],
    [{ groupAtType: GroupAtType.AtGroupNotice }, '群[群公告]好的'],
    [{ ...muted, groupAtType: GroupAtType.AtMe, draftText: draft }, '群[草稿]请@安娜 看<b>'],
    [{ latestMsg: '{"contentType":101,"content":"好的","status":3}' }, '群[发送失败]好的'],
    [{ latestMsg: 'no JSON' }, '群'],
    [{ latestMsg: '' }, '群'],
    [{ showName: '' }, '会话好的'],
    [{ showName: '一二三四五六七八九十一二三四五六' }, '一二三四五六七八九十一二三四五六好的'],
    [{ showName: '一二三四五六七八九十一二三四五六七' }, '一二三四五六七八九十一二三四五六..好的'],
  ]
  // The index serves as id, because the rows would otherwise all share the id `c`.
  store.conversation.SET_CONVERSATION_LIST(
    cases.map(([more], index) => conversation({ ...more, conversationID: String(index) })),
  )
  await waitFor(() => expect(names()).toHaveLength(cases.length))
  // The text is taken from the button around the time, which leaves out the swipe actions. A send
  // time of 0 adds no text of its own.
  const texts = [...document.querySelectorAll('.van-swipe-cell time')].map((time) =>
    time.closest('button')!.textContent!.trim(),
  )
  expect(texts).toEqual(cases.map(([, text]) => text))
  // Three cases spread `muted`, and each must carry the sign, also where a mention or a draft
  // hides the count.
  expect(screen.getAllByLabelText('消息免打扰')).toHaveLength(3)
})

test('applications to groups that nobody has looked at stand first', async () => {
  await openMessages()
  // Holds just the fields that the count and the key of an application read; a `handleResult` of 0
  // means that it still waits.
  const application = (userID: string) => ({ userID, groupID: 'g', createTime: 1, handleResult: 0 }) as never
  store.contact.SET_RECV_GROUP_APPLICATIONS(['a', 'b', 'c'].map(application))
  const row = (await screen.findByText('群消息')).closest('button')!
  expect(row.textContent).toMatch(/有新的申请\s*3/)
  // The seen list names applications by applicant and time: `b_1` is the one of `b` with
  // `createTime` 1, so 3 becomes 2 without a reload.
  storage.set(`${store.storeCurrentUserID}_accessedGroupApplications`, ['b_1'])
  await waitFor(() => expect(row.textContent).toMatch(/有新的申请\s*2/))
  await fireEvent.click(row)
  expect(topPage()).toMatchObject({
    path: '/pages/contact/applicationList/index',
    query: { applicationType: 'NewGroup' },
  })
})

test('while messaging loads for the first time there are no rows', async () => {
  await openMessages()
  // The conversations stay in the store meanwhile; the page just doesn't show them until syncing
  // is over.
  store.user.SET_IS_SYNCING(true)
  await screen.findByText('同步中')
  expect(names()).toEqual([])
  store.user.SET_IS_SYNCING(false)
  await screen.findByText('平安建设工作群')
})

test('a session that the server refuses is forgotten, and a new sign-in brings another', async () => {
  const { world, user } = await openMessages()
  // This token ran out one millisecond ago by the world's clock, so the server refuses it.
  storage.set('IMToken', imTokenOf(world, user, world.now() - 1))
  storage.set('BusinessToken', 'business')
  await tryLogin()
  // The business token goes with the messaging token, so that neither outlives the session.
  expect([storage.get('IMToken'), storage.get('BusinessToken')]).toEqual([undefined, undefined])
  expect(store.storeIsConnected).toBe(false)

  // Spoils one request only: the first sign-in ends without a token, and the same call right after
  // it succeeds.
  trouble(world, imAccountApi.getIMUserSig, { refuse: '暂时无法登录' })
  await signInMessaging(imIdOf(user))
  expect(storage.get('IMToken')).toBeUndefined()
  await signInMessaging(imIdOf(user))
  expect(store.storeAuthData).toEqual({ userID: imIdOf(user), imToken: storage.get('IMToken') })
  await waitFor(() => expect(store.storeSelfInfo.nickname).toBe(user.name))
})

test('whoever stays signed in has a messaging token that does not run out', async () => {
  const { world, user } = await openMessages()
  const first = imTokenOf(world, user)
  storage.set('IMToken', first)
  await tryLogin()
  // Watched from here on, so what the sign-ins before have asked isn't counted.
  const asked = vi.spyOn(imAccountApi, 'getIMUserSig')
  await tryLogin()
  expect(asked).not.toHaveBeenCalled()

  // A token that was stored eight days ago is due for renewal, while the one just stored was not.
  storage.set('IMTokenTime', Date.now() - 8 * 86_400_000)
  trouble(world, imAccountApi.getIMUserSig, { refuse: '暂时无法登录' })
  await tryLogin()
  // `tryLogin` doesn't wait for the renewal, so the test waits for that request itself before it
  // looks at the outcome.
  await asked.mock.results[0]!.value
  // A renewal that fails costs nothing: the old token and the connection stay.
  expect([storage.get('IMToken'), store.storeIsConnected]).toEqual([first, true])

  // One from an earlier release may be about to run out.
  storage.remove('IMTokenTime')
  await tryLogin()
  await waitFor(() => expect(storage.get('IMToken')).not.toBe(first))
  world.setClock(dayjs().add(20, 'day').format())
  await tryLogin()
  const phone = startPhone(world)
  await phone.signIn(userByRole(world, 'wg_02'))
  phone.write('二十天后', { user })
  await screen.findByText('二十天后')
  // One call was refused and one brought the new token; the sign-in after twenty days needed no
  // third.
  expect(asked).toHaveBeenCalledTimes(2)
})

test('whoever signs in again does not wait for the sign-in that he has left', async () => {
  const { world, user } = await openMessages()
  trouble(world, imAccountApi.getIMUserSig, { delay: 60_000 })
  // Not awaited: this sign-in hangs for a minute, and the one after the sign-out has to finish
  // without it.
  void signInMessaging(imIdOf(user))
  await signOutMessaging()
  await signInMessaging(imIdOf(user))
  expect(storage.get('IMToken')).toBeDefined()
})

test('whoever has to sign in again finds on the phone what only it holds of his chats', async () => {
  await openMessages()
  await signOutMessaging()
  // With these keys gone, nothing in storage tells whose chats the phone holds.
  storage.remove('tencent_im_id', 'IMToken', 'IMUserID')
  const dropped = vi.spyOn(indexedDB, 'deleteDatabase')
  // He has signed in, and closed the app before messaging knew him.
  await tryLogin()
  storage.remove('tokenexp')
  await tryLogin()
  // Cleaning up can go on after `tryLogin` has returned; this round trip to IndexedDB gives a
  // deletion time to begin before the check.
  await indexedDB.databases()
  expect(dropped).not.toHaveBeenCalled()
})

test('who has signed in on another phone since is told so, and the messages of others are gone', async () => {
  const { world, user } = await openMessages()
  await signOutMessaging()
  storage.set('IMToken', imTokenOf(world, user))
  // The other phone's token runs two days longer and so differs from the one stored here; its
  // sign-in pushes this session out.
  await startPhone(world).signIn(user, imTokenOf(world, user, world.now() + 2 * 86_400_000))
  ;(await openDatabase('user/im-somebody')).close()
  await tryLogin()
  await screen.findByText('您的账号在其他设备登录，请重新登陆！')
  await waitFor(() => expect(topPage()?.path).toBe('/pages/login/index'))
  await waitFor(async () => {
    const kept = (await indexedDB.databases()).map(({ name }) => name)
    // Each user has a database named after his messaging id. His own survives the forced sign-out;
    // the one of somebody else is deleted.
    expect(kept).toContain(`user/${imIdOf(user)}`)
    expect(kept).not.toContain('user/im-somebody')
  })
})
