/*
 * Plays the phone to the choosers and the picture drawing. The chooser tests look up the input
 * that a call has put on the page and answer it with a change or cancel event, some under a user
 * agent of their own. The drawing tests replace createImageBitmap and the canvas context, so no
 * picture is really decoded. The flag that a chooser is coming belongs to the module and outlasts
 * a test unless its input is answered or its timer runs out.
 */
import { expect, test, vi } from 'vitest'
import { dialogs } from './dialogs'
import { foreground } from './foreground'
import { compressPicture, drawPicture, pickDocuments, pickPictures } from './media'
import { storage } from './storage'

test('what is chosen at leisure arrives, also when the page was touched before a slow chooser came', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const chosen = pickDocuments()
  // Both timers run out here: after 2000 ms isComing falls back to false, after 5000 ms the
  // silence is judged. The input stays on the page all the same and can still answer.
  vi.runAllTimers()
  dispatchEvent(new Event('pointerdown'))
  vi.runAllTimers()
  vi.useRealTimers()
  const input = document.querySelector('input')!
  Object.defineProperty(input, 'files', { value: [new File(['x'], 'notice.pdf')] })
  input.dispatchEvent(new Event('change'))
  expect(await chosen).toHaveLength(1)
  expect(document.querySelector('input')).toBeNull()
})

test('a second tap while the album comes asks no more where the picture is from', async () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android')
  const chosen = pickPictures()
  dialogs.sheet!.answer(1)
  const input = await vi.waitUntil(() => document.querySelector('input'))
  // The 2000 ms of the first chooser are not over, so askSource answers 'none' before it would
  // open a sheet.
  void pickPictures()
  expect(dialogs.sheet).toBeUndefined()
  input.dispatchEvent(new Event('cancel'))
  expect(await chosen).toEqual([])
})

const phone = (agent: string) => vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)

// The cancel comes within the 500 ms of AT_ONCE. A page inside another app then advises the
// phone's browser, and elsewhere a camera gets the advice on its permission. Having left the page
// sets wasLeft, which silences both, and on an iPhone tellRefusal returns before either.
test.each([
  ['by the browser, which may not use the camera', 'Android 12', false, '允许浏览器使用相机'],
  ['by an app whose pages can choose no files', 'Android 12; wv)', false, '在手机浏览器中打开'],
  ['by a user who has seen the camera', 'Android 12', true, undefined],
  ['on an iPhone, whose camera leaves the page in sight', 'iPhone', false, undefined],
])('no photo was taken: answered %s', async (_, agent, isLeft, told) => {
  phone(agent)
  dialogs.modals = []
  // With `from` given nothing is awaited before chooseFiles, so the note and the input are there
  // as soon as the call returns.
  const photos = pickPictures({ from: 'camera' })
  // Older iPhones don't tell that nothing was chosen: the note would stay.
  expect(Boolean(storage.get('cameraOpened'))).toBe(agent !== 'iPhone')
  if (isLeft) {
    foreground.value = false
    // Whoever starts the app now finds the note.
    expect(storage.get('cameraOpened')).toBeTruthy()
    foreground.value = true
  }
  document.querySelector('input')!.dispatchEvent(new Event('cancel'))
  expect(await photos).toEqual([])
  expect(storage.get('cameraOpened')).toBeUndefined()
  expect(dialogs.modals.map(({ content }) => content)).toEqual(told ? [expect.stringContaining(told)] : [])
})

test.each([
  ['nothing opens', false, [expect.stringContaining('在手机浏览器中打开')]],
  ['a chooser lies over the page, which stays in sight', true, []],
])('in an app that never answers, %s', (_, isCovered, told) => {
  phone('Android 12; wv)')
  dialogs.modals = []
  // clearTimeout has to be faked together with setTimeout: the blur must cancel the fake 5000 ms
  // timer, which the real function doesn't know.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  void pickPictures({ from: 'album' })
  if (isCovered) dispatchEvent(new Event('blur'))
  vi.runAllTimers()
  vi.useRealTimers()
  expect(dialogs.modals.map(({ content }) => content)).toEqual(told)
  // This has to follow the check: Date is real, so the cancel counts as one within 500 ms and adds
  // a notice itself. It also removes the input, which the next querySelector would find first.
  document.querySelector('input')!.dispatchEvent(new Event('cancel'))
})

test('another app that shows the page would offer the first kind alone, so it hears of none', () => {
  phone('Android 12; wv)')
  void pickDocuments({ accept: '.png,.pdf' })
  const input = document.querySelector('input')!
  expect(input.accept).toBe('')
  input.dispatchEvent(new Event('cancel'))
})

test('an impatient second tap opens no second chooser, and whoever is back from one opens the next at once', async () => {
  const open = () => document.querySelectorAll('input')
  const chosen = pickDocuments()
  expect(await pickDocuments()).toEqual([])
  expect(open()).toHaveLength(1)
  open()[0]!.dispatchEvent(new Event('cancel'))
  expect(await chosen).toEqual([])

  vi.useFakeTimers({ toFake: ['setTimeout'] })
  void pickDocuments()
  // This phone doesn't tell that nothing was chosen.
  vi.runAllTimers()
  void pickDocuments()
  vi.useRealTimers()
  expect(open()).toHaveLength(2)
})

test.each([
  ['\xff\xd8\xff\xe1\x00\x20Exif\0\0', 'goes out anew'],
  ['<x:xmpmeta exif:GPSLatitude="24,6N">', 'goes out anew'],
  ['\xff\xd8\xff\xdb', 'stays as it is'],
])('a small picture that holds %j %s', async (content, outcome) => {
  vi.stubGlobal('createImageBitmap', async () => ({ width: 4, height: 3, close: vi.fn() }))
  const context = { fillRect: vi.fn(), drawImage: vi.fn() } as unknown as CanvasRenderingContext2D
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as never)
  // 99 bytes are more than any of the three contents, so the new JPEG never wins by its size and
  // tellsMore alone decides.
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementation((done) =>
    done(new Blob(['x'.repeat(99)])),
  )
  const bytes = Uint8Array.from(content, (sign) => sign.charCodeAt(0))
  const picture = new File([bytes], 'river.jpg', { type: 'image/jpeg' })
  const sent = await compressPicture(picture)
  expect(sent === picture ? 'stays as it is' : 'goes out anew').toBe(outcome)
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

test('a long panorama and the room below it are drawn on older iPhones too', async () => {
  vi.stubGlobal('createImageBitmap', async () => ({ width: 16_000, height: 3800, close: vi.fn() }))
  const context = { fillRect: vi.fn(), drawImage: vi.fn() } as unknown as CanvasRenderingContext2D
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as never)
  // The long edge is over 2.4 times the short one, so 2 × 3800 = 7600 counts and 4096 would allow
  // a scale of 0.54. With its room the picture has 16,000 × (3800 + 2560) = 101,760,000 pixels, so
  // √(16,000,000 / 101,760,000) ≈ 0.397 decides. That gives 6345 × 1507, slightly over MOST with
  // the room, because edges are rounded up.
  const { canvas } = await drawPicture(new File([], 'river.jpg'), () => 4096, 0.16)
  expect(canvas.width * (canvas.height + 0.16 * canvas.width)).toBeLessThan(4096 * 4096)
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

test.each([
  ['iOS 15, which draws it sideways unless an element does', 'Version/15.6 Mobile/15E148 Safari/604.1', true],
  ['Chrome 103, where an element fails at the largest', 'Chrome/103.0.0.0 Mobile Safari/537.36', false],
])('a photo that was taken upright stays so on %s', async (_, agent, byElement) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  const lying = { width: 3, height: 4, close: vi.fn() }
  // Refuses 'from-image' with the TypeError that openPicture looks for, but answers a call without
  // options, which is the way taken when the user agent names Chrome.
  vi.stubGlobal('createImageBitmap', async (_: File, { imageOrientation = 'none' } = {}) => {
    if (imageOrientation !== 'none') throw new TypeError('Type error')
    return lying
  })
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockResolvedValue()
  const context = { fillRect: vi.fn(), drawImage: vi.fn() }
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as never)
  await drawPicture(new File(['photo'], 'image.jpg', { type: 'image/jpeg' }), () => 4096)
  expect(context.drawImage.mock.calls[0]![0] instanceof HTMLImageElement).toBe(byElement)
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})
