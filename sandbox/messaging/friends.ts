/*
 * Keeps friendships, friend applications and blocks, and answers the calls that change them. A
 * friendship is stored twice, once in each person's friends map, where the value is the remark
 * that its owner gave the other. An application waits with handleResult 0 until its receiver
 * accepts or refuses it; accepting also makes the two friends and posts a first message between
 * them. Changes are reported to the people concerned.
 */
import { MessageType } from '@/kit/messaging/codes'
import type { FriendApplication } from '@/kit/messaging/records'
import { channelBetween, showAgain } from './conversations'
import { post } from './messages'
import { friendInfo } from './people'
import { report } from './reports'
import { personWith, refuse, type Answers, type Messaging, type Person, type Who } from './state'

/**
 * Goes over the pair in both directions, so each side gets its own entry and its own event.
 */
export function befriend(im: Messaging, one: Person, other: Person) {
  for (const [me, friend] of [
    [one, other],
    [other, one],
  ] as const) {
    // Setting the entry again would wipe the remark and announce the friend twice.
    if (me.friends.has(friend.info.userID)) continue
    me.friends.set(friend.info.userID, '')
    report(me, 'onFriendAdded', friendInfo(im, me, friend.info.userID))
  }
}

/**
 * The order matters: "A B" is what A asked of B, and "B A" is a separate application.
 */
const keyOf = (from: string, to: string) => `${from} ${to}`

export function applyToFriend(im: Messaging, me: Person, to: Person, reqMsg: string) {
  const application: FriendApplication = {
    fromUserID: me.info.userID,
    fromNickname: me.info.nickname,
    fromFaceURL: me.info.faceURL,
    toUserID: to.info.userID,
    toNickname: to.info.nickname,
    toFaceURL: to.info.faceURL,
    handleResult: 0,
    handleMsg: '',
    reqMsg,
    createTime: im.now(),
  }
  // A new application replaces an earlier one between the same two, so somebody who was refused
  // can ask again.
  im.friendApplications.set(keyOf(me.info.userID, to.info.userID), application)
  report([me, to], 'onFriendApplicationAdded', application)
}

function handle({ im, me }: Who, fromUserID: string, result: 1 | -1, handleMsg: string) {
  const key = keyOf(fromUserID, me.info.userID)
  const waiting = im.friendApplications.get(key)
  // Covers both a missing application, where the value is undefined, and one already answered with
  // 1 or -1.
  if (waiting?.handleResult !== 0) return refuse('申请不存在')
  // A copy, so that an object handed out earlier still shows the application as waiting.
  const application: FriendApplication = { ...waiting, handleResult: result, handleMsg }
  im.friendApplications.set(key, application)
  const from = personWith(im, fromUserID)
  report(
    [me, from],
    result === 1 ? 'onFriendApplicationAccepted' : 'onFriendApplicationRejected',
    application,
  )
  return from
}

export const friendAnswers = {
  addFriend({ im, me }, { toUserID, reqMsg }) {
    // Nobody can befriend himself, though the refusal reads the same as for an existing friend.
    if (toUserID === me.info.userID || me.friends.has(toUserID)) refuse('已经是好友')
    applyToFriend(im, me, personWith(im, toUserID), reqMsg)
  },
  acceptFriendApplication(who, { toUserID, handleMsg }) {
    const { im, me } = who
    // Comes first, because it refuses when nothing waits; no friendship may arise then.
    const from = handle(who, toUserID, 1, handleMsg)
    befriend(im, me, from)
    const notificationElem = { detail: '{}', defaultTips: '' }
    post(im, channelBetween(im, me, from), me, { contentType: MessageType.FRIENDADDED, notificationElem })
  },
  refuseFriendApplication: (who, { toUserID, handleMsg }) => void handle(who, toUserID, -1, handleMsg),

  setFriendRemark({ im, me }, { toUserID, remark }) {
    if (!me.friends.has(toUserID)) refuse('不是好友')
    me.friends.set(toUserID, remark)
    report(me, 'onFriendInfoChanged', friendInfo(im, me, toUserID))
    // The conversation shows the remark as its name, so it has to be sent anew.
    showAgain(im, me, `single_${toUserID}`)
  },
  deleteFriend({ im, me }, userID) {
    const friend = personWith(im, userID)
    if (!me.friends.has(userID)) refuse('不是好友')
    // Both sides are reported while the friendship still stands; the entries go afterwards.
    report(me, 'onFriendDeleted', friendInfo(im, me, userID))
    report(friend, 'onFriendDeleted', friendInfo(im, friend, me.info.userID))
    me.friends.delete(userID)
    friend.friends.delete(me.info.userID)
  },
  addBlack({ im, me }, userID) {
    if (me.blacks.has(userID)) return
    const black = friendInfo(im, me, userID)
    me.blacks.add(userID)
    report(me, 'onBlackAdded', black)
  },
  removeBlack({ im, me }, userID) {
    // Set.delete tells whether there was a block, so lifting one that does not exist reports
    // nothing.
    if (me.blacks.delete(userID)) report(me, 'onBlackDeleted', friendInfo(im, me, userID))
  },
} satisfies Answers
