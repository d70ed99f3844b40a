/*
 * Drives the report form and the list of reports through the running app, against a simulated
 * backend that each test holds as its own `world`. Most tests open a page as some role, fill the
 * form by hand, and then compare what the screen says with the requests that `sentTo` finds in the
 * world. Troubles such as a delay, a refusal or a lost reply are queued on the world for one
 * operation, so they have to be set before the tap that is to meet them. The later tests skip the
 * form: they report through the API and compare lists and figures with the records of the world.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { as, openApp, reloadApp, sentTo, signIn, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { inAreaOf } from '@sandbox/prefecture/area'
import flow from '@sandbox/events/flow'
import { events } from '@sandbox/events/records'
import { organisations } from '@sandbox/prefecture/organisations'
import { residents } from '@sandbox/prefecture/residents'
import { userByRole } from '@sandbox/prefecture/users'
import { fileStores } from '@/backend/files'
import { disputesApi } from '@/features/disputes/api'
import { homeFocusDataApi } from '@/features/home/api'
import { foreground } from '@/kit/foreground'
import { localFiles } from '@/kit/localFiles'
import { findFile } from '@sandbox/files/store'
import { openPage, packed, pressBack, topPage, type PageAddress } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { eventReportApi } from './api'
import type { EventToReport } from './records'

const FORM = '/grassrootsGovernance/eventReport/report/Index'
const LIST = '/grassrootsGovernance/eventReport/reportingList/index'

/**
 * Chooses a file without the browser's dialog: the next click on an input element is replaced,
 * once, by one that puts a one-byte file on it and calls its `onchange`. It returns as soon as an
 * upload can be cancelled, not when it has ended, so a caller can act while the file is on its
 * way.
 */
async function choosePicture(name = 'x.png', type = 'image/png', button = '图片(3M内)') {
  // The replacement has to stand before the button is tapped, because the tap leads to the input's
  // click.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementationOnce(function (this: HTMLInputElement) {
    // An input's `files` takes no plain array by assignment, so the property is redefined on this
    // one element.
    Object.defineProperty(this, 'files', { value: [new File(['x'], name, { type })] })
    this.onchange!(new Event('change'))
  })
  await fireEvent.click(screen.getAllByText(button)[0]!)
  await screen.findAllByLabelText('取消上传')
}

/**
 * Enters a place, a type and a description. The type and the description are what the form refuses
 * to go without, as the test of filing below shows.
 */
async function fill() {
  await fireEvent.update(await screen.findByPlaceholderText('请选择位置'), '王家湾村村口')
  await fireEvent.click(screen.getByText('事件类型'))
  await tap('治安隐患')
  await fireEvent.update(screen.getByPlaceholderText('请填写基本情况'), '两人打架')
}

test('a report waits for a slow picture, and for one that failed until it is sent again', async () => {
  const { world } = openApp(FORM, 'wg_02')
  await fill()
  // One trouble for each picture, in the order of choosing: the first arrives late, the second is
  // refused.
  world.troubles.set(fileStores.governance.upload, [{ delay: 60 }, { delay: 30, refuse: '文件过大' }])
  await choosePicture()
  await choosePicture()
  await tap('上报乡镇综治中心')
  await screen.findByText('文件过大')
  // The failure ends this attempt; the report does not go out by itself afterwards. That is why
  // the button is awaited and tapped again after the retry.
  expect(sentTo(world, eventReportApi.eventReportOnly)).toEqual([])

  await tap('重试')
  await expect
    .poll(() => screen.getByRole('button', { name: '上报乡镇综治中心' }))
    .toHaveProperty('disabled', false)
  await tap('上报乡镇综治中心')
  await screen.findByText('案事件已上报到乡镇综治中心，等待综治中心主任研判')
  const [sent] = sentTo(world, eventReportApi.eventReportOnly) as [{ imageFiles: string[] }]
  // `fill()` enters neither an urgency nor a grid, so both values come from the form itself.
  expect(sent).toMatchObject({ note: '', eventUrgentCode: '01', happenGridName: '王家湾村第一网格' })
  // Two, not three: the retried picture takes the place of the failed one.
  expect(sent.imageFiles).toHaveLength(2)
})

test('what a file is tells its button, whatever a phone has called it', async () => {
  const { world } = openApp(FORM, 'wg_02')
  await fill()
  // Neither file has a MIME type, and this one has no extension either, so the button decides:
  // `1000012345` is stored as `1000012345.jpg` among the images, while `film.mkv` keeps its name
  // among the videos.
  await choosePicture('1000012345', '')
  await choosePicture('film.mkv', '', '视频(60秒内)')
  await tap('上报乡镇综治中心')
  await screen.findByText(/^案事件已上报到/)
  const [sent] = sentTo(world, eventReportApi.eventReportOnly) as [Record<string, string[]>]
  // The report carries only ids of files, so their names are looked up in the store.
  const named = (ids: string[]) => ids.map((id) => findFile(world, id)!.name)
  expect([named(sent.imageFiles!), named(sent.videoFiles!)]).toEqual([['1000012345.jpg'], ['film.mkv']])
})

test('a report waits for a party whose form was left too early', async () => {
  const { world } = openApp(FORM, 'wg_02')
  await fill()
  await tap('+ 添加当事人信息')
  const [resident] = residents(world).values()
  await write('请输入证件号码', resident!.idCard)
  await screen.findByDisplayValue(resident!.name)
  // The delay keeps the adding of the party unfinished while the user leaves its form and taps the
  // report button. A report that did not wait would go out without him.
  trouble(world, disputesApi.addPartiesPeopel, { delay: 400 })
  await tap('添加')
  pressBack()
  await tap('离开')
  await tap('上报乡镇综治中心')
  await screen.findByText(/^案事件已上报到/)
  expect(sentTo(world, eventReportApi.eventReportOnly)).toMatchObject([
    { partiesFileList: [{ name: resident!.name }] },
  ])
})

test('a picture that has not arrived is sent again after a reload, and not forgotten', async () => {
  const { world } = openApp(FORM, 'wg_02')
  await fill()
  // The first refusal meets the picture when it is chosen, the second after the reload, so that a
  // retry is offered again. The third attempt finds no trouble left.
  world.troubles.set(fileStores.governance.upload, [{ refuse: '文件过大' }, { refuse: '文件过大' }])
  await choosePicture()
  await screen.findByText('文件过大')
  await reloadApp()
  await tap('上报乡镇综治中心')
  await tap('重试')
  await screen.findByRole('button', { name: '删除图片1' })
  expect(sentTo(world, eventReportApi.eventReportOnly)).toEqual([])
  // The local copy is needed only until the picture has arrived; one left behind would fill the
  // phone.
  expect((await localFiles.sizes()).size).toBe(0)

  world.troubles.set(fileStores.governance.upload, [{ refuse: '文件过大' }])
  await choosePicture()
  await screen.findByText('文件过大')
  // Without the local copy the reload has nothing to send, so the form names the file and asks for
  // it again.
  await localFiles.clear()
  await reloadApp()
  await screen.findByRole('button', { name: /请重新选择.*x\.png/ })
})

test('a picture that arrives behind the camera stays in the form though the phone closes the app there', async () => {
  const { world } = openApp(FORM, 'wg_02')
  await fill()
  // The second trouble is there for an upload that should not happen: if the reloaded form sent
  // the picture again, it would be refused instead of standing there as arrived.
  world.troubles.set(fileStores.governance.upload, [{ delay: 300 }, { refuse: '已上传过' }])
  await choosePicture()
  // The size of the largest local file, or 0 if there is none. At first it is 1, the single byte
  // from `choosePicture()`; more than 1 means that something longer has been stored since.
  const kept = async () => Math.max(0, ...(await localFiles.sizes()).values())
  await expect.poll(kept).toBe(1)
  // Taken before the picture arrives and put back before the reload, as if what was written to
  // `localStorage` behind the camera had been lost with the app. What the form still knows must
  // then come from the local files.
  const writtenDown = { ...localStorage }
  foreground.value = false
  await screen.findByRole('button', { name: '删除图片1' })
  await expect.poll(kept).toBeGreaterThan(1)
  localStorage.clear()
  Object.assign(localStorage, writtenDown)
  storage.refresh()
  await reloadApp()
  await screen.findByRole('button', { name: '删除图片1' })
  foreground.value = true
  await expect.poll(kept).toBe(0)
})

test('a report whose reply was lost in the evening is stored once when it is sent again in the morning', async () => {
  const { world } = openApp(`${FORM}?pageTitle=案事件信息处置上报`, 'wg_02')
  await fill()
  // The report reaches the backend, but its reply does not reach the form, which therefore can't
  // tell whether it was stored.
  trouble(world, eventReportApi.eventReportOnly, { unheard: true })
  await tap('上报乡镇综治中心')
  await screen.findByText(/不会重复提交/)
  // Moves the date on by 20 hours without stopping the timers, so the rest of the test runs on as
  // usual.
  vi.setSystemTime(Date.now() + 20 * 3_600_000)
  pressBack()
  await expect.poll(() => topPage()!.path).not.toBe(FORM)
  // A list leads to the same form, which has another title there.
  openPage(FORM)
  await tap('继续')
  await tap('上报乡镇综治中心')
  await screen.findByText(/^案事件已上报到/)
  expect(sentTo(world, eventReportApi.eventReportOnly)).toHaveLength(1)
})

test('a report follows its writer into the post that he takes in another window', async () => {
  const { world } = openApp(FORM, 'cun_role1')
  await screen.findByRole('button', { name: '上报乡镇综治中心' })
  await write('请填写基本情况', '河堤有裂缝')
  // The user changes while the form stays open: the button has to follow the new post, and the
  // text already written has to stay.
  signIn(world, 'xiangjizongzhizhongxin_06')
  await screen.findByRole('button', { name: '上报上级综治中心' })
  screen.getByDisplayValue('河堤有裂缝')
})

test('a report that could not be filed goes up as an open one', async () => {
  const { world } = openApp(FORM, 'wg_02')
  await tap('办结归档')
  for (const text of ['数据校验失败！', '请选择事件类型', '请填写案事件基本情况'])
    await screen.findByText(text)
  await fill()
  await tap('办结归档')
  // With type and description filled in, filing still lacks what was done about the event.
  // Cancelling here must leave nothing sent.
  await screen.findByText(/^还没有填写案件处置情况/)
  await tap('取消')
  expect(sentTo(world, eventReportApi.eventReportDone)).toEqual([])
  await tap('上报乡镇综治中心')
  await screen.findByText(/^案事件已上报到/)
  expect(sentTo(world, eventReportApi.eventReportOnly)).toMatchObject([{ note: '' }])

  as(world, 'xiangjizongzhizhongxin_06').open('/pages/home/toDoReminder')
  expect((await screen.findAllByRole('button', { name: /案事件办理/ }))[0]!.textContent).toContain(
    '报送的事件',
  )
})

/** The signed-in user reports what happened in a grid of 王家湾村. */
function report(gridNumber: number) {
  // Number 1 gives `grid-990821100001-1`, the grid of `wg_02`; number 2 is its neighbour.
  const grid = { happenGridId: `grid-990821100001-${gridNumber}`, coordinate: { lat: 25, lng: 102 } }
  const told = { title: '河堤裂缝', content: '' }
  const none = { imageFiles: [], videoFiles: [], audioFiles: [], handleFileIdList: [], partiesFileList: [] }
  return eventReportApi.eventReportOnly({ ...grid, ...told, ...none } as unknown as EventToReport)
}

// A report goes to the triage desk one tier up: from grid and village to the township, from the
// township to the county, from the county to the prefecture. The prefecture has no tier above it,
// so its reports stay at its own triage desk.
test.each([
  ['wg_02', 'townTriage', '云溪乡综治中心'],
  ['cun_role1', 'townTriage', '云溪乡综治中心'],
  ['xiangjizongzhizhongxin_06', 'countyTriage', '松岭县综治中心'],
  ['chengyuandanwei_01', 'countyTriage', '松岭县综治中心'],
  ['xianshizongzhizhongxin_05', 'prefectureTriage', '岚江州综治中心'],
  ['zhoujizongzhizhongxin_05', 'prefectureTriage', '岚江州综治中心'],
])('what %s reports lies at %s of %s', async (role, step, orgName) => {
  const world = startWorld()
  signIn(world, role)
  await report(1)
  expect(flow.stepsOf(world, events(world).at(-1)!)).toMatchObject([{ step, to: { orgName } }])
})

test('who reports an event of a neighbouring grid finds it among his records, and counted on the home tab', async () => {
  const world = startWorld()
  signIn(world, 'wg_02')
  const count = async () => (await homeFocusDataApi.gridManager()).data.event_all!
  // The world already holds events, so the test compares with the figure from before, not with a
  // fixed number.
  const before = await count()
  await report(2)
  expect(await count()).toBe(before + 1)
  // The same world is passed on, because a new one would not hold the event just reported.
  openApp(LIST, 'wg_02', world)
  await screen.findByText(`王家湾村第一网格报送案事件${before + 1}条。`)
})

test.each(['wg_02', 'cun_role1', 'xiangjizongzhizhongxin_06', 'xianshizongzhizhongxin_05'])(
  'the list behind the figure of %s is as long as the figure',
  async (role) => {
    const world = startWorld()
    const { current } = userByRole(world, role)
    const org = organisations(world).get(current.orgId)!
    // Counted from the records themselves, so that the list is not measured by its own query.
    const count = inAreaOf(world, org, events(world), 'happenGridId').length
    openApp(LIST, role, world)
    const place = org.properties === 5 ? org.name : org.region
    await screen.findByText(`${place}报送案事件${count}条。`)
  },
)

test('a figure hands its conditions over, and 0 is a state like the others', async () => {
  const world = startWorld()
  const region = { regionCode: '990821100000', eventTypeCode: '01' }
  // The region stands for all that lies beneath it, hence the prefix: `990821100000` also covers a
  // village such as `990821100001`.
  const count = events(world).filter(
    ({ regionCode, status, eventTypeCode }) =>
      regionCode.startsWith('990821100') && status === 0 && eventTypeCode === '01',
  ).length
  // The address contradicts itself on purpose: the packed conditions say status 0, the plain
  // parameter says 3. The packed one has to win, which fails wherever 0 is taken for a missing
  // value.
  const query = new URLSearchParams({ queryData: packed({ ...region, status: 0 }), status: '3' })
  openApp(`${LIST}?${query}` as PageAddress, 'xianshizongzhizhongxin_05', world)
  await screen.findByText(`云溪乡办结治安隐患案事件${count}条。`)
})
