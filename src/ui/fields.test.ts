/*
 * Drives a sample form with a position, pictures and the fields of a person through the whole app,
 * against a sandbox backend whose answers can be delayed, refused or lost. A test opens the form,
 * queues such troubles, and then does what sends the request, since a trouble has to be in place
 * before the request that it should hit. The phone's position comes when `arrive` is called, and
 * `choosePictures` answers for the phone's file chooser. `submit` returns what the form handed on,
 * read from the page's `output`. Tests that fake the clock go back to the real one before they
 * end.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { openApp, reloadApp, sentTo, trouble } from '@test/app'
import { findOnMap } from '@test/hands'
import { loseFiles } from '@test/pictures'
import SampleForm from '@test/SampleForm.vue'
import { fileStores } from '@/backend/files'
import { ocrApi, residentStatApi } from '@/backend/recognitionApi'
import { topPage, usePageTable, type PagePath } from '@/kit/pages'
import { routeOf } from '@/kit/pages/route'
import { renewForms } from './openForms'
import { residents, type Resident } from '@sandbox/prefecture/residents'
import { findFile } from '@sandbox/files/store'

const FORM = '/form' as PagePath
const form = { page: async () => ({ default: SampleForm }) }
const map = routeOf('/map/xmap')
// Any path that is not exactly `FORM` opens the map, the one other page that these tests visit.
usePageTable({ route: (path) => (path === FORM ? form : map), tabs: ['/pages/home/index2'] })

/** The phone's position arrives when the test lets it, wherever it was asked for, and may be off by so many metres. */
let arrive: (accuracy?: number) => void
beforeEach(() => {
  const asked: ((position: object) => void)[] = []
  // Emptying the queue answers each request once, a watch included, so whoever wants a second
  // position has to ask again. With nobody asking, the call does nothing. Without an argument the
  // accuracy stays undefined.
  arrive = (accuracy) =>
    asked.splice(0).forEach((found) => found({ coords: { latitude: 27.03, longitude: 109.02, accuracy } }))
  Object.defineProperty(navigator, 'geolocation', {
    configurable: true,
    value: {
      getCurrentPosition: (found: (position: object) => void) => asked.push(found),
      // `push` returns the new length of the queue, which serves as the watch's id.
      watchPosition: (found: (position: object) => void) => asked.push(found),
      // A cleared watch stays in the queue and is still told by the next `arrive`.
      clearWatch: () => undefined,
    },
  })
})

const valueOf = (label: string) =>
  screen.getByText(label).closest('.van-field')!.querySelector<HTMLInputElement>('input, textarea')!.value
/**
 * Replaces the whole content of the field; a test that means to add to it has to put the present
 * value in front.
 */
const type = (label: string, text: string) =>
  fireEvent.update(
    screen.getByText(label).closest('.van-field')!.querySelector<HTMLInputElement>('input, textarea')!,
    text,
  )
/**
 * Waits for the success message, so a form that still has uploads to finish is read only after
 * them. The cast names just two parts of the value; others are compared by `toMatchObject`.
 */
async function submit() {
  await fireEvent.click(screen.getByText('提交'))
  await screen.findByText('提交成功')
  return JSON.parse(document.querySelector('output')!.textContent!) as {
    pictures: string[]
    coordinate: { lat: number; lng: number }
  }
}

/** Taps what opens the phone's chooser, which answers with these pictures. */
function choosePictures(names: string[], opener = screen.getByText('图片(3M内)')) {
  // Stands in for one click that the app itself makes on a file input. The event fired on the
  // opener below does not pass through this method and so does not use it up. It has to be a
  // `function`, as `this` is the input.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementationOnce(function (this: HTMLInputElement) {
    // The name is the content as well, so an empty name makes a file of no bytes.
    const files = names.map((name) => new File([name], name, { type: 'image/png' }))
    // An input's `files` takes no plain array by assignment, so the property is defined anew on
    // this one element.
    Object.defineProperty(this, 'files', { value: files })
    this.onchange!(new Event('change'))
  })
  return fireEvent.click(opener)
}

test('a place chosen on the map beats the phone’s late position', async () => {
  openApp(FORM)
  await findOnMap('王家湾村卫生室')
  await fireEvent.click(screen.getByText('确定'))
  await expect.poll(() => valueOf('位置')).toBe('岚江州松岭县云溪乡王家湾村')
  // The form's own request for a position is answered only now, after the choice; 27.03 would be
  // the latitude if the late answer won.
  arrive()
  const { coordinate } = await submit()
  expect(coordinate.lat).not.toBe(27.03)
})

test('a place chosen on the map has the address of the map service and its county, also when its form is built anew', async () => {
  openApp(FORM)
  const load = globalThis.fetch
  // Adds 三组 to each address in the list of nearby places and leaves other replies alone. The
  // address expected below lacks it, which proves that it does not come from that list.
  vi.stubGlobal('fetch', async (...request: Parameters<typeof load>) => {
    const reply = await load(...request)
    if (!String(request[0]).includes('/place/around')) return reply
    return new Response((await reply.text()).replace(/"address":"[^"]*/g, '$&三组'))
  })
  await findOnMap('王家湾村卫生室')
  await fireEvent.click(screen.getByText('确定'))
  await expect.poll(() => valueOf('位置')).toBe('岚江州松岭县云溪乡王家湾村')
  renewForms(topPage()!)
  // The old form and the new one may both be on the page for a moment; a query for a single button
  // would fail on two.
  await expect.poll(() => screen.queryAllByText('提交')).toHaveLength(1)
  expect(await submit()).toMatchObject({ address: '岚江州松岭县云溪乡王家湾村', regionCode: '990821' })
})

test('the phone’s position is recorded as measured and looked up as the map service reads it', async () => {
  openApp(FORM)
  await screen.findByText('提交')
  // Calls still go through to the real `fetch`; the spy only records them.
  const asked = vi.spyOn(globalThis, 'fetch')
  arrive()
  await expect.poll(() => valueOf('位置')).toBe('岚江州松岭县云溪乡王家湾村')
  const [url] = asked.mock.calls.find(([url]) => String(url).includes('/regeo'))!
  const location = new URL(String(url), 'http://map').searchParams.get('location')!
  // The map service takes the longitude first.
  const [lng, lat] = location.split(',').map(Number)
  const away = Math.hypot(lng! - 109.02, lat! - 27.03)
  // In degrees, so the point that is looked up lies some 200 metres or more from the measured one.
  // What is submitted below is the measured one, unshifted.
  expect(away).toBeGreaterThan(0.002)
  expect(await submit()).toMatchObject({ coordinate: { lat: 27.03, lng: 109.02 }, regionCode: '990821' })
})

test('a place on the map whose address never came has not the county of the phone', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  arrive()
  await expect.poll(() => valueOf('位置')).toBe('岚江州松岭县云溪乡王家湾村')
  await findOnMap('王家湾村卫生室')
  // Set after the place was found, so that it hits the lookup that follows the confirmation. An
  // empty county is better than the phone's 990821, which need not be that of the chosen place.
  world.troubles.set('/v3/geocode/regeo', [{ lost: true }])
  await fireEvent.click(screen.getByText('确定'))
  expect(await submit()).toMatchObject({ regionCode: '' })
})

test.each(['', '?chosen=kept'])(
  'a place that the map had no words for is looked up where it was chosen%s',
  async (query) => {
    const { world } = openApp(`${FORM}${query}` as PagePath)
    await screen.findByText('提交')
    // Both losses are used up while the map is open, so the lookup after the confirmation
    // succeeds.
    world.troubles.set('/v3/geocode/regeo', [{ lost: true }, { lost: true }])
    await fireEvent.click(screen.getByLabelText('在地图上选择'))
    const sure = await screen.findByText<HTMLButtonElement>('确定')
    await screen.findByText('定位中...')
    // There is nothing to confirm until the map knows a position.
    expect(sure.disabled).toBe(true)
    arrive()
    await expect.poll(() => sure.disabled).toBe(false)
    // Recording starts here, which leaves out the map's own failed lookups.
    const asked = vi.spyOn(globalThis, 'fetch')
    await fireEvent.click(sure)
    await expect.poll(() => valueOf('位置')).toBe('岚江州松岭县云溪乡王家湾村')
    const urls = asked.mock.calls.map(([url]) => String(url)).filter((url) => url.includes('/regeo'))
    const { coordinate } = await submit()
    // Exactly one lookup, at the very point that is submitted, to six decimals. Another point
    // would put an address beside coordinates that it does not belong to.
    expect(urls.map((url) => new URL(url, 'http://map').searchParams.get('location'))).toEqual([
      `${coordinate.lng.toFixed(6)},${coordinate.lat.toFixed(6)}`,
    ])
  },
)

test('a map that opens at a rough place says so, until its user has chosen or the phone knows better', async () => {
  openApp(FORM)
  await screen.findByText('提交')
  await fireEvent.click(screen.getByLabelText('在地图上选择'))
  await screen.findByText('定位中...')
  const hint = /^定位不够准确，请移动地图/
  arrive(2500)
  await screen.findByText(hint)
  // A place picked from the list is the user's own choice, so how exactly the phone knew its
  // position no longer matters.
  await fireEvent.click(await screen.findByText('王家湾村卫生室'))
  expect(screen.queryByText(hint)).toBeNull()

  await fireEvent.click(screen.getByLabelText('我的位置'))
  // The first answer emptied the queue, so each tap on 我的位置 needs an `arrive` of its own.
  arrive(2500)
  await screen.findByText(hint)
  await fireEvent.click(screen.getByLabelText('我的位置'))
  arrive(20)
  await expect.poll(() => screen.queryByText(hint)).toBeNull()
})

test('on a silent line what lies under the pin can be chosen after five seconds, and its address still comes', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  await fireEvent.click(screen.getByLabelText('在地图上选择'))
  const sure = await screen.findByText<HTMLButtonElement>('确定')
  await screen.findByText('定位中...')
  world.troubles.set('/v3/geocode/regeo', [{ delay: 20_000 }, { delay: 20_000 }])
  // Faked only after the last `find` query: this clock stands still unless it is moved, and such a
  // query would wait in vain.
  vi.useFakeTimers()
  arrive()
  await vi.advanceTimersByTimeAsync(4000)
  expect(sure.disabled).toBe(true)
  // Four and two make six seconds, just past the limit of five, while the answers need twenty.
  await vi.advanceTimersByTimeAsync(2000)
  expect(sure.disabled).toBe(false)
  screen.getByText('暂时查不到这里的地址')
  // Now at 26 seconds, past the delay of 20: giving up the wait must not have given up the
  // request.
  await vi.advanceTimersByTimeAsync(20_000)
  vi.useRealTimers()
  await screen.findByText('王家湾村卫生室')
})

test('whoever has chosen a place while the map service is silent can write its address at once, or wait for it', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  await fireEvent.click(screen.getByLabelText('在地图上选择'))
  const sure = await screen.findByText<HTMLButtonElement>('确定')
  await screen.findByText('定位中...')
  world.troubles.set('/v3/geocode/regeo', Array(3).fill({ delay: 20_000 }))
  vi.useFakeTimers({ shouldAdvanceTime: true })
  arrive()
  await vi.advanceTimersByTimeAsync(6000)
  await fireEvent.click(sure)
  // The comma tells the form's longer hint from the map's, which ends after 地址.
  await screen.findByText(/^暂时查不到这里的地址，/)
  expect(screen.getByLabelText<HTMLTextAreaElement>('位置', { selector: 'textarea' }).readOnly).toBe(false)
  await vi.advanceTimersByTimeAsync(20_000)
  await expect.poll(() => valueOf('位置')).toBe('岚江州松岭县云溪乡王家湾村')
  expect(screen.queryByText(/^暂时查不到这里的地址，/)).toBeNull()
  vi.useRealTimers()
})

test('the address of a place without a signal comes with the next one', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  // Two lookups fail and a third succeeds. Nothing is tapped in between, so the form has to ask
  // again by itself.
  world.troubles.set('/v3/geocode/regeo', [{ lost: true }, { lost: true }])
  vi.useFakeTimers({ shouldAdvanceTime: true })
  arrive()
  await screen.findByText(/^暂时查不到这里的地址/)
  await vi.advanceTimersByTimeAsync(5000)
  await expect.poll(() => valueOf('位置')).toBe('岚江州松岭县云溪乡王家湾村')
  expect(screen.queryByText(/^暂时查不到这里的地址/)).toBeNull()
  vi.useRealTimers()
})

test('pictures keep their order and stay in the value when they do not load', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('附件下载失败')
  // The first upload takes 100 ms longer than the second, so they finish in the opposite order to
  // that in which they were picked.
  world.troubles.set(fileStores.governance.upload, [{ delay: 100 }, {}])
  await choosePictures(['slow', 'quick'])
  await screen.findAllByLabelText('取消上传')
  const { pictures } = await submit()
  // The form starts with these two. The second can't be downloaded, yet its id must not drop out
  // of the value.
  expect(pictures.slice(0, 2)).toEqual(['picture-1', 'lost'])
  expect(pictures.slice(2).map((id) => findFile(world, id)!.name)).toEqual(['slow.png', 'quick.png'])

  // Two old and two new pictures make four, so the tap brings the notice and no chooser has to be
  // faked.
  await fireEvent.click(screen.getByText('图片(3M内)'))
  await screen.findByText('最多只能上传4张图片')
})

test('a field takes no more than it has room for when a slow phone has opened two choosers', async () => {
  openApp(FORM)
  const button = await screen.findByText('图片(3M内)')
  // A live collection: it grows by itself when the app adds an input to the page.
  const choosers = document.getElementsByTagName('input')
  const before = choosers.length
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  for (const opened of [1, 2]) {
    button.click()
    await vi.waitFor(() => expect(choosers).toHaveLength(before + opened))
    // Lets timers started by the first tap run out before the second, as on a phone whose chooser
    // is slow to appear.
    vi.runAllTimers()
  }
  vi.useRealTimers()
  // Copied into an array first, as the live collection would change under the loop if an input
  // were removed.
  for (const input of [...choosers].slice(before)) {
    const files = ['one', 'two'].map((name) => new File([name], name, { type: 'image/png' }))
    Object.defineProperty(input, 'files', { value: files })
    input.onchange!(new Event('change'))
  }
  await screen.findByText('最多只能上传4张图片')
  // Two pictures were there and two choosers bring two each, which would make six.
  expect((await submit()).pictures).toHaveLength(4)
})

test('a form whose picture failed is not sent, and goes on once it has arrived', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  world.troubles.set(fileStores.governance.upload, [{ delay: 50, refuse: '文件过大' }])
  await choosePictures(['photo'])
  await screen.findAllByLabelText('取消上传')
  // Pressed while the upload is still running, so the refusal arrives when the form is already
  // waiting to be sent.
  await fireEvent.click(screen.getByText('提交'))
  await screen.findByText('文件过大')
  expect(document.querySelector('output')!.textContent).toBe('')
  // The button is locked while the form waits for its files, and must be free again after the
  // failure.
  await expect.poll(() => screen.getByText<HTMLButtonElement>('提交').disabled).toBe(false)
  await fireEvent.click(screen.getByRole('button', { name: '重试' }))
  expect((await submit()).pictures).toHaveLength(3)
})

test('photos that a backend in trouble did not take go along with the next submit', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  world.troubles.set(fileStores.governance.upload, [{ status: 502 }, { status: 502 }])
  await choosePictures(['first', 'second'])
  await expect.poll(() => screen.queryAllByRole('button', { name: '重试' })).toHaveLength(2)
  // Nobody taps 重试: submitting sends both files again, and they keep their order.
  const { pictures } = await submit()
  expect(pictures.slice(2).map((id) => findFile(world, id)!.name)).toEqual(['first.png', 'second.png'])
})

test('what a weak signal cuts off goes on by itself, also once its form is on its way', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  world.troubles.set(fileStores.governance.upload, [{ delay: 50, lost: true }])
  await choosePictures(['first', 'second'])
  await fireEvent.click(screen.getByText('提交'))
  await screen.findByText('等待信号')
  await screen.findByText('提交成功')
  // Read by hand, as `submit` would press the button a second time.
  const { pictures } = JSON.parse(document.querySelector('output')!.textContent!) as { pictures: string[] }
  expect(pictures.slice(2).map((id) => findFile(world, id)!.name)).toEqual(['first.png', 'second.png'])
})

test('a file that is broken off again and again at its first bytes does not wait for a signal for ever', async () => {
  openApp(FORM)
  await screen.findByText('提交')
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      upload: { onprogress?: (sent: object) => void } = {}
      onerror?: () => void
      onloadend?: () => void
      open() {}
      setRequestHeader() {}
      abort() {}
      send() {
        // One byte of a thousand gets through before each failure. If such progress counted as a
        // returning signal, the waiting would begin anew each time and never end.
        this.upload.onprogress!({ loaded: 1, total: 1000 })
        this.onerror!()
        this.onloadend!()
      }
    },
  )
  vi.useFakeTimers({ shouldAdvanceTime: true, advanceTimeDelta: 500 })
  await choosePictures(['large'])
  await screen.findByText('等待信号')
  // Within these 30 seconds the form has to stop trying by itself and offer 重试.
  await vi.advanceTimersByTimeAsync(30_000)
  await screen.findByText('重试')
})

test('a file that the phone has taken back does not wait for a signal for ever', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  world.troubles.set(fileStores.governance.upload, [{ lost: true }])
  await choosePictures(['moved'])
  await screen.findByText('等待信号')
  // This is how a browser reports a file that it can no longer read.
  const gone = () => Promise.reject(new DOMException('it was moved', 'NotReadableError'))
  // Put in place once the upload is waiting, so it is the later reading that fails. Another
  // attempt would be useless, which is why the button asks for a new choice.
  const reading = vi.spyOn(Blob.prototype, 'arrayBuffer').mockImplementation(gone)
  await screen.findByRole('button', { name: /请重新选择/ })
  // The method belongs to all blobs, so leaving it replaced would break the uploads of later
  // tests.
  reading.mockRestore()
})

test('photos that wait for a signal arrive whole from an iPhone that was locked, which loses all files of a page', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  world.troubles.set(fileStores.governance.upload, [{ delay: 50, lost: true }])
  await choosePictures(['first', 'second'])
  await screen.findByText('等待信号')
  // Makes the page's files unreadable and returns the check for whether a given file is among
  // them.
  const isLost = await loseFiles()
  // Recorded from here on, so only what is sent after the loss is looked at.
  const sent = vi.spyOn(FormData.prototype, 'set')
  expect((await submit()).pictures).toHaveLength(4)
  const files = sent.mock.calls.flatMap(([, value]: unknown[]) => (value instanceof File ? value : []))
  // Neither file that was sent is one of the lost ones, so the contents must have been kept apart
  // from the files first picked.
  expect(files.map((file) => [file.name, isLost(file)])).toEqual([
    ['first.png', false],
    ['second.png', false],
  ])
  sent.mockRestore()
})

test('a picture has its own place, also when it was refused at first or taken back', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  // Only the first upload is refused; the second arrives before it.
  world.troubles.set(fileStores.governance.upload, [{ refuse: '请稍后' }])
  await choosePictures(['first', 'second'])
  await screen.findByLabelText('删除图片3')
  await fireEvent.click(screen.getByRole('button', { name: /重试/ }))
  await fireEvent.click(await screen.findByLabelText('删除图片4'))
  // Taking a picture back must put it where it was, not at the end; the same is then tried with
  // one that the form began with.
  await fireEvent.click(screen.getByText('恢复'))
  await fireEvent.click(screen.getByLabelText('删除图片1'))
  await fireEvent.click(screen.getByText('恢复'))
  const { pictures } = await submit()
  expect(pictures.slice(0, 2)).toEqual(['picture-1', 'lost'])
  expect(pictures.slice(2).map((id) => findFile(world, id)!.name)).toEqual(['first.png', 'second.png'])
})

test('a file that can’t be sent at all keeps no form from being sent', async () => {
  openApp(FORM)
  await screen.findByText('提交')
  // The empty name gives a file of no bytes. It is left out of the value, and the two pictures
  // from the start remain.
  await choosePictures([''])
  await screen.findByText('这个文件是空的，请换一个')
  expect((await submit()).pictures).toHaveLength(2)
})

test('a complete identity number brings its resident, and a late answer for another number nothing', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  const [first, second] = [...residents(world).values()]
  // Holds up the first lookup by 80 ms, so that its answer comes after the one for the second
  // number.
  trouble(world, residentStatApi.getCheckResident, { delay: 80 })
  await type('证件号码', first!.idCard)
  await type('证件号码', second!.idCard)
  await expect.poll(() => valueOf('姓名')).toBe(second!.name)
  // Longer than the delay of 80 ms, so the late answer has arrived by now and could have done its
  // damage.
  await new Promise((resolve) => setTimeout(resolve, 120))
  expect([valueOf('姓名'), valueOf('联系电话')]).toEqual([second!.name, second!.mobile])

  // With 17 digits the number is incomplete, and what the register told about the whole one is
  // cleared.
  await type('证件号码', second!.idCard.slice(0, 17))
  expect([valueOf('姓名'), valueOf('联系电话')]).toEqual(['', ''])
  // No register knows a passport: the name beside it is the user's own.
  await type('姓名', '吴敏')
  await type('证件号码', 'MMR1234567')
  expect(valueOf('姓名')).toBe('吴敏')
  // One request for each complete number; neither the shortened number nor the passport was asked
  // about.
  expect(sentTo(world, residentStatApi.getCheckResident)).toHaveLength(2)
})

test('what the register has told goes with its number, also after the phone has closed the app; a typed name stays', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  const [known, other] = [...residents(world).values()]
  const unknown = '990821199002022346'
  const person = () => [valueOf('姓名'), valueOf('联系电话')]
  await type('证件号码', unknown)
  await type('姓名', '丁安')
  // The name typed for the number before gives way to the register's.
  await type('证件号码', known!.idCard)
  await expect.poll(person).toEqual([known!.name, known!.mobile])
  await type('姓名', '丁小安')
  // Which values came from the register has to survive the restart; otherwise the next step could
  // not tell the typed name from the mobile number that has to go.
  await reloadApp()
  await screen.findByText('提交')
  expect(person()).toEqual(['丁小安', known!.mobile])
  await type('证件号码', unknown)
  await expect.poll(person).toEqual(['丁小安', ''])

  trouble(world, residentStatApi.getCheckResident, { delay: 80 })
  await type('证件号码', other!.idCard)
  // Typed while the answer is on its way, so only the mobile number is taken from it.
  await type('姓名', '丁大安')
  await expect.poll(person).toEqual(['丁大安', other!.mobile])

  // He writes into an empty field while the answer comes.
  const field = (label: string) => screen.getByText(label).closest('.van-field')!.querySelector('input')!
  const focus = (label: string) => field(label).focus()
  const moment = () => new Promise((resolve) => setTimeout(resolve, 120))
  await type('姓名', '')
  trouble(world, residentStatApi.getCheckResident, { delay: 80 })
  await type('证件号码', known!.idCard)
  focus('姓名')
  await moment()
  await fireEvent.mouseDown(field('姓名'))
  await moment()
  // Adds to whatever the field holds, as a keyboard would. Had the register's name been put in
  // under the cursor, the result would be both names in a row.
  await type('姓名', `${valueOf('姓名')}丁安`)
  await expect.poll(person).toEqual(['丁安', known!.mobile])

  // Or into the next one, to which he goes on.
  await type('姓名', '')
  await type('证件号码', other!.idCard)
  focus('姓名')
  await moment()
  // Leaving 姓名 empty lets the register's name in. The number field has the cursor now and must be
  // empty, or the typed digits would be added to another number.
  focus('联系电话')
  await moment()
  await type('联系电话', `${valueOf('联系电话')}13900001111`)
  await expect.poll(person).toEqual([other!.name, '13900001111'])
})

test('what is typed before and while the register is asked outlasts its refusal', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  await type('姓名', '丁安')
  // The refusal comes after 80 ms, when one field was filled before the request and the other
  // during it.
  trouble(world, residentStatApi.getCheckResident, { delay: 80, refuse: '查无此人' })
  await type('证件号码', [...residents(world).keys()][0]!)
  await type('联系电话', '13800000000')
  await new Promise((resolve) => setTimeout(resolve, 120))
  expect([valueOf('姓名'), valueOf('联系电话')]).toEqual(['丁安', '13800000000'])
})

test.each([
  ['refuses them', { refuse: '服务维护中' }],
  ['knows no name', { data: { mobile: '13800000000' } }],
])(
  'a card brings its number and name, even when the register %s, beside what was typed',
  async (_, reply) => {
    const { world } = openApp(FORM)
    await screen.findByText('提交')
    // Only the register is in trouble; the card itself is read as usual.
    trouble(world, residentStatApi.getCheckResident, reply)
    await type('联系电话', '13800000000')
    await fireEvent.click(await screen.findByLabelText('扫描身份证'))
    // The chooser opens from the dialog's 确定 here, not from the button for pictures.
    await choosePictures(['card'], await screen.findByRole('button', { name: '确定' }))
    await expect.poll(() => valueOf('姓名')).not.toBe('')
    expect(residents(world).get(valueOf('证件号码'))!.name).toBe(valueOf('姓名'))
    expect(valueOf('联系电话')).toBe('13800000000')
  },
)

test('the card of somebody else brings his mobile number, in place of what was typed for the one before', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  const [first, second] = [...residents(world).values()]
  await type('证件号码', first!.idCard)
  await expect.poll(() => valueOf('联系电话')).toBe(first!.mobile)
  // Typed while the first person's number stands in the form, so it belongs to him and must not
  // pass to the next.
  await type('联系电话', '13800000000')
  trouble(world, ocrApi.baiDuOCRByRXM, { data: { name: second!.name, idCard: second!.idCard } })
  await fireEvent.click(await screen.findByLabelText('扫描身份证'))
  await choosePictures(['card'], await screen.findByRole('button', { name: '确定' }))
  await expect.poll(() => valueOf('联系电话')).toBe(second!.mobile)
})

test.each([
  ['证件号码', '5329', (_: Resident) => ['5329', '别人', '']],
  ['联系电话', '13800000000', ({ idCard, name }: Resident) => [idCard, name, '13800000000']],
])(
  'whoever photographs a card on a silent line goes on after five seconds, and keeps the %s that he has typed',
  async (label, text, left) => {
    // The third entry of each case works out what should remain. A typed number wins over the
    // whole card, so the name stays 别人; a typed telephone number is no rival to it, so the card's
    // number and name still come in.
    const { world } = openApp(FORM)
    await screen.findByText('提交')
    await type('姓名', '别人')
    const [read] = [...residents(world).values()]
    trouble(world, ocrApi.baiDuOCRByRXM, {
      data: { name: read!.name, idCard: read!.idCard },
      delay: 20_000,
    })
    await fireEvent.click(await screen.findByLabelText('扫描身份证'))
    const sure = await screen.findByRole('button', { name: '确定' })
    vi.useFakeTimers()
    await choosePictures(['card'], sure)
    await vi.advanceTimersByTimeAsync(4000)
    // At four seconds the mask still covers the page; at six, past the limit of five, it is gone
    // and the user can type.
    expect(topPage()!.masks).toHaveLength(1)
    await vi.advanceTimersByTimeAsync(2000)
    expect(topPage()!.masks).toHaveLength(0)
    await type(label, text)
    // Brings the total to 26 seconds, so the card's answer, due after 20, meets what has been
    // typed by then.
    await vi.advanceTimersByTimeAsync(20_000)
    vi.useRealTimers()
    await submit()
    expect(['证件号码', '姓名', '联系电话'].map(valueOf)).toEqual(left(read!))
  },
)

test('a card on which nothing could be read leaves what was typed, and the user hears of it', async () => {
  const { world } = openApp(FORM)
  await screen.findByText('提交')
  // The request succeeds but carries two empty texts, which must count as a failure and not
  // overwrite the fields.
  trouble(world, ocrApi.baiDuOCRByRXM, { data: { name: '', idCard: '' } })
  await type('证件号码', '5329')
  await type('姓名', '王小明')
  await fireEvent.click(await screen.findByLabelText('扫描身份证'))
  await choosePictures(['card'], await screen.findByRole('button', { name: '确定' }))
  await screen.findByText(/^识别失败/)
  expect([valueOf('证件号码'), valueOf('姓名')]).toEqual(['5329', '王小明'])
})
