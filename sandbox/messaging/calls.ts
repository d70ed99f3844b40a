import { SendMessageFailedType } from '@/kit/messaging/codes'
import type { ConnectData, Invitation, InvitationData } from '@/kit/messaging/records'
import { createToken, type Claim } from '../machinery/tokens'
import { forgetOutcomes, signal } from './reports'
import { memberOf } from './rights'
import {
  groupWith,
  personWith,
  refuse,
  type Answers,
  type Call,
  type Messaging,
  type Person,
  type Who,
} from './state'

/** Where the rooms of calls are, and how long a phone rings at most. */
export const LIVE_URL = '/tessar-im-live'
const RINGING_SECONDS = 60
/** Milliseconds in which a phone may come back to a room after a broken line. */
const LONGEST_CALL = 12 * 3_600_000

/** The room that a token lets into, and what the call is. */
export function roomOfToken(claim: Claim) {
  const [, mediaType, roomID] = /^room (audio|video) (.+)$/.exec(claim.for) ?? []
  return roomID ? { roomID, mediaType: mediaType as Invitation['mediaType'] } : undefined
}

function connectData(im: Messaging, { info }: Person, { roomID, mediaType }: Invitation): ConnectData {
  const room = `room ${mediaType} ${roomID}`
  const token = createToken({ for: room, userId: info.userID, end: im.now() + LONGEST_CALL })
  return { liveURL: LIVE_URL, token, busyLineUserIDList: null }
}

/** A phone that is gone talks to nobody. Who has called a group is busy only as long as he is in its room. */
const isBusy = (im: Messaging, person: Person) =>
  [...im.calls].some(
    ({ by, invitation, waiting }) => (by === person && !invitation.groupID) || waiting.has(person),
  ) ||
  (person.lines.size > 0 && [...im.talks.values()].some(({ people }) => people.has(person)))

function cancel({ invitation, by, waiting, end }: Call) {
  end()
  signal(waiting, 'onInvitationCancelled', { invitation, opUserID: by.info.userID })
}

/**
 * The room of a call tells here who has left it. Between two the call is over with the first who goes; where nobody
 * is left, no phone goes on ringing.
 */
export function hangUp(im: Messaging, roomID: string, person: Person) {
  const talk = im.talks.get(roomID)
  if (!talk?.people.delete(person)) return
  if (talk.people.size && im.groups.has(roomID)) return
  im.talks.delete(roomID)
  // The other phone may not have come into the room yet, as it still asks for the microphone.
  signal(talk.people, 'onHangUp', { invitation: talk.invitation, opUserID: person.info.userID })
  for (const call of im.calls) if (call.invitation.roomID === roomID) cancel(call)
}

/** Nobody talks in two rooms: whoever goes on to another call, or starts the app anew, has left the one before. */
export function leaveCalls(im: Messaging, person: Person, but = '') {
  for (const roomID of im.talks.keys()) if (roomID !== but) hangUp(im, roomID, person)
  for (const call of im.calls) {
    const { roomID } = call.invitation
    // The others of a group talk on, and may still be joined.
    if (call.by !== person || roomID === but || im.talks.has(roomID)) continue
    cancel(call)
    // Another phone of his may still wait for an answer.
    signal(person, 'onInviteeAcceptedByOtherDevice', {
      invitation: call.invitation,
      opUserID: person.info.userID,
    })
  }
}

function enter(im: Messaging, invitation: Invitation, person: Person) {
  const { roomID } = invitation
  leaveCalls(im, person, roomID)
  const { people } = im.talks.get(roomID) ?? { people: new Set() }
  im.talks.set(roomID, { invitation, people: people.add(person) })
}

function invite({ im, me }: Who, asked: Invitation): ConnectData {
  const invitation = { ...asked, inviterUserID: me.info.userID }
  // Who calls a group is in its room from the beginning.
  if (invitation.groupID) enter(im, invitation, me)
  else leaveCalls(im, me)
  const people = invitation.inviteeUserIDList.map((userID) => personWith(im, userID))
  const busy = people.filter((person) => isBusy(im, person))
  const waiting = new Set(people.filter((person) => !busy.includes(person)))
  const data: InvitationData = { invitation, opUserID: me.info.userID }
  if (waiting.size) {
    const ringing = setTimeout(
      () => {
        im.calls.delete(call)
        signal([me, ...waiting], 'onInvitationTimeout', data)
      },
      1000 * Math.min(invitation.timeout, RINGING_SECONDS),
    )
    const end = () => {
      clearTimeout(ringing)
      im.calls.delete(call)
    }
    const call: Call = { invitation, by: me, waiting, end }
    im.calls.add(call)
    // Who has let the call pass may be asked into it once more.
    for (const person of waiting) forgetOutcomes(person, invitation)
    signal(waiting, 'onReceiveNewInvitation', data)
  }
  const busyLineUserIDList = busy.length ? busy.map(({ info }) => info.userID) : null
  return { ...connectData(im, me, invitation), busyLineUserIDList }
}

/** The call that the user answers; his other phones stop ringing. */
function answer({ im, me, line }: Who, { roomID }: Invitation, accepted: boolean) {
  const call = [...im.calls].find(
    ({ invitation, waiting }) => invitation.roomID === roomID && waiting.has(me),
  )
  if (!call) return refuse('通话已结束')
  call.waiting.delete(me)
  if (!call.waiting.size) call.end()
  // Who has called a group may have left its room by now.
  const people = call.invitation.groupID ? [me] : [call.by, me]
  if (accepted) for (const person of people) enter(im, call.invitation, person)
  const data: InvitationData = { invitation: call.invitation, opUserID: me.info.userID }
  signal(call.by, accepted ? 'onInviteeAccepted' : 'onInviteeRejected', data)
  signal(me, accepted ? 'onInviteeAcceptedByOtherDevice' : 'onInviteeRejectedByOtherDevice', data, line)
  return call
}

/** The invitation that still waits for a user whose phone was away when it came. */
export function pendingInvitation(im: Messaging, me: Person): InvitationData | undefined {
  const call = [...im.calls].find(({ waiting }) => waiting.has(me))
  return call && { invitation: call.invitation, opUserID: call.by.info.userID }
}

export const callAnswers = {
  signalingInvite(who, { invitation }) {
    // The room of a group belongs to its members.
    if (who.im.groups.has(invitation.roomID)) refuse('没有权限')
    if (who.im.givenUp.has(invitation.roomID)) refuse('通话已结束')
    for (const userID of invitation.inviteeUserIDList)
      if (personWith(who.im, userID).blacks.has(who.me.info.userID))
        refuse('已被对方拉黑', SendMessageFailedType.Blacked)
    return invite(who, invitation)
  },
  signalingInviteInGroup(who, { invitation }) {
    const group = groupWith(who.im, invitation.groupID)
    for (const userID of [who.me.info.userID, ...invitation.inviteeUserIDList]) memberOf(group, userID)
    return invite(who, { ...invitation, roomID: invitation.groupID })
  },
  signalingAccept(who, { invitation }) {
    return connectData(who.im, who.me, answer(who, invitation, true).invitation)
  },
  signalingHungUp: ({ im, me }, { invitation }) => hangUp(im, invitation.roomID, me),
  signalingReject: (who, { invitation }) => void answer(who, invitation, false),
  signalingCancel({ im, me }, { invitation }) {
    const call = [...im.calls].find(
      ({ by, invitation: sent }) => by === me && sent.roomID === invitation.roomID,
    )
    if (!call) {
      im.givenUp.add(invitation.roomID)
      return refuse('通话已结束')
    }
    cancel(call)
  },
} satisfies Answers
