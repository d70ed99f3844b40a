import {
  compatibleAPI,
  ContactChooseTypes,
  GroupMemberRole,
  IMMethods,
  MessageMenuTypes,
  MessageStatus,
  MessageType,
  SessionType,
  store,
  uuidv4,
} from '@/features/messaging'
import { copyAndTell } from '@/kit/clipboard'
import { emit } from '@/kit/events'
import { pathsIn } from '@/kit/messaging/files'
import type { Message } from '@/kit/messaging/records'
import { openPage, packed } from '@/kit/pages'
import { callOf, textOf } from './contents'

interface Entry {
  kind: keyof typeof MessageMenuTypes
  title: string
  icon: string
  /** Without it every message offers the entry. */
  shows?: (message: Message) => boolean
  run: (message: Message, toast: (text: string) => void) => unknown
}

const texts: MessageType[] = [
  MessageType.TEXTMESSAGE,
  MessageType.ATTEXTMESSAGE,
  MessageType.ADVANCETEXTMESSAGE,
  MessageType.QUOTEMESSAGE,
]

/** A message whose files lie only on this phone would reach others with nothing to open. */
export const isUploaded = (message: Message) => !pathsIn(message).length

const REVOKE_TIME = 1440 * 60_000

/**
 * Managers of a group take back what anybody wrote, everybody else his own of the last day. What became of a call is
 * no message: each phone has written it for itself.
 */
export function canRevoke(message: Message) {
  const { status, sessionType, sendID, sendTime } = message
  if (status !== MessageStatus.Succeed || callOf(message)) return false
  const { roleLevel = GroupMemberRole.Nomal } = store.storeCurrentMemberInGroup
  if (sessionType !== SessionType.Single && roleLevel !== GroupMemberRole.Nomal) return true
  return sendID === store.storeCurrentUserID && Date.now() - sendTime < REVOKE_TIME
}

async function revoke(message: Message) {
  await compatibleAPI(IMMethods.NewRevokeMessage, uuidv4(), message)
  const { clientMsgID, sendID, senderNickname } = message
  store.message.takeBack({
    clientMsgID,
    revokerID: store.storeCurrentUserID,
    revokerNickname: '你',
    sourceMessageSendID: sendID,
    sourceMessageSenderNickname: senderNickname,
  })
}

async function remove(message: Message) {
  await compatibleAPI(IMMethods.DeleteMessageFromLocalAndSvr, uuidv4(), message)
  store.message.deleteMessages([message])
}

/** What can be done with a message, in the menu's order. */
export const menu: Entry[] = [
  {
    kind: MessageMenuTypes.Copy,
    title: '复制',
    icon: 'i-ph-copy',
    shows: ({ contentType }) => texts.includes(contentType),
    run: (message, toast) => copyAndTell(textOf(message), toast),
  },
  {
    kind: MessageMenuTypes.Del,
    title: '删除',
    icon: 'i-ph-trash',
    run: (message, toast) =>
      remove(message).then(
        () => toast('删除成功'),
        () => toast('删除失败'),
      ),
  },
  {
    kind: MessageMenuTypes.Forward,
    title: '转发',
    icon: 'i-ph-share-fat',
    shows: isUploaded,
    run: (message) =>
      openPage('/pages/common/contactChoose/index', {
        type: ContactChooseTypes.ForWard,
        forwardMessage: packed(message),
      }),
  },
  {
    kind: MessageMenuTypes.Reply,
    title: '引用',
    icon: 'i-ph-quotes',
    shows: isUploaded,
    run: store.message.SET_QUOTE_MESSAGE,
  },
  {
    kind: MessageMenuTypes.Revoke,
    title: '撤回',
    icon: 'i-ph-arrow-u-up-left',
    shows: canRevoke,
    run: (message, toast) => revoke(message).catch(() => toast('撤回失败')),
  },
  {
    kind: MessageMenuTypes.Multiple,
    title: '多选',
    icon: 'i-ph-list-checks',
    run(message) {
      emit('MutipleCheckUpdate', true)
      store.message.updateOneMessage({ message: { ...message, checked: true } })
    },
  },
]
