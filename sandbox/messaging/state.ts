import { uuid } from '@/kit/device'
import {
  CommonIsAllow,
  GroupAtType,
  OptType,
  SendMessageFailedType,
  SessionType,
} from '@/kit/messaging/codes'
import { Refusal, type Answered, type Change, type ServerFrame } from '@/kit/messaging/protocol'
import type * as record from '@/kit/messaging/records'
import type { AppConfig } from '@/features/messaging/api'
import { users, type User } from '../prefecture/users'
import type { World } from '../machinery/world'

/** A message with what happened to it. */
export interface Kept {
  message: record.Message
  channel: Channel
  readers: Set<string>
  /** Who has deleted it for himself. */
  hiddenFrom: Set<string>
}

/** Where messages are counted: between two people, in a group, or from a sender of notices to one person. */
export interface Channel {
  type: SessionType
  groupID: string
  people: () => Person[]
  messages: Kept[]
  /** What is written from now on burns so many seconds after it was read. */
  isPrivate: boolean
  burnDuration: number
}

export const createChannel = (type: SessionType, groupID: string, people: () => Person[]): Channel => ({
  type,
  groupID,
  people,
  messages: [],
  isPrivate: false,
  burnDuration: 30,
})

/** A channel as one person has it in his list. */
export interface Own {
  conversationID: string
  channel: Channel
  isListed: boolean
  isPinned: boolean
  recvMsgOpt: OptType
  unreadCount: number
  groupAtType: GroupAtType
  /** He sees the messages behind the first place and, once he has left, up to the second. */
  from: number
  until: number
}

/** A phone that is connected now. */
export interface Line {
  platform: number
  device: string
  send: (frame: ServerFrame) => void
  close: () => void
  /** How many of the person's changes it has heard. */
  position: number
}

export interface Person {
  info: record.SelfInfo
  /** Remarks by the friend's id. */
  friends: Map<string, string>
  blacks: Set<string>
  conversations: Map<string, Own>
  /** Everything that ever changed for him, in order. */
  changes: Change[]
  lines: Set<Line>
  /** When the last line of a phone ended, by its device. */
  leftAt: Map<string, number>
  /** What became of calls lately, for phones that were away: all but the one on which it happened. */
  outcomes: { change: Change; at: number; device?: string }[]
  /** The newest sign-in on each platform; its token's end tells newer from older. */
  signIns: Map<number, { device: string; end: number }>
  /** Answers given lately, for questions that are repeated after a broken connection. */
  answered: Map<string, Promise<ServerFrame>>
}

export interface Group {
  info: record.GroupInfo
  members: Map<string, record.GroupMemberInfo>
  channel: Channel
}

/** An invitation to a call while somebody may still answer it. */
export interface Call {
  invitation: record.Invitation
  /** Who sent it. */
  by: Person
  waiting: Set<Person>
  end: () => void
}

export function createPerson(userID: string, nickname: string, more: Partial<record.SelfInfo> = {}): Person {
  return {
    info: {
      userID,
      nickname,
      faceURL: '',
      gender: 0,
      birth: 0,
      phoneNumber: '',
      email: '',
      globalRecvMsgOpt: OptType.Nomal,
      allowBeep: CommonIsAllow.Allow,
      allowVibration: CommonIsAllow.Allow,
      ...more,
    },
    friends: new Map(),
    blacks: new Set(),
    conversations: new Map(),
    changes: [],
    lines: new Set(),
    leftAt: new Map(),
    outcomes: [],
    signIns: new Map(),
    answered: new Map(),
  }
}

function personOf(user: User) {
  const { id, name, account, idCard } = user
  const person = createPerson(`im-${id}`, name, {
    gender: Number(idCard[16]) % 2 ? 1 : 2,
    birth: Date.parse(idCard.slice(6, 14).replace(/(....)(..)(..)/, '$1-$2-$3')) / 1000,
    phoneNumber: account,
  })
  // His picture is the same for all backends.
  Object.defineProperty(person.info, 'faceURL', {
    enumerable: true,
    get: () => user.face ?? '',
    set: (face: string) => (user.face = face),
  })
  return person
}

/** Everything the messaging server knows. Every user of the prefecture has an account there. */
export const createMessaging = (world: World) => ({
  /** Phones notice by it that the server has begun anew. */
  id: uuid(),
  now: world.now,
  users: users(world),
  people: new Map<string, Person>(),
  groups: new Map<string, Group>(),
  channels: new Map<string, Channel>(),
  messages: new Map<string, Kept>(),
  friendApplications: new Map<string, record.FriendApplication>(),
  groupApplications: new Map<string, record.GroupApplication>(),
  calls: new Set<Call>(),
  /** Rooms of calls that were given up before their invitation came: on a bad line it may be the slower one. */
  givenUp: new Set<string>(),
  /** Who talks in which room, from the first who enters until the last has hung up. */
  talks: new Map<string, { invitation: record.Invitation; people: Set<Person> }>(),
  config: { allowSendMsgNotFriend: 1 } as AppConfig,
})
export type Messaging = ReturnType<typeof createMessaging>

/** Whoever asks, and the server that he asks. */
export interface Who {
  im: Messaging
  me: Person
  /** The phone in his hand. */
  line?: Line
}
export type Answers = {
  [Name in keyof Answered]?: (who: Who, ...args: Parameters<Answered[Name]>) => ReturnType<Answered[Name]>
}

export function refuse(reason: string, code: number = SendMessageFailedType.Unknown): never {
  throw new Refusal(code, reason)
}

/** A user's account is there as soon as somebody looks for it. */
export function findPerson(im: Messaging, userID: string) {
  const user = im.users.get(userID.replace('im-', ''))
  if (user && !im.people.has(userID)) im.people.set(userID, personOf(user))
  return im.people.get(userID)
}
export const findPeople = (im: Messaging, userIDList: Iterable<string>) =>
  [...userIDList].flatMap((userID) => findPerson(im, userID) ?? [])

export const personWith = (im: Messaging, userID: string) => findPerson(im, userID) ?? refuse('用户不存在')
export const groupWith = (im: Messaging, groupID: string) => im.groups.get(groupID) ?? refuse('群组不存在')
