/*
 * Runs messaging itself between two phones, without the app's pages for it. signIn loads a bundle
 * into each page as the global messaging, and the helpers here call it by evaluate, so a phone
 * must be signed in before they are used and again after each reload. One test compares both
 * sides' view of a conversation over a lost connection, the other sends right before reloads and
 * checks that nothing is missing, doubled or out of order.
 */
import type { Page, WebSocketRoute } from 'playwright-core'
import { expect, test } from 'vitest'
import { signIn, write } from './messaging/colleague'
import type * as Phone from './messaging/phone'
import { takePhone } from './phone'

/**
 * Only the type is imported. The value exists in the page alone, which is why it appears just
 * inside functions given to evaluate.
 */
declare const messaging: typeof Phone

/** Colleagues without a conversation so far. */
const [anna, boris] = ['user-1001', 'user-1002'] as const

/**
 * The conversation's ID is built from the partner's: user-1002 becomes im-user-1002, and its
 * conversation single_im-user-1002.
 */
const read = (phone: Page, partner: string) =>
  phone.evaluate((id) => messaging.read(`single_${id}`, id), `im-${partner}`)
const unread = (phone: Page) =>
  phone.evaluate(async () => (await messaging.conversations()).map(({ unreadCount }) => unreadCount))
/**
 * Gives the newest page of a conversation as plain texts with a tick behind what was read, so that
 * one comparison covers content, order and reading.
 */
const chat = (phone: Page, partner: string) =>
  phone.evaluate(
    async (id) =>
      (await messaging.open(id)).map(({ content, isRead }) => (isRead ? `${content} ✓` : content)),
    `single_im-${partner}`,
  )

/** Lets the test take a phone's connection away. */
async function withSignal(phone: Page) {
  // The app on the phone has a connection of its own.
  const sockets: WebSocketRoute[] = []
  // The flag decides about new sockets, while lose also ends those that are open. Setting it to
  // true again only lets the next attempt to connect through.
  const signal = {
    on: true,
    lose() {
      signal.on = false
      // splice(0) empties the list while handing out its sockets, so a second loss closes none of
      // them again.
      for (const socket of sockets.splice(0)) void socket.close()
    },
  }
  await phone.routeWebSocket(/tessar-im/, (socket) => {
    if (!signal.on) return void socket.close()
    // With no message handlers set, Playwright passes everything on in both directions.
    socket.connectToServer()
    sockets.push(socket)
  })
  // Sockets opened before the route was set don't pass through it. The reload also drops the
  // messaging bundle, so signIn has to follow.
  await phone.reload()
  return signal
}

test('two users write to each other, also over a reload and a broken connection', async () => {
  const [a, b] = await Promise.all([takePhone(), takePhone()])
  const signal = await withSignal(b)
  await signIn(a, anna)
  await signIn(b, boris)

  await write(a, '在吗？', boris)
  await expect.poll(() => unread(b)).toEqual([1])
  await write(b, '在', anna)
  await expect.poll(() => chat(a, boris)).toEqual(['在吗？', '在'])
  await read(b, anna)
  expect(await unread(b)).toEqual([0])
  await expect.poll(() => chat(a, boris)).toEqual(['在吗？ ✓', '在'])

  signal.lose()
  await write(a, '明天开会', boris)
  await write(b, '几点？', anna)
  await expect.poll(() => chat(b, anna)).toEqual(['在吗？ ✓', '在', '几点？'])
  signal.on = true
  // The missed message takes its place before the one written meanwhile without a connection, not
  // at the end.
  await expect.poll(() => chat(b, anna)).toEqual(['在吗？ ✓', '在', '明天开会', '几点？'])
  await expect.poll(() => chat(a, boris)).toEqual(['在吗？ ✓', '在', '明天开会', '几点？'])

  for (const [phone, user, partner] of [
    [a, anna, boris],
    [b, boris, anna],
  ] as const) {
    await phone.reload()
    await signIn(phone, user)
    // Opening a conversation doesn't mark it as read. The first phone never called read and got
    // two messages, so it expects 1 + 1 = 2; the second has read the first message and only missed
    // one since, so 1 + 0 = 1.
    expect(await unread(phone)).toEqual([1 + Number(phone === a)])
    expect(await chat(phone, partner)).toEqual(['在吗？ ✓', '在', '明天开会', '几点？'])
  }
})

test('what is written in the moment before a reload goes out afterwards, once and in order', async () => {
  // An app that is signed in itself tidies up the pictures of others.
  const [a, b] = await Promise.all([takePhone('', null), takePhone()])
  const [cleo, dora] = ['user-1004', 'user-1005']
  await signIn(b, dora)
  const texts: string[] = []
  for (let round = 0; round < 12; round++) {
    await signIn(a, cleo)
    const lines = ['一', '二', '三'].map((line) => `${round}${line}`)
    texts.push(...lines)
    // The wait for load is set up before the reload can happen. The writes aren't awaited and the
    // reload follows in the same task, so they hardly have time to go out.
    await Promise.all([
      a.waitForEvent('load'),
      a.evaluate(
        ([lines, to]) => {
          for (const line of lines as string[]) messaging.write(line, to as string)
          location.reload()
        },
        [lines, `im-${dora}`],
      ),
    ])
  }
  await signIn(a, cleo)
  await a.evaluate((to) => messaging.writePicture(600, to), `im-${dora}`)
  // writePicture ends once the message is handed over, not once it is delivered, so this reload
  // too may come before the sending is done.
  await a.reload()
  await signIn(a, cleo)
  const whole = (phone: Page, partner: string) =>
    phone.evaluate((id) => messaging.all(id), `single_im-${partner}`)
  const newest = async () => (await whole(b, cleo)).at(-1)?.pictureElem?.sourcePicture
  await expect.poll(newest).toMatchObject({ height: 600 })
  // A second try of this test writes behind the first.
  const contents = async (...args: Parameters<typeof whole>) =>
    (await whole(...args)).map(({ content }) => content).slice(-37)
  // 12 rounds of 3 lines make 36 messages, and the picture is the 37th. That is how many contents
  // keeps from the end.
  expect(await contents(b, cleo)).toEqual([...texts, ''])
  expect(await contents(a, dora)).toEqual([...texts, ''])
})
