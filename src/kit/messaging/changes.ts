/*
 * Takes a batch of changes apart into new messages, conversations and the rest, stores what lasts,
 * and only then raises events, so that a listener reading the phone's lists finds them up to date.
 * The conversation list comes last, each entry merged with the draft, unread count and latest
 * message that this phone alone holds. That merge reads the lists after the batch's own deletions
 * have altered them, so the order of these steps matters.
 */
import { MessageStatus, MessageType } from './codes'
import { events, type Event, type EventName } from './events'
import { keys } from './lists'
import type { Change } from './protocol'
import type { Conversation, Message } from './records'
import { discard } from './sending'
import type { Session } from './session'

/**
 * Optional per event: `takeChanges` calls an entry with `?.`, so an event without one only touches
 * the lists.
 */
type Effects = { [Name in Change['event']]?: (record: Extract<Change, { event: Name }>['record']) => void }

/** What changes do to the messages on the phone. */
const effectsOn = (session: Session, { messages, lists, outbox } = session): Effects => ({
  onRecvNewMessages: messages.put,

  // The message stays under its id and turns into the notice of its own revocation.
  onNewRecvMessageRevoked: (revoked) =>
    messages.change([revoked.clientMsgID], () => ({
      contentType: MessageType.ADVANCEREVOKEMESSAGE,
      content: JSON.stringify(revoked),
    })),

  onRecvC2CReadReceipt: (receipts) =>
    messages.change(
      receipts.flatMap(({ msgIDList }) => msgIDList),
      () => ({ isRead: true }),
    ),

  onRecvGroupReadReceipt(receipts) {
    for (const { userID, msgIDList } of receipts) {
      // The count comes from the list, not from the old count: two readers plus a new one give 3.
      // A receipt that arrives twice changes nothing, as its reader is already listed.
      messages.change(msgIDList, ({ attachedInfoElem }) => {
        const read = attachedInfoElem?.groupHasReadInfo
        if (!read || read.hasReadUserIDList.includes(userID)) return {}
        const hasReadUserIDList = [...read.hasReadUserIDList, userID]
        const groupHasReadInfo = { ...read, hasReadUserIDList, hasReadCount: hasReadUserIDList.length }
        return { attachedInfoElem: { ...attachedInfoElem, groupHasReadInfo } }
      })
    }
  },

  messagesRead: (ids) => messages.change(ids, () => ({ isRead: true })),

  // Comes in two forms: single ids, or everything up to a number. With `upTo` 40, a failed message
  // written behind 38 goes too, while one behind 38 that is still sending stays, and so does a
  // failed one behind 41.
  onMessageDeleted(deleted) {
    const { conversationID } = deleted
    if ('ids' in deleted) messages.remove(deleted.ids)
    else {
      messages.clear(conversationID, deleted.upTo)
      // What is on its way was written to arrive.
      for (const { unsent } of outbox.in(conversationID))
        if (unsent.behind <= deleted.upTo && unsent.message.status === MessageStatus.Failed)
          discard(session, unsent.message.clientMsgID)
    }
    // Emptying the preview also sets its time to 0, so that `withOwn` prefers the server's latest
    // message next time.
    const kept = lists.get('conversations', conversationID)
    const latest = kept && latestOf(kept)
    // What the server holds as its latest follows.
    if (latest && (!('ids' in deleted) || deleted.ids.includes(latest.clientMsgID)))
      lists.put('conversations', { ...kept, latestMsg: '', latestMsgSendTime: 0 })
  },
  onConversationDeleted: (conversationID) => lists.drop('conversations', conversationID),
})

/**
 * An empty text means no latest message; `JSON.parse` would throw on it.
 */
const latestOf = ({ latestMsg }: Conversation) => (latestMsg ? (JSON.parse(latestMsg) as Message) : undefined)

/** Where one of them has changed, the server tells of something else than that the user has read the conversation. */
const otherNews = ['maxSeq', 'isPinned', 'recvMsgOpt'] as const

/** A conversation as the server sends it, with the draft and the messages that only this phone knows. */
function withOwn({ lists, outbox }: Session, conversation: Conversation): Conversation {
  const kept = lists.get('conversations', conversation.conversationID)
  if (!kept) return conversation
  const { draftText, draftTextTime, latestMsg, latestMsgSendTime } = kept
  // If none of these fields differs, the change counts as reading, and the phone's own unread
  // messages drop to 0. Otherwise they are added again: 2 from the server and 1 here show as 3.
  // `unreadHere` is stored apart so that the next server count can be topped up afresh.
  const isRead = otherNews.every((field) => conversation[field] === kept[field])
  const unreadHere = isRead ? 0 : (kept.unreadHere ?? 0)
  const unreadCount = conversation.unreadCount + unreadHere
  const own = { ...conversation, draftText, draftTextTime, unreadCount, unreadHere }
  if (latestMsgSendTime <= conversation.latestMsgSendTime) return own
  const latest = latestOf(kept)
  // A newer latest message survives only if it has no server number yet and was either sent or
  // still lies in the outbox. At equal times the server's wins, by the line above.
  const isOnlyHere =
    latest?.seq === 0 && (latest.status === MessageStatus.Succeed || outbox.get(latest.clientMsgID))
  return isOnlyHere ? { ...own, latestMsg, latestMsgSendTime } : own
}

/** Takes changes in and then tells the app; a burst of messages is one event. */
export function takeChanges(session: Session, changes: Change[], isLasting: boolean) {
  const { lists, raise, acknowledge, showConversations } = session
  const arrived: Message[] = []
  // By id, so that the last state in a batch wins. A deletion takes back earlier changes of its
  // conversation, but a later change brings it in again.
  const conversations = new Map<string, Conversation>()
  const others: Change[] = []
  for (const change of changes) {
    if (change.event === 'onRecvNewMessages') arrived.push(...change.record)
    else if (change.event === 'onConversationChanged')
      for (const conversation of change.record) conversations.set(conversation.conversationID, conversation)
    else others.push(change)
    if (change.event === 'onConversationDeleted') conversations.delete(change.record)
  }

  // Without `isLasting` the app still hears of everything, but nothing is stored here.
  if (isLasting) {
    const effects = effectsOn(session)
    effects.onRecvNewMessages!(arrived)
    for (const { event, record } of others) {
      const { keeps, drops }: Partial<Event> = events[event as EventName] ?? {}
      if (keeps) lists.put(keeps, record as never)
      if (drops) lists.drop(drops, keys[drops](record as never))
      effects[event]?.(record as never)
    }
  }

  // Messages for which `acknowledge` answers true were stored above, but are not announced as new.
  const news = arrived.filter((message) => !acknowledge(message))
  if (news.length) raise('onRecvNewMessages', news)
  for (const { event, record } of others) if (event in events) raise(event as EventName, record as never)
  showConversations([...conversations.values()].map((conversation) => withOwn(session, conversation)))
}
