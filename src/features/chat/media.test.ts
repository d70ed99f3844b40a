/*
 * Plays through what people do in and around a chat: voice notes, old messages, searches, files,
 * read states, sharing and photos. Many tests open the app beside a second phone on which a
 * colleague is signed in; where something is sent, they read from that phone what arrived. The
 * recorder is replaced for all tests, and its fake leaves the handles of the latest recording in
 * the shared object held, with which a test decides when recording starts, breaks off and yields
 * its sound.
 */
import dayjs from 'dayjs'
import { fireEvent, screen, waitFor, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import {
  IMApi,
  MessageType,
  navigateToDesignatedConversation,
  SessionType,
  store,
} from '@/features/messaging'
import { foreground } from '@/kit/foreground'
import { openPage, packed, topPage } from '@/kit/pages'
import type { Message } from '@/kit/messaging/records'
import { historySettled } from '@/kit/pages/stack'
import { storage } from '@/kit/storage'
import { openApp } from '@test/app'
import { openMessages } from '@test/chats'
import { imIdOf, startPhone } from '@test/messaging'
import { userByRole } from '@sandbox/prefecture/users'
import { watermarkLines } from './composer/photos'
import { openFile } from './downloads'
import { mapApps } from './previews/mapApps'
import { useSurroundings } from './previews/useSurroundings'
import { ageOf } from './searches/useMessagesOfKind'

/** The app on its Messages tab, and a colleague with a phone of his own. */
async function openWithColleague() {
  const opened = await openMessages()
  const colleague = userByRole(opened.world, 'wg_02')
  const phone = startPhone(opened.world)
  await phone.signIn(colleague)
  return { ...opened, colleague, phone }
}
/** The page on top; those below stay in the document. */
const page = () => within([...document.querySelectorAll<HTMLElement>('.page')].at(-1)!)

/**
 * vi.mock is moved above the imports, and its factory may run before an ordinary constant of this
 * module has its value. vi.hoisted moves the object up too, so the fake recorder and the tests
 * share it.
 */
const held = vi.hoisted(() => ({
  opened: Promise.resolve(),
  note: undefined as { fallSilent: () => void; end: (file?: File) => void } | undefined,
}))
vi.mock('@/kit/recorder', () => ({
  LONGEST_NOTE: 60,
  // Recording begins only when held.opened resolves, so a test can keep the microphone from being
  // ready. Each call that gets that far overwrites held.note.
  async record() {
    await held.opened
    let end!: (file?: File) => void
    let fallSilent!: () => void
    const note = new Promise<File | undefined>((resolve) => (end = resolve))
    const ended = new Promise<void>((resolve) => (fallSilent = resolve))
    held.note = { fallSilent, end }
    // Stopping settles only ended; the sound follows when a test calls end with a file. Dropping
    // settles note with undefined, which means that there is no sound.
    return { note, ended, stop: fallSilent, drop: () => end() }
  },
}))

test('a note is sent to whom it was spoken; a short or dropped one to nobody', async () => {
  const { world, colleague, phone } = await openWithColleague()
  await navigateToDesignatedConversation(imIdOf(colleague), SessionType.Single)
  await fireEvent.click(await screen.findByLabelText('语音'))
  const button = await screen.findByText('按住说话')
  await fireEvent.pointerDown(button)
  await screen.findByText('松开发送')
  await fireEvent.pointerUp(button)
  await screen.findByText('录制时间太短啦')

  await fireEvent.pointerDown(button)
  await screen.findByText('00:01')
  await fireEvent.pointerMove(button, { clientY: -10 })
  await screen.findByText('松开取消')
  await fireEvent.pointerUp(button)
  await screen.findByText('已取消')

  await fireEvent.pointerDown(button)
  await screen.findByText('00:01')
  await fireEvent.pointerUp(button)
  // Before it is ready the user has gone on to somebody else.
  await navigateToDesignatedConversation(imIdOf(userByRole(world, 'wg_01')), SessionType.Single)
  // The handles are those of the third recording, the one that was released properly. Its sound
  // comes while another chat is open and must still go to the colleague.
  held.note!.end(new File(['sound'], 'note.mp3', { type: 'audio/mpeg' }))
  const notes = () =>
    phone
      .told('onRecvNewMessages')
      .flat()
      .filter(({ contentType }) => contentType === MessageType.VOICEMESSAGE)
  await waitFor(() => expect(notes()).toHaveLength(1))
  expect(notes()[0]!.soundElem!.duration).toBe(1)
})

test('nobody is asked to talk before the microphone listens', async () => {
  const { colleague } = await openWithColleague()
  await navigateToDesignatedConversation(imIdOf(colleague), SessionType.Single)
  await fireEvent.click(await screen.findByLabelText('语音'))
  let open!: () => void
  // The pending promise has to be in place before the press, because record() reads it when it is
  // called. Once open() has run it stays resolved, so the tests that follow record without
  // waiting.
  held.opened = new Promise((resolve) => (open = resolve))
  await fireEvent.pointerDown(await screen.findByText('按住说话'))
  await screen.findByText('请稍候…')
  expect([screen.queryByText('松开发送'), screen.queryByText('00:00')]).toEqual([null, null])
  open()
  await screen.findByText('松开发送')
  screen.getByText('00:00')
})

// The interruptions are functions because held.note is still undefined when the table is built; it
// is read only when the test calls them.
test.each([
  ['a call covers the chat', () => openPage('/pages/common/livePage/index', { invitationData: '' })],
  ['the phone takes the microphone away', () => held.note!.fallSilent()],
])('what was said goes out with its length when %s', async (_, interrupt) => {
  const { colleague, phone } = await openWithColleague()
  await navigateToDesignatedConversation(imIdOf(colleague), SessionType.Single)
  await fireEvent.click(await screen.findByLabelText('语音'))
  await fireEvent.pointerDown(await screen.findByText('按住说话'))
  await screen.findByText('00:01')
  interrupt()
  await waitFor(() => expect(screen.queryByText('松开发送')).toBeNull())
  held.note!.end(new File(['sound'], 'note.mp3', { type: 'audio/mpeg' }))
  const lengths = () =>
    phone
      .told('onRecvNewMessages')
      .flat()
      .map(({ soundElem }) => soundElem?.duration)
  await expect.poll(lengths).toEqual([1])
})

test('an old message is read on in both directions, and nothing comes twice', async () => {
  const { user, colleague, phone } = await openWithColleague()
  const texts = Array.from({ length: 70 }, (_, number) => `第${number}条`)
  for (const text of texts) phone.write(text, { user })
  const conversationID = `single_${imIdOf(colleague)}`
  const search = {
    conversationID: `single_${imIdOf(user)}`,
    keywordList: ['第30条'],
    keywordListMatchType: 0,
    senderUserIDList: [],
    messageTypeList: [],
    searchTimePosition: 0,
    searchTimePeriod: 0,
    pageIndex: 1,
    count: 20,
  }
  const find = async () => (await phone.call('searchLocalMessages', search)).searchResultItems
  await expect.poll(find).toHaveLength(1)
  // Finding number 30 doesn't mean that the later texts have arrived; a maxSeq of 70 does.
  await expect.poll(async () => (await phone.call('getOneConversation', 1, imIdOf(user))).maxSeq).toBe(70)
  const anchor = (await find())[0]!.messageList[0]!

  const { chatLogs, top, bottom, start, fetchTopMessage, fetchBottomMessage } = useSurroundings(
    conversationID,
    anchor,
  )
  const shown = () => chatLogs.value.map(({ content }) => content)
  await start()
  // Twenty before the anchor (10 to 29), the anchor 30 itself and twenty behind it (31 to 50) make
  // 41 messages. Both pages are full, so both sides may have more.
  expect(shown()).toEqual(texts.slice(10, 51))
  // The second call for each side finds loading set and returns without a request, so no page is
  // added twice. The two sides run at once without losing each other's page, because each joins
  // its own to chatLogs only after its answer has come.
  await Promise.all([fetchTopMessage(), fetchTopMessage(), fetchBottomMessage(), fetchBottomMessage()])
  expect(shown()).toEqual(texts)
  // The last pages brought 10 messages (0 to 9) and 19 (51 to 69), both short of 20, which ends
  // each side.
  expect([top.hasMore, bottom.hasMore]).toEqual([false, false])
})

test('the search finds documents of all chats, and an answer that comes late shows nowhere', async () => {
  const { user, phone, sockets } = await openWithColleague()
  phone.send(phone.plugin.createFileMessageFromFullPath('', 'a', '护林防火方案.docx'), { user })
  await waitFor(() => expect(store.storeConversationList[0]!.latestMsg).toContain('护林防火'))
  openPage('/pages/common/globalSearch/index')
  const field = await screen.findByPlaceholderText('搜索')
  const line = sockets.at(-1)!
  const send = line.send
  // A frame that holds the first keyword in quotes is kept back for 400 ms, others leave at once.
  // So the answer to the older search comes after that to the newer one.
  line.send = (text) => void (text.includes('"护栏"') ? setTimeout(() => send(text), 400) : send(text))
  await fireEvent.update(field, '护栏')
  await fireEvent.keyPress(field, { key: 'Enter', keyCode: 13 })
  await fireEvent.update(field, '护林')
  await page().findAllByText('[文件]护林防火方案.docx')
  // Waits beyond the 400 ms, or the next check could pass simply because the late answer is still
  // on its way.
  await new Promise((resolve) => setTimeout(resolve, 600))
  expect(page().queryByText(/护栏/)).toBeNull()

  await fireEvent.click(page().getByText('文档'))
  const refusing = vi
    .spyOn(IMApi, 'searchLocalMessages')
    .mockImplementation((_, __, told) => told({ errCode: 1, errMsg: '', data: undefined as never }))
  await fireEvent.update(field, '防火')
  await page().findByText('文件加载失败')
  refusing.mockRestore()
  await fireEvent.click(page().getByText('重新加载'))
  await fireEvent.click(await page().findByText('[文件]护林防火方案.docx'))
  await waitFor(() => expect(topPage()!.path).toBe('/pages/conversation/previewFile/index'))
  await fireEvent.click(await page().findByText('下载'))
  await waitFor(() => expect(topPage()!.path).toBe('/pages/common/plugin_android_reader'))
  expect(topPage()!.query.fileName).toBe('护林防火方案.docx')
})

test('a file that somebody has put into messages of others never opens in place of theirs', async () => {
  await openMessages()
  // The body of each answer is the address asked for, so the text on the screen tells which of the
  // two files was loaded.
  vi.stubGlobal('fetch', async (address: string) => new Response(address))
  // Both messages share clientMsgID, file name and size; only sourceUrl tells them apart. A
  // download kept under the ID alone would show the forged text for the true message.
  const message = (sourceUrl: string) =>
    ({
      clientMsgID: 'notice',
      contentType: MessageType.FILEMESSAGE,
      sendTime: 1,
      fileElem: { fileName: '通知.txt', fileSize: 4, sourceUrl },
    }) as Message
  openPage('/pages/conversation/previewMerge/index', {
    mergeData: packed({ title: '', abstractList: [], multiMessage: [message('/forged')] }),
  })
  const tap = (text: string) => waitFor(() => fireEvent.click(page().getByText(text)))
  await tap('通知.txt')
  await tap('下载')
  await waitFor(() => page().getByText('/forged'))
  void openFile(message('/true'))
  await tap('下载')
  await waitFor(() => page().getByText('/true'))
})

test.each([
  ['after its sheet was closed', 1],
  ['after a lock that has taken the film', 2],
])('an iPhone saves a film that took long to load, also %s', async (_, loads) => {
  openApp('/pages/conversation/previewVideo/index?previewVideoUrl=/film')
  const load = vi.fn(async () => new Response('film', { headers: { 'Content-Type': 'video/quicktime' } }))
  vi.stubGlobal('fetch', load)
  // One outcome for each call of share: the browser refuses, as it does when the tap is too long
  // ago; the user closes the sheet; the third time it works. An empty name means success.
  const outcomes = ['NotAllowedError', 'AbortError', '']
  const share = vi.fn(async (_: ShareData) => {
    const error = outcomes.shift()
    if (error) throw new DOMException('', error)
  })
  vi.stubGlobal('navigator', { userAgent: 'iPhone', canShare: () => true, share })
  const save = await screen.findByLabelText('保存')
  await fireEvent.click(save)
  await fireEvent.click(await screen.findByText('保存'))
  await waitFor(() => expect(share).toHaveBeenCalledTimes(2))
  // Stands for a film whose bytes are gone. The mock gives it out once in place of a slice, so the
  // reading fails a single time and the film has to be fetched again.
  const lost = { arrayBuffer: () => Promise.reject(new DOMException('', 'NotFoundError')) } as Blob
  if (loads > 1) vi.spyOn(Blob.prototype, 'slice').mockReturnValueOnce(lost)
  await waitFor(() => {
    save.click()
    expect(share).toHaveBeenCalledTimes(3)
  })
  await screen.findByText('下载成功,已保存到相册')
  expect(share.mock.lastCall![0].files![0]!.name).toMatch(/^视频\d+\.mp4$/)
  expect(load).toHaveBeenCalledTimes(loads)
})

test('members who have read a message and who have not', async () => {
  const { world, user, colleague, phone } = await openWithColleague()
  const other = userByRole(world, 'wg_01')
  const late = userByRole(world, 'xianshizongzhizhongxin_03')
  const members = [user, other, late].map((member) => ({ userID: imIdOf(member), roleLevel: 1 as const }))
  const { groupID } = await phone.call('createGroup', { groupName: '走访小组', groupType: 0 }, members)
  // The list of readers holds 21 IDs: the colleague, 19 who are not in the group, and late in the
  // last place. A page that looked up only the first twenty would show the colleague alone.
  const messageState = {
    groupID,
    // Most of the first twenty have left since.
    hasReadUserIDList: [imIdOf(colleague), ...Array<string>(19).fill('im-gone'), imIdOf(late)],
    memberCount: 23,
    sendTime: Date.now() + 60_000,
  }
  openPage('/pages/conversation/groupMessageReadState/index', { messageState: packed(messageState) })
  await waitFor(() => page().getByText(colleague.name))
  await page().findByText(late.name)
  expect(page().queryByText(other.name)).toBeNull()
  await fireEvent.click(page().getByText('未读 1'))
  await page().findByText(other.name)
  expect(page().queryByText(colleague.name)).toBeNull()
  expect(page().queryByText(user.name)).toBeNull()
})

test('each shared document is named to whoever chooses, and goes to everybody who was chosen', async () => {
  const { colleague, phone } = await openWithColleague()
  const shared = (name: string) => ({ name, type: '', size: 1, path: `/shared/${name}` })
  storage.set('shareFile', [shared('现场.JPG'), shared('通知.jpeg'), shared('台账.xlsx')])
  openPage('/pages/common/contactChooseShare/index')
  await fireEvent.update(await waitFor(() => page().getByPlaceholderText('搜索')), colleague.name)
  // He has namesakes.
  await waitFor(() => expect(page().getAllByText(colleague.name)).toHaveLength(4))
  for (const row of page().getAllByRole('checkbox')) await fireEvent.click(row)
  // Any page of the web can hand documents over too, and say that something else is chosen for.
  page().getByText('发送3个文件：现场.JPG、通知.jpeg、台账.xlsx')
  await fireEvent.click(page().getByText('确认'))
  await screen.findByText('发送成功')
  const kinds = () =>
    phone
      .told('onRecvNewMessages')
      .flat()
      .map(({ contentType, fileElem }) => fileElem?.fileName ?? contentType)
  // The picture has no fileElem and so shows as its content type. The .jpeg arrives as a file, as
  // the table does, and the order is that of the shared list.
  await waitFor(() => expect(kinds()).toEqual([MessageType.PICTUREMESSAGE, '通知.jpeg', '台账.xlsx']))
  // The page closes behind its toast.
  await waitFor(() => expect(topPage()!.path).not.toContain('contactChooseShare'))
  await historySettled()
})

test('the name of a place can add nothing to the link of a map app', () => {
  for (const { linkTo } of mapApps) {
    const link = linkTo({ name: '老王家&lat=0#饭店', lat: '28.3', lng: '109.7' })
    const fields = new URL(link.replace(/^\w+:/, 'http:')).searchParams
    // Unencoded, the name would end at its & and bring a lat of 0 along. The link with title has
    // no lat field, so the default would give way to that 0; in the link with poiname it would
    // come before the real lat and be read first.
    expect([fields.get('poiname') ?? fields.get('title'), fields.get('lat') ?? '28.3']).toEqual([
      '老王家&lat=0#饭店',
      '28.3',
    ])
  }
})

test('whoever opens a chat to read is not asked for his place, but who is about to send a photo is', async () => {
  const getCurrentPosition = vi.fn()
  Object.defineProperty(navigator, 'geolocation', { configurable: true, value: { getCurrentPosition } })
  const query = vi.fn(async () => ({ state: 'prompt' }))
  Object.defineProperty(navigator, 'permissions', { configurable: true, value: { query } })
  const { colleague } = await openWithColleague()
  await navigateToDesignatedConversation(imIdOf(colleague), SessionType.Single)
  const footer = (await page().findByLabelText('表情')).closest('footer')!
  // That no position was requested proves something only after the chat has looked at the
  // permission.
  await waitFor(() => expect(query).toHaveBeenCalled())
  await historySettled()
  expect(getCurrentPosition).not.toHaveBeenCalled()
  await fireEvent.click(within(footer).getByLabelText('更多'))
  await waitFor(() => expect(getCurrentPosition).toHaveBeenCalledOnce())
  // The phone was put away with the panel open, and taken out again in another village.
  foreground.value = false
  // Vue gathers changes until the next tick; without this pause false and true would cancel out
  // and a watcher would see no change.
  await nextTick()
  foreground.value = true
  await waitFor(() => expect(getCurrentPosition).toHaveBeenCalledTimes(2))
})

test('a photo tells who took it, when and where, south of the equator too', () => {
  storage.set('username', '王军')
  const place = { lat: -28.12345678, lng: 109.7, address: '青石乡' }
  expect(watermarkLines(new Date('2026-05-20 09:05:07').getTime(), place)).toEqual([
    '拍摄人：王军',
    '时   间：2026.05.20 09:05:07',
    '地   点：青石乡',
    '经纬度：28.123457°S,109.7°E',
  ])
  expect(watermarkLines(0, { address: '' })).toHaveLength(2)
})

// The borders count back from the given moment, not from the calendar. Exactly seven days before
// noon of 20 May is no longer 本周, one second later is; exactly one month before is already 更久.
test.each([
  ['本周', '2026-05-13 12:00:01'],
  ['本月', '2026-05-13 12:00:00'],
  ['更久', '2026-04-20 12:00:00'],
])('%s since %s', (age, sent) => {
  expect(ageOf(new Date(sent).getTime(), dayjs('2026-05-20 12:00:00'))).toBe(age)
})
