import { reactive, shallowRef } from 'vue'
import { compatibleAPI, IMMethods, uuidv4 } from '@/features/messaging'
import type { Message } from '@/kit/messaging/records'

/** A page of exactly this many messages means that more may follow. */
const PAGE = 20

/** The messages before and behind one, page by page in both directions. */
export function useSurroundings(conversationID: string, anchor: Message) {
  const chatLogs = shallowRef<Message[]>([])
  const top = reactive({ loading: false, hasMore: true })
  const bottom = reactive({ loading: false, hasMore: true })
  let lastMinSeq = anchor.seq

  const query = (startClientMsgID: string) => ({
    conversationID,
    userID: '',
    groupID: '',
    count: PAGE,
    startClientMsgID,
  })
  async function older(start: Message) {
    const params = { ...query(start.clientMsgID), lastMinSeq }
    const { data } = await compatibleAPI(IMMethods.GetAdvancedHistoryMessageList, uuidv4(), params)
    return data
  }
  const newer = async (start: Message) =>
    (await compatibleAPI(IMMethods.GetHistoryMessageListReverse, uuidv4(), query(start.clientMsgID))).data

  /** One request at a time for each side; one that fails is asked again when the user comes there again. */
  async function load(side: typeof top, ask: () => Promise<{ length: number }>) {
    if (side.loading || !side.hasMore) return
    side.loading = true
    try {
      side.hasMore = (await ask()).length === PAGE
    } catch (error) {
      console.warn(error)
    } finally {
      side.loading = false
    }
  }

  return {
    chatLogs,
    top,
    bottom,

    /** Rejects when one of the two sides doesn't come. */
    async start() {
      const [before, behind] = await Promise.all([older(anchor), newer(anchor)])
      chatLogs.value = [...before.messageList, anchor, ...behind]
      top.hasMore = before.messageList.length === PAGE
      bottom.hasMore = behind.length === PAGE
      lastMinSeq = before.lastMinSeq
    },
    fetchTopMessage: () =>
      load(top, async () => {
        const page = await older(chatLogs.value[0]!)
        chatLogs.value = [...page.messageList, ...chatLogs.value]
        lastMinSeq = page.lastMinSeq
        return page.messageList
      }),
    fetchBottomMessage: () =>
      load(bottom, async () => {
        const page = await newer(chatLogs.value.at(-1)!)
        chatLogs.value = [...chatLogs.value, ...page]
        return page
      }),
  }
}
