import { withNames } from '@/kit/messaging/mentions'
import { CustomType, MessageType } from './imConstants'
import type { Message, NotificationDetail, PublicInfo, RevokedInfo } from './records'
import { store } from './store'
import { sec2Time } from './texts'

/** A text with mentions by name in place of the user ids that it travels with. */
export const parseAt = ({
  text,
  atUsersInfo,
}: Pick<NonNullable<Message['atElem']>, 'text' | 'atUsersInfo'>) => withNames(text, atUsersInfo)

const customKinds: Record<string, string> = {
  [CustomType.MassMsg]: '[通知]',
  [CustomType.Call]: '[通话消息]',
}
function customSummary({ customElem }: Message) {
  const { customType } = JSON.parse(customElem!.data) as { customType?: number }
  return customType ? customKinds[customType] : '[自定义消息]'
}

/** What people send each other. */
const contents: { [Type in MessageType]?: (message: Message) => string | undefined } = {
  [MessageType.TEXTMESSAGE]: ({ content }) => content,
  [MessageType.ATTEXTMESSAGE]: ({ atElem }) => parseAt(atElem!),
  [MessageType.PICTUREMESSAGE]: () => '[图片]',
  [MessageType.VIDEOMESSAGE]: () => '[视频]',
  [MessageType.VOICEMESSAGE]: () => '[语音]',
  [MessageType.LOCATIONMESSAGE]: () => '[位置]',
  [MessageType.CARDMESSAGE]: () => '[名片]',
  [MessageType.MERGERMESSAGE]: () => '[合并消息]',
  [MessageType.FILEMESSAGE]: ({ fileElem }) => `[文件]${fileElem!.fileName}`,
  [MessageType.CUSTOMMESSAGE]: customSummary,
  [MessageType.QUOTEMESSAGE]: () => '[引用消息]',
  [MessageType.FACEMESSAGE]: () => '[表情]',
}

type Named = (user?: Pick<PublicInfo, 'userID' | 'nickname'>) => string

const SHOWN_NAMES = 3
const listed = (users: PublicInfo[] = [], named: Named) =>
  users
    .slice(0, SHOWN_NAMES)
    .map((user) => `${named(user)} `)
    .join('') + (users.length > SHOWN_NAMES ? '...' : '')

/** Of several things that changed the last one is told. */
function changeOf({
  notification,
  groupName,
  faceURL,
  introduction,
}: NonNullable<NotificationDetail['group']>) {
  if (introduction) return '群介绍'
  if (faceURL) return '群头像'
  if (groupName) return `群名称为 ${groupName}`
  return notification ? '群公告' : '群设置'
}

type Notices = { [Type in MessageType]?: (detail: NotificationDetail, named: Named) => string | undefined }

/** What the server tells of friends and groups, as lists show it. */
const notices: Notices = {
  [MessageType.FRIENDADDED]: () => '你们已经是好友了，开始聊天吧~',
  [MessageType.MEMBERENTER]: ({ entrantUser }, named) => `${named(entrantUser)}进入了群聊`,
  [MessageType.GROUPCREATED]: ({ opUser }, named) => `${named(opUser)}创建了群聊`,
  [MessageType.MEMBERINVITED]: ({ opUser, invitedUserList }, named) =>
    `${named(opUser)}邀请了${listed(invitedUserList, named)}进入群聊`,
  [MessageType.MEMBERKICKED]: ({ opUser, kickedUserList }, named) =>
    `${named(opUser)}踢出了${listed(kickedUserList, named)}`,
  [MessageType.MEMBERQUIT]: ({ quitUser }, named) => `${named(quitUser)}退出了群聊`,
  [MessageType.GROUPINFOUPDATED]: ({ opUser, group }, named) => `${named(opUser)}修改了${changeOf(group!)}`,
  [MessageType.GROUPOWNERTRANSFERRED]: ({ opUser, newGroupOwner }, named) =>
    `${named(opUser)}将群主转让给${named(newGroupOwner)}`,
  [MessageType.GROUPDISMISSED]: ({ opUser }, named) => `${named(opUser)}解散了群聊`,
  [MessageType.GROUPMUTED]: ({ opUser }, named) => `${named(opUser)}开启了全体禁言`,
  [MessageType.GROUPCANCELMUTED]: ({ opUser }, named) => `${named(opUser)}取消了全体禁言`,
  [MessageType.GROUPMEMBERMUTED]: ({ opUser, mutedUser, mutedSeconds }, named) =>
    `${named(opUser)}禁言了${named(mutedUser)} ${sec2Time(mutedSeconds!)}`,
  [MessageType.GROUPMEMBERCANCELMUTED]: ({ opUser, mutedUser }, named) =>
    `${named(opUser)}取消了禁言${named(mutedUser)}`,
  [MessageType.NOTIFICATION]: ({ text }) => text,
  [MessageType.BURNMESSAGECHANGE]: ({ isPrivate }) => `阅后即焚已${isPrivate ? '开启' : '关闭'}`,
}

/** The same inside of a chat, where some read differently. */
const tips: Notices = {
  ...notices,
  [MessageType.FRIENDADDED]: () => '你们已经是好友了~',
  [MessageType.GROUPOWNERTRANSFERRED]: ({ opUser, newGroupOwner }, named) =>
    `${named(opUser)}转让群主给${named(newGroupOwner)}`,
  [MessageType.MEMBERQUIT]: ({ quitUser }, named) => `${named(quitUser)}退出了群组`,
  [MessageType.MEMBERINVITED]: ({ opUser, invitedUserList }, named) =>
    `${named(opUser)}邀请了${listed(invitedUserList, named)}加入群聊`,
  [MessageType.MEMBERENTER]: ({ entrantUser }, named) => `${named(entrantUser)}加入了群聊`,
  [MessageType.GROUPCANCELMUTED]: ({ opUser }, named) => `${named(opUser)}关闭了全体禁言`,
}

function revoked(content: string, named: Named) {
  const { revokerID, revokerNickname, sourceMessageSendID, sourceMessageSenderNickname } = JSON.parse(
    content,
  ) as RevokedInfo
  const revoker = named({ userID: revokerID, nickname: revokerNickname })
  const author = named({ userID: sourceMessageSendID, nickname: sourceMessageSenderNickname })
  return revokerID === sourceMessageSendID
    ? `${revoker}撤回了一条消息`
    : `${revoker}撤回了一条${author}的消息`
}

function tell(message: Message, userID: string, told: Notices) {
  const named: Named = (user) => (user?.userID === userID ? '你' : (user?.nickname ?? ''))
  const { contentType, sendID, senderNickname, content, notificationElem } = message
  if (contentType === MessageType.REVOKEMESSAGE)
    return `${named({ userID: sendID, nickname: senderNickname })}撤回了一条消息`
  if (contentType === MessageType.ADVANCEREVOKEMESSAGE) return revoked(content, named)
  const notice = told[contentType]
  if (!notice) return notificationElem?.defaultTips
  return notice(JSON.parse(notificationElem!.detail) as NotificationDetail, named)
}

/** A message that can't be read, or holds no words where they should be, says nothing and spoils no list. */
function readable(read: () => unknown) {
  try {
    const text = read()
    return typeof text === 'string' ? text : ''
  } catch {
    return ''
  }
}

/** Letters that the lines of a list or a quote have room for. */
const SHOWN = 300

/** A message in one line, for lists and quotes: of a long one its beginning. */
export const parseMessageByType = (message: Message) =>
  readable(() => {
    const content = contents[message.contentType]
    return content ? content(message) : tell(message, store.storeCurrentUserID, notices)
  }).slice(0, SHOWN)

/** The line in the chat that stands for a notice or for a message that was taken back. */
export const tipMessaggeFormat = (message: Message, userID: string) =>
  readable(() => tell(message, userID, tips))
