import { MessageType } from './imConstants'
import type { Conversation, FriendApplication, GroupApplication, GroupInfo, Message } from './records'

// What a record holds where nothing else is given.
const message: Partial<Message> = {
  seq: 0,
  recvID: '',
  groupID: '',
  sessionType: 0,
  senderNickname: '',
  senderFaceUrl: '',
  content: '',
  isRead: false,
}
const conversation: Partial<Conversation> = {
  userID: '',
  groupID: '',
  showName: '',
  faceURL: '',
  recvMsgOpt: 0,
  unreadCount: 0,
  groupAtType: 0,
  maxSeq: 0,
  latestMsg: '',
  latestMsgSendTime: 0,
  draftText: '',
  draftTextTime: 0,
  isPinned: false,
  isPrivateChat: false,
  burnDuration: 0,
}
const group: Partial<GroupInfo> = {
  groupName: '',
  faceURL: '',
  notification: '',
  notificationUserID: '',
  introduction: '',
  memberCount: 0,
  status: 0,
  groupType: 0,
  needVerification: 0,
  lookMemberInfo: 0,
  applyMemberFriend: 0,
  ex: '',
}
const application: Partial<FriendApplication & GroupApplication> = {
  handleResult: 0,
  handleMsg: '',
  reqMsg: '',
}

/** What pages rely on in what a message says; in place of a list stands one of its entries. */
const parts = {
  content: '',
  pictureElem: { sourcePicture: { url: '' } },
  soundElem: { sourceUrl: '' },
  videoElem: { videoUrl: '', snapshotUrl: '' },
  fileElem: { fileName: '', sourceUrl: '' },
  atElem: { text: '', atUsersInfo: [{ atUserID: '', groupNickname: '' }] },
  quoteElem: { text: '' },
  mergeElem: { title: '', abstractList: [''], multiMessage: [{ clientMsgID: '' }] },
  locationElem: { description: '' },
  customElem: { data: '' },
}
type Part = keyof typeof parts
const partOf: { [Kind in MessageType]?: Part } = {
  [MessageType.PICTUREMESSAGE]: 'pictureElem',
  [MessageType.VOICEMESSAGE]: 'soundElem',
  [MessageType.VIDEOMESSAGE]: 'videoElem',
  [MessageType.FILEMESSAGE]: 'fileElem',
  [MessageType.ATTEXTMESSAGE]: 'atElem',
  [MessageType.QUOTEMESSAGE]: 'quoteElem',
  [MessageType.MERGERMESSAGE]: 'mergeElem',
  [MessageType.LOCATIONMESSAGE]: 'locationElem',
  [MessageType.CUSTOMMESSAGE]: 'customElem',
}

/** The value, or what is empty in its place where it is missing or of another kind. */
function filled(value: unknown, empty: unknown): unknown {
  if (Array.isArray(empty)) return Array.isArray(value) ? value.map((entry) => filled(entry, empty[0])) : []
  if (typeof empty !== 'object') return typeof value === typeof empty ? value : empty
  const members = ((typeof value === 'object' && value) || {}) as Record<string, unknown>
  const needed = Object.entries(empty!).map(([name, part]) => [name, filled(members[name], part)])
  return { ...members, ...Object.fromEntries(needed) }
}

/** Anybody can change his client, and one message that can't be read would take its whole chat along. */
function mend(message: Record<string, unknown>) {
  const own = partOf[message.contentType as MessageType]
  for (const name in parts)
    if (name in message || name === own) message[name] = filled(message[name], parts[name as Part])
}

/** Records are told apart by the members that each of a kind has. */
function emptyOf(record: object) {
  const has = (...names: string[]) => names.some((name) => name in record)
  if (has('contentType')) return message
  if (has('conversationType')) return conversation
  if (has('fromUserID')) return application
  if (!has('groupID') || has('inviterUserID', 'msgIDList')) return {}
  if (!has('userID')) return group
  return has('roleLevel') ? { nickname: '', muteEndTime: 0 } : application
}

/** Native plugins leave out what is empty: pages find all members that such a record has. */
export function whole<Value>(value: Value): Value {
  if (typeof value !== 'object' || !value) return value
  const members = value as Record<string, unknown>
  for (const name in members) whole(members[name])
  if (Array.isArray(value)) return value
  const empty = emptyOf(value) as Record<string, unknown>
  for (const name in empty) members[name] ??= empty[name]
  if (empty === message) mend(members)
  return value
}
