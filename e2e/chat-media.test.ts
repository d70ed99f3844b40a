/*
 * Sends a photo and a voice note from one phone to another and checks what arrives, with the line
 * broken off on purpose along the way. What a test machine lacks is made in the page: an
 * oscillator replaces the voice, and random pixels make a large photo. Both helpers run in the
 * browser through evaluate, so they can use nothing from outside their own bodies.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

const LIST = '/pages/conversation/conversationList/index'
const nameOf = (phone: Page) =>
  phone.evaluate(() => (JSON.parse(localStorage.JCUserInfo as string) as { name: string }).name)

/** A tone in place of what somebody says: machines that run journeys have no microphone. */
const speak = () => {
  const context = new AudioContext()
  const tone = context.createOscillator()
  const microphone = context.createMediaStreamDestination()
  tone.connect(microphone)
  tone.start()
  // A clone for each request, so that stopping the tracks of one recording doesn't silence the
  // next.
  const devices = { getUserMedia: async () => microphone.stream.clone() }
  // Defined anew because navigator.mediaDevices is a getter that a plain assignment would not
  // replace.
  Object.defineProperty(navigator, 'mediaDevices', { value: devices })
}

/** A photo full of detail, as JPEG in base64. */
const detailed = () => {
  const canvas = Object.assign(document.createElement('canvas'), { width: 2000, height: 1500 })
  const context = canvas.getContext('2d')!
  const image = context.getImageData(0, 0, canvas.width, canvas.height)
  // Pixels take four bytes: 0 to 2 become noise, and byte 3, the opacity, stays at 255.
  image.data.forEach((_, index, data) => (data[index] = index % 4 === 3 ? 255 : 255 * Math.random()))
  context.putImageData(image, 0, 0)
  // What stands before the comma names the type; Buffer.from below needs the bare base64 behind
  // it.
  return canvas.toDataURL('image/jpeg').split(',')[1]!
}

test('a photo with its watermark goes from phone to phone, and a voice note that was spoken without a signal', async () => {
  const [a, b] = await Promise.all([takePhone(LIST, '13800030006'), takePhone(LIST, '13800040001')])
  const [anna, boris] = [await nameOf(a), await nameOf(b)]
  // Indoors the phone goes on looking for a better place; no photo waits for that.
  await a.context().grantPermissions(['geolocation'])
  await a.context().setGeolocation({ latitude: 24.5, longitude: 100.1, accuracy: 500 })
  await a.getByText(boris, { exact: true }).first().tap()
  await b.getByText(anna, { exact: true }).first().tap()
  await a.evaluate(speak)

  /** The line breaks while a file is on its way. */
  const breakOff = () => b.route(/third\/files/, (route) => route.abort(), { times: 1 })
  // Set on the receiving phone before the photo is sent. One request is aborted and later ones
  // pass, so the picture has to come by another try.
  await breakOff()
  await a.locator('footer').getByLabel('更多').tap()
  const album = a.waitForEvent('filechooser')
  await a.getByText('相册', { exact: true }).tap()
  await (
    await album
  ).setFiles({
    name: 'river.jpg',
    mimeType: 'image/jpeg',
    buffer: Buffer.from(await b.evaluate(detailed), 'base64'),
  })
  const picture = b.getByLabel('图片').last().locator('img')
  await picture.waitFor({ timeout: 5000 })
  // The natural width is that of the file itself, whatever size the page gives the image.
  const widthOf = (shown: Locator) => shown.evaluate((image: HTMLImageElement) => image.naturalWidth)
  await expect.poll(() => widthOf(picture)).toBe(720)
  await picture.tap()
  const opened = b.locator('.van-image-preview img')
  await expect.poll(() => widthOf(opened.last())).toBe(1200)
  // Its own foot stays free: another watermark may stand there.
  expect(await opened.last().evaluate((image: HTMLImageElement) => image.naturalHeight)).toBe(900 + 192)
  await opened.last().tap()

  // A phone at rest has fetched what it needs to record.
  const kept = () =>
    a.evaluate(async () =>
      (await (await caches.open('files')).keys()).some(({ url }) => url.includes('mp3-encoder')),
    )
  // Going offline sooner would leave the recording without its encoder, so the wait may take up to
  // two minutes.
  await expect.poll(kept, { timeout: 120_000 }).toBe(true)
  await a.context().setOffline(true)
  await a.getByLabel('语音', { exact: true }).tap()
  const button = await a.getByText('按住说话').boundingBox()
  // The button records as long as it is held, so the mouse presses and releases it in separate
  // steps, with the counter read in between.
  await a.mouse.move(button!.x + 20, button!.y + 20)
  await a.mouse.down()
  await seen(a, '00:01').waitFor()
  await a.mouse.up()
  await a.getByRole('button', { name: '语音', exact: true }).filter({ hasText: "1''" }).waitFor()
  await a.context().setOffline(false)
  const note = b.getByRole('button', { name: '语音', exact: true }).filter({ hasText: "1''" })
  await note.waitFor()
  // The next fetch of a file fails, so the first tap must end in the message and the second one
  // must play.
  await breakOff()
  await note.tap()
  await seen(b, '语音播放失败，请重试').waitFor()
  await note.tap()
  await b.locator('[aria-label=语音][aria-pressed=true]').waitFor()
})
