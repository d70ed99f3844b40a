import { MessageType } from './codes'
import { serverEvents, type ServerEvent, type ServerPayload } from './events'
import { keys, type ListName } from './lists'
import { type Change } from './protocol'
import type { Conversation, Message, ReadReceipt, RevokedInfo } from './records'
import type { Session } from './session'

type Effects = { [Name in Change['event']]?: (record: Extract<Change, { event: Name }>['record']) => unknown }

/** What changes do to the messages on the phone. */
const effects = ({ messages, lists }: Session): Effects => ({
  onNewRecvMessageRevoked: (revoked: RevokedInfo) =>
    messages.change([revoked.clientMsgID], () => ({
      contentType: MessageType.ADVANCEREVOKEMESSAGE,
      content: JSON.stringify(revoked),
    })),

  onRecvC2CReadReceipt: (receipts: ReadReceipt[]) =>
    messages.change(
      receipts.flatMap(({ msgIDList }) => msgIDList),
      () => ({ isRead: true }),
    ),

  async onRecvGroupReadReceipt(receipts: ReadReceipt[]) {
    for (const { userID, msgIDList } of receipts) {
      await messages.change(msgIDList, ({ attachedInfoElem }) => {
        const read = attachedInfoElem?.groupHasReadInfo
        if (!read || read.hasReadUserIDList.includes(userID)) return {}
        const hasReadUserIDList = [...read.hasReadUserIDList, userID]
        const groupHasReadInfo = { ...read, hasReadUserIDList, hasReadCount: hasReadUserIDList.length }
        return { attachedInfoElem: { ...attachedInfoElem, groupHasReadInfo } }
      })
    }
  },

  messagesRead: (ids) => messages.change(ids, () => ({ isRead: true })),
  messagesDeleted: (deleted) =>
    'ids' in deleted ? messages.remove(deleted.ids) : messages.clear(deleted.conversationID, deleted.upTo),
  conversationDeleted: (conversationID) => lists.drop('conversations', conversationID),
})

/** Takes changes in and then tells the app; a burst of messages is one event. */
export async function takeChanges(session: Session, changes: Change[], kept: boolean) {
  const { lists, messages, raise } = session
  const arrived: Message[] = []
  const conversations = new Map<string, Conversation>()
  const others: Change[] = []
  for (const change of changes) {
    if (change.event === 'onRecvNewMessages') arrived.push(...change.record)
    else if (change.event === 'onConversationChanged')
      for (const conversation of change.record) conversations.set(conversation.conversationID, conversation)
    else others.push(change)
  }

  if (kept) {
    // A full phone still shows what arrives.
    await messages.put(arrived).catch(console.error)
    for (const { event, record } of others) {
      const { keeps, drops } =
        (serverEvents as Record<string, { keeps?: ListName; drops?: ListName }>)[event] ?? {}
      if (keeps) await lists.put(keeps, record as never)
      if (drops) await lists.drop(drops, (keys[drops] as (given: unknown) => string)(record))
      await (effects(session)[event] as ((given: unknown) => unknown) | undefined)?.(record)
    }
  }

  const news = arrived.filter((message) => !session.acknowledge(message))
  if (news.length) raise('onRecvNewMessages', news)
  for (const { event, record } of others)
    if (event in serverEvents) raise(event as ServerEvent, record as ServerPayload<ServerEvent>)
  await session.showConversations([...conversations.values()])
}
