/*
 * Checks that a chat survives messages of odd shape or with deceptive text. Both tests open a chat
 * with a colleague and post straight into the sandbox's channel, because a phone's `write` sends
 * well-formed texts only. An ordinary message or a visible name then shows that the page still
 * draws.
 */
import { screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { MessageType, navigateToDesignatedConversation, SessionType } from '@/features/messaging'
import { goBack } from '@/kit/pages'
import { openChat } from '@test/chats'
import { imIdOf } from '@test/messaging'
import { channelBetween } from '@sandbox/messaging/conversations'
import { messaging } from '@sandbox/messaging/messaging'
import { post } from '@sandbox/messaging/messages'
import { personWith } from '@sandbox/messaging/state'
import { searchMessages } from './searches/findMessages'

/**
 * Both bounds are exclusive: 101 to 117 at most.
 */
const kinds = Object.values(MessageType).filter((type) => type > 100 && type < 118)
const parts = [
  ...['pictureElem', 'soundElem', 'videoElem', 'fileElem', 'atElem'],
  ...['quoteElem', 'mergeElem', 'locationElem', 'customElem', 'content'],
]
const fields = [
  ...['sourcePicture', 'text', 'atUserList', 'atUsersInfo', 'quoteMessage', 'title', 'abstractList'],
  ...['multiMessage', 'fileName', 'description', 'data'],
]
const bubble = { selector: '.bubble' }
/**
 * `withAll(['a', 'b'], 5)` gives `{ a: 5, b: 5 }`. Nested, it gives every part an object whose
 * fields all hold the value.
 */
const withAll = (names: string[], value: unknown) => Object.fromEntries(names.map((name) => [name, value]))

test('messages that lack what their kind consists of take no others along', async () => {
  const { world, user, phone, colleague } = await openChat()
  phone.write('堤坝有险情', { user })
  await screen.findByText('堤坝有险情', bubble)
  const im = messaging(world)
  const sender = personWith(im, imIdOf(colleague))
  const channel = channelBetween(im, personWith(im, imIdOf(user)), sender)
  // Six values in two shapes make twelve messages of each kind: once the value stands in place of
  // the part itself, once in the fields inside it. `as never` gets them past the type checker.
  for (const value of [{}, 'text', 5, null, [{}], [null]])
    for (const said of [withAll(parts, value), withAll(parts, withAll(fields, value))])
      for (const contentType of kinds) post(im, channel, sender, { contentType, ...said } as never)
  // Valid JSON whose `text` is a number, so parsing succeeds and the wrong type shows up only
  // later. It is quoted below, which makes the quote's renderer meet it.
  const notificationElem = { detail: '{"text":5}' }
  const quoteMessage = { clientMsgID: 'notice', contentType: MessageType.NOTIFICATION, notificationElem }
  post(im, channel, sender, {
    contentType: MessageType.QUOTEMESSAGE,
    quoteElem: { text: '收到', quoteMessage },
  } as never)
  phone.write('已经有人过去了', { user })
  await screen.findByText('已经有人过去了', bubble)

  // Leaving and entering again takes the same messages through the conversation list and a fresh
  // opening of the chat, not only through live arrival.
  goBack()
  await screen.findByText('已经有人过去了', { selector: '.van-swipe-cell *' })
  await navigateToDesignatedConversation(imIdOf(colleague), SessionType.Single)
  await screen.findByText('已经有人过去了', bubble)
  // Only the first text contains the word, hence one hit in one conversation, in spite of the odd
  // messages searched along with it.
  expect(await searchMessages({ keywordList: ['险情'] })).toMatchObject([{ messageCount: 1 }])
})

test('a link and a file read as what they are, also behind a sign that turns letters around', async () => {
  const { world, user, phone, colleague } = await openChat()
  // U+202E makes what follows it display from right to left, so the tail of this address would
  // read as the beginning of another one.
  phone.write('重新登录：\u202ehttp://evil.example/?nc.vog.liam//:sptth', { user })
  const link = await screen.findByText('http://evil.example/?nc.vog.liam//:sptth')
  expect(link.closest('.bubble')!.textContent).not.toContain('\u202e')
  const im = messaging(world)
  const sender = personWith(im, imIdOf(colleague))
  // With the sign in place, `fdp.apk` would be displayed as `kpa.pdf`, an installable file that
  // looks like a document.
  const fileElem = { fileName: '通知\u202efdp.apk', fileSize: 1, sourceUrl: '/file' }
  post(im, channelBetween(im, personWith(im, imIdOf(user)), sender), sender, {
    contentType: MessageType.FILEMESSAGE,
    fileElem,
  } as never)
  await screen.findByText('通知fdp.apk')
})
