/*
 * Plays whole conversations between the app, rendered in the test's document, and other people's
 * simulated phones in the same sandbox world. A test acts on one side, through the page, the store
 * or a phone's calls, and then waits for the effect on the other. The page is read from the DOM,
 * the colleague's side from the events that the phone was told. Several tests cut the connection
 * or hold back an answer, so the order of their steps is part of what they test.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import {
  attach,
  forwardTo,
  IMApi,
  MessageType,
  navigateToDesignatedConversation,
  sendTo,
  SessionType,
  store,
} from '@/features/messaging'
import type { FriendInfo, GroupInfo } from '@/features/messaging/records'
import { emit } from '@/kit/events'
import { nativeEvents } from '@/kit/native'
import { answer, goBack, openPage, pressBack, stack, topPage } from '@/kit/pages'
import { reloadApp } from '@test/app'
import { connectMessaging, openChat, openMessages } from '@test/chats'
import { imIdOf, startPhone, type TestPhone } from '@test/messaging'
import { createRandom } from '@sandbox/machinery/random'
import { userByRole } from '@sandbox/prefecture/users'
import { searchMessages } from './searches/findMessages'

/**
 * Setting textContent raises no event, so the input event is fired by hand for the page to notice
 * the text. The send button is awaited, as it need not be there at once.
 */
async function write(input: HTMLElement, text: string) {
  input.textContent = text
  await fireEvent.input(input)
  await fireEvent.click(await screen.findByText('发送'))
}
/** What the colleague was written; that somebody types is no message. */
const received = (phone: TestPhone) =>
  phone
    .told('onRecvNewMessages')
    .flat()
    .filter(({ contentType }) => contentType < 1000 && contentType !== MessageType.TYPINGMESSAGE)
/** The page on top; the conversation list below tells of the last message too. */
const chat = () => within([...document.querySelectorAll<HTMLElement>('.page')].at(-1)!)
/**
 * Reads the bubbles of the whole document in DOM order, not just those of the top page.
 */
const shown = () => [...document.querySelectorAll('.bubble')].map((bubble) => bubble.textContent)
/**
 * The selector keeps the same words elsewhere, as in the conversation list, from counting as a
 * second match, on which getByText would throw.
 */
const bubble = (text: string) => screen.getByText(text, { selector: '.bubble' })

test('a text goes out, is read, answered with a quote, and taken back', async () => {
  const { user, colleague, phone, input } = await openChat()
  // The outer spaces must go and the markup must arrive as plain characters: the colleague gets
  // exactly "1 < 2 <b>[微笑]</b>".
  await write(input, ' 1 < 2 <b>[微笑]</b> ')
  await waitFor(() => expect(received(phone)).toHaveLength(1))
  const [question] = received(phone)
  expect(question!.content).toBe('1 < 2 <b>[微笑]</b>')
  expect(input.textContent).toBe('')
  screen.getByText('未读')
  // The colleague's phone names the user as the other side of the conversation. Until this call
  // the message stays marked 未读.
  await phone.call('markC2CMessageAsRead', imIdOf(user), [question!.clientMsgID])
  await screen.findByText('已读')

  // The quoted message travels inside the new one as JSON, a copy of its own. That is why taking
  // back a message later has to reach the quotes of it too.
  phone.send(phone.plugin.createQuoteMessage('', '好的', JSON.stringify(question)), { user })
  await chat().findByText('好的')
  // Matches only the start of the quoted line, so the test does not depend on how the rest of it
  // is drawn.
  screen.getByText(`${user.name}: 1 < 2 <b>`, { exact: false })
  // Its sender learns that it has been seen.
  await waitFor(() => expect(phone.told('onRecvC2CReadReceipt').flat()).toHaveLength(1))

  // This is the colleague's message: the user may quote it but is offered no way to take it back.
  await fireEvent.contextMenu(bubble('好的'))
  expect(screen.queryByRole('menuitem', { name: '撤回' })).toBeNull()
  await fireEvent.click(screen.getByRole('menuitem', { name: '引用' }))
  await screen.findByText(`回复${colleague.name}：`, { exact: false })
  await write(input, '不客气')
  // The words of an answer are in quoteElem.text, beside the message that it quotes.
  await waitFor(() => expect(received(phone).at(-1)!.quoteElem?.text).toBe('不客气'))
  // Taken from the store before the next step removes it there, since the revocation below needs
  // the whole message. Within this test the name hides the imported answer().
  const answer = store.storeHistoryMessageList.find(({ quoteElem }) => quoteElem?.text === '好的')!
  // It may be older than what the chat shows.
  store.message.SET_HISTORY_MESSAGE_LIST(store.storeHistoryMessageList.filter((shown) => shown !== answer))
  // The colleague takes back his own message, which the user's answer "不客气" quotes.
  await phone.call('newRevokeMessage', answer)
  // The answer to it tells it no longer, here nor where only the answer is read.
  await waitFor(() => expect(chat().queryByText(/好的/)).toBeNull())
  // The answer is read in three ways that do not pass through the open chat: as the newest single
  // message, going forward from the question, and by a search. In each the quoted message must
  // have turned into a revoked one, or the words would still leak out of the quote.
  const newest = { conversationID: `single_${imIdOf(user)}`, count: 1 }
  const { messageList } = await phone.call('getAdvancedHistoryMessageList', newest)
  const behind = { ...newest, startClientMsgID: question!.clientMsgID, count: 20 }
  const newer = await phone.call('getHistoryMessageListReverse', behind)
  const [found] = await searchMessages({ keywordList: ['不客气'] })
  for (const read of [messageList[0], newer.at(-1), found!.messageList[0]])
    expect(read!.quoteElem!.quoteMessage!.contentType).toBe(MessageType.ADVANCEREVOKEMESSAGE)

  // The user's own message does offer 撤回, unlike the colleague's above.
  await fireEvent.contextMenu(await chat().findByText('不客气'))
  await fireEvent.click(screen.getByRole('menuitem', { name: '撤回' }))
  await chat().findByText('你撤回了一条消息')
})

test('a chat that was opened without a signal has its older messages as soon as there is one', async () => {
  const { world, sockets } = await openMessages()
  const { groupID } = store.storeGroupList.find(({ groupName }) => groupName === '平安建设工作群')!
  // A second person of the sandbox signs in and writes to the group, so one message reaches the
  // app live before the line goes dead.
  const phone = startPhone(world)
  await phone.signIn(userByRole(world, 'xiangjizongzhizhongxin_05'))
  phone.write('路通了', { groupID })
  await screen.findByText('路通了')

  // Every new connection now dies on the next timer. It has to be a plain function, as an arrow
  // function cannot be called with "new", and the object it returns takes the place of the socket.
  // onclose is looked up only when the timer fires, so a handler that the app has set by then is
  // the one called.
  vi.stubGlobal('WebSocket', function () {
    const dead = { close() {}, onclose: () => {} }
    setTimeout(() => dead.onclose())
    return dead
  })
  // The open sockets are closed only after the stub is in place; otherwise the app could reconnect
  // through the real one.
  for (const socket of sockets) socket.close()
  await waitFor(() => expect(store.storeIsConnected).toBe(false))
  await navigateToDesignatedConversation(groupID, SessionType.WorkingGroup)
  await write(await screen.findByRole('textbox'), '收到')
  // Without a signal only the message that had come live and the one just written are there. This
  // proves that the older ones are missing before the line returns.
  await waitFor(() => expect(shown()).toEqual(['路通了', '收到']))

  // Gives the app a working line to the world again; the "online" event then tells it that trying
  // is worthwhile.
  connectMessaging(world)
  dispatchEvent(new Event('online'))
  await waitFor(() => expect(shown().length).toBeGreaterThan(5))
  // The older messages must come in before these two, without moving or doubling them.
  expect(shown().slice(-2)).toEqual(['路通了', '收到'])
})

test('a chat that was opened on a slow line goes on to what the phone did not hold', async () => {
  const { world } = await openMessages()
  const { groupID } = store.storeGroupList.find(({ groupName }) => groupName === '平安建设工作群')!
  // Gives the elements a height of 800, so that a single message does not fill the view.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(800)
  // Kept before the spy is set; calling IMApi's method from within the mock would end up in the
  // spy again.
  const whole = IMApi.getAdvancedHistoryMessageList
  // Only the first query is cut down to one message, as if the phone held no more. Later ones run
  // through the spy to the real method, so the chat must ask again by itself.
  vi.spyOn(IMApi, 'getAdvancedHistoryMessageList').mockImplementationOnce((id, query, callback) =>
    whole(id, { ...query, count: 1 }, callback),
  )
  const phone = startPhone(world)
  await phone.signIn(userByRole(world, 'xiangjizongzhizhongxin_05'))
  phone.write('路通了', { groupID })
  await screen.findByText('路通了')
  await navigateToDesignatedConversation(groupID, SessionType.WorkingGroup)
  await waitFor(() => expect(shown().length).toBeGreaterThan(5))
  expect(shown().at(-1)).toBe('路通了')
})

/** The next page of history does not come; answers what gives it up. */
function holdHistory() {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  // Does nothing until a query has actually been caught; the mock below then puts the failing
  // callback in its place.
  let giveUp = () => {}
  // Spying on a method that is already spied on gives the same spy, so mockClear drops the calls
  // counted so far. The notices test relies on this when it waits for the method to have been
  // called.
  vi.spyOn(IMApi, 'getAdvancedHistoryMessageList')
    .mockClear()
    .mockImplementationOnce(
      (_, __, callback) => (giveUp = () => callback({ errCode: 302, errMsg: '', data: '' })),
    )
  // Wrapped in a function because giveUp is replaced later; returning it directly would hand out
  // the empty one.
  return () => giveUp()
}

// The failure arrives either while the old line still stands or once the new one is up. In the
// second case the signal's return has already passed when the query fails, so it alone cannot
// trigger the repeat.
test.each(['before', 'just as'])(
  'history that was given up %s the signal came back is asked for again',
  async (moment) => {
    const { sockets } = await openMessages()
    const { groupID } = store.storeGroupList.find(({ groupName }) => groupName === '平安建设工作群')!
    vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(800)
    const giveUp = holdHistory()
    await navigateToDesignatedConversation(groupID, SessionType.WorkingGroup)
    await write(await screen.findByRole('textbox'), '收到')
    // The history is still held back, so only the user's own message is shown.
    await waitFor(() => expect(shown()).toEqual(['收到']))
    if (moment === 'before') giveUp()
    for (const socket of sockets) socket.close()
    // The loss has to be seen first. Waiting for true straight after closing could pass on the old
    // value, before the app had noticed anything.
    await waitFor(() => expect(store.storeIsConnected).toBe(false))
    await waitFor(() => expect(store.storeIsConnected).toBe(true))
    if (moment === 'just as') giveUp()
    await waitFor(() => expect(shown().length).toBeGreaterThan(5))
    expect(shown().at(-1)).toBe('收到')
  },
)

test('notices that were given up just as the signal came back are asked for again', async () => {
  const { sockets } = await openMessages()
  const giveUp = holdHistory()
  await fireEvent.click(await screen.findByText('系统通知'))
  // The query must be under way before the line is cut. Otherwise giveUp() could still be the
  // empty function and the test would prove nothing.
  await waitFor(() => expect(IMApi.getAdvancedHistoryMessageList).toHaveBeenCalled())
  for (const socket of sockets) socket.close()
  await waitFor(() => expect(store.storeIsConnected).toBe(false))
  await waitFor(() => expect(store.storeIsConnected).toBe(true))
  giveUp()
  await screen.findByText('青石乡山坡出现裂缝，请附近网格员提醒村民绕行。')
})

test('300 messages go back and forth over a line that breaks again and again: none is lost, doubled or out of order', async () => {
  const { user, colleague, phone, sockets } = await openChat()
  // A fixed seed keeps the cuts at the same points in each run, so a failure can be repeated.
  const random = createRandom('cuts')
  // Each round sends one message each way, so 150 rounds make 300 messages. They are not awaited
  // one by one, so cuts fall on messages that are still under way.
  for (let number = 0; number < 150; number++) {
    phone.write(`b${number}`, { user })
    sendTo({ userID: imIdOf(colleague) }, IMApi.createTextMessage('', `a${number}`))
    await nextTick()
    // The last socket is the newest one, the app's latest connection. The phone loses its own
    // signal separately, so either side or both may be cut off.
    if (random.chance(0.05)) sockets.at(-1)!.close()
    if (random.chance(0.05)) phone.loseSignal()
    if (random.chance(0.1)) await phone.findSignal()
  }
  // The loop can end while the phone is without a signal, and then the rest would never reach it.
  await phone.findSignal()
  // Reads the conversation as the colleague's phone holds it; a count of 999 takes in all 300 at
  // once.
  const held = async () => {
    const query = { conversationID: `single_${imIdOf(user)}`, count: 999 }
    return (await phone.call('getAdvancedHistoryMessageList', query)).messageList
  }
  await expect.poll(held).toHaveLength(300)
  await waitFor(() =>
    expect(store.storeHistoryMessageList.map(({ status }) => status)).toEqual(Array(300).fill(2)),
  )
  // How the two senders' messages interleave is left open, but both sides must agree on it, and
  // each sender's own must run from 0 to 149 without a gap or repeat.
  const all = (await held()).map(({ content }) => content)
  expect(store.storeHistoryMessageList.map(({ content }) => content)).toEqual(all)
  for (const letter of ['a', 'b'])
    expect(all.filter((text) => text.startsWith(letter))).toEqual(
      Array.from({ length: 150 }, (_, number) => letter + number),
    )
  expect(shown().slice(-1)).toEqual(all.slice(-1))
})

test('a refused message says why, and goes to the same person when it is tried again', async () => {
  const { user, colleague, phone, input } = await openChat()
  // The colleague blocks the user, so the server refuses what the user sends.
  await phone.call('addBlack', imIdOf(user))
  await write(input, '在吗')
  await screen.findByText('消息已发出，但被对方拒收了')
  // The block is lifted before the retry, so the second attempt can succeed.
  await phone.call('removeBlack', imIdOf(user))
  await fireEvent.click(screen.getByLabelText('发送失败，点击重发'))
  await waitFor(() => expect(received(phone)).toHaveLength(1))
  // Exactly one message arrives: the refused attempt was not delivered later as well.
  expect(received(phone)[0]).toMatchObject({ content: '在吗', recvID: imIdOf(colleague) })
  await screen.findByText('未读')
  expect(screen.queryByText('消息已发出，但被对方拒收了')).toBeNull()
})

test('a file that a gateway finds too large says so', async () => {
  const { colleague } = await openChat()
  // The real fetch is kept for the other requests; only uploads are answered with status 413,
  // "content too large".
  const send = globalThis.fetch
  vi.stubGlobal('fetch', (url: string, options: RequestInit) =>
    url.includes('/third/upload') ? Promise.resolve(new Response('', { status: 413 })) : send(url, options),
  )
  const path = await attach(new File(['%PDF'], '卷宗.pdf'))
  sendTo({ userID: imIdOf(colleague) }, IMApi.createFileMessageFromFullPath('', path, '卷宗.pdf'))
  await screen.findByText('文件太大，无法发送')
})

test('a phone that begins anew shows what the open chat has missed', async () => {
  const { user, phone } = await openChat()
  // Waits until there is no older page left to load, so that ordinary paging cannot bring back the
  // message that is removed below.
  await waitFor(() => expect(store.message.state.hasMoreMessage).toBe(false))
  phone.write('错过的一条', { user })
  await chat().findByText('错过的一条')
  // Drops the newest message from the store alone. The phone still has it, which is how a message
  // looks that the open chat has missed.
  store.message.SET_HISTORY_MESSAGE_LIST(store.storeHistoryMessageList.slice(0, -1))
  phone.write('后来的一条', { user })
  await chat().findByText('后来的一条')
  expect(chat().queryByText('错过的一条')).toBeNull()
  nativeEvents.raise('onSyncServerFinish', {})
  await chat().findByText('错过的一条')
  // The recovered message must take its place before the later one, not at the end.
  expect(shown()).toEqual(['错过的一条', '后来的一条'])
})

test('a back press closes the open panel before it leaves the chat', async () => {
  await openChat()
  await fireEvent.click(screen.getByLabelText('表情'))
  await screen.findByAltText('[微笑]')
  // The first press takes away the panel and leaves the page; only the second one goes back to the
  // list.
  pressBack()
  await waitFor(() => expect(screen.queryByAltText('[微笑]')).toBeNull())
  expect(topPage()!.path).toBe('/pages/conversation/chating/index')
  pressBack()
  expect(topPage()!.path).toBe('/pages/conversation/conversationList/index')
})

test('messages are ticked and forwarded together, or deleted', async () => {
  const { user, colleague, phone, input } = await openChat()
  await write(input, '几点开会？')
  phone.write('下午3点', { user })
  await fireEvent.contextMenu(await chat().findByText('下午3点'))
  await fireEvent.click(screen.getByRole('menuitem', { name: '多选' }))
  // Choosing 多选 ticks the message it was opened on. It is unticked here to see what forwarding
  // does with nothing chosen.
  await fireEvent.click(await screen.findByRole('checkbox', { checked: true }))
  await fireEvent.click(screen.getByText('合并转发'))
  await screen.findByText('请先选择要操作的消息')

  for (const row of screen.getAllByRole('checkbox')) await fireEvent.click(row)
  await fireEvent.click(screen.getByText('合并转发'))
  const { path, query } = topPage()!
  expect([path, query.type]).toEqual(['/pages/common/contactChoose/index', 'MergeForWard'])
  // The chosen messages travel to the contact page as JSON in its address, with a title and a line
  // for each.
  expect(JSON.parse(query.mergeInfo!)).toMatchObject({
    title: `和${colleague.name}的聊天记录`,
    summaryList: [`${user.name}: 几点开会？`, `${colleague.name}: 下午3点`],
  })
  goBack()
  await fireEvent.click(screen.getByText('逐条转发'))
  // Does what choosing a contact would do, with the messages taken from the query of the page on
  // top.
  forwardTo({ userID: imIdOf(colleague) }, topPage()!.query.forwardMessage!)
  // The first "几点开会？" is the original; the other two are the copies, in the order of the chat.
  await waitFor(() =>
    expect(received(phone).map(({ content }) => content)).toEqual(['几点开会？', '几点开会？', '下午3点']),
  )
  goBack()
  // Forwarding has added two messages to the chat. Only unticked rows are clicked, as a click on a
  // ticked one would take it out of the choice.
  for (const row of await screen.findAllByRole('checkbox', { checked: false })) await fireEvent.click(row)
  await fireEvent.click(screen.getByText('删除'))
  await screen.findByText('删除成功')
  expect(shown()).toEqual([])
  expect(screen.queryByText('合并转发')).toBeNull()
})

/** The chat of a group that a colleague has founded. */
async function openGroup() {
  const { user, colleague, phone } = await openChat()
  const group = { groupName: '防汛群', groupType: 0 } as const
  const { groupID } = await phone.call('createGroup', group, [{ userID: imIdOf(user), roleLevel: 1 }])
  await navigateToDesignatedConversation(groupID, SessionType.Group)
  return { user, colleague, phone, groupID }
}

test('whoever takes the name of a colleague in a group is known by his own', async () => {
  const { user, colleague, phone, groupID } = await openGroup()
  // Finds the sender's line in the same article as the bubble with this text.
  const sender = (text: string) =>
    bubble(text).closest('article')!.querySelector('.message-note')!.textContent!.trim()
  phone.write('七点上堤', { groupID })
  await chat().findByText('七点上堤')
  // The new group name starts with the user's name, so by itself it could be taken for the user's.
  await phone.call('setGroupMemberNickname', groupID, imIdOf(colleague), `${user.name}　${colleague.name}`)
  phone.write('不用上堤', { groupID })
  await chat().findByText('不用上堤')
  // After the taken name the colleague's own name must follow once more. With user A and colleague
  // B, the line begins "A B B" and goes on after a space.
  await expect
    .poll(() => sender('不用上堤'))
    .toMatch(new RegExp(`^${user.name}\\s*${colleague.name}\\s*${colleague.name} .`))
  // The message from before the change keeps the plain name.
  expect(sender('七点上堤')).toBe(colleague.name)

  await phone.call('setGroupInfo', groupID, { notification: '今晚不用值守' })
  openPage('/pages/conversation/groupAnnouncement/index')
  const publisher = (await screen.findByText('只有群主及管理员可以编辑')).parentElement!.querySelector(
    'header',
  )!
  // The page with the announcement has to tell its publisher's own name in the same way.
  await expect
    .poll(() => publisher.textContent)
    .toMatch(new RegExp(`${colleague.name}\\s*${colleague.name} .`))
})

test('a ticked announcement reaches others with its words', async () => {
  const { phone, groupID } = await openGroup()
  await phone.call('setGroupInfo', groupID, { notification: '今晚八点全员上堤' })
  await chat().findAllByText('今晚八点全员上堤')
  const announced = store.storeHistoryMessageList.at(-1)!
  // Ticking is switched on by the event and the message ticked through the store, without the
  // message menu.
  emit('MutipleCheckUpdate', true)
  store.message.updateOneMessage({ message: { ...announced, checked: true } })
  await fireEvent.click(await screen.findByText('合并转发'))
  const { summaryList } = JSON.parse(topPage()!.query.mergeInfo!) as { summaryList: string[] }
  // The line in the summary has to end with the announcement's words after the sender, not with a
  // general label.
  expect(summaryList).toEqual([expect.stringMatching(/: 今晚八点全员上堤$/)])
  goBack()
  await fireEvent.click(screen.getByText('逐条转发'))
  forwardTo({ groupID }, topPage()!.query.forwardMessage!)
  // A merged message is sent directly as well, to see that the announcement inside it survives the
  // way to the phone.
  sendTo({ groupID }, IMApi.createMergerMessage('', [announced], '', []))
  await waitFor(() => expect(received(phone)).toHaveLength(2))
  const [text, merged] = received(phone)
  // Forwarded singly, the announcement becomes an ordinary text with the same words.
  expect(text!.content).toBe('今晚八点全员上堤')
  expect(merged!.mergeElem!.multiMessage[0]!.notificationElem).toEqual(announced.notificationElem)
})

test('a notice in a group is no new message to whoever reads further up', async () => {
  const { phone, groupID } = await openGroup()
  await phone.call('setGroupInfo', groupID, { groupName: '抗旱群' })
  await chat().findByText(/修改了群名称为/)
  const area = document.querySelector('#scroll_view')!
  // Further up means a negative scrollTop in this list. Setting it is followed by a scroll event
  // fired by hand, so that the page takes note.
  area.scrollTop = -2000
  await fireEvent.scroll(area)
  expect(screen.queryByText(/条新消息/)).toBeNull()
})

test('a file that has not been sent is neither quoted nor forwarded', async () => {
  const { colleague } = await openChat()
  // The address leads to no file, so the upload cannot succeed and the message stays unsent.
  sendTo({ userID: imIdOf(colleague) }, IMApi.createFileMessageFromFullPath('', 'blob:gone', '通知.pdf'))
  await fireEvent.contextMenu(await chat().findByText('通知.pdf'))
  // 引用 and 复制 are absent from the menu, and the choice of several messages must not become a way
  // around that.
  expect(screen.getAllByRole('menuitem').map(({ textContent }) => textContent)).toEqual(['删除', '多选'])
  await fireEvent.click(screen.getByRole('menuitem', { name: '多选' }))
  await fireEvent.click(await screen.findByText('合并转发'))
  await screen.findByText('有文件还没有发送成功，暂时不能转发')
  expect(topPage()!.path).toBe('/pages/conversation/chating/index')
})

test('"@" in a group asks whom, and the mentioned are told', async () => {
  const { user, colleague, phone } = await openChat()
  const groupName = '走访小组'
  const member = { userID: imIdOf(user), roleLevel: 1 } as const
  const { groupID } = await phone.call('createGroup', { groupName, groupType: 0 }, [member])
  await navigateToDesignatedConversation(groupID, SessionType.Group)
  await screen.findByText('(2)')
  // What did not come without a signal comes with it.
  store.conversation.SET_CURRENT_GROUP({} as GroupInfo)
  // Emptying the current group makes the member count vanish, which proves that the count found
  // after the connection event was fetched anew.
  await waitFor(() => expect(screen.queryByText('(2)')).toBeNull())
  nativeEvents.raise('onConnectSuccess', {})
  await screen.findByText('(2)')
  const input = await screen.findByRole('textbox')
  input.textContent = '请@'
  // "请@" has two characters, so position 2 puts the caret right behind the "@".
  getSelection()!.setPosition(input.firstChild, 2)
  // The browser tells of the caret only afterwards.
  await fireEvent.input(input)
  // Only now does the page know that the caret follows an "@", and the list of members opens.
  document.dispatchEvent(new Event('selectionchange'))
  expect(topPage()).toMatchObject({
    path: '/pages/conversation/groupMemberList/index',
    query: { type: 'ChooseAt', groupID },
  })
  // The phone may close the app while the user chooses.
  await reloadApp()
  // Hands the chosen member back as the list would. The chat has been rebuilt by now, so the text
  // that was begun and the wait for this answer must both have outlived the reload.
  answer([{ userID: imIdOf(colleague), nickname: colleague.name }])
  await fireEvent.click(await screen.findByText('发送'))
  await waitFor(() => expect(received(phone)).toHaveLength(1))
  // The text on its way holds the colleague's id, while the name travels beside it in atUsersInfo.
  // The chat puts the name in when it shows or copies the text.
  expect(received(phone)[0]!.atElem).toMatchObject({
    text: `请@${imIdOf(colleague)} `,
    atUserList: [imIdOf(colleague)],
    atUsersInfo: [{ atUserID: imIdOf(colleague), groupNickname: colleague.name }],
  })
  const sent = await chat().findByText(`请@${colleague.name}`)
  // The group has two members, so one other person has yet to read it.
  await screen.findByText('1未读')
  const copied = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await fireEvent.contextMenu(sent)
  await fireEvent.click(screen.getByRole('menuitem', { name: '复制' }))
  // The copied text also keeps the space that closes the mention.
  expect(copied).toHaveBeenCalledWith(`请@${colleague.name} `)
})

test('private messages burn after they were read, or when the chat is left', async () => {
  const { user, colleague, phone, input } = await openChat()
  // Sent before the chat turns private, so it must survive; the end of the test looks for it.
  await write(input, '请把密码发我')
  await waitFor(() => expect(received(phone)).toHaveLength(1))
  const conversationID = `single_${imIdOf(user)}`
  await phone.call('setOneConversationPrivateChat', conversationID, true)
  // With a duration of 1 the countdown runs from "1s" to "0s" within the test, and then the
  // message goes.
  await phone.call('setOneConversationBurnDuration', conversationID, 1)
  phone.write('密码是1234', { user })
  await chat().findByText('密码是1234')
  await chat().findByText('1s')
  await chat().findByText('0s')
  await waitFor(() => expect(chat().queryByText('密码是1234')).toBeNull())

  // 100 seconds do not run out here, so it must be leaving the chat that removes the next message.
  await phone.call('setOneConversationBurnDuration', conversationID, 100)
  phone.write('看完请回复', { user })
  await chat().findByText('100s')
  await fireEvent.click(screen.getByLabelText('返回'))
  await navigateToDesignatedConversation(imIdOf(colleague), SessionType.Single)
  // The surviving message shows that the history has loaded; before that, the absence of the other
  // would prove nothing.
  await chat().findByText('请把密码发我')
  await waitFor(() => expect(chat().queryByText('看完请回复')).toBeNull())
})

test('a text that was begun waits in its chat, and in none that is opened over it', async () => {
  const { world, colleague, input } = await openChat()
  input.textContent = '还有一件事'
  await fireEvent.input(input)
  const other = imIdOf(userByRole(world, 'wg_01'))
  await navigateToDesignatedConversation(other, SessionType.Single)
  await waitFor(() => expect(screen.getByRole('textbox').textContent).toBe(''))
  // The second chat takes the place of the first instead of lying on top of it, which is why going
  // back leads to the list.
  expect(stack.pages.filter(({ path }) => path.includes('chating'))).toHaveLength(1)
  await fireEvent.click(screen.getByLabelText('返回'))
  expect(topPage()!.path).toBe('/pages/conversation/conversationList/index')
  await fireEvent.click(await screen.findByText(colleague.name))
  // The draft belongs to its conversation, so it returns once the colleague's chat is opened
  // again.
  await waitFor(() => expect(screen.getByRole('textbox').textContent).toBe('还有一件事'))

  // Somebody who may not write sees why instead of a button that does nothing.
  store.contact.SET_BLACK_LIST([{ userID: imIdOf(colleague) } as FriendInfo])
  await screen.findByText('对方已被拉入黑名单')
  expect(screen.queryByRole('button', { name: '发送' })).toBeNull()
  // Lifting the block must bring the button back without opening the chat again.
  store.contact.SET_BLACK_LIST([])
  await screen.findByRole('button', { name: '发送' })
})

test('a draft keeps what it answers, unless that is taken back meanwhile', async () => {
  const { user, phone, input, colleague } = await openChat()
  phone.write('今晚加班吗', { user })
  await fireEvent.contextMenu(await chat().findByText('今晚加班吗'))
  // Held on to for taking it back later, when the chat is closed.
  const asked = store.storeHistoryMessageList.at(-1)!
  await fireEvent.click(screen.getByRole('menuitem', { name: '引用' }))
  input.textContent = '同意'
  await fireEvent.input(input)
  await fireEvent.click(screen.getByLabelText('返回'))
  // The conversation list shows the draft in the colleague's row, and clicking it reopens the
  // chat.
  const row = await screen.findByText('同意')
  await fireEvent.click(row)
  await chat().findByText(`回复${colleague.name}：`, { exact: false })
  // The quote must come back from what was saved, not from the memory of the running app.
  await reloadApp()
  await chat().findByText(`回复${colleague.name}：`, { exact: false })
  goBack()
  // Taken back while the user is on the list, so the chat has to find out when it opens. It drops
  // the quote but keeps the text that the user has written.
  await phone.call('newRevokeMessage', asked)
  await fireEvent.click(await screen.findByText('同意'))
  await chat().findByText(/撤回了一条消息/)
  await waitFor(() => expect(chat().queryByText(/^回复/)).toBeNull())
  expect(screen.getByRole('textbox').textContent).toBe('同意')
})

test('a chat that comes late does not open over the page that the user is on by then', async () => {
  const { colleague } = await openChat()
  goBack()
  // Not awaited on purpose: the next page opens while the chat is still on its way.
  const opened = navigateToDesignatedConversation(imIdOf(colleague), SessionType.Single)
  openPage('/pages/workInformation/addReport')
  await opened
  expect(topPage()!.path).toBe('/pages/workInformation/addReport')
})

test('the chat ends above a keyboard that lies over the page', async () => {
  // Stands in for the browser's visualViewport, with a height the test can change and events it
  // can raise.
  const visible = Object.assign(new EventTarget(), { height: 500, scale: 1 })
  document.head.insertAdjacentHTML('beforeend', '<meta name="viewport">')
  vi.stubGlobal('visualViewport', visible)
  vi.spyOn(document.documentElement, 'clientHeight', 'get').mockReturnValue(844)
  const { input } = await openChat()
  const { style } = input.closest<HTMLElement>('.page')!
  visible.dispatchEvent(new Event('resize'))
  // The page is 844 high and 500 of it are visible, so the keyboard covers 844 - 500 = 344.
  expect(style.marginBottom).toContain('344px')
  // An iPhone may tell no more than a height on the keyboard's way.
  visible.height = 700
  visible.dispatchEvent(new Event('resize'))
  visible.height = 844
  // The last height comes without a resize event, so the page must go on looking by itself. At 844
  // nothing is covered and the margin is cleared.
  await waitFor(() => expect(style.marginBottom).toBe(''))
})

const CALL_PAGE = '/pages/common/livePage/index'

test('a call opens its page, unless the other one is talking', async () => {
  const { world, user, colleague, phone } = await openChat()
  const third = startPhone(world)
  await third.signIn(userByRole(world, 'wg_01'))
  const invitation = {
    inviterUserID: '',
    inviteeUserIDList: [imIdOf(colleague)],
    groupID: '',
    roomID: 'room',
    timeout: 30,
    mediaType: 'audio' as const,
    sessionType: SessionType.Single,
    platformID: 2,
  }
  // The third person rings the colleague first, so the user's call meets a busy line.
  await third.call('signalingInvite', { invitation })
  await fireEvent.click(screen.getByLabelText('语音通话'))
  await screen.findByText('对方忙线中！')

  // Turning down the third person's call frees the colleague, and the same button now leads to the
  // call page.
  await phone.call('signalingReject', { opUserID: imIdOf(colleague), invitation })
  await fireEvent.click(screen.getByLabelText('语音通话'))
  await waitFor(() => expect(topPage()!.path).toBe(CALL_PAGE))
  // Values in a page's address are strings: the flag is compared with 'false', and the two objects
  // have to be parsed.
  const { isCalled, invitationData, connectData } = topPage()!.query
  expect(isCalled).toBe('false')
  expect(JSON.parse(connectData!)).toHaveProperty('liveURL')
  expect(JSON.parse(invitationData!)).toMatchObject({
    invitation: { inviterUserID: imIdOf(user), inviteeUserIDList: [imIdOf(colleague)], mediaType: 'audio' },
    participant: { userInfo: { userID: imIdOf(colleague), nickname: colleague.name } },
  })
})
