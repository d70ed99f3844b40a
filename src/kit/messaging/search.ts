/*
 * Filters the messages of all chats through one predicate built from the search parameters, sorts
 * the hits together and groups one page of them by conversation. Keywords are compared with the
 * words that a table picks by message type; a type without an entry has none, so only a search
 * without keywords finds it.
 */
import { MessageType } from './codes'
import { withNames } from './mentions'
import type {
  Conversation,
  LocalSearchParams,
  Message,
  NotificationDetail,
  SearchResultItem,
} from './records'

/** A record that somebody sent as text; what can't be read has no words. */
function fields(text: string | undefined): Record<string, unknown> {
  try {
    // The text `null` parses without an error; reading a field of the result then throws, which
    // `wordsOf` catches.
    return JSON.parse(text ?? '') as Record<string, unknown>
  } catch {
    return {}
  }
}

/** What can be found of a message by its words. */
const words: { [Type in MessageType]?: (message: Message) => unknown[] } = {
  [MessageType.TEXTMESSAGE]: ({ content }) => [content],
  // The `!` here and below checks nothing at run time: a missing element throws, and `wordsOf`
  // turns that into no words.
  [MessageType.ATTEXTMESSAGE]: ({ atElem }) => [withNames(atElem!.text, atElem!.atUsersInfo)],
  [MessageType.QUOTEMESSAGE]: ({ quoteElem }) => [quoteElem!.text],
  [MessageType.FILEMESSAGE]: ({ fileElem }) => [fileElem!.fileName],
  [MessageType.CARDMESSAGE]: ({ content }) => [fields(content).nickname],
  [MessageType.LOCATIONMESSAGE]: ({ locationElem }) => {
    const { name, addr } = fields(locationElem!.description)
    return [name, addr]
  },
  [MessageType.MERGERMESSAGE]: ({ mergeElem }) => [mergeElem!.title, ...mergeElem!.abstractList],
  [MessageType.NOTIFICATION]: ({ notificationElem }) => [fields(notificationElem!.detail).text],
  // Of a group's changes its announcement alone is words that somebody wrote.
  [MessageType.GROUPINFOUPDATED]: ({ notificationElem }) => [
    (fields(notificationElem!.detail) as Partial<NotificationDetail>).group?.notification,
  ],
}

/** Anybody can send a message that lacks what its kind consists of: it has no words either. */
export function wordsOf(message: Message) {
  try {
    return words[message.contentType]?.(message) ?? []
  } catch {
    return []
  }
}

function matcher(params: LocalSearchParams) {
  const { senderUserIDList, messageTypeList, searchTimePosition, searchTimePeriod } = params
  // Every text includes an empty keyword, so one left in would let a search for any keyword match
  // everything.
  const keywords = params.keywordList.map((keyword) => keyword.toLowerCase()).filter(Boolean)
  // Position and period are multiplied into the milliseconds of `sendTime`. Position 0 sets no
  // upper end, and the period then counts back from now: with 86400 the search starts 86,400,000
  // ms ago.
  const end = searchTimePosition * 1000 || Infinity
  const start = searchTimePeriod ? (Number.isFinite(end) ? end : Date.now()) - searchTimePeriod * 1000 : 0
  return (message: Message) => {
    const { contentType, sendID, sendTime } = message
    if (sendTime > end || sendTime < start) return false
    if (senderUserIDList.length && !senderUserIDList.includes(sendID)) return false
    if (messageTypeList.length && !messageTypeList.includes(contentType)) return false
    if (!keywords.length) return true
    // `join` writes undefined as nothing, and the line break keeps a keyword from matching across
    // two fields.
    const text = wordsOf(message).join('\n').toLowerCase()
    const isIn = (keyword: string) => text.includes(keyword)
    return params.keywordListMatchType ? keywords.every(isIn) : keywords.some(isIn)
  }
}

interface Chat {
  conversation: Conversation
  messages: Message[]
}

/** Finds messages, newest first, and hands out one page of them by conversation. */
export function search(chats: Chat[], params: LocalSearchParams): SearchResultItem[] {
  const matches = matcher(params)
  const found = chats.flatMap(({ conversation, messages }) => {
    const hits = messages.filter(matches)
    // Counted before paging, so `messageCount` can exceed the messages that a page lists.
    return hits.map((message) => ({ conversation, message, messageCount: hits.length }))
  })
  found.sort(({ message: one }, { message: other }) => other.sendTime - one.sendTime || other.seq - one.seq)
  const { count, pageIndex } = params
  // Pages count from 1, and 0 gives the first as well: count 20 and page 3 take hits 40 to 59. A
  // count of 0 takes all hits.
  const first = count * Math.max(0, pageIndex - 1)
  // A Map keeps the order of insertion, so conversations stand in the order of their newest hit on
  // this page.
  const items = new Map<string, SearchResultItem>()
  for (const { conversation, message, messageCount } of count ? found.slice(first, first + count) : found) {
    const { conversationID, conversationType, showName, faceURL } = conversation
    const item = items.get(conversationID) ?? {
      conversationID,
      conversationType,
      showName,
      faceURL,
      messageCount,
      messageList: [],
    }
    item.messageList.push(message)
    items.set(conversationID, item)
  }
  return [...items.values()]
}
