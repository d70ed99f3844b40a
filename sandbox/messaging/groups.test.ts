/*
 * Checks what the members of a group may do and what the others get to see of it, from roles,
 * mutes and revoked messages to applications, invitations and group calls. Before each test a
 * world is built in which an owner founds a group with one admin and two ordinary members, while a
 * fifth person stays outside. People and phones are looked up by these role names. Effects on
 * other phones arrive later and are polled for, and time limits are crossed by setting the world's
 * clock.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Member, RoomFrame } from '@/kit/mediaRoom/protocol'
import {
  GroupAtType,
  GroupMemberRole,
  GroupVerificationTypes,
  MessageType,
  SessionType,
} from '@/kit/messaging/codes'
import type { Invitation } from '@/kit/messaging/records'
import { imIdOf, startPhone, startPhones, type TestPhone } from '@test/messaging'
import { openSeat } from '../calls/rooms'
import type { User } from '../prefecture/users'
import { createWorld, type World } from '../machinery/world'
import { messaging } from './messaging'

/**
 * The order ties each name to a started phone. The first four make up the group, and the outsider
 * is signed in without belonging to it.
 */
const names = ['owner', 'admin', 'member', 'other', 'outsider'] as const
type Name = (typeof names)[number]

let world: World
let people: Record<Name, User>
let phones: Record<Name, TestPhone>
let groupID: string
/**
 * Looks the person up when called, because people is filled anew before each test.
 */
const id = (name: Name) => imIdOf(people[name])

beforeEach(async () => {
  world = createWorld()
  const started = await startPhones(world, names.length)
  people = Object.fromEntries(names.map((name, index) => [name, started.people[index]])) as typeof people
  phones = Object.fromEntries(names.map((name, index) => [name, started.phones[index]])) as typeof phones
  // The owner is not in the list, as founding the group makes him a member; with the three named
  // here it has four.
  const group = await phones.owner.call('createGroup', { groupName: '平安工作群', groupType: 0 }, [
    { userID: id('admin'), roleLevel: GroupMemberRole.Admin },
    { userID: id('member'), roleLevel: GroupMemberRole.Nomal },
    { userID: id('other'), roleLevel: GroupMemberRole.Nomal },
  ])
  groupID = group.groupID
})

/** Writes a text; answers whether it was sent. */
async function writes(name: Name) {
  const { write, heard } = phones[name]
  const sent = write('在吗', { groupID })
  // Several messages may have been written from this phone, so the event has to contain the ID of
  // this one, whether it tells of success or failure.
  const outcome = () =>
    heard.find(
      ({ event, payload }) => event.startsWith('sendMessage') && (payload.message as string).includes(sent),
    )?.event
  await expect.poll(outcome).toBeTruthy()
  return outcome() === 'sendMessageSuccess'
}
/**
 * Turns the answer into a yes or no. Any failure counts as no, whatever its reason.
 */
const may = (name: Name, run: (phone: TestPhone) => Promise<unknown>) =>
  run(phones[name]).then(
    () => true,
    () => false,
  )

/**
 * Each entry has a title, the action and those who may do it, ordered from the highest rank down.
 * An empty list means that nobody may, as with removing the owner.
 */
const actions: [string, (phone: TestPhone) => Promise<unknown>, Name[]][] = [
  [
    'changes the name',
    ({ call }) => call('setGroupInfo', groupID, { groupName: '新名称' }),
    ['owner', 'admin'],
  ],
  ['sets the verification', ({ call }) => call('setGroupVerification', groupID, 2), ['owner', 'admin']],
  ['mutes all', ({ call }) => call('changeGroupMute', groupID, true), ['owner', 'admin']],
  [
    'mutes a member',
    ({ call }) => call('changeGroupMemberMute', groupID, id('other'), 60),
    ['owner', 'admin'],
  ],
  ['mutes the admin', ({ call }) => call('changeGroupMemberMute', groupID, id('admin'), 60), ['owner']],
  ['removes a member', ({ call }) => call('kickGroupMember', groupID, '', [id('other')]), ['owner', 'admin']],
  ['removes the admin', ({ call }) => call('kickGroupMember', groupID, '', [id('admin')]), ['owner']],
  ['removes the owner', ({ call }) => call('kickGroupMember', groupID, '', [id('owner')]), []],
  ['gives a role', ({ call }) => call('setGroupMemberRoleLevel', groupID, id('other'), 3), ['owner']],
  ['hands the group over', ({ call }) => call('transferGroupOwner', groupID, id('other')), ['owner']],
  ['dismisses the group', ({ call }) => call('dismissGroup', groupID), ['owner']],
  [
    'invites',
    ({ call }) => call('inviteUserToGroup', groupID, '', [id('outsider')]),
    ['owner', 'admin', 'member'],
  ],
]
test.each(actions)('who %s', async (_, action, allowed) => {
  // Those who may not come first: they leave everything as it is.
  for (const name of names.filter((name) => name !== 'other' && !allowed.includes(name)))
    expect([name, await may(name, action)]).toEqual([name, false])
  // A success changes the group, so just one person tries. The last in the list has the lowest
  // rank of those allowed.
  if (allowed.length) expect(await may(allowed.at(-1)!, action)).toBe(true)
})

test('who may write while members are muted, and after the end', async () => {
  const { owner } = phones
  expect(await writes('member')).toBe(true)
  // The outsider fails for not being a member; no mute is in force yet.
  expect(await writes('outsider')).toBe(false)
  await owner.call('changeGroupMute', groupID, true)
  // A mute for all holds back ordinary members and leaves admin and owner free to write.
  expect([await writes('member'), await writes('admin'), await writes('owner')]).toEqual([false, true, true])
  // A mute of his own silences the admin all the same.
  await owner.call('changeGroupMemberMute', groupID, id('admin'), 60)
  expect(await writes('admin')).toBe(false)
  // One second more than the 60 that the mute lasts. The group as a whole is still muted, which
  // does not affect an admin.
  world.setClock(new Date(world.now() + 61_000))
  expect(await writes('admin')).toBe(true)
  // Nobody could lift the mute of a new owner.
  await owner.call('changeGroupMemberMute', groupID, id('admin'), 60)
  // The admin is muted again when he becomes the owner, and the transfer has to clear that.
  await owner.call('transferGroupOwner', groupID, id('admin'))
  expect(await writes('admin')).toBe(true)
  // The group goes back, because dismissing it takes the owner.
  await phones.admin.call('transferGroupOwner', groupID, id('owner'))
  await owner.call('dismissGroup', groupID)
  // The end of the group silences even its owner.
  expect(await writes('owner')).toBe(false)
  // A dissolved group stays until its conversation is removed.
  const { call } = phones.member
  await expect.poll(() => call('getJoinedGroupList')).toMatchObject([{ groupID, status: 2 }])
  // Removing the conversation is what finally takes the dissolved group off the member's list.
  await call('deleteConversationFromLocalAndSvr', `group_${groupID}`)
  expect(await call('getJoinedGroupList')).toEqual([])
})

test('who may take a message back, and what remains of it', async () => {
  const { member, admin, other } = phones
  const messageOf = async (phone: TestPhone) => {
    const clientMsgID = phone.write('发错了', { groupID })
    // Waits for the success event, since the message can be revoked once the server has taken it.
    // The event also supplies the full message that the call expects.
    await expect.poll(() => phone.told('sendMessageSuccess').at(-1)?.clientMsgID).toBe(clientMsgID)
    return phone.told('sendMessageSuccess').at(-1)!
  }
  const [first, second] = [await messageOf(member), await messageOf(member)]
  // Another ordinary member may not; the next line shows that the author may.
  expect(await may('other', ({ call }) => call('newRevokeMessage', first))).toBe(false)
  await member.call('newRevokeMessage', first)
  await expect.poll(() => other.told('onNewRecvMessageRevoked')).toMatchObject([{ revokerID: id('member') }])
  const { messageList } = await other.call('getAdvancedHistoryMessageList', {
    conversationID: `group_${groupID}`,
    count: 2,
  })
  // The place in the history stays, but the text must be gone from the whole message, not just
  // from its visible part.
  expect(messageList[0]).toMatchObject({ contentType: MessageType.ADVANCEREVOKEMESSAGE })
  expect(JSON.stringify(messageList[0])).not.toContain('发错了')
  // Revoking twice is accepted quietly, and the members do not hear of it a second time.
  await admin.call('newRevokeMessage', first)
  expect(other.told('onNewRecvMessageRevoked')).toHaveLength(1)

  // 1441 minutes are a day and a minute, which is too late for the author.
  world.setClock(new Date(world.now() + 1441 * 60_000))
  // After this leap in time both people sign in afresh, each on the device he had before.
  const renewed = startPhone(world, member.device)
  await renewed.signIn(people.member)
  await expect(renewed.call('newRevokeMessage', second)).rejects.toThrow('超过撤回时间')
  const manager = startPhone(world, admin.device)
  await manager.signIn(people.admin)
  // The time limit does not bind an admin: the message that its author could no longer take back
  // goes away here.
  await manager.call('newRevokeMessage', second)
})

// The mark goes from AtMe to AtAll to AtGroupNotice, as each later event replaces the one before
// it, until the member resets it.
test('mentions and announcements mark the conversation until they are seen', async () => {
  const { owner, member, other } = phones
  const at = (ids: string[]) => {
    const message = owner.plugin.createTextAtMessage('', '请看', ids, [], '')
    owner.plugin.sendMessage('', message, '', groupID, {} as never)
  }
  // Reads the mark from the latest change that the phone was told of, not from a new request.
  const mark = (phone: TestPhone) => phone.told('onConversationChanged').at(-1)?.[0]?.groupAtType
  at([id('member')])
  await expect.poll(() => mark(member)).toBe(GroupAtType.AtMe)
  at(['AtAllTag'])
  // The mention of everybody reaches the other member too, who had no part in the first one.
  await expect.poll(() => [mark(member), mark(other)]).toEqual([GroupAtType.AtAll, GroupAtType.AtAll])
  await owner.call('setGroupInfo', groupID, { notification: '周五开会' })
  await expect.poll(() => mark(member)).toBe(GroupAtType.AtGroupNotice)
  await member.call('resetConversationGroupAtType', `group_${groupID}`)
  // No polling here: the change must have reached the phone by the time the reset is answered.
  expect(mark(member)).toBe(GroupAtType.AtNormal)
})

test('an announcement counts as unread, and another change of the group does not', async () => {
  const { owner, member } = phones
  const unread = () => member.told('onConversationChanged').at(-1)?.[0]?.unreadCount ?? 0
  // Founding the group may have left unread messages, so the test counts from here and not from
  // zero.
  const before = unread()
  await owner.call('setGroupInfo', groupID, { notification: '周五开会' })
  await expect.poll(unread).toBe(before + 1)
  // Renaming also puts a notice into the conversation, but the count stays at before + 1 while the
  // new name shows.
  await owner.call('setGroupInfo', groupID, { groupName: '巡逻组' })
  await expect
    .poll(() => member.told('onConversationChanged').at(-1)?.[0])
    .toMatchObject({ showName: '巡逻组', unreadCount: before + 1 })
  // The list of messages is empty, and still the whole conversation counts as read.
  await member.call('markMessageAsReadByConID', `group_${groupID}`, [])
  expect(unread()).toBe(0)
})

test('readers of a group message are told to its sender', async () => {
  const { owner, member, other } = phones
  const sent = owner.write('收到请回复', { groupID })
  await expect.poll(() => other.told('onRecvNewMessages').flat().at(-1)?.clientMsgID).toBe(sent)
  // One after the other, so that the receipts and the list of readers below have a fixed order.
  for (const phone of [member, other]) await phone.call('markGroupMessageAsRead', groupID, [sent])
  await expect
    .poll(() => owner.told('onRecvGroupReadReceipt').flat())
    .toMatchObject([{ userID: id('member') }, { userID: id('other'), msgIDList: [sent] }])
  const page = await owner.call('getAdvancedHistoryMessageList', {
    conversationID: `group_${groupID}`,
    count: 1,
  })
  // The sender is not among the readers but does count as a member: two of four have read it.
  expect(page.messageList[0]!.attachedInfoElem!.groupHasReadInfo).toEqual({
    hasReadUserIDList: [id('member'), id('other')],
    hasReadCount: 2,
    groupMemberCount: 4,
  })
})

test('an application goes to those who manage the group, and lets its author in', async () => {
  const { owner, admin, member, outsider } = phones
  // A new group does not let people in at once, so this leaves an application and no membership.
  await outsider.call('joinGroup', groupID, '我是新来的', 3)
  await expect
    .poll(() => admin.call('getRecvGroupApplicationList'))
    .toMatchObject([{ userID: id('outsider') }])
  expect(await outsider.call('getSendGroupApplicationList')).toMatchObject([{ groupID, handleResult: 0 }])
  // An ordinary member gets no sight of the application.
  expect(await member.call('getRecvGroupApplicationList')).toEqual([])
  // The application was made before this promotion, so the new admin must be shown what already
  // waits.
  await owner.call('setGroupMemberRoleLevel', groupID, id('other'), GroupMemberRole.Admin)
  await expect.poll(() => phones.other.call('getRecvGroupApplicationList')).toHaveLength(1)
  expect(await may('member', ({ call }) => call('acceptGroupApplication', groupID, id('outsider'), ''))).toBe(
    false,
  )
  await admin.call('acceptGroupApplication', groupID, id('outsider'), '')
  // Four members and the newcomer make five.
  await expect.poll(() => outsider.told('onJoinedGroupAdded')).toMatchObject([{ groupID, memberCount: 5 }])
  expect(await owner.call('getRecvGroupApplicationList')).toMatchObject([{ handleResult: 1 }])
  // The admin has already accepted, so the owner comes too late to refuse.
  await expect(owner.call('refuseGroupApplication', groupID, id('outsider'), '')).rejects.toThrow(
    '申请不存在',
  )
  // Asks for far more messages than he may see: his history begins with his own entry, and nothing
  // from before shows up.
  const seen = await outsider.call('getAdvancedHistoryMessageList', {
    conversationID: `group_${groupID}`,
    count: 20,
  })
  expect(seen.messageList.map(({ contentType }) => contentType)).toEqual([MessageType.MEMBERENTER])
})

test('an invitation to a closed group by a member waits for its managers', async () => {
  const { owner, member, outsider } = phones
  await owner.call('setGroupVerification', groupID, GroupVerificationTypes.AllNeed)
  // The call succeeds for the member, but ends in an application instead of a membership.
  await member.call('inviteUserToGroup', groupID, '', [id('outsider')])
  await expect.poll(() => owner.call('getRecvGroupApplicationList')).toHaveLength(1)
  // Checked after the application has arrived, so the invitation has been dealt with by now.
  expect(await outsider.call('getJoinedGroupList')).toEqual([])
})

test('members are seen by members, and invited once', async () => {
  const { member, outsider } = phones
  const list = (phone: TestPhone) => phone.call('getGroupMemberList', groupID, 0, 0, 20)
  // The four members see each other; the outsider gets an empty list and no error.
  expect([(await list(member)).length, (await list(outsider)).length]).toEqual([4, 0])
  expect(await outsider.call('getGroupMembersInfo', groupID, [id('owner')])).toEqual([])
  // Somebody who is already in the group is invited alone, which must leave no notice.
  await member.call('inviteUserToGroup', groupID, '', [id('other')])
  // A member, a newcomer and the same newcomer again: one person is added, and one is named.
  await member.call('inviteUserToGroup', groupID, '', [id('other'), id('outsider'), id('outsider')])
  const page = await member.call('getAdvancedHistoryMessageList', {
    conversationID: `group_${groupID}`,
    count: 9,
  })
  const told = page.messageList.filter(({ contentType }) => contentType === MessageType.MEMBERINVITED)
  // One notice for both invitations together, with a single name in it.
  expect(told.map(({ notificationElem }) => JSON.parse(notificationElem!.detail))).toMatchObject([
    { invitedUserList: [{ userID: id('outsider') }] },
  ])
  // The outsider asks this time and sees all five, being a member now.
  expect(await list(outsider)).toHaveLength(5)
})

test('members are searched, and listed by the time they joined', async () => {
  const { owner, member } = phones
  await member.call('setGroupMemberNickname', groupID, id('member'), '李网格')
  // Searches nicknames and not IDs, so a hit has to come from the name set above.
  const search = (keyword: string) => ({
    groupID,
    keywordList: [keyword],
    isSearchUserID: false,
    isSearchMemberNickname: true,
    offset: 0,
    count: 20,
  })
  expect(await owner.call('searchGroupMembers', search('网格'))).toMatchObject([{ userID: id('member') }])
  // Join times are in seconds while the world's clock runs in milliseconds.
  const sent = Math.round(world.now() / 1000)
  // A minute later the outsider joins, so his time lies beyond the end of the span.
  world.setClock(new Date(world.now() + 60_000))
  await owner.call('inviteUserToGroup', groupID, '', [id('outsider')])
  // Leaving out the owner and the latecomer gives admin, member and other; offset 1 then skips the
  // admin, and two remain.
  const joined = await owner.call('getGroupMemberListByJoinTimeFilter', groupID, 1, 20, 0, String(sent), [
    id('owner'),
  ])
  expect(joined.map(({ userID }) => userID)).toEqual([id('member'), id('other')])
})

test('in a group people go by the name that they have there', async () => {
  const { owner, member } = phones
  await member.call('setGroupMemberNickname', groupID, id('member'), '李网格')
  member.write('到了', { groupID })
  const last = () => owner.told('onRecvNewMessages').flat().at(-1)
  // The message carries the name from the group, not the one from the profile.
  await expect.poll(() => last()?.senderNickname).toBe('李网格')
  await member.call('newRevokeMessage', last()!)
  // The member is both author and revoker, so the same group name must appear in both places.
  await expect
    .poll(() => owner.told('onNewRecvMessageRevoked'))
    .toMatchObject([{ revokerNickname: '李网格', sourceMessageSenderNickname: '李网格' }])
  // An empty nickname gives up the name in the group, and the general one takes its place.
  await member.call('setGroupMemberNickname', groupID, id('member'), '')
  const { nickname } = await member.call('getSelfUserInfo')
  expect(nickname).not.toBe('')
  expect(await owner.call('getGroupMembersInfo', groupID, [id('member')])).toMatchObject([{ nickname }])
})

test("a unit's own group can be neither left nor dissolved", async () => {
  const im = messaging(world)
  // The mark is written straight into the sandbox's state. It lives as JSON in the ex field of the
  // group.
  im.groups.get(groupID)!.info.ex = JSON.stringify({ type: 'system' })
  expect(await may('member', ({ call }) => call('quitGroup', groupID))).toBe(false)
  expect(await may('owner', ({ call }) => call('dismissGroup', groupID))).toBe(false)
  // Without the mark the same member may leave, so it was the mark that held him back.
  im.groups.get(groupID)!.info.ex = ''
  expect(await may('member', ({ call }) => call('quitGroup', groupID))).toBe(true)
})

test('a group that was founded while the line was silent is the one that a second try answers', async () => {
  // The fake clock also runs along with real time, so that whatever waits for a timer does not
  // hang.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const { call, loseSignal, findSignal } = phones.owner
  const { groups } = messaging(world)
  // The group from beforeEach is already counted; founding is a function because it is repeated
  // with the same values.
  const [before, found] = [groups.size, () => call('createGroup', { groupName: '值班群', groupType: 0 }, [])]
  // The delay of 50 ms leaves room to lose the signal after 20 ms, while the call is still open.
  world.troubles.set('createGroup', [{ delay: 50 }])
  const failure = found().catch((error: Error) => error.message)
  await vi.advanceTimersByTimeAsync(20)
  loseSignal()
  // Lets ten seconds pass, by which time the call has given up.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await failure).toBe('网络连接失败')
  await findSignal()
  const { groupID } = await found()
  // Keys keep their order of insertion, so slicing off the first ones leaves what was founded
  // since. There is one group, and the second try was answered with it.
  expect([...groups.keys()].slice(before)).toEqual([groupID])
  // Whoever goes on wants another one.
  await found()
  // The earlier try has been answered, so the same request now founds a second group.
  expect(groups.size).toBe(before + 2)
})

test('in a call of the group everybody has his own name, and who is removed no longer hears it', async () => {
  const invitation: Invitation = {
    inviterUserID: '',
    inviteeUserIDList: [id('member')],
    groupID,
    roomID: groupID,
    timeout: 30,
    mediaType: 'audio',
    sessionType: SessionType.Group,
    platformID: 2,
  }
  // The caller gets a token of his own from the invitation, and the member gets his by accepting.
  const called = await phones.owner.call('signalingInviteInGroup', { invitation })
  const { token } = await phones.member.call('signalingAccept', { opUserID: '', invitation })
  // Takes a seat in the room as a client would and collects the frames sent to it. By default it
  // joins with the member's token, and stay tells one seat from another.
  function enter(by = token, stay = 'stay') {
    const told: RoomFrame[] = []
    const say = openSeat(world, (frame) => told.push(frame))
    say({ join: { id: stay, isAudioMuted: false, isVideoMuted: true }, token: by })
    return { say, told }
  }
  const { say, told } = enter()
  // The answer shows that the seat is held; the same ping gets a refusal once the member has been
  // removed.
  say({ ping: true })
  expect(told.at(-1)).toEqual({ pong: true })

  const other = enter(called.token, 'other')
  // The first frame for a newcomer lists those already there, which here is the member alone.
  const { metadata } = (other.told[0] as { others: Member[] }).others[0]!
  expect(metadata).toContain(id('member'))
  const muted = { isAudioMuted: true, isVideoMuted: true }
  // The member claims the other seat's ID and the owner's identity. The cast is needed because the
  // protocol's types do not allow these fields.
  say({ muted: { ...muted, id: 'other', metadata: metadata.replaceAll(id('member'), id('owner')) } as never })
  // The mute is passed on, but under the seat and the identity with which he joined.
  expect(other.told.at(-1)).toEqual({ member: { ...muted, id: 'stay', metadata } })

  await phones.admin.call('kickGroupMember', groupID, '', [id('member')])
  say({ ping: true })
  // Removal from the group ends his place in the call, which the next ping brings to light.
  expect(told.at(-1)).toEqual({ refused: '通话已结束' })
  // The token from before does not get him back in, as membership is checked again on joining.
  expect(enter().told).toEqual([{ refused: '不是群成员' }])
})
