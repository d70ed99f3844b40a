/*
 * Feeds messages to `handleNewMessage` and checks who is told of them: sound, vibration and notice
 * for chats out of sight, page events and read marks for the open one. Two plugin methods are
 * spied on, and fake timers decide when bursts end. The module under test keeps its burst timers
 * and its list of arrived ids from one test to the next, so `beforeEach` moves the time on, resets
 * the stores and registers a page as showing the chat.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { onEvent } from '@/kit/events'
import { foreground } from '@/kit/foreground'
import { goBack, openPage, startPages, usePageTable, type PagePath } from '@/kit/pages'
import { push } from '@/kit/push'
import { ring } from '@/kit/sound'
import { storage } from '@/kit/storage'
import { onPage } from '@test/app'
import { IMApi } from './compatibleIM'
import { MessageType, OptType, SessionType } from './imConstants'
import { handleNewMessage, showsChat } from './incoming'
import type { Conversation, Message, SelfInfo } from './records'
import { store } from './store'

vi.mock('@/kit/sound', () => ({ ring: vi.fn(async () => undefined) }))
const vibrate = vi.fn()
Object.assign(navigator, { vibrate })

const ME = 'im-1'
const self = { userID: ME, globalRecvMsgOpt: 0, allowBeep: 1, allowVibration: 1 } as SelfInfo
/**
 * One id serves as conversation and user id, so a message sent by `anna` finds
 * `conversation('anna')` through its `userID`.
 */
const conversation = (id: string, more: Partial<Conversation> = {}) =>
  ({ conversationID: id, userID: id, groupID: '', recvMsgOpt: OptType.Nomal, ...more }) as Conversation
const group = { conversationID: 'group', userID: '', groupID: 'g1' }
/**
 * Random ids keep messages apart; tests that check read marks set their own.
 */
const message = (more: Partial<Message> = {}) =>
  ({
    clientMsgID: String(Math.random()),
    contentType: MessageType.TEXTMESSAGE,
    sessionType: SessionType.Single,
    sendID: 'anna',
    recvID: ME,
    groupID: '',
    ...more,
  }) as Message
const inGroup = { sessionType: SessionType.WorkingGroup, groupID: 'g1', recvID: '' }

/**
 * The callback is never called, so the promise in `compatibleAPI` stays pending; only the
 * arguments matter.
 */
const markAsRead = vi.spyOn(IMApi, 'markMessageAsReadByConID').mockImplementation(() => undefined)
/**
 * Cuts off the operation id in front and the callback behind, which leaves the conversation id and
 * the message ids.
 */
const marks = () => markAsRead.mock.calls.map(([, ...mark]) => mark.slice(0, 2))
const lookUp = vi.spyOn(IMApi, 'getOneConversation')

/** Every test begins its clock anew, so each lets more time pass than all before it: no burst goes on. */
let clock = 0

beforeEach(async () => {
  // Clears the recorded calls but keeps the implementations, so `markAsRead` still does nothing
  // real.
  vi.clearAllMocks()
  vi.useFakeTimers()
  await vi.advanceTimersByTimeAsync((clock += 10_000))
  vi.spyOn(console, 'info').mockImplementation(() => undefined)
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android')
  // Reached only for senders missing from the list set below, such as `boris`. For `nobody` the
  // non-zero code makes `compatibleAPI` reject, and `newMessageNotify` then stays silent.
  lookUp.mockImplementation((_, __, id, callback) =>
    callback({ errCode: id === 'nobody' ? 1 : 0, errMsg: '', data: JSON.stringify(conversation(id)) }),
  )
  store.user.SET_SELF_INFO(self)
  store.user.SET_IS_SYNCING(false)
  store.conversation.resetConversationState()
  store.message.resetMessageState()
  store.conversation.SET_CONVERSATION_LIST([conversation('anna'), conversation('group', group)])
  usePageTable({ route: () => undefined, tabs: ['/messages'] })
  startPages()
  openPage('/chat' as PagePath)
  // `isChatSeen` needs a shown page that is registered here; without one, messages of the open
  // chat would ring.
  onPage(showsChat)
})

test.each<[string, [sound: number, vibration: number], () => unknown]>([
  ['a message', [1, 1], () => handleNewMessage(message())],
  ['a message in a group', [1, 1], () => handleNewMessage(message(inGroup))],
  ['the first message of somebody', [1, 1], () => handleNewMessage(message({ sendID: 'boris' }))],
  ['a conversation that cannot be found', [0, 0], () => handleNewMessage(message({ sendID: 'nobody' }))],
  ['an own message from another phone', [0, 0], () => handleNewMessage(message({ sendID: ME }))],
  ['typing', [0, 0], () => handleNewMessage(message({ contentType: MessageType.TYPINGMESSAGE }))],
  [
    'a burst behind a muted group',
    [1, 1],
    () => {
      const muted = conversation('group', { ...group, recvMsgOpt: OptType.Mute })
      store.conversation.SET_CONVERSATION_LIST([conversation('anna'), muted])
      // Muted messages are dropped before they reach the burst limit. Three of these five come
      // from `anna`, and the first of them sounds for all three; a limit applied earlier would let
      // the muted group swallow it.
      for (const more of [inGroup, {}, {}, inGroup, {}]) handleNewMessage(message(more))
    },
  ],
  [
    'notices switched off',
    [0, 0],
    () => {
      storage.set(`${ME}_DisableNotify`, true)
      handleNewMessage(message())
    },
  ],
  [
    'a user who wants no messages told',
    [0, 0],
    () => {
      store.user.SET_SELF_INFO({ ...self, globalRecvMsgOpt: OptType.WithoutNotify })
      handleNewMessage(message())
    },
  ],
  [
    'sound alone',
    [1, 0],
    () => {
      store.user.SET_SELF_INFO({ ...self, allowVibration: 2 })
      handleNewMessage(message())
    },
  ],
  [
    'a first load under way',
    [0, 0],
    () => {
      store.user.SET_IS_SYNCING(true)
      handleNewMessage(message())
    },
  ],
])('%s sounds and vibrates %j times', async (_, times, arrive) => {
  arrive()
  // The conversation is looked up asynchronously, so the alert comes only after pending promises
  // have settled.
  await vi.advanceTimersByTimeAsync(0)
  expect([ring, vibrate].map((told) => vi.mocked(told).mock.calls.length)).toEqual(times)
})

// Whatever isn't recognised as a computer has to count as a phone, even if its user agent doesn't
// mention Android.
test.each([
  [1, 'a phone with a system of its maker', 'Phone; OpenHarmony 5.0) Chrome/114 ArkWeb/4.1.6.1 Mobile'],
  [0, 'a computer', 'Windows NT 10.0; Win64; x64) Chrome/114 Safari/537.36'],
])('a message sounds %i times on %s', async (times, _, agent) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(`Mozilla/5.0 (${agent}`)
  handleNewMessage(message())
  await vi.advanceTimersByTimeAsync(0)
  expect(ring).toHaveBeenCalledTimes(times)
})

// The third argument of `push.show` is true when the device neither vibrates nor rings, as on
// computers.
test.each([
  ['a phone', 'Linux; Android 13; V2218A) Chrome/120 Mobile Safari/537.36', false],
  ['a computer', 'Windows NT 10.0; Win64; x64) Chrome/120 Safari/537.36', true],
])('a message is shown on %s whose user is elsewhere', async (_, agent, silent) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(`Mozilla/5.0 (${agent}`)
  const show = vi.spyOn(push, 'show')
  handleNewMessage(message())
  await vi.advanceTimersByTimeAsync(0)
  expect(show.mock.calls).toEqual([['澄川', '您有一条新的消息', silent]])
})

test('the open chat shows its messages, silently, and is read once they pause', async () => {
  store.conversation.SET_CURRENT_CONVERSATION(conversation('anna'))
  const heard: string[] = []
  const stops = (['TypingUpdate', 'OnlineStateCheck', 'ScrollToBottom'] as const).map((name) =>
    onEvent(name, () => heard.push(name)),
  )
  handleNewMessage(message({ content: '一', clientMsgID: '1' }))
  handleNewMessage(message({ contentType: MessageType.TYPINGMESSAGE }))
  // A revocation adds nothing to the history and doesn't scroll, yet its id is marked as read with
  // the others.
  handleNewMessage(message({ contentType: MessageType.ADVANCEREVOKEMESSAGE, clientMsgID: '2' }))
  await vi.advanceTimersByTimeAsync(1500)
  // Sent by the user from another device: it belongs to this chat because `recvID` is the partner.
  // It also restarts the two-second wait, so at 3000 ms nothing is marked yet, and at 3500 ms all
  // three ids go out in one call.
  handleNewMessage(message({ content: '二', clientMsgID: '3', sendID: ME, recvID: 'anna' }))
  await vi.advanceTimersByTimeAsync(1500)
  expect(store.storeHistoryMessageList).toMatchObject([
    { content: '一', isAppend: true },
    { content: '二', isAppend: true },
  ])
  expect(heard).toEqual(['OnlineStateCheck', 'TypingUpdate', 'ScrollToBottom', 'ScrollToBottom'])
  expect(markAsRead).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(500)
  expect(marks()).toEqual([['anna', ['1', '2', '3']]])
  expect(ring).not.toHaveBeenCalled()
  stops.forEach((stop) => stop())
})

test('a chat that the user leaves is read at once, as far as he has seen it', async () => {
  store.conversation.SET_CURRENT_CONVERSATION(conversation('anna'))
  handleNewMessage(message({ clientMsgID: 'seen' }))
  store.conversation.resetConversationState()
  expect(marks()).toEqual([['anna', ['seen']]])
  // No chat is open now, so this id isn't collected, and the timer still running from the first
  // message finds nothing to mark.
  handleNewMessage(message())
  await vi.advanceTimersByTimeAsync(2000)
  expect(markAsRead).toHaveBeenCalledTimes(1)
})

test.each<[string, () => unknown, () => unknown]>([
  ['the phone is in the pocket', () => (foreground.value = false), () => (foreground.value = true)],
  ['a page covers it', () => openPage('/settings' as PagePath), () => goBack()],
])('while %s the open chat stays unread, and says so', async (_, cover, uncover) => {
  store.conversation.SET_CURRENT_CONVERSATION(conversation('anna'))
  handleNewMessage(message({ clientMsgID: 'seen' }))
  cover()
  // Checked without letting time pass: covering the chat has to mark what was seen synchronously.
  expect(marks()).toEqual([['anna', ['seen']]])
  handleNewMessage(message({ clientMsgID: 'unseen' }))
  await vi.advanceTimersByTimeAsync(2000)
  // The one ring is for `unseen`, and the one mark is still that of `seen`: the delayed marking
  // does nothing while the chat is covered.
  expect([vi.mocked(ring).mock.calls.length, marks().length]).toEqual([1, 1])
  uncover()
  expect(marks()[1]).toEqual(['anna', ['unseen']])
})
