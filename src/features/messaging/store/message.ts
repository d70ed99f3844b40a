import { shallowReactive } from 'vue'
import type { HistoryPageParams } from '@/kit/messaging'
import { quotedIn, withoutQuote } from '@/kit/messaging/quotes'
import { compatibleAPI, IMMethods, uuidv4 } from '../compatibleIM'
import { MessageStatus, MessageType, UpdateMessageTypes } from '../imConstants'
import type { Message, RevokedInfo } from '../records'
import { previewOf } from './previews'

/** A page of exactly this many messages means that more may follow. */
const PAGE = 20

type Identified = Pick<Message, 'clientMsgID'>
type KeyWord = { [Key in keyof Message]-?: { key: Key; value: Message[Key] } }[keyof Message]
type Update =
  | { message: Message; type?: 'Overall'; isSuccess?: boolean }
  | { message: Identified; type: 'KeyWords'; keyWords: KeyWord | KeyWord[] }

const state = shallowReactive({
  /** Messages of the open chat, oldest first. */
  historyMessageList: [] as Message[],
  previewImageList: [] as string[],
  hasMoreMessage: true,
  /** On a weak signal a page ends with what the phone holds, or doesn't come, and the rest can still be loaded. */
  isPartial: false,
  /** What the message in the editor answers to. */
  quoteMessage: undefined as Message | undefined,
})
/** Counts the chats, so that history of one that was left doesn't show up in the next. */
let chat = 0
/** What was deleted while a page that still holds it was on its way. */
const deletedIDs = new Set<string>()

/** A message stays where it was written as far as the order of the server allows: what only this phone holds has none. */
function withMessage(list: Message[], added: Message, written = list.length) {
  const { seq: own } = added
  const later = own ? list.findIndex(({ seq }) => seq > own) : -1
  const earlier = own ? list.findLastIndex(({ seq }) => seq && seq < own) : -1
  const place = Math.min(Math.max(written, earlier + 1), later < 0 ? list.length : later)
  return [...list.slice(0, place), added, ...list.slice(place)]
}

function without(list: Message[], others: Message[]) {
  const ids = new Set(others.map(({ clientMsgID }) => clientMsgID))
  return list.filter(({ clientMsgID }) => !ids.has(clientMsgID))
}

/** What was taken back or deleted is quoted no more, and its picture can't be paged to. */
function forget(gone: Message) {
  if (state.quoteMessage?.clientMsgID === gone.clientMsgID) message.SET_QUOTE_MESSAGE()
  const place = state.previewImageList.indexOf(previewOf(gone) ?? '')
  if (place >= 0) message.SET_PREVIEW_IMAGE_LIST(state.previewImageList.filter((_, index) => index !== place))
}

/** What was taken back can't be read in the answers to it either. */
function conceal({ clientMsgID, content }: Pick<Message, 'clientMsgID' | 'content'>) {
  const quotes = (message: Message) => quotedIn(message)?.clientMsgID === clientMsgID
  if (state.historyMessageList.some(quotes))
    message.SET_HISTORY_MESSAGE_LIST(
      state.historyMessageList.map((answer) => (quotes(answer) ? withoutQuote(answer, content) : answer)),
    )
}

const previewsOf = (messages: Message[]) => messages.flatMap((message) => previewOf(message) || [])

export const message = {
  state,

  SET_HISTORY_MESSAGE_LIST: (list: Message[]) => void (state.historyMessageList = [...list]),
  SET_PREVIEW_IMAGE_LIST: (list: string[]) => void (state.previewImageList = [...list]),
  SET_HAS_MORE_MESSAGE: (hasMore: boolean) => void (state.hasMoreMessage = hasMore),
  SET_QUOTE_MESSAGE: (quoted?: Message) => void (state.quoteMessage = quoted),

  async getHistoryMesageList(query: HistoryPageParams) {
    console.info('getHistoryMesageList:::', query)
    const isFirst = !query.startClientMsgID && !query.lastMinSeq
    const asked = chat
    // What is on its way arrives while the page loads.
    const before = new Set(
      state.historyMessageList.flatMap(({ clientMsgID, status }) =>
        status === MessageStatus.Sending ? [] : clientMsgID,
      ),
    )
    try {
      const { data } = await compatibleAPI(IMMethods.GetAdvancedHistoryMessageList, uuidv4(), query)
      const page: Message[] = data.messageList ?? []
      if (asked === chat) {
        const there = page.filter(({ clientMsgID }) => !deletedIDs.has(clientMsgID))
        const shown = state.historyMessageList
        // Behind a first page stays only what arrived while it was loading: on a bad line that may be more than it holds.
        // An older one may name what was sent meanwhile, which stays where it stands.
        const list = isFirst
          ? without(shown, page)
              .filter(({ clientMsgID }) => !before.has(clientMsgID))
              .reduce((all, kept) => withMessage(all, kept), there)
          : [...without(there, shown), ...shown]
        message.SET_HISTORY_MESSAGE_LIST(list)
        message.SET_PREVIEW_IMAGE_LIST([...(isFirst ? [] : state.previewImageList), ...previewsOf(there)])
        message.SET_HAS_MORE_MESSAGE(!data.isEnd && page.length === PAGE)
        state.isPartial = !data.isEnd && page.length < PAGE
        for (const gone of page.filter(
          ({ contentType }) => contentType === MessageType.ADVANCEREVOKEMESSAGE,
        )) {
          forget(gone)
          conceal(gone)
        }
      }
      return { emptyFlag: !page.length, lastMinSeq: data.lastMinSeq }
    } catch (error) {
      console.warn(error)
      if (asked === chat) state.isPartial = true
      // What the user is reading stays when older messages don't come, and so does what he has written meanwhile.
      if (isFirst && asked === chat)
        message.SET_HISTORY_MESSAGE_LIST(
          state.historyMessageList.filter(({ clientMsgID }) => !before.has(clientMsgID)),
        )
      return { emptyFlag: true, lastMinSeq: 0 }
    }
  },

  pushNewMessage(added: Message) {
    // It may have come with a page of history already.
    if (state.historyMessageList.some(({ clientMsgID }) => clientMsgID === added.clientMsgID)) return
    if (added.contentType === MessageType.PICTUREMESSAGE && added.status === MessageStatus.Succeed)
      previewsOf([added]).forEach(message.pushNewPreviewImage)
    message.SET_HISTORY_MESSAGE_LIST(withMessage(state.historyMessageList, added))
  },
  pushNewPreviewImage: (address: string) =>
    message.SET_PREVIEW_IMAGE_LIST([...state.previewImageList, address]),

  /** Replaces a message of the open chat, or sets single fields of it. */
  updateOneMessage(update: Update) {
    const list = state.historyMessageList
    const old = list.find(({ clientMsgID }) => clientMsgID === update.message.clientMsgID)
    if (!old) return
    let changed: Message
    if (update.type === UpdateMessageTypes.KeyWords) {
      const fields = [update.keyWords].flat().map(({ key, value }) => [key, value])
      changed = { ...old, ...(Object.fromEntries(fields) as Partial<Message>) }
    } else {
      changed = { ...update.message }
      if (update.isSuccess && changed.contentType === MessageType.PICTUREMESSAGE)
        previewsOf([changed]).forEach(message.pushNewPreviewImage)
    }
    if (changed.contentType === MessageType.ADVANCEREVOKEMESSAGE) forget(old)
    const others = list.filter((kept) => kept !== old)
    message.SET_HISTORY_MESSAGE_LIST(withMessage(others, changed, list.indexOf(old)))
  },

  /** The message may be older than what the chat shows, and the answers to it not. */
  takeBack(revoked: RevokedInfo) {
    const { clientMsgID } = revoked
    const content = JSON.stringify(revoked)
    message.updateOneMessage({
      message: { clientMsgID },
      type: 'KeyWords',
      keyWords: [
        { key: 'contentType', value: MessageType.ADVANCEREVOKEMESSAGE },
        { key: 'content', value: content },
      ],
    })
    conceal({ clientMsgID, content })
  },

  deleteMessages(deleted: Identified[]) {
    const ids = new Set(deleted.map(({ clientMsgID }) => clientMsgID))
    for (const id of ids) deletedIDs.add(id)
    const isGone = ({ clientMsgID }: Message) => ids.has(clientMsgID)
    state.historyMessageList.filter(isGone).forEach(forget)
    message.SET_HISTORY_MESSAGE_LIST(state.historyMessageList.filter((kept) => !isGone(kept)))
  },
  resetMessageState() {
    chat++
    message.SET_HISTORY_MESSAGE_LIST([])
    message.SET_PREVIEW_IMAGE_LIST([])
    message.SET_HAS_MORE_MESSAGE(true)
    state.isPartial = false
    message.SET_QUOTE_MESSAGE()
  },
}
