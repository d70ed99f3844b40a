/*
 * Answers questions about people and lets the caller change his own record. Lists of ids go
 * through findPeople, which leaves unknown ones out, while changeProfile writes into the shared
 * me.info and then reports copies of it, first to the caller himself, then to his friends and
 * partners.
 */
import { SessionType } from '@/kit/messaging/codes'
import type { FriendInfo, PublicInfo } from '@/kit/messaging/records'
import { showAgain } from './conversations'
import { report } from './reports'
import { findPeople, personWith, type Answers, type Messaging, type Person } from './state'

export const publicInfo = ({ info: { userID, nickname, faceURL, gender } }: Person): PublicInfo => ({
  userID,
  nickname,
  faceURL,
  gender,
})

/** A person as a friend sees him. */
export const friendInfo = (im: Messaging, me: Person, userID: string): FriendInfo => {
  const friend = personWith(im, userID)
  const { phoneNumber, birth, email } = friend.info
  // The remark is the viewer's own note, empty when userID is not among his friends.
  return { ...publicInfo(friend), phoneNumber, birth, email, remark: me.friends.get(userID) ?? '' }
}

const OWN_FIELDS = ['nickname', 'faceURL', 'gender', 'birth', 'email', 'allowBeep', 'allowVibration'] as const

/** Friends and partners of conversations see the new profile at once. */
export function changeProfile(im: Messaging, me: Person, fields: Partial<Person['info']>) {
  // Other keys, userID among them, are dropped here; an empty name or a 0 still counts as a
  // change, undefined does not.
  const changed = OWN_FIELDS.filter((name) => fields[name] !== undefined)
  Object.assign(me.info, Object.fromEntries(changed.map((name) => [name, fields[name]])))
  // A copy, because the report stays in the list of changes while me.info is written to again.
  report(me, 'onSelfInfoUpdated', { ...me.info })
  for (const userID of me.friends.keys()) {
    const friend = personWith(im, userID)
    report(friend, 'onFriendInfoChanged', friendInfo(im, friend, me.info.userID))
  }
  for (const { channel } of me.conversations.values())
    if (channel.type === SessionType.Single)
      for (const person of channel.people()) showAgain(im, person, `single_${me.info.userID}`)
}

export const peopleAnswers = {
  getUsersInfo: ({ im, me }, userIDList) =>
    findPeople(im, userIDList).map((person) => {
      const { userID } = person.info
      return {
        publicInfo: publicInfo(person),
        friendInfo: me.friends.has(userID) ? friendInfo(im, me, userID) : null,
      }
    }),
  setSelfInfo: ({ im, me }, fields) => changeProfile(im, me, fields),
  setGlobalRecvMessageOpt({ me }, option) {
    me.info.globalRecvMsgOpt = option
    report(me, 'onSelfInfoUpdated', { ...me.info })
  },
} satisfies Answers
