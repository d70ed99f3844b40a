/*
 * Pins the wording of message summaries in two tables: parseMessageByType for lists and quotes,
 * tipMessaggeFormat for the lines inside a chat. Small builders make partial messages that hold
 * little more than what a summary reads, with details serialised because the code under test
 * parses them. The list function looks the current user up in the store, so that is filled before
 * each test, while the chat function gets the id as an argument. A final test covers mentions
 * alone.
 */
import { beforeEach, expect, test } from 'vitest'
import { MessageType } from './imConstants'
import type { Message, NotificationDetail, SelfInfo } from './records'
import { store } from './store'
import { parseAt, parseMessageByType, tipMessaggeFormat } from './summaries'

const ME = 'im-1'
// Rows that expect 你 depend on this: a name turns into 你 only where the user's id equals the
// current one.
beforeEach(() => store.user.SET_SELF_INFO({ userID: ME } as SelfInfo))

const user = (userID: string, nickname: string) => ({ userID, nickname, faceURL: '', gender: 0 })
/**
 * The nickname 我 appears in no expected text, which shows that a matching id wins over the
 * nickname. The name <b> has to come out unescaped, since a summary is plain text.
 */
const [me, anna, boris, carl, dora] = [
  user(ME, '我'),
  user('im-2', '安娜'),
  user('im-3', '<b>'),
  user('im-4', '卡尔'),
  user('im-5', '朵拉'),
] as const

const message = (contentType: MessageType, more: Partial<Message>) => ({ contentType, ...more }) as Message
/**
 * The detail is a string inside the message, parsed only for types that have a sentence; for
 * others defaultTips is shown, as in the row for 1201.
 */
const notice = (contentType: MessageType, detail: NotificationDetail) =>
  message(contentType, { notificationElem: { detail: JSON.stringify(detail), defaultTips: '' } })
const custom = (data: string) => message(110, { customElem: { data, extension: '', description: '' } })
/**
 * Both nicknames stay fixed while the ids vary. So revoked('im-2', 'im-2') names no author
 * although 安娜 and 卡尔 differ: ids decide, not names.
 */
const revoked = (revokerID: string, sourceMessageSendID: string) =>
  message(118, {
    content: JSON.stringify({
      revokerID,
      revokerNickname: '安娜',
      sourceMessageSendID,
      sourceMessageSenderNickname: '卡尔',
    }),
  })

// Four invited people give three names and "...", while exactly three give no dots. A new group
// name is told before a new notification. The last five rows hold broken or missing data: parsing
// or reading them throws, and the summary must be empty instead of failing the list.
test.each<[string, Message]>([
  ['<i>你好</i>', message(101, { content: '<i>你好</i>' })],
  [
    '@安娜 看看',
    message(106, {
      atElem: {
        text: '@im-2 看看',
        atUserList: [],
        atUsersInfo: [{ atUserID: 'im-2', groupNickname: '安娜' }],
        quoteMessage: '',
      },
    }),
  ],
  ['[图片]', message(102, {})],
  ['[语音]', message(103, {})],
  ['[视频]', message(104, {})],
  ['[文件]表.xls', message(105, { fileElem: { fileName: '表.xls', fileSize: 1, sourceUrl: '' } })],
  ['[合并消息]', message(107, {})],
  ['[名片]', message(108, {})],
  ['[位置]', message(109, {})],
  ['[引用消息]', message(114, {})],
  ['[表情]', message(115, {})],
  ['[通话消息]', custom('{"customType":901}')],
  ['[通知]', custom('{"customType":903}')],
  ['', custom('{"customType":7}')],
  ['[自定义消息]', custom('{}')],
  ['你撤回了一条消息', message(111, { sendID: ME, senderNickname: '我' })],
  ['安娜撤回了一条消息', message(111, { sendID: 'im-2', senderNickname: '安娜' })],
  ['安娜撤回了一条消息', revoked('im-2', 'im-2')],
  ['安娜撤回了一条卡尔的消息', revoked('im-2', 'im-4')],
  ['你撤回了一条卡尔的消息', revoked(ME, 'im-4')],
  ['你们已经是好友了，开始聊天吧~', notice(1204, {})],
  ['你创建了群聊', notice(1501, { opUser: me })],
  [
    '安娜修改了群名称为 巡逻',
    notice(1502, { opUser: anna, group: { groupName: '巡逻', notification: '新' } }),
  ],
  ['安娜修改了群设置', notice(1502, { opUser: anna, group: {} })],
  ['<b>退出了群聊', notice(1504, { quitUser: boris })],
  ['你将群主转让给安娜', notice(1507, { opUser: me, newGroupOwner: anna })],
  ['安娜踢出了你 ', notice(1508, { opUser: anna, kickedUserList: [me] })],
  ['你邀请了安娜 <b> 卡尔 进入群聊', notice(1509, { opUser: me, invitedUserList: [anna, boris, carl] })],
  [
    '你邀请了安娜 <b> 卡尔 ...进入群聊',
    notice(1509, { opUser: me, invitedUserList: [anna, boris, carl, dora] }),
  ],
  ['安娜进入了群聊', notice(1510, { entrantUser: anna })],
  ['安娜解散了群聊', notice(1511, { opUser: anna })],
  ['安娜禁言了你 1小时30分钟', notice(1512, { opUser: anna, mutedUser: me, mutedSeconds: 5400 })],
  ['你取消了禁言安娜', notice(1513, { opUser: me, mutedUser: anna })],
  ['安娜开启了全体禁言', notice(1514, { opUser: anna })],
  ['安娜取消了全体禁言', notice(1515, { opUser: anna })],
  ['请按时到岗', notice(1400, { text: '请按时到岗' })],
  ['阅后即焚已关闭', notice(1701, { isPrivate: false })],
  ['申请已通过', message(1201, { notificationElem: { detail: '', defaultTips: '申请已通过' } })],
  ['', custom('no JSON')],
  ['', custom('null')],
  ['', message(118, { content: '' })],
  ['', message(1502, { notificationElem: { detail: '{}', defaultTips: '' } })],
  ['', message(1510, {})],
])('a list shows %j', (summary, given) => expect(parseMessageByType(given)).toBe(summary))

// Types without a wording of their own for chats, such as 1514, fall back to that of the lists. An
// ordinary text has neither a notice nor default tips here, so it gives an empty line.
test.each<[string, Message]>([
  ['你们已经是好友了~', notice(1204, {})],
  ['安娜转让群主给你', notice(1507, { opUser: anna, newGroupOwner: me })],
  ['安娜退出了群组', notice(1504, { quitUser: anna })],
  ['你邀请了安娜 加入群聊', notice(1509, { opUser: me, invitedUserList: [anna] })],
  ['安娜加入了群聊', notice(1510, { entrantUser: anna })],
  ['安娜关闭了全体禁言', notice(1515, { opUser: anna })],
  ['安娜开启了全体禁言', notice(1514, { opUser: anna })],
  ['你撤回了一条消息', revoked(ME, ME)],
  ['', message(101, { content: '你好' })],
])('a chat shows %j', (tip, given) => expect(tipMessaggeFormat(given, ME)).toBe(tip))

test('only known mentions become names', () => {
  // In a replacement string "$&" would insert the matched text, so this nickname proves that names
  // are put in literally.
  const atUsersInfo = [{ atUserID: 'im-2', groupNickname: '安娜 $&' }]
  expect(parseAt({ text: '@im-2 和@im-3 ，@im-2', atUsersInfo })).toBe('@安娜 $& 和@im-3 ，@im-2')
})
