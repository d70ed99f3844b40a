/*
 * Checks friendship, blocking, profile changes and one-to-one and group calls, as two or more test
 * phones see them against one sandbox world. A phone acts with call or write, and the effect is
 * read either from the answer or from the events that another phone was told. Events reach the
 * other side with a delay, hence the polling; a caller's own answers are compared at once. Each
 * test starts with a new world and with Anna and Boris signed in as strangers.
 */
import { beforeEach, expect, test } from 'vitest'
import { GroupMemberRole, SessionType } from '@/kit/messaging/codes'
import type { Invitation } from '@/kit/messaging/records'
import { imIdOf, startPhone, startPhones, type TestPhone } from '@test/messaging'
import { users, type User } from '../prefecture/users'
import { createWorld, type World } from '../machinery/world'
import { messaging } from './messaging'

let world: World
let anna: User
let boris: User
let a: TestPhone
let b: TestPhone

// People and phones come back in the same order, so a belongs to Anna and b to Boris.
beforeEach(async () => {
  world = createWorld()
  const { people, phones } = await startPhones(world, 2)
  ;[anna, boris] = people as [User, User]
  ;[a, b] = phones as [TestPhone, TestPhone]
})

/**
 * A function, because anna is not set until beforeEach has run. Despite its name, toUserID holds
 * the applicant here, as Boris is the one who answers.
 */
const request = () => ({ toUserID: imIdOf(anna), handleMsg: '' })
const befriend = async () => {
  await a.call('addFriend', { toUserID: imIdOf(boris), reqMsg: '我是王家湾村网格员' })
  await b.call('acceptFriendApplication', request())
}

test('an application becomes a friendship, which ends for both', async () => {
  await a.call('addFriend', { toUserID: imIdOf(boris), reqMsg: '你好' })
  expect(await a.call('getSendFriendApplicationList')).toMatchObject([{ handleResult: 0 }])
  await expect.poll(() => b.call('getRecvFriendApplicationList')).toMatchObject([{ fromNickname: anna.name }])
  await b.call('acceptFriendApplication', request())
  // The applicant hears of the answer too, with handleResult gone from 0 to 1.
  await expect.poll(() => a.told('onFriendApplicationAccepted')).toMatchObject([{ handleResult: 1 }])
  // The application no longer waits, so a second answer is refused even though it differs from the
  // first.
  await expect(b.call('refuseFriendApplication', request())).rejects.toThrow('申请不存在')
  expect(await b.call('getFriendList')).toMatchObject([{ friendInfo: { userID: imIdOf(anna) } }])

  // The remark replaces Anna's name just in what Boris sees, both in his conversations and in her
  // profile.
  await b.call('setFriendRemark', { toUserID: imIdOf(anna), remark: '王姐' })
  expect(await b.call('getAllConversationList')).toMatchObject([{ showName: '王姐' }])
  expect(await b.call('getUsersInfo', [imIdOf(anna)])).toMatchObject([{ friendInfo: { remark: '王姐' } }])
  // Anna ends the friendship, yet it is Boris's list that is checked, since both sides must lose
  // the entry.
  await a.call('deleteFriend', imIdOf(boris))
  await expect.poll(() => b.call('getFriendList')).toEqual([])
})

// The preparations are functions because b and world are created anew before each case; values
// read while the table is built would still be undefined.
test.each([
  ['somebody who blocked the sender', 600, () => b.call('addBlack', imIdOf(anna))],
  [
    'a stranger, where only friends may write',
    601,
    async () => void (messaging(world).config.allowSendMsgNotFriend = 2),
  ],
])('a message to %s is refused', async (_, errCode, prepare) => {
  await prepare()
  // Writing does not throw when the server refuses; the failure arrives as an event that carries
  // the code.
  a.write('你好', { user: boris })
  await expect
    .poll(() => a.heard.find(({ event }) => event === 'sendMessageFailed')?.payload)
    .toMatchObject({ errCode })
  // The receiver must not learn that somebody tried.
  expect(b.told('onRecvNewMessages')).toEqual([])
})

// Silence cannot be waited for, so a second signal follows once the block is lifted. One message
// in the end means that the first was dropped; two would mean that it got through.
test('nobody sees a sender whom he blocked typing', async () => {
  await b.call('addBlack', imIdOf(anna))
  await a.call('typingStatusUpdate', imIdOf(boris), 'yes')
  await b.call('removeBlack', imIdOf(anna))
  await a.call('typingStatusUpdate', imIdOf(boris), 'yes')
  await expect.poll(() => b.told('onRecvNewMessages')).toHaveLength(1)
})

// Boris is a friend and Cleo has merely written to Anna, so the two phones cover both ways in
// which a new name has to spread.
test('a changed profile reaches its owner, his friends and those who write with him', async () => {
  const [cleo] = [...users(world).values()].slice(102) as [User]
  const c = startPhone(world)
  await c.signIn(cleo)
  c.write('你好', { user: anna })
  await befriend()
  // The foreign userID is sent on purpose: the nickname changes, but Anna must keep her own ID.
  await a.call('setSelfInfo', { nickname: '小王', userID: imIdOf(boris) })
  expect(await a.call('getSelfUserInfo')).toMatchObject({
    userID: imIdOf(anna),
    nickname: '小王',
    allowBeep: 1,
  })
  await expect.poll(() => b.told('onFriendInfoChanged')).toMatchObject([{ nickname: '小王' }])
  for (const phone of [b, c])
    await expect.poll(() => phone.call('getAllConversationList')).toMatchObject([{ showName: '小王' }])
})

// Follows one call through ringing, answer and hanging up, then through cancelling, a cancellation
// that overtakes its invitation, and a change of phone.
test('a call rings, is answered once, and can be taken back', async () => {
  const invitation: Invitation = {
    inviterUserID: imIdOf(anna),
    inviteeUserIDList: [imIdOf(boris)],
    groupID: '',
    roomID: 'room-1',
    timeout: 30,
    mediaType: 'audio',
    sessionType: SessionType.Single,
    platformID: 2,
  }
  // Nobody is busy, and the answer says so with null, not with an empty list.
  expect(await a.call('signalingInvite', { invitation })).toMatchObject({ busyLineUserIDList: null })
  await expect.poll(() => b.told('onReceiveNewInvitation')).toEqual([{ invitation, opUserID: imIdOf(anna) }])
  const [cleo] = [...users(world).values()].slice(102) as [User]
  const c = startPhone(world)
  await c.signIn(cleo)
  // Boris has not answered yet, but a ringing phone already counts as busy.
  expect(await c.call('signalingInvite', { invitation: { ...invitation, roomID: 'room-2' } })).toMatchObject({
    busyLineUserIDList: [imIdOf(boris)],
  })

  const answer = { opUserID: imIdOf(boris), invitation }
  const { token } = await b.call('signalingAccept', answer)
  expect(token).toBeTruthy()
  await expect.poll(() => a.told('onInviteeAccepted')).toHaveLength(1)
  // The call was accepted a moment ago, so it can no longer be rejected.
  await expect(b.call('signalingReject', answer)).rejects.toThrow('通话已结束')

  // Who talks is busy, until one of the two hangs up.
  const busy = async () => {
    // A new room for each try keeps one probe from meeting the traces of another.
    const room = { ...invitation, roomID: `room-${Math.random()}` }
    const { busyLineUserIDList } = await c.call('signalingInvite', { invitation: room })
    // A probe that found Boris free has made his phone ring; without cancelling it he would be
    // busy for the next check.
    if (!busyLineUserIDList) await c.call('signalingCancel', { opUserID: '', invitation: room })
    return Boolean(busyLineUserIDList)
  }
  expect(await busy()).toBe(true)
  // Anna hangs up, and this frees Boris as well, since a call between two ends with either of
  // them.
  await a.call('signalingHungUp', answer)
  expect(await busy()).toBe(false)

  await a.call('signalingInvite', { invitation })
  await a.call('signalingCancel', { opUserID: imIdOf(anna), invitation })
  await expect.poll(() => b.told('onInvitationCancelled').at(-1)?.opUserID).toBe(imIdOf(anna))

  // On a bad line the invitation may come after the user has given up.
  const late = { ...invitation, roomID: 'late' }
  // The cancellation fails because no such call exists yet, but it has to be remembered: the
  // invitation that follows is refused instead of ringing.
  await expect(a.call('signalingCancel', { opUserID: '', invitation: late })).rejects.toThrow('通话已结束')
  await expect(a.call('signalingInvite', { invitation: late })).rejects.toThrow('通话已结束')

  // Who calls from another phone no longer waits on the first one.
  const second = startPhone(world)
  // Its own platform and data directory make this a second device of Anna's and not a restart of
  // the first.
  const config = { platform: 1, api_addr: '', ws_addr: 'ws', data_dir: 'second' }
  second.plugin.initSDK('', { ...config, object_storage: '', log_level: 6 })
  await second.signIn(anna)
  await a.call('signalingInvite', { invitation })
  await second.call('signalingInvite', { invitation: { ...invitation, roomID: 'room-3' } })
  // The first phone is told about the call that it was waiting on, room-1, and not about room-3.
  await expect.poll(() => a.told('onInviteeAcceptedByOtherDevice')).toMatchObject([{ invitation }])
})

// Anna sends invitations that name Boris as the inviter. The room of a group to which she does not
// belong is refused; in a room of her own the call goes through, but under her name.
test('a caller shows his own name and gets into no room that belongs to others', async () => {
  const { groupID } = await b.call('createGroup', { groupName: '值班群', groupType: 0 }, [])
  const invitation = {
    inviterUserID: imIdOf(boris),
    inviteeUserIDList: [imIdOf(boris)],
    groupID: '',
    roomID: groupID,
    timeout: 30,
    mediaType: 'audio',
    sessionType: SessionType.Single,
    platformID: 2,
  } as const satisfies Invitation
  await expect(a.call('signalingInvite', { invitation })).rejects.toThrow('没有权限')
  await a.call('signalingInvite', { invitation: { ...invitation, roomID: 'own' } })
  await expect
    .poll(() => b.told('onReceiveNewInvitation'))
    .toMatchObject([{ invitation: { inviterUserID: imIdOf(anna) } }])
})

// Anna calls Boris and Cleo in the group and hangs up while Cleo's phone still rings. Cleo's late
// answer must not pull Anna out of the talk that she has begun with Dora meanwhile.
test('who has left a group call can be called, and talks on when the last of those he called answers', async () => {
  const [cleo, dora] = [...users(world).values()].slice(102) as [User, User]
  const [c, d] = [startPhone(world), startPhone(world)]
  await c.signIn(cleo)
  await d.signIn(dora)
  const members = [boris, cleo].map((user) => ({ userID: imIdOf(user), roleLevel: GroupMemberRole.Nomal }))
  const { groupID } = await a.call('createGroup', { groupName: '值班群', groupType: 0 }, members)
  const invitation: Invitation = {
    inviterUserID: '',
    inviteeUserIDList: members.map(({ userID }) => userID),
    groupID,
    roomID: groupID,
    timeout: 30,
    mediaType: 'audio',
    sessionType: SessionType.Group,
    platformID: 2,
  }
  const inGroup = { opUserID: '', invitation }
  await a.call('signalingInviteInGroup', { invitation })
  await b.call('signalingAccept', inGroup)
  await a.call('signalingHungUp', inGroup)

  const single = { ...invitation, groupID: '', roomID: 'room-1', sessionType: SessionType.Single }
  const ringing = await d.call('signalingInvite', {
    invitation: { ...single, inviteeUserIDList: [imIdOf(anna)] },
  })
  // Having left the group call, Anna is free, although the call itself goes on.
  expect(ringing.busyLineUserIDList).toBeNull()
  await a.call('signalingAccept', { opUserID: '', invitation: single })
  await c.call('signalingAccept', inGroup)
  // The set keeps the order of arrival: Dora, who called, and then Anna.
  expect([...messaging(world).talks.get('room-1')!.people].map(({ info }) => info.userID)).toEqual([
    imIdOf(dora),
    imIdOf(anna),
  ])
})
