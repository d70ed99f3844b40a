/*
 * Searches the messages kept on the phone. `searchMessages` returns the hits grouped by
 * conversation, and `findMessages` flattens one page of them into a single list and turns a
 * failure into a reply.
 */
import { asReply, type PageQuery } from '@/backend/envelope'
import { compatibleAPI, IMMethods, uuidv4 } from '@/features/messaging'
import type { LocalSearchParams } from '@/kit/messaging/records'

/**
 * Spread before the caller's fields, so that whatever the caller names replaces the default.
 */
const everything: LocalSearchParams = {
  conversationID: '',
  keywordList: [],
  keywordListMatchType: 0,
  senderUserIDList: [],
  messageTypeList: [],
  searchTimePosition: 0,
  searchTimePeriod: 0,
  pageIndex: 0,
  count: 0,
}

/** What is found by conversation, newest first. */
export const searchMessages = async (search: Partial<LocalSearchParams>) =>
  (await compatibleAPI(IMMethods.SearchLocalMessages, uuidv4(), { ...everything, ...search })).data
    .searchResultItems ?? []

/** A page of the messages found, for `usePagedList`. */
export async function findMessages(search: Partial<LocalSearchParams>, { page, limit }: PageQuery) {
  try {
    const found = await searchMessages({ ...search, pageIndex: page, count: limit })
    const data = found.flatMap(({ messageList }) => messageList)
    // Flattening leaves the messages in the order of their conversations, so they are sorted again
    // by time. This orders one page, not the pages among each other.
    return asReply(data.sort((one, other) => other.sendTime - one.sendTime))
  } catch (error) {
    console.warn(error)
    return { code: -1, desc: '搜索失败', data: [] }
  }
}
