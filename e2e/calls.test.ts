/*
 * Places calls between browser pages and judges them by the media elements: playing tells which
 * voices and pictures run, and the chats tell how long the call was. One call is a video call of
 * two that survives a pause and a lost line; the other is a group of three that shrinks until its
 * last member ends it. The phones show their conversations before anybody rings.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

const MESSAGES = '/pages/conversation/conversationList/index'

/** What plays on a phone: pictures with their width, voices without. */
const playing = (phone: Page) =>
  phone.evaluate(() =>
    [...document.querySelectorAll<HTMLVideoElement>('video, audio')]
      .filter(({ currentTime, paused }) => currentTime > 0 && !paused)
      .map(({ videoWidth = 0 }) => videoWidth > 0),
  )

test('two colleagues see and hear each other, and both chats say how long', async () => {
  const [a, b] = await Promise.all([takePhone(MESSAGES), takePhone(MESSAGES, '13800030002')])
  await seen(b, '平安建设工作群').waitFor()
  await seen(a, '平安建设工作群').waitFor()
  await a.evaluate(() => (location.hash = '/pages/common/userCard/index?sourceID=im-user-12'))
  await seen(a, '语音电话').click()
  await seen(a, '视频通话').click()
  await seen(b, '接听').click()
  // The order counts: first one element without a picture, then two with one.
  for (const phone of [a, b]) await expect.poll(() => playing(phone)).toEqual([false, true, true])
  // Somebody else rings at an iPhone, which stops all that plays.
  await b.evaluate(() =>
    document.querySelectorAll<HTMLVideoElement>('video, audio').forEach((p) => p.pause()),
  )
  await expect.poll(() => playing(b)).toEqual([false, true, true])
  // The line to the room breaks; the two go on talking.
  await b.context().setOffline(true)
  await b.context().setOffline(false)
  // Accepts 00:00:02 to 00:00:59, so the call has to last before it is ended.
  await a.getByText(/^00:00:(0[2-9]|[1-5]\d)$/).waitFor()
  await seen(a, '挂断').click()

  await seen(b, '[通话消息]').click()
  await seen(b, '通话时长 00:00:').waitFor()
  await seen(a, '发消息').click()
  await seen(a, '通话时长 00:00:').waitFor()
})

test('a group talks on when one hangs up, and the chat tells of a call over which the app was closed', async () => {
  const phones = await Promise.all(
    ['13800030001', '13800030002', '13800030006'].map((account) => takePhone(MESSAGES, account)),
  )
  // The cast holds as long as the list above has three accounts.
  const [a, b, c] = phones as [Page, Page, Page]
  for (const phone of phones) await seen(phone, '平安建设工作群').click()
  await a.getByLabel('语音通话').click()
  for (const name of ['周强', '王军']) await seen(a, name).last().click()
  await seen(a, '确认').click()
  for (const phone of [b, c]) {
    // Measured before the click, because the button is gone afterwards.
    const answer = (await seen(phone, '接听').boundingBox())!
    await seen(phone, '接听').click()
    // An impatient second tap meets 挂断 there.
    await seen(phone, '挂断').waitFor()
    // A bare touch 9 pixels inside the old corner hits whatever lies there now; a locator would go
    // on looking for 接听.
    await phone.touchscreen.tap(answer.x + 9, answer.y + 9)
  }
  // Each of three hears the two others, hence two voices; once one has hung up, the remaining two
  // have one each.
  for (const phone of phones) await expect.poll(() => playing(phone)).toEqual([false, false])

  await seen(c, '挂断').click()
  await seen(c, '通话时长 00:00:').waitFor()
  for (const phone of [a, b]) await expect.poll(() => playing(phone)).toEqual([false])
  // Loading the page again in the middle of the call stands for closing the app. It leaves the
  // first phone alone in the call, which is then asked whether to end it.
  await b.reload()
  await seen(b, '通话时长 00:00:').waitFor()
  await seen(a, '是否结束当前通话？').waitFor()
  await seen(a, '确定').click()
  await seen(a, '通话时长 00:00:').waitFor()
})
