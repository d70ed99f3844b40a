/*
 * Runs the mode in which messages of the open chat are ticked and then deleted or forwarded
 * together. The ticks live on the messages in the store as `checked`, while `checking` only says
 * whether the mode is on. Each action collects the ticked messages anew, tells the user when there
 * are none and stops there. Forwarding hands the messages on to the page that chooses the
 * receivers.
 */
import { ref } from 'vue'
import {
  compatibleAPI,
  ContactChooseTypes,
  IMMethods,
  MessageType,
  parseMessageByType,
  store,
  uuidv4,
} from '@/features/messaging'
import { onEvent } from '@/kit/events'
import type { Message } from '@/kit/messaging/records'
import { openPage, packed, usePage } from '@/kit/pages'
import { announcementOf } from './contents'
import { isUploaded } from './menu'

/** Messages are ticked to be deleted or forwarded together. */
export function useChecking() {
  const { toast } = usePage()
  const checking = ref(false)

  function setChecking(on: boolean) {
    checking.value = on
    // Leaving the mode clears the ticks, or they would still be there the next time. Messages
    // without a tick keep their identity.
    if (!on)
      store.message.SET_HISTORY_MESSAGE_LIST(
        store.storeHistoryMessageList.map((message) =>
          message.checked ? { ...message, checked: false } : message,
        ),
      )
  }
  onEvent('MutipleCheckUpdate', setChecking)

  function checked() {
    const messages = store.storeHistoryMessageList.filter((message) => message.checked)
    if (!messages.length) toast('请先选择要操作的消息')
    return messages
  }

  function forwardable() {
    const messages = checked()
    // `every` is true for an empty list, so when nothing is ticked the empty list goes back here
    // and the user gets the toast of `checked` alone.
    if (messages.every(isUploaded)) return messages
    toast('有文件还没有发送成功，暂时不能转发')
    return []
  }

  async function mutipleRemove() {
    const messages = checked()
    if (!messages.length) return
    // Each call settles to a list of one or none, so a refusal cannot reject the whole
    // `Promise.all`. With three ticked and one refused, two leave the list, the user hears of the
    // failure and the mode stays on.
    const removed = await Promise.all(
      messages.map((message) =>
        compatibleAPI(IMMethods.DeleteMessageFromLocalAndSvr, uuidv4(), message).then(
          () => [message],
          () => [],
        ),
      ),
    )
    store.message.deleteMessages(removed.flat())
    if (removed.flat().length < messages.length) return toast('删除失败')
    setChecking(false)
    toast('删除成功')
  }

  /** The server alone announces: others get the words. */
  function asText(message: Message): Message {
    const announcement = announcementOf(message)
    if (!announcement) return message
    // A copy, so the message in the store remains an announcement.
    return {
      ...message,
      contentType: MessageType.TEXTMESSAGE,
      content: announcement.notification || '[群公告]',
    }
  }
  function forwardEach() {
    const messages = forwardable().map(asText)
    if (messages.length)
      openPage('/pages/common/contactChoose/index', {
        type: ContactChooseTypes.ForWard,
        forwardMessage: packed(messages),
      })
  }

  function mutipleForward() {
    const messages = forwardable()
    if (!messages.length) return
    const { groupID, showName } = store.storeCurrentConversation
    // The merged record carries the messages unchanged; `asText` serves only their summary lines.
    // In `forwardEach` the converted messages themselves are sent.
    const mergeInfo = {
      messageList: messages,
      summaryList: messages.map(
        (message) => `${message.senderNickname}: ${parseMessageByType(asText(message))}`,
      ),
      title: `${groupID ? '群聊' : '和'}${showName}的聊天记录`,
    }
    openPage('/pages/common/contactChoose/index', {
      type: ContactChooseTypes.MergeForWard,
      mergeInfo: packed(mergeInfo),
    })
  }
  return { checking, setChecking, mutipleRemove, forwardEach, mutipleForward }
}
