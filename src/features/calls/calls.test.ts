/*
 * Plays calls between the app and a colleague's phone over the sandbox messaging server, with a
 * fake in place of the media room. The list of participants is shared between the fake room and
 * the tests: connecting adds the other one, and a test takes somebody out to let him leave. Most
 * tests open a chat, let one side call, and then read the outcome from the call page, from the
 * bubbles in the chat or from what the colleague's phone was told. Lost signals are made by
 * closing, silencing or replacing sockets, and long waits by fake timers, which have to be in
 * place before the timer in question starts.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { shallowReactive } from 'vue'
import {
  formatMoment,
  navigateToDesignatedConversation,
  SessionType,
  startCall,
  store,
  uuidv4,
} from '@/features/messaging'
import type { Invitation } from '@/features/messaging/records'
import { wakeUp } from '@/features/messaging/presence'
import { signOut } from '@/features/accounts/signOut'
import { signInMessaging, signOutMessaging } from '@/features/messaging/session'
import type { MediaRoom, Participant } from '@/kit/mediaRoom'
import { modal } from '@/kit/dialogs'
import { openPage, openPages, pressBack, relaunch, resumePages, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { signIn, trouble } from '@test/app'
import { connectMessaging, openChat } from '@test/chats'
import { imIdOf, startPhone } from '@test/messaging'
import { hangUp } from '@sandbox/messaging/calls'
import { messaging } from '@sandbox/messaging/messaging'
import { findPerson } from '@sandbox/messaging/state'

/**
 * Mock factories are lifted above the imports, so what they use has to be hoisted with them. The
 * object stays the same and its fields are exchanged.
 */
const media = vi.hoisted(() => ({ room: undefined as MediaRoom | undefined, trouble: '' }))
// The room is read when one is created, so each test gets the one that was made for it.
vi.mock('@/kit/mediaRoom', () => ({ createMediaRoom: () => media.room }))

/**
 * Reactive, so that the app notices when a test changes a single field such as isReached.
 */
const participant = (id: string): Participant =>
  shallowReactive({ id, metadata: '', isLocal: id === 'me', isAudioMuted: false, isVideoMuted: false })
let participants: Participant[]
// The list and the room are made anew, as tests replace connect and empty the list.
beforeEach(() => {
  participants = shallowReactive([participant('me')])
  media.trouble = ''
  media.room = {
    participants,
    // Unless a trouble is set, the other one is in the room as soon as this phone has joined.
    async connect() {
      if (media.trouble) throw new Error(media.trouble)
      participants.push(participant('other'))
    },
    leave: vi.fn(),
    // Written back to the participant, from whom the page can learn whether the microphone is on.
    setMicrophone: async (on) => void (participants[0]!.isAudioMuted = !on),
    setCamera: async () => {},
    switchCamera: async () => {},
  }
})

const CALL = '/pages/common/livePage/index'
type Chat = Awaited<ReturnType<typeof openChat>>

/** What is asked of the colleague's phone, once it rings. */
async function invitationTo({ phone }: Chat) {
  // All invitations so far are counted, so this works for the first call to the colleague's phone
  // and would wait in vain after a second.
  await waitFor(() => expect(phone.told('onReceiveNewInvitation')).toHaveLength(1))
  const { invitation } = phone.told('onReceiveNewInvitation')[0]!
  return { opUserID: '', invitation }
}
/**
 * The short timeout lets the case in which nobody answers run out by itself; the other cases have
 * to act before that.
 */
const callColleague = ({ colleague }: Chat) =>
  startCall({
    inviteeUserIDList: [imIdOf(colleague)],
    mediaType: 'audio',
    timeout: 1,
    userInfo: { nickname: colleague.name },
  })
/**
 * Each call gets a room of its own unless the caller gives one. What is returned is the very
 * argument that cancelling, accepting or hanging up takes.
 */
async function callFrom({ phone, user }: Chat, more: Partial<Invitation> = {}) {
  const invitation: Invitation = {
    inviterUserID: '',
    inviteeUserIDList: [imIdOf(user)],
    groupID: '',
    roomID: uuidv4(),
    timeout: 30,
    mediaType: 'video',
    sessionType: SessionType.Single,
    platformID: 2,
    ...more,
  }
  await phone.call('signalingInvite', { invitation })
  return { opUserID: '', invitation }
}
/**
 * Comes back only when the call rings on the screen, so that whatever follows meets a ringing
 * phone.
 */
async function beCalled(chat: Chat) {
  const call = await callFrom(chat)
  await screen.findByText('邀请你进行视频通话')
  return call
}
const tap = async (text: string) => fireEvent.click(await screen.findByText(text))
/**
 * Takes out whoever came last. The user stands first, so he stays as long as somebody else has
 * joined.
 */
const peerLeaves = () => participants.pop()

/**
 * What happens, the record it leaves in the chat, and the steps that bring it about. The record
 * itself is checked by the test that runs these rows.
 */
const calls: [string, string, (chat: Chat) => Promise<unknown>][] = [
  [
    'is refused',
    '对方已拒绝',
    async (chat) => {
      await callColleague(chat)
      await chat.phone.call('signalingReject', await invitationTo(chat))
      await screen.findByText('对方已拒绝！')
    },
  ],
  ['finds nobody', '超时未接听', callColleague],
  [
    'is given up with the back key',
    '已取消',
    async (chat) => {
      await callColleague(chat)
      await screen.findByText('等待对方接听')
      pressBack()
      // The back key asks first; the call goes on until the question is answered.
      await screen.findByText('确定要取消邀请并退出页面吗？')
      screen.getByText('继续等待')
      await tap('取消邀请')
      await waitFor(() => expect(chat.phone.told('onInvitationCancelled')).toHaveLength(1))
    },
  ],
  [
    'is answered, until the other one hangs up',
    '通话时长 00:00:00',
    async (chat) => {
      await callColleague(chat)
      await chat.phone.call('signalingAccept', await invitationTo(chat))
      await screen.findByText('挂断')
      await tap('麦克风已开')
      await screen.findByText('麦克风已关')
      peerLeaves()
    },
  ],
  [
    'is answered by somebody who cannot join',
    '对方已取消',
    async (chat) => {
      // Nobody is added to the room, so the call is accepted but the two never meet. That is why
      // it ends as cancelled and not with a duration.
      media.room!.connect = async () => {}
      await callColleague(chat)
      const call = await invitationTo(chat)
      await chat.phone.call('signalingAccept', call)
      await screen.findByText('挂断')
      await chat.phone.call('signalingHungUp', call)
      await screen.findByText('对方未能接通')
    },
  ],
  [
    'is given up while this phone still asks for the microphone',
    '对方已取消',
    async (chat) => {
      // The other one is in the room while joining never finishes, as if this phone still waited
      // for a permission.
      media.room!.connect = async () => new Promise(() => void participants.push(participant('other')))
      const { invitation } = await beCalled(chat)
      await tap('接听')
      // Two participants show that joining has begun; before that there would be nobody to leave.
      await waitFor(() => expect(participants).toHaveLength(2))
      peerLeaves()
      // The room is the first to tell the server.
      const im = messaging(chat.world)
      hangUp(im, invitation.roomID, findPerson(im, imIdOf(chat.colleague))!)
      await screen.findByText('对方未能接通')
    },
  ],
  [
    'is taken here after the caller has gone',
    '对方已取消',
    async (chat) => {
      media.room!.connect = async () => {}
      await beCalled(chat)
      // Only setTimeout is faked, and it moves along with real time, so that waiting for the
      // screen still works. It is done before answering, because a timer that had already started
      // would stay real.
      vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
      await tap('接听')
      await screen.findByText('挂断')
      // Nobody joins, so the phone itself has to end its wait for the caller within these 20
      // seconds.
      await vi.advanceTimersByTimeAsync(20_000)
      vi.useRealTimers()
      await screen.findByText('对方未能接通')
    },
  ],
  [
    'rings here and is taken',
    '通话时长 00:00:00',
    async (chat) => {
      await beCalled(chat)
      await tap('接听')
      await tap('挂断')
      // Hanging up must also let go of the room, or microphone and camera could stay in use.
      await waitFor(() => expect(media.room!.leave).toHaveBeenCalled())
    },
  ],
  [
    'rings here and is refused',
    '已拒绝',
    async (chat) => {
      await beCalled(chat)
      await tap('拒绝')
      await waitFor(() => expect(chat.phone.told('onInviteeRejected')).toHaveLength(1))
    },
  ],
  [
    'rings here until the caller gives up',
    '对方已取消',
    async (chat) => chat.phone.call('signalingCancel', await beCalled(chat)),
  ],
  [
    'rings here when the signal goes away',
    '超时未接听',
    async (chat) => {
      vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
      await beCalled(chat)
      // The open lines turn deaf without being closed, and a new one would never open. The phone
      // can't learn from the server that the call is over.
      for (const socket of chat.sockets) socket.onmessage = () => {}
      vi.stubGlobal('WebSocket', function () {
        return { send() {}, close() {} }
      })
      // The invitation lasts 30 seconds; 65 leave room for whatever the phone adds before it stops
      // by itself.
      await vi.advanceTimersByTimeAsync(65_000)
      vi.useRealTimers()
    },
  ],
  [
    'rings here and is taken on another phone',
    '已在其它端处理',
    async (chat) => {
      // A second phone of the same user, with a data directory of its own so that the two don't
      // share what they store.
      const other = startPhone(chat.world)
      other.plugin.initSDK('', {
        platform: 1,
        api_addr: '',
        ws_addr: 'ws',
        data_dir: 'other',
        object_storage: '',
        log_level: 6,
      })
      await other.signIn(chat.user)
      await other.call('signalingAccept', await beCalled(chat))
    },
  ],
]
// The bubble proves the record, as the same words may also appear as a passing message. The path
// proves that the call page has closed.
test.each(calls)('a call that %s leaves "%s" in the chat', async (_, record, happen) => {
  const chat = await openChat()
  await happen(chat)
  await screen.findByText(record, { selector: '.bubble' })
  expect(topPage()!.path).toBe('/pages/conversation/chating/index')
})

test('a call that nobody took counts as unread until its chat is opened, and one that was refused does not', async () => {
  const chat = await openChat()
  const unread = () => store.storeUnReadCount
  // The user goes back to the list, since in an open chat nothing would stay unread.
  pressBack()
  await waitFor(() => expect(topPage()!.path).toBe('/pages/conversation/conversationList/index'))
  const before = unread()
  await beCalled(chat)
  await tap('拒绝')
  // Waits until the refused call has reached the list; an unchanged count would prove nothing
  // before that.
  await screen.findByText('[通话消息]')
  expect(unread()).toBe(before)
  await chat.phone.call('signalingCancel', await beCalled(chat))
  await waitFor(() => expect(unread()).toBe(before + 1))
  await navigateToDesignatedConversation(imIdOf(chat.colleague), SessionType.Single)
  await screen.findByText('对方已取消', { selector: '.bubble' })
  await waitFor(() => expect(unread()).toBe(before))
})

test('a call comes about over a server that passes on no more of an invitation than it knows', async () => {
  const chat = await openChat()
  for (const socket of chat.sockets) {
    const hear = socket.onmessage!
    // The app hears every message as it came, except that the call's own id is cut out. It has to
    // recognise the answer to its call without it.
    socket.onmessage = ({ data }) => hear({ data: data.replace(/"callID":"[^"]*",/g, '') })
  }
  await callColleague(chat)
  await chat.phone.call('signalingAccept', await invitationTo(chat))
  await screen.findByText('挂断')
})

test('a room that cannot be joined ends the call and says why', async () => {
  const chat = await openChat()
  media.trouble = '连接失败！'
  await beCalled(chat)
  await tap('接听')
  await screen.findByText('连接失败！')
  // A call that failed on this side leaves no record, unlike the ones in the table above.
  expect(document.querySelector('.bubble')).toBeNull()
  // The colleague can be called again at once.
  await callColleague(chat)
  // Checked without waiting: the failed call must not hold up the next one.
  expect(topPage()!.path).toBe(CALL)
})

test('two whose phones have found no way to each other yet read no running time', async () => {
  const chat = await openChat()
  await callColleague(chat)
  await chat.phone.call('signalingAccept', await invitationTo(chat))
  await screen.findByText('挂断')
  // The other one has joined, but isReached isn't set for him yet. Being in the same room is not
  // enough for the clock to run.
  expect(screen.getByRole('timer').textContent).toBe('连接中...')
  participants[1]!.isReached = true
  await screen.findByText('00:00:00')
})

test('a camera that did not open as a call between two began is opened by the button that turns it', async () => {
  const chat = await openChat()
  // The spy sits on the same object that the app gets as its room, so it has to be there before
  // the call is taken.
  const setCamera = vi.spyOn(media.room!, 'setCamera')
  // Stands for a camera that failed to open. Merely switching between front and back would leave
  // it closed, so the button has to turn it on.
  participants[0]!.isVideoMuted = true
  await beCalled(chat)
  await tap('接听')
  await tap('切换摄像头')
  expect(setCamera).toHaveBeenCalledWith(true)
})

test('a phone that was without a signal when the caller gave up stops ringing once it is back', async () => {
  const chat = await openChat()
  const call = await beCalled(chat)
  // Closed before the caller gives up, so that the phone can't hear of it over these lines and has
  // to find out when it is connected again.
  for (const socket of chat.sockets) socket.close()
  await chat.phone.call('signalingCancel', call)
  await screen.findByText('对方已取消', { selector: '.bubble' })
})

/** The user calls a colleague within a group of theirs. */
async function callGroup({ user, colleague, phone }: Chat) {
  // The colleague's phone creates the group and brings the user in as a member, so both belong to
  // it when the call starts.
  const { groupID } = await phone.call('createGroup', { groupName: '值班群', groupType: 0 }, [
    { userID: imIdOf(user), roleLevel: 1 },
  ])
  await startCall({
    inviteeUserIDList: [imIdOf(colleague)],
    groupID,
    sessionType: SessionType.Group,
    mediaType: 'audio',
    timeout: 30,
    userInfo: {},
  })
}

test('a group call outlasts a refusal, but not the line to its room', async () => {
  const chat = await openChat()
  const { phone } = chat
  await callGroup(chat)
  await screen.findByText('挂断')
  const { invitation } = phone.told('onReceiveNewInvitation')[0]!
  // Between two people this would end the call; in a group others may still come, so the page
  // stays.
  await phone.call('signalingReject', { opUserID: '', invitation })
  await screen.findByText('对方已拒绝！')
  expect(topPage()!.path).toBe(CALL)
  // With only the user left, the app asks whether to end the call instead of ending it.
  peerLeaves()
  await screen.findByText('是否结束当前通话？')
  // Now not even the user himself is in the room, which is how a lost line looks. The call ends
  // without an answer, and the open question has to go with it.
  participants.length = 0
  await screen.findByText('网络已断开，通话结束')
  await waitFor(() => expect(topPage()!.path).not.toBe(CALL))
  expect(screen.queryByText('是否结束当前通话？')).toBeNull()
})

test('whoever joins a group call under the name of a colleague is known by his own', async () => {
  const chat = await openChat()
  const { user, colleague } = chat
  // The id belongs to the colleague and the nickname to the user. The name shown has to follow the
  // id, as a participant can write any nickname into his metadata.
  const groupMemberInfo = { userID: imIdOf(colleague), nickname: user.name }
  participants.push({ ...participant('third'), metadata: JSON.stringify({ groupMemberInfo }) })
  await callGroup(chat)
  await screen.findByText(new RegExp(`^${user.name} ${colleague.name} .`))
})

test('whoever doesn’t belong to a group doesn’t ring in its name', async () => {
  const chat = await openChat()
  const { phone, user, world } = chat
  const { groupID } = await phone.call('createGroup', { groupName: '值班群', groupType: 0 }, [
    { userID: imIdOf(user), roleLevel: 1 },
  ])
  // The group is handed to the user before the colleague leaves, so that it goes on without the
  // one who then calls in its name.
  await phone.call('transferGroupOwner', groupID, imIdOf(user))
  await phone.call('quitGroup', groupID)
  // Emptied so that the lookups counted below are those of this call.
  world.calls.length = 0
  await callFrom(chat, { groupID, sessionType: SessionType.Group })
  // Waiting for the lookups of members shows that the invitation was dealt with; silence right
  // after the call might be mere delay.
  await waitFor(() =>
    expect(world.calls.filter(({ name }) => name === 'getGroupMembersInfo')).toHaveLength(2),
  )
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(screen.queryByText('接听')).toBeNull()
})

test('a phone that was without a signal when it was called rings once it is back', async () => {
  const chat = await openChat()
  for (const socket of chat.sockets) socket.close()
  // This is also the check: it fails unless the call rings after the line has come back.
  await beCalled(chat)
})

/** The colleague calls again before this phone has noticed the end of the former call. */
async function beCalledAgain(chat: Chat) {
  const { invitation } = await beCalled(chat)
  await tap('接听')
  await waitFor(() => expect(participants).toHaveLength(2))
  // The server forgets the talk, so the colleague is free to call, while this phone still sees two
  // people in its room.
  messaging(chat.world).talks.delete(invitation.roomID)
  await callFrom(chat)
  await new Promise((resolve) => setTimeout(resolve, 100))
  // The second call is held back and neither rings over the first nor is shown beside it.
  expect(screen.queryByText('接听')).toBeNull()
}

test('whoever calls again before this phone has noticed the end of the former call rings once it is over', async () => {
  await beCalledAgain(await openChat())
  peerLeaves()
  await screen.findByText('接听')
})

test('a call that waits for the end of the former one does not ring at the sign-in page', async () => {
  await beCalledAgain(await openChat())
  // Signing out ends the former call as well, which is the moment at which a waiting one would
  // ring.
  await signOut()
  await screen.findByText(/欢迎来到/)
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(screen.queryByText('接听')).toBeNull()
})

/** Until the user wakes it up, his phone hears nothing. */
function lock(chat: Chat) {
  // Replaced before the lines are closed, so that each attempt to connect again gets a socket that
  // never opens.
  vi.stubGlobal('WebSocket', function () {
    return { send() {}, close() {} }
  })
  for (const socket of chat.sockets) socket.close()
  return async () => {
    // The new sockets are kept in the chat, because a later lock has to close these and not the
    // old ones.
    chat.sockets = connectMessaging(chat.world)
    await wakeUp()
  }
}

test('whoever answers in a dead spot is connected once he is out of it', async () => {
  const chat = await openChat()
  await beCalled(chat)
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
  const find = lock(chat)
  await tap('接听')
  // 15 seconds without a signal and 10 with one stay below the 30 for which the invitation lasts.
  // The answer has to be held until then instead of being given up.
  await vi.advanceTimersByTimeAsync(15_000)
  screen.getByText('取消')
  await find()
  await vi.advanceTimersByTimeAsync(10_000)
  await screen.findByText('挂断')
})

test('whoever answers in a dead spot and gives up keeps nobody waiting once he is out of it', async () => {
  const chat = await openChat()
  await beCalled(chat)
  const find = lock(chat)
  await tap('接听')
  await tap('取消')
  await find()
  // The answer that was never sent must not go out afterwards as if he were still there; the
  // caller hears that it is over.
  await waitFor(() => expect(chat.phone.told('onHangUp')).toHaveLength(1))
  // Another call rings, so neither side is left busy by the one that was given up.
  await beCalled(chat)
})

test('whoever was called while his phone was locked for long reads when that was', async () => {
  const chat = await openChat()
  // Only the date is faked, so timers and waits run on as usual while the clock can leap by an
  // hour.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  onTestFinished(() => void vi.useRealTimers())
  const unlock = lock(chat)
  const call = await callFrom(chat)
  const calledAt = Date.now()
  await chat.phone.call('signalingCancel', call)
  // An hour passes before the phone wakes up. A record stamped on waking would be 3,600,000
  // milliseconds late, far beyond the 60,000 allowed below.
  vi.setSystemTime(calledAt + 3_600_000)
  chat.phone.write('下午开会', { user: chat.user })
  await unlock()
  await screen.findByText('对方已取消', { selector: '.bubble' })
  const { sendTime } = store.storeHistoryMessageList.at(-1)!
  expect(sendTime - calledAt).toBeLessThan(60_000)
  screen.getByText(formatMoment(sendTime))
})

test('a call over which the phone was locked stands in the chat with its time', async () => {
  const chat = await openChat()
  const call = await beCalled(chat)
  const rangAt = Date.now()
  // The clock leaps while the call still rings, so the cancellation arrives an hour later by this
  // phone's time. The record has to keep to the time of the ringing.
  vi.useFakeTimers({ toFake: ['Date'], now: rangAt + 3_600_000 })
  onTestFinished(() => void vi.useRealTimers())
  await chat.phone.call('signalingCancel', call)
  await screen.findByText('对方已取消', { selector: '.bubble' })
  expect(store.storeHistoryMessageList.at(-1)!.sendTime - rangAt).toBeLessThan(70_000)
})

/** Opens the chat of a group, and answers how the colleague calls the user there. */
async function openGroup({ user, phone }: Chat) {
  const { groupID } = await phone.call('createGroup', { groupName: '值班群', groupType: 0 }, [
    { userID: imIdOf(user), roleLevel: 1 },
  ])
  await navigateToDesignatedConversation(groupID, SessionType.Group)
  // A function, as each call needs an id of its own. The room is that of the group and the same
  // for all its calls, so it can't tell them apart.
  return (): Invitation => ({
    inviterUserID: '',
    inviteeUserIDList: [imIdOf(user)],
    groupID,
    roomID: groupID,
    callID: uuidv4(),
    timeout: 30,
    mediaType: 'audio',
    sessionType: SessionType.Group,
    platformID: 2,
  })
}
/**
 * Hung up right after the invitation, without waiting for it to ring anywhere.
 */
async function callInVain({ phone }: Chat, invitation: Invitation) {
  await phone.call('signalingInviteInGroup', { invitation })
  await phone.call('signalingHungUp', { opUserID: '', invitation })
}

test('each call of a group that came while the phone was locked stands in its chat once', async () => {
  const chat = await openChat()
  const callInGroup = await openGroup(chat)
  const missed = () => callInVain(chat, callInGroup())
  const records = () => screen.queryAllByText('对方已取消', { selector: '.bubble' })
  const unlock = lock(chat)
  await missed()
  await missed()
  await unlock()
  // Both calls had the same room, so telling calls apart by room would leave one record.
  await waitFor(() => expect(records()).toHaveLength(2))
  // A phone whose line was away for a moment hears of all three.
  const unlockAgain = lock(chat)
  await missed()
  await unlockAgain()
  // Two from before and the new one make three. If those heard of again were recorded again, there
  // would be five.
  await waitFor(() => expect(records()).toHaveLength(3))
})

test('a call that is given up before it rings here stands in the chat', async () => {
  const chat = await openChat()
  // Holds back what the app asks about the caller, so that the cancellation overtakes the ringing.
  trouble(chat.world, { row: { name: 'getUsersInfo' } }, { delay: 300 })
  void callFrom(chat).then((call) => chat.phone.call('signalingCancel', call))
  await screen.findByText('对方已取消', { selector: '.bubble' })
  // Longer than the delay of 300, so that a call page opened by the late answer would be seen.
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(topPage()!.path).not.toBe(CALL)
})

test('whoever was asked into a group call once more, too shortly to ring, finds that in the chat as well', async () => {
  const chat = await openChat()
  const invitation = (await openGroup(chat))()
  await chat.phone.call('signalingInviteInGroup', { invitation })
  await tap('拒绝')
  await screen.findByText('已拒绝', { selector: '.bubble' })
  // Set after the first call was refused, so it is the second that is over before it can ring.
  trouble(chat.world, { row: { name: 'getGroupMembersInfo' } }, { delay: 300 })
  // The same invitation with the same id as before. Having recorded that id once must not swallow
  // the second record.
  await callInVain(chat, invitation)
  await screen.findByText('对方已取消', { selector: '.bubble' })
})

test('a call lies over popups and questions, which are there again when it is over', async () => {
  const chat = await openChat()
  // Builds up layers: a page, a comment that has been typed but not sent, and a question above it.
  openPage('/pages/workInformation/viewDetail', { reportId: 'report-4' })
  await fireEvent.click(await screen.findByRole('button', { name: '评论' }))
  await fireEvent.update(await screen.findByRole('textbox'), '辛苦了')
  void modal('是否退出？')
  await screen.findByText('是否退出？')

  const call = await beCalled(chat)
  // Asked anew each time, as the field goes away during the call and comes back afterwards.
  const field = () => screen.queryByRole<HTMLTextAreaElement>('textbox')
  expect([field(), screen.queryByText('是否退出？')]).toEqual([null, null])
  // What lies below a call may be made inert, but the button that answers it must not be inside
  // such a part.
  expect(screen.getByText('接听').closest('[inert]:not([inert="false"])')).toBeNull()
  await chat.phone.call('signalingCancel', call)
  await screen.findByText('是否退出？')
  // Closes the question alone; the comment below it still has its text.
  pressBack()
  expect(field()!.value).toBe('辛苦了')
})

test('whoever loses his session in a call comes back to the chat below it', async () => {
  const chat = await openChat()
  await beCalled(chat)
  await tap('接听')
  await screen.findByText('挂断')
  // Remembered before the relaunch replaces them, and with the call page still on top.
  const pages = openPages()
  relaunch('/pages/login/index')
  await signOutMessaging()
  await screen.findByText(/欢迎来到/)

  signIn(chat.world, chat.user)
  // The remembered pages come back without the call, whose room is gone; the chat below it is on
  // top.
  resumePages(pages)
  await waitFor(() => expect(topPage()!.path).toBe('/pages/conversation/chating/index'))
  await signInMessaging(imIdOf(chat.user))
  await waitFor(() => expect(store.storeCurrentConversation.userID).toBe(imIdOf(chat.colleague)))
  // Checked once more, since signing in to messaging must not bring the call back either.
  expect(topPage()!.path).toBe('/pages/conversation/chating/index')
})

test('whoever finds the phone at the sign-in page, where a session has run out, is not called as its user', async () => {
  const chat = await openChat()
  storage.remove('loginType')
  // The session ran out a moment ago, so opening the home page leads to the sign-in page.
  storage.set('tokenexp', Date.now() - 1)
  relaunch('/pages/home/index2')
  await screen.findByText(/欢迎来到/)
  // Messaging has to have let go of its user before the colleague calls; otherwise the call might
  // still ring rightly.
  await waitFor(() => expect(store.storeAuthData.userID).toBeUndefined())
  await callFrom(chat)
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(screen.queryByText('邀请你进行视频通话')).toBeNull()
})
