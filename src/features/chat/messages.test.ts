/*
 * Checks how one message is drawn, where taps on it lead, whether it can be taken back and what
 * locks the field for writing. Before each test the page stack starts anew and im-1 is signed in.
 * message() gives a complete text from im-2 to im-1 in which a test replaces just the fields it is
 * about, and draw() renders it as part of the page on top. The tests for lockOf and canRevoke draw
 * nothing: group() puts chat, group and membership into the store, from which both functions read.
 */
import { fireEvent, render } from '@testing-library/vue'
import { defineComponent, h, nextTick, reactive } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/features/messaging'
import type {
  Conversation,
  GroupInfo,
  GroupMemberInfo,
  Message,
  SelfInfo,
} from '@/features/messaging/records'
import { GroupStatus, MessageType as Kind, SessionType } from '@/kit/messaging/codes'
import { startPages, topPage, usePageTable } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import { lockOf } from './composer/lock'
import { canRevoke } from './menu'
import MessageItemRender from './MessageItemRender.vue'
import NotifyMessageRender from './renderers/NotifyMessageRender.vue'

const me = 'im-1'
const signIn = { endsSession: true, page: () => Promise.reject() } as const
beforeEach(() => {
  usePageTable({ route: (path) => (path === '/login' ? signIn : undefined), tabs: ['/home'] })
  startPages()
  store.user.SET_SELF_INFO({ userID: me } as SelfInfo)
})

const message = (more: Partial<Message>): Message => ({
  clientMsgID: 'm1',
  seq: 1,
  sendID: 'im-2',
  recvID: me,
  groupID: '',
  sessionType: SessionType.Single,
  contentType: Kind.TEXTMESSAGE,
  status: 2,
  sendTime: Date.now(),
  senderNickname: '安娜',
  senderFaceUrl: 'ic_avatar_01',
  content: '',
  isRead: true,
  ...more,
})

function draw(source: Message, props: object = {}) {
  const page = defineComponent({
    // The props are spread inside the returned render function and not in setup, so a later change
    // to a reactive object draws the message anew; the test of the resting finger needs that.
    setup: () => (providePage(topPage()!), () => h(MessageItemRender, { source, ...props })),
  })
  return render(page).container
}

const json = JSON.stringify
const notice = (detail: object) => ({ detail: json(detail), defaultTips: '' })
const call = (status: string, type = 'c101', duration = '01:15') => ({
  contentType: Kind.CUSTOMMESSAGE,
  customElem: {
    data: json({ customType: 901, data: { duration, type, status } }),
    extension: '',
    description: '',
  },
})
const quoted = message({ senderNickname: '李明', content: '几点？[微笑]' })
const unsupported = '安娜[暂未支持的消息类型]'

// Sizes count 1024 bytes to the KB, so 1536 gives 1.50 KB, and 75 seconds give 01:15. An ID that
// atUsersInfo doesn't list, such as im-9, stays as it is. Data that can't be parsed must still
// draw something: a card falls back to its bare title, a group notice or custom message to the
// unsupported text.
test.each<[string, Partial<Message>]>([
  ['安娜<b>1 &lt; 2</b>', { content: '<b>1 &lt; 2</b>' }],
  [
    '安娜@李明 看@im-9 ',
    {
      contentType: Kind.ATTEXTMESSAGE,
      atElem: {
        text: '@im-3 看@im-9 ',
        atUserList: [],
        atUsersInfo: [{ atUserID: 'im-3', groupNickname: '李明' }],
        quoteMessage: '',
      },
    },
  ],
  [
    '安娜三点李明: 几点？',
    { contentType: Kind.QUOTEMESSAGE, quoteElem: { text: '三点', quoteMessage: quoted } },
  ],
  ["安娜12''", { contentType: Kind.VOICEMESSAGE, soundElem: { sourceUrl: 'a', duration: 12 } }],
  [
    '安娜01:15',
    {
      contentType: Kind.VIDEOMESSAGE,
      videoElem: { videoUrl: 'v', snapshotUrl: 's', duration: 75, snapshotHeight: 9 },
    },
  ],
  [
    '安娜通知.PDF1.50 KB',
    { contentType: Kind.FILEMESSAGE, fileElem: { fileName: '通知.PDF', fileSize: 1536, sourceUrl: 'f' } },
  ],
  ['安娜李明名片', { contentType: Kind.CARDMESSAGE, content: json({ nickname: '李明', faceURL: 'x' }) }],
  ['安娜名片', { contentType: Kind.CARDMESSAGE, content: 'no JSON' }],
  [
    '安娜群聊的聊天记录李明: 好',
    {
      contentType: Kind.MERGERMESSAGE,
      mergeElem: { title: '群聊的聊天记录', abstractList: ['李明: 好'], multiMessage: [] },
    },
  ],
  [
    '安娜村委会双河镇',
    {
      contentType: Kind.LOCATIONMESSAGE,
      locationElem: { description: json({ name: '村委会', addr: '双河镇' }), longitude: 1, latitude: 2 },
    },
  ],
  ['安娜通话时长 01:15', call('success')],
  ['安娜通话时长 ', call('success', 'c100', '规定：点此查看')],
  ['安娜对方已取消', call('canceled', 'c100')],
  ['安娜', call('else')],
  [
    '安娜群公告周五开会',
    {
      contentType: Kind.GROUPINFOUPDATED,
      notificationElem: notice({ group: { groupID: 'g', notification: '周五开会' } }),
    },
  ],
  [
    '安娜群公告',
    { contentType: Kind.GROUPINFOUPDATED, notificationElem: notice({ group: { notification: '' } }) },
  ],
  [
    '你修改了群名称为 走访组',
    {
      contentType: Kind.GROUPINFOUPDATED,
      notificationElem: notice({ opUser: { userID: me }, group: { groupName: '走访组' } }),
    },
  ],
  [
    unsupported,
    { contentType: Kind.GROUPINFOUPDATED, notificationElem: { detail: 'no JSON', defaultTips: '' } },
  ],
  [unsupported, { contentType: Kind.FACEMESSAGE }],
  [
    unsupported,
    { contentType: Kind.CUSTOMMESSAGE, customElem: { data: '{', extension: '', description: '' } },
  ],
  ['安娜撤回了一条消息', { contentType: Kind.REVOKEMESSAGE }],
])('%s', (text, more) => {
  expect(draw(message(more)).textContent!.replace(/\s+/g, ' ').replaceAll('> <', '><')).toBe(text)
})

/**
 * The sender is one of the five members but doesn't count as a reader: one read leaves 5 - 1 - 1 =
 * 3 unread, and four mean all.
 */
const read = (hasReadCount: number) => ({
  sessionType: SessionType.Group,
  groupID: 'g',
  attachedInfoElem: {
    isPrivateChat: false,
    burnDuration: 0,
    groupHasReadInfo: { hasReadUserIDList: [], hasReadCount, groupMemberCount: 5 },
  },
})
test.each<[string, Partial<Message>, object?]>([
  ['已读', {}],
  ['未读', { isRead: false }],
  ['3未读', read(1)],
  ['全部已读', read(4)],
  ['', {}, { isMine: true }],
  ['', { isRead: false }, { isPreview: true }],
  ['', call('success')],
  ['', { status: 1 }],
])('an own message is marked "%s"', (text, more, props) => {
  const drawn = draw(message({ sendID: me, content: '好', ...more }), { isSender: true, ...props })
  expect(drawn.textContent!.match(/(\d|全部)?[已未]读/)?.[0] ?? '').toBe(text)
})

test('a voice note on a weak signal seems to speak once it is heard', async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const soundElem = { sourceUrl: 'a', duration: 12 }
  const note = draw(message({ contentType: Kind.VOICEMESSAGE, soundElem })).querySelector('button')!
  const speaks = () => Boolean(note.querySelector('.animate-pulse'))
  await fireEvent.click(note)
  const player = play.mock.contexts[0] as HTMLMediaElement
  // A player that was told to play but lacks data fires play and then waiting; only playing means
  // that sound runs. Until then the button is busy and doesn't pulse.
  for (const event of ['play', 'waiting']) player.dispatchEvent(new Event(event))
  await nextTick()
  expect([note.getAttribute('aria-busy'), speaks()]).toEqual(['true', false])
  player.dispatchEvent(new Event('playing'))
  await nextTick()
  expect([note.getAttribute('aria-busy'), speaks()]).toEqual(['false', true])
})

test('only addresses of the web are links', () => {
  const text = '见https://a.cn/x?y=1。javascript:alert(1) http://b.cn,'
  const links = draw(message({ content: text })).querySelectorAll('a')
  // The first address ends before the Chinese full stop, the second before the comma. What begins
  // with javascript: stays plain text.
  expect([...links].map(({ textContent }) => textContent)).toEqual(['https://a.cn/x?y=1', 'http://b.cn'])
})

const web = (url: string) => ({ path: '/pages/common/webviewWrapper/index', query: { url } })
const app = location.href.split('#')[0]!
// The app's own address, with or without a route behind #, leads into the app; another path opens
// in the web view even on the same origin. toMatchObject ignores further fields of the query, so
// the row with name checks only path and id.
test.each([
  ['https://a.cn/x', web('https://a.cn/x')],
  [`${location.origin}/file/1`, web(`${location.origin}/file/1`)],
  [`${app}#/events?id=1&name=%E7%8E%8B`, { path: '/events', query: { id: '1' } }],
  // Who wrote it says what the page would show.
  [`${app}#/events?id=1&person=%7B%7D`, { path: '/events', query: { id: '1', partly: 'true' } }],
  // Whoever taps this stays signed in.
  [`${app}#/login`, { path: '/home' }],
  [app, { path: '/home' }],
])('%s opens as what it is', async (content, place) => {
  await fireEvent.click(draw(message({ content })).querySelector('a')!)
  expect(topPage()).toMatchObject(place)
})

test('a notice leads to the step that it tells of; a colleague might put that beside another record', async () => {
  const url = `${app}#/events?id=1&nodeId=2`
  const detail = json({ text: '请审批', url })
  const source = message({ contentType: Kind.NOTIFICATION, notificationElem: { detail, defaultTips: '' } })
  const notice = render(NotifyMessageRender, { props: { source } })
  await fireEvent.click(notice.getByRole('button'))
  // toEqual allows no further field, so the link of the notice keeps nodeId and isn't marked
  // partly, unlike the same link in a message.
  expect(topPage()!.query).toEqual({ id: '1', nodeId: '2' })
  await fireEvent.click(draw(message({ content: url })).querySelector('a')!)
  expect(topPage()!.query.partly).toBe('true')
})

test.each([
  ['a card without its user', { contentType: Kind.CARDMESSAGE, content: json({ nickname: '李明' }) }],
  [
    'a place without coordinates',
    {
      contentType: Kind.LOCATIONMESSAGE,
      locationElem: { description: json({ name: '桥头' }), longitude: 0, latitude: 0 },
    },
  ],
])('%s leads nowhere', async (_, more) => {
  const page = topPage()
  await fireEvent.click(draw(message(more)).querySelector('.plate')!)
  // Compares the page object itself, so opening the same path once more would fail too.
  expect(topPage()).toBe(page)
})

/**
 * Milliseconds, while muteEndTime counts seconds; hence the division by 1000 in the rows below.
 */
const now = new Date('2026-05-20 16:00').getTime()
const group = (status: number, roleLevel: number, muteEndTime = 0) => {
  store.conversation.SET_CURRENT_CONVERSATION({ conversationType: SessionType.Group } as Conversation)
  store.conversation.SET_CURRENT_GROUP({ status } as GroupInfo)
  store.conversation.SET_CURRENT_MEMBER_IN_GROUP({ roleLevel, muteEndTime } as GroupMemberInfo)
}
// A mute that ends at this very moment is over; one with 60 seconds left names 16:01. Role 3 may
// write in spite of both kinds of mute, while role 2 is locked out of a dissolved group.
test.each([
  ['', GroupStatus.Nomal, 1, now / 1000],
  ['你已被禁言至2026/05/20 16:01', GroupStatus.Nomal, 1, now / 1000 + 60],
  ['群主或管理员已开启全体禁言', GroupStatus.Muted, 1, 0],
  ['', GroupStatus.Muted, 3, now / 1000 + 60],
  ['群聊已解散', GroupStatus.Dismissed, 2, 0],
])('a member reads "%s" where he writes', (text, ...state) => {
  group(...(state as [number, number, number]))
  expect(lockOf(now)).toBe(text)
})

test('who was removed from a group reads so where he writes', () => {
  group(GroupStatus.Nomal, 1)
  store.conversation.SET_CURRENT_GROUP({ groupID: 'g', status: GroupStatus.Nomal } as GroupInfo)
  store.contact.SET_GROUP_LIST([{ groupID: 'other' }, { groupID: 'g' }] as GroupInfo[])
  // Still open while the group is in the list, so the lock that follows comes from the removal.
  expect(lockOf(now)).toBe('')
  store.contact.updateGroupInfo({ groupInfo: { groupID: 'g' } as GroupInfo, isRemove: true })
  expect(lockOf(now)).toBe('你已不在该群聊中')
})

const MINUTE = 60_000
// The limit is exclusive: at 1439 minutes one minute remains, at exactly 1440 the time is up, and
// what passes until the test runs only adds to the age. A manager isn't bound by it, hence
// sendTime 0. The call is refused before role and sender are looked at.
test.each([
  ['his own of today', 1, { sendID: me, sendTime: Date.now() - 1439 * MINUTE }, true],
  ['not his own of yesterday', 1, { sendID: me, sendTime: Date.now() - 1440 * MINUTE }, false],
  ['not what others wrote', 1, { ...read(0) }, false],
  ['what others wrote where he manages the group', 3, { ...read(0), sendTime: 0 }, true],
  ['nothing that has not arrived', 1, { sendID: me, status: 3 as const }, false],
  ['no call', 3, { sendID: me, sendTime: Date.now(), ...call('cancel') }, false],
])('a user takes back %s', (_, role, more, isAllowed) => {
  group(GroupStatus.Nomal, role)
  expect(canRevoke(message(more))).toBe(isAllowed)
})

test.each([
  ['nothing, though the message was drawn anew meanwhile', false, false],
  ['what it lies on where no menu opens', true, true],
])('a finger that is lifted after a rest taps %s', async (_, isPreview, isTap) => {
  // The fake clock has to be in place before the touch, or the timer of the long press would run
  // on the real one.
  vi.useFakeTimers()
  const props = reactive({ isPreview, left: 9 })
  const text = draw(message({ content: 'https://a.cn' }), props).querySelector('a')!
  await fireEvent.touchStart(text, { touches: [{ clientX: 0, clientY: 0 }] })
  vi.advanceTimersByTime(600)
  // Changes a prop just to redraw the message while the finger rests; the long press has to
  // survive that.
  props.left--
  await nextTick()
  // dispatchEvent returns false when a listener has called preventDefault, which keeps the browser
  // from making a click of the touch. After 600 ms that has to happen where a menu opens, and not
  // in a preview.
  expect(text.dispatchEvent(new Event('touchend', { bubbles: true, cancelable: true }))).toBe(isTap)
  vi.useRealTimers()
})
