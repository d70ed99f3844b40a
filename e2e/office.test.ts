/*
 * Takes an official document from its draft to its signature. A clerk's phone sends it with a PDF,
 * then a leader's phone opens the file, checks how its pages are drawn and let go, and signs on a
 * pad. Signing is repeated with a stroke, a dot and a wide sheet, and between these the test
 * empties canvases, turns the screen and waits for the drawing to return. Later steps find the
 * document by its title and reuse the pad's place measured at first, so they depend on the earlier
 * ones.
 */
import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { documents } from '../sandbox/files/documents'
import { takePhone } from './phone'

const CLERK = '13800020003'
const LEADER = '13800020001'

test('a clerk drafts a document, and his leader reads it and signs it with the finger', async () => {
  const title = '关于开展冬季安全大排查的通知'
  const clerk = await takePhone('/office/documentFlow/send/index', CLERK)
  await clerk.getByRole('button', { name: '新增' }).tap()
  await clerk.getByPlaceholder('请填写公文标题').fill(title)
  await clerk.getByPlaceholder('例如岚政发').fill('松综治发')
  await clerk.getByPlaceholder('请选择公文类型').tap()
  await clerk.getByRole('button', { name: '通知', exact: true }).tap()
  await clerk.getByPlaceholder('请填写公文简述').fill('各单位本周内完成自查。')
  await clerk.getByText('请选择收文单位').tap()
  for (const unit of ['云溪乡综治中心', '白杨镇综治中心', '双河镇综治中心'])
    await clerk.getByRole('checkbox', { name: unit }).tap()
  await clerk.getByRole('button', { name: '确定' }).tap()
  await clerk.getByText('请选择公文签批领导').tap()
  await clerk.getByRole('button', { name: LEADER }).tap()
  const chooser = clerk.waitForEvent('filechooser')
  await clerk.getByRole('button', { name: '文件', exact: true }).tap()
  const { type, body } = documents['document-notice']!
  await (await chooser).setFiles({ name: '通知.pdf', mimeType: type, buffer: Buffer.from(body()) })
  await clerk.getByRole('button', { name: '发文', exact: true }).tap()
  await clerk.getByText('发文成功').waitFor()

  const leader = await takePhone('/office/documentFlow/index', LEADER)
  await leader.getByRole('button', { name: '发文签批' }).tap()
  await leader.getByRole('button', { name: title }).tap()
  // The handle keeps the list alive in the page, where it goes on growing. It must be set up
  // before the file is opened, as canvases made earlier aren't in it.
  const drawings = await leader.evaluateHandle(() => {
    const made: HTMLCanvasElement[] = []
    // createElement works only on its document, so it is bound before it is replaced.
    const create = document.createElement.bind(document)
    document.createElement = (name: string) => {
      const element = create(name)
      if (element instanceof HTMLCanvasElement) made.push(element)
      return element
    }
    return made
  })
  await leader.getByRole('button', { name: '通知.pdf' }).tap()
  const page = leader.getByRole('group', { name: '第1页' }).locator('canvas')
  /** Whether anything is written on the page. */
  const isDrawn = () =>
    page.evaluate((canvas: HTMLCanvasElement) =>
      canvas
        .getContext('2d')!
        .getImageData(0, 0, canvas.width, canvas.height / 2)
        .data.some((value, index, all) => index % 4 === 0 && value < 100 && all[index + 3]),
    )
  // A pixel counts as written when its red value is below 100 and its alpha isn't 0. An untouched
  // canvas is 0, 0, 0, 0 and would look black without the second condition.
  await expect.poll(isDrawn).toBe(true)
  // What was drawn for pages that have passed would fill a phone's memory.
  const isKept = () => drawings.evaluate((all) => all.some(({ width, isConnected }) => width && !isConnected))
  // A canvas that has left the document passes only with a width of 0, which gives its memory
  // back.
  await expect.poll(isKept).toBe(false)
  /** Phones drop what was drawn while another app is in front, and iPhones don't tell. */
  async function leaveFor(drawing: Locator) {
    for (const state of ['hidden', 'visible'])
      await drawing.evaluate((canvas: HTMLCanvasElement, value) => {
        // Setting the width clears a canvas, as if the phone had dropped the drawing.
        canvas.width = 1
        // The document's own property hides the built-in one. It has to be configurable, because
        // the second round defines it again.
        Object.defineProperty(document, 'visibilityState', { value, configurable: true })
        document.dispatchEvent(new Event('visibilitychange'))
      }, state)
  }
  await leaveFor(page)
  await expect.poll(isDrawn).toBe(true)
  await leader.goBack()

  await leader.getByPlaceholder('请填写......').fill('同意')
  await leader.getByRole('button', { name: '签名' }).tap()
  await leader.getByRole('button', { name: '保存' }).tap()
  // Nothing has been drawn yet, so saving is refused and the pad stays open.
  await leader.getByText('请先签名').waitFor()
  const pad = (await leader.locator('.sign-pad canvas').boundingBox())!
  // Playwright's own touchscreen only taps. Several fingers that move need the browser's protocol.
  const finger = await leader.context().newCDPSession(leader)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  // As one holds a turned phone, a thumb rests on the glass beside the pad, and trembles.
  const thumb = (step = 0) => ({ x: pad.x - 5, y: pad.y + 300 + step })
  // Takes a point in CSS pixels from the pad's corner. The canvas has devicePixelRatio pixels for
  // each, so at a ratio of 3 the point 180, 400 is read at 540, 1200. Any alpha above 0 is ink.
  const isInked = (...point: [x: number, y: number]) =>
    leader.locator('.sign-pad canvas').evaluate((canvas: HTMLCanvasElement, point) => {
      const [x, y] = point.map((value) => value * devicePixelRatio)
      return canvas.getContext('2d')!.getImageData(x!, y!, 1, 1).data[3]! > 0
    }, point)
  async function sign(steps = 10) {
    await touch('touchStart', thumb())
    // Each event lists all the fingers on the glass, so the thumb is named again, and first, when
    // the signing finger comes down.
    await touch('touchStart', thumb(), { x: pad.x + 60, y: pad.y + 100 })
    for (let step = 1; step <= steps; step++)
      await touch('touchMove', thumb(step), { x: pad.x + 60 + step * 12, y: pad.y + 100 + step * 30 })
    // An empty list of points lifts both fingers. Ten steps have led from 60, 100 to 180, 400, and
    // with none the ink is looked for at 60, 100 itself.
    await touch('touchEnd')
    expect(await isInked(60 + steps * 12, 100 + steps * 30)).toBe(true)
    await leaveFor(leader.locator('.sign-pad canvas'))
    // The canvas was emptied just before, so ink at this point means that the stroke was drawn
    // again.
    await expect.poll(() => isInked(60 + steps * 12, 100 + steps * 30)).toBe(true)
    // The signature outlasts a turn of the phone.
    await leader.setViewportSize({ width: 844, height: 390 })
    await leader.getByRole('button', { name: '保存' }).tap()
    await leader.setViewportSize({ width: 390, height: 844 })
    await leader.locator('.sign-pad').waitFor({ state: 'hidden' })
  }
  await sign()
  await leader.getByRole('button', { name: '重新签名' }).tap()
  const top = async () => (await leader.locator('.sign-pad canvas').boundingBox())?.y
  // sign reckons with the place measured at first, so the pad must be back at that height before a
  // finger comes down.
  await expect.poll(top).toBe(pad.y)
  // Characters have dots.
  await sign(0)
  // A tablet's screen would turn along: what is written upright there lies in its file like all others.
  await leader.setViewportSize({ width: 820, height: 1180 })
  await leader.getByRole('button', { name: '重新签名' }).tap()
  const sheet = (await leader.locator('.sign-pad canvas').boundingBox())!
  // On this upright but larger screen the sheet is wider than high, while the saved picture must
  // be higher than wide. It is therefore turned on saving, which is checked below.
  expect(sheet.width).toBeGreaterThan(sheet.height)
  // It waits until the sheet has slid in.
  await leader.locator('.sign-pad canvas').tap({ position: { x: 50, y: 50 } })
  await leader.getByRole('button', { name: '保存' }).tap()
  await leader.locator('.sign-pad').waitFor({ state: 'hidden' })
  const isSideways = () =>
    leader
      .getByAltText('签名')
      .evaluate(({ naturalWidth, naturalHeight }: HTMLImageElement) => naturalWidth < naturalHeight)
  await expect.poll(isSideways).toBe(true)
  await leader.setViewportSize({ width: 390, height: 844 })
  await leader.getByRole('button', { name: '发文签批' }).tap()
  await leader.getByRole('button', { name: '知道了' }).tap()
  await leader.getByRole('tab', { name: '已签批' }).tap()
  await leader.getByRole('button', { name: title }).getByText('签批同意').waitFor()
})
