/*
 * Drives the border report pages the way a user does and checks what reaches the backend. A test
 * opens a form as a reporter, finds fields by label or placeholder, arms troubles for the calls
 * that are to fail, and then compares the requests or the stored records. Where a place matters, a
 * faked geolocation answers when the test says so. Some readings are remembered from one test to
 * the next, so the order of the tests counts.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import dayjs from 'dayjs'
import { afterEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { border } from '@sandbox/border/records'
import { userByAccount } from '@sandbox/prefecture/users'
import { dialogs } from '@/kit/dialogs'
import { openPage, pressBack, topPage } from '@/kit/pages'
import { layAside } from '@/ui/drafts'
import type { World } from '@sandbox/machinery/world'
import {
  borderDictApi,
  checkPointReportApi,
  dailyWorkReportApi,
  damageReportApi,
  seizedPersonApi,
} from './api'

const reporter = (world: World) => userByAccount(world, '13800080001')!
const administrator = (world: World) => userByAccount(world, '13800080002')!
const at = <Path extends string>(path: Path) => `/strongBoderProtection/${path}` as const

function openAsReporter(path: 'damageReport/report' | 'workDaily/report' | 'pointDailyReport/report/index') {
  const world = startWorld()
  return openApp(at(path), reporter(world), world)
}
/**
 * The label opens the picker. Restricting the search to label elements keeps other places with the
 * same text from being clicked.
 */
const choose = async (label: string, option: string) => {
  await fireEvent.click(await screen.findByText(label, { selector: 'label' }))
  await tap(option)
}
/**
 * These three choices are enough to send a damage; how far it reaches may stay empty.
 */
async function chooseDamage() {
  await choose('损坏分类', '界碑界桩')
  await choose('损坏程度', '严重')
  await choose('损坏原因', '人为破坏')
}
const ADDRESS = '损坏发生地详细地址........'
const firstRow = async () => within((await screen.findAllByRole('article'))[0]!)

/** The phone finds its place when the returned function says so. */
function locate() {
  // Unset until a page asks for the position. Tests therefore wait for a sign that the form is
  // open before they let the place arrive.
  let arrive: (latitude: number) => void
  Object.defineProperty(navigator, 'geolocation', {
    configurable: true,
    value: {
      // Each request replaces the function, so an arrival answers the latest one. The error
      // callback is ignored: a place that does not arrive stays pending and never fails.
      getCurrentPosition: (found: (position: object) => void) =>
        (arrive = (latitude) => found({ coords: { latitude, longitude: 98.212345 } })),
    },
  })
  // Wrapped, because `arrive` has no value yet at the moment of returning; it is looked up when
  // the test calls.
  return (latitude: number) => arrive(latitude)
}

// The property can be deleted because it was defined as configurable. Left in place, it would give
// the next test a phone that can be located.
afterEach(() => void Reflect.deleteProperty(navigator, 'geolocation'))

// The townships are read once: this test comes before all that need them.
test('a damage goes out without its township while that can’t be read, and with it as soon as it can', async () => {
  const world = startWorld()
  // Only the lengths of the strings count: three readings are lost in the first round, one in the
  // second. What the first round leaves over is cleared before the second, where a single lost
  // reading must not keep the township out.
  for (const reads of ['abc', 'a']) {
    // Readings at the same time are one.
    world.troubles.clear()
    for (const _ of reads) trouble(world, borderDictApi.getAreaList, { lost: true })
    as(world, reporter(world)).open(at('damageReport/report'))
    await write(ADDRESS, '松岭县云溪乡')
    await chooseDamage()
    await tap('上报')
    await screen.findByText('上报成功！')
  }
  // An array has to match in length too, so this also proves that each round sent exactly one
  // report.
  expect(sentTo(world, damageReportApi.addDamageReport)).toMatchObject([
    { fromRegionCode: '' },
    { fromRegionCode: '990821100000' },
  ])
})

test('a damage counts for the township of its address, also on a phone that closes the app, unless the reporter chooses another one', async () => {
  // Has to come before the app opens, since the form asks for the position on its own.
  const arrive = locate()
  openAsReporter('damageReport/report')
  await screen.findByPlaceholderText('定位中...')
  arrive(24.112345)
  await screen.findByDisplayValue('岚江自治州松岭县茶林乡')
  await write('请填写损坏范围......', '两根界桩')
  await reloadApp()
  // The township found by position was nobody's choice, and a restart does not make it one: the
  // address still moves it from 茶林乡 to 金坪镇.
  await write(ADDRESS, '松岭县金坪镇')
  await screen.findByDisplayValue('岚江自治州松岭县金坪镇')
  // The phone is elsewhere by now: nobody knows yet where the damage is.
  await write(ADDRESS, '15号界桩附近')
  await expect.poll(() => screen.queryByDisplayValue('岚江自治州松岭县金坪镇')).toBeNull()
  await tap('选择发生地')
  await tap('白杨镇')
  await tap('确定')
  await screen.findByDisplayValue('岚江自治州松岭县白杨镇')
  await reloadApp()
  await write(ADDRESS, '松岭县茶林乡')
  // The chosen 白杨镇 has to outlive the restart, so the search for 茶林乡 must fail. It runs its full
  // time whenever the test passes, hence the short limit.
  await expect(screen.findByDisplayValue('岚江自治州松岭县茶林乡', {}, { timeout: 100 })).rejects.toThrow()
})

test('a township that its reporter has confirmed stays when the address is reworded, and none is one that he has emptied', async () => {
  const arrive = locate()
  const { world } = openAsReporter('damageReport/report')
  await screen.findByPlaceholderText('定位中...')
  arrive(24.112345)
  const region = await screen.findByDisplayValue<HTMLTextAreaElement>('岚江自治州松岭县茶林乡')
  // Confirming the picker without changing anything already counts as a choice.
  await tap('选择发生地')
  await tap('确定')
  await write(ADDRESS, '松岭县金坪镇')
  // An ignored address leaves nothing to wait for. Checking at once would pass even if the
  // township were replaced a moment later.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(region.value).toBe('岚江自治州松岭县茶林乡')

  // Emptying the field is a choice as well: the address names 云溪乡, yet the report goes out with an
  // empty region.
  await fireEvent.update(region, '')
  await write(ADDRESS, '松岭县云溪乡')
  await chooseDamage()
  await tap('上报')
  await screen.findByText('上报成功！')
  expect(sentTo(world, damageReportApi.addDamageReport)).toMatchObject([
    { fromRegion: '', address: '松岭县云溪乡' },
  ])
})

test('who looks for his damage among the records and finds none goes on with it from there', async () => {
  const { world } = openAsReporter('damageReport/report')
  await chooseDamage()
  trouble(world, damageReportApi.addDamageReport, { unheard: true })
  await tap('上报')
  await screen.findByText(/不会重复提交/)
  // The detour leads back to the form with its choices intact, for they are not made again before
  // the next tap on 上报.
  await tap('记录')
  await tap('损坏上报')
  await tap('上报')
  await screen.findByText('上报成功！')
  expect(sentTo(world, damageReportApi.addDamageReport)).toHaveLength(1)
})

test('a damage is sent once under two taps, also after a refusal, and stands on top of the region', async () => {
  const { world } = openAsReporter('damageReport/report')
  await write('请选择发生地........', '云溪乡与茶林村交界处')
  await tap('上报')
  await screen.findByText('请填写损坏原因及范围')
  expect(sentTo(world, damageReportApi.addDamageReport)).toHaveLength(0)
  await chooseDamage()
  await write('请填写损坏范围......', '两根界桩')
  trouble(world, damageReportApi.addDamageReport, { refuse: '系统维护' })
  await tap('上报')
  await screen.findByText('上报失败:系统维护')
  // Both taps start before either is awaited, so the second meets a report that is still on its
  // way.
  await Promise.all([tap('上报'), tap('上报')])
  await screen.findByText('上报成功！')
  // One entry in all: neither the refused attempt nor the second tap adds another. The region goes
  // out word for word as typed, with the code that the first test gets for 云溪乡.
  expect(sentTo(world, damageReportApi.addDamageReport)).toMatchObject([
    {
      content: '人为破坏',
      fromRegion: '云溪乡与茶林村交界处',
      fromRegionCode: '990821100000',
      title: expect.stringMatching(/报送损坏上报$/),
    },
  ])

  as(world, administrator(world)).open(at('damageReport/reportList'))
  // Only the top row is looked at, which makes the order of the list part of the check.
  // `getByText` throws when it finds nothing, so the bare calls below are assertions.
  const row = await firstRow()
  row.getByText('两根界桩')
  row.getByText(reporter(world).name)
})

test('a day of work goes with the problems that are left, and is found by them', async () => {
  const { world } = openAsReporter('workDaily/report')
  // The page has two such buttons. The first belongs to the problems found; the other list stays
  // empty and is sent as such.
  const [found] = (await screen.findAllByText('+ 添加')) as [HTMLElement, HTMLElement]
  for (const text of ['第一处', '围栏断了两处，需要尽快派人修复一下，夜里有牛跑过']) {
    await fireEvent.click(found)
    await choose('问题严重程度', '一般')
    await write('请详细填写问题描述........', text)
    // A tap beside the popup puts the keyboard away.
    if (text === '第一处') await fireEvent.click(document.querySelector('.van-overlay')!)
    else await tap('确定')
    // The row shows at most 15 characters: the second text has 24 and appears as its first 15 with
    // "..." behind them, while "第一处" appears whole.
    await screen.findByText(text.length > 15 ? `${text.slice(0, 15)}...` : text)
  }
  // Takes back "第一处", so that only the long problem is left to be sent.
  await fireEvent.click(screen.getAllByText('撤销')[0]!)
  // One that lacks its degree is not added, and does not stay behind unseen.
  await fireEvent.click(found)
  await write('请详细填写问题描述........', '界碑歪了')
  await fireEvent.click(document.querySelector('.van-overlay')!)
  await tap('立即上报')
  await screen.findByText('有一个问题还没添加，请填完或清空', { selector: '.van-field__error-message' })
  await fireEvent.click(found)
  await write('请详细填写问题描述........', '')
  await fireEvent.click(document.querySelector('.van-overlay')!)
  // Vue applies the closing of the popup on the next tick. Back is meant for the page, which then
  // asks whether to go on.
  await nextTick()
  pressBack()
  await tap('继续填写')
  await tap('立即上报')
  await screen.findByText('日报填写成功！')
  expect(sentTo(world, dailyWorkReportApi.addDailyWorkReport)).toMatchObject([
    {
      patrolCount: 0,
      needHelpProblemList: [],
      foundProblemList: [
        { problemInfo: '围栏断了两处，需要尽快派人修复一下，夜里有牛跑过', problemDegreeName: '一般' },
      ],
    },
  ])

  as(world, reporter(world)).open(at('workDaily/index'))
  await fireEvent.click((await firstRow()).getByText('发现问题'))
  await screen.findByText('发现的问题')
})

test('a report whose reply got lost is stored once, though its place was found only then, and one from elsewhere besides it', async () => {
  const arrive = locate()
  const { world } = openAsReporter('pointDailyReport/report/index')
  const { points } = border(world)
  // `points` is the world's own list and grows with each stored report, so every later count is
  // measured against this number.
  const before = points.length
  async function openAt(latitude: number) {
    // The page before has to be gone first, or the wait for 提交 would be met by its button.
    await expect.poll(() => screen.queryByText('提交')).toBeNull()
    openPage(at('pointDailyReport/report/index'))
    await screen.findByText('提交')
    await arriveAt(latitude)
  }
  async function arriveAt(latitude: number) {
    arrive(latitude)
    await screen.findByDisplayValue(/^岚江州/)
  }
  async function sendInVain() {
    // The same message may still stand from an earlier attempt and would end the wait below too
    // soon.
    dialogs.toast = ''
    trouble(world, checkPointReportApi.addPointReport, { unheard: true })
    await tap('提交')
    await screen.findByText(/不会重复提交/)
  }
  async function send() {
    await tap('提交')
    await screen.findByText('提交成功！')
    await tap('知道了')
  }

  // The first attempt leaves before the place is known, the second carries it. They still count as
  // one report: before + 1.
  await sendInVain()
  arrive(24.112345)
  await send()
  expect(points).toHaveLength(before + 1)

  await openAt(24.112345)
  await sendInVain()
  await reloadApp()
  await tap('继续')
  await send()
  expect(points).toHaveLength(before + 2)

  // What somebody reports from elsewhere is no second try.
  await openAt(24.112345)
  await sendInVain()
  pressBack()
  await expect.poll(() => screen.queryByText('提交')).toBeNull()
  openPage(at('pointDailyReport/report/index'))
  // The form goes away and comes back empty, so the test waits for 提交 to vanish and then to appear
  // again.
  await tap('清空重填')
  await expect.poll(() => screen.queryByText('提交')).toBeNull()
  await screen.findByText('提交')
  await arriveAt(24.154321)
  await send()
  // Two more than before: the attempt whose reply was lost had been stored, and the one from the
  // other latitude stands beside it.
  expect(points).toHaveLength(before + 4)
})

test('the count of people caught today goes into no report of another day', async () => {
  const world = startWorld()
  const { seized, points } = border(world)
  const now = dayjs().format('YYYY-MM-DD HH:mm:ss')
  // Makes sure that today's count is above 0, so that the fall to 0 further down proves something.
  seized.push({ ...seized[0]!, regionCode: '990821100000', reporterDate: now })
  const earlier = points.find(
    ({ reporterOrg, reporterDate }) => reporterOrg === '云溪乡派出所' && !now.startsWith(reporterDate),
  )!
  openApp(at('pointDailyReport/report/index'), reporter(world), world)
  const field = await screen.findByText('抓获欲偷渡人员数')
  const count = () => Number(field.closest('.van-field')!.querySelector('input')!.value)
  await expect.poll(count).toBeGreaterThan(0)

  // The total of the chosen day can't be read. The field must then show 0 and not keep the figure
  // of today.
  trouble(world, seizedPersonApi.queryTotal, { lost: true })
  await fireEvent.click(screen.getByText('填报日期'))
  const [year, month, day] = earlier.reporterDate.split('-') as [string, string, string]
  // Looked up anew for every click, as the picker may redraw its columns after a choice.
  const columns = () => [...document.querySelectorAll<HTMLElement>('.van-picker-column')]
  for (const [index, part] of [year, month, day].entries())
    await fireEvent.click(within(columns()[index]!).getByText(part))
  await tap('确定')
  await expect.poll(count).toBe(0)
  // Whoever reports the same day again learns that both count.
  await screen.findByText(`${earlier.reporter}已上报当日日报，再次提交会重复统计`)
  // He still knows it when the count is asked for again, and no signal is there yet.
  trouble(world, checkPointReportApi.queryPointReportList, { lost: true })
  // The spy has no implementation of its own, so the call goes through and runs into the trouble
  // armed above.
  const readAgain = vi.spyOn(checkPointReportApi, 'queryPointReportList')
  await vi.waitFor(() => expect(readAgain).toHaveBeenCalled(), 5000)
  await readAgain.mock.results[0]!.value.catch(() => undefined)
  // Gives the page a turn to handle the failed reading; only then does it mean anything that the
  // warning is still there.
  await new Promise((resolve) => setTimeout(resolve))
  screen.getByText(/已上报当日日报/)
})

test('the count of people caught is 0 once there are none, which backends sum up to no value', async () => {
  const { world } = openAsReporter('pointDailyReport/report/index')
  // Two answers in a row: 2 when the form opens, null when it asks again after the visit to
  // another page.
  for (const personTotal of [2, null]) trouble(world, seizedPersonApi.queryTotal, { data: { personTotal } })
  const count = (await screen.findByDisplayValue('2')) as HTMLInputElement
  await tap('工作日报')
  pressBack()
  await expect.poll(() => count.value).toBe('0')
})

test('people caught today are counted with the next signal where the form was opened without one', async () => {
  const world = startWorld()
  // The first reading is lost and the second answers 2. Nothing is tapped in between: the form has
  // to ask again by itself.
  for (const how of [{ lost: true }, { data: { personTotal: 2 } }] as const)
    trouble(world, seizedPersonApi.queryTotal, how)
  openApp(at('pointDailyReport/report/index'), reporter(world), world)
  await screen.findByDisplayValue('2', {}, { timeout: 5000 })
})

test('a report that was begun before midnight keeps its day', async () => {
  openAsReporter('pointDailyReport/report/index')
  const today = dayjs()
  // Each number serves twice, as the count that is entered and as the minutes after midnight.
  // Three rounds show that a restored draft keeps its day when it is laid aside again.
  for (const people of ['3', '4', '5']) {
    await screen.findByDisplayValue(today.format('YYYY-MM-DD'))
    const [count] = screen.getAllByRole('spinbutton')
    await fireEvent.update(count!, people)
    await fireEvent.blur(count!)
    // Only the date is faked; timers keep running, so the waiting queries still work.
    vi.setSystemTime(today.endOf('day').add(Number(people), 'minute').toDate())
    // The phone has closed the app, and its user opens the form again.
    layAside(topPage()!)
    history.replaceState(null, '', `#${at('pointDailyReport/report/index')}`)
    await reloadApp()
  }
  await screen.findByDisplayValue(today.format('YYYY-MM-DD'))
  // Without this the tests below would run on the next day.
  vi.useRealTimers()
})

test('the count of people caught follows the entries of the day until somebody writes another one, and none is cut unheard', async () => {
  const { world } = openAsReporter('pointDailyReport/report/index')
  async function enter(label: string, text: string) {
    const field = await screen.findByText(label)
    const count = field.closest('.van-field')!.querySelector('input')!
    await fireEvent.update(count, text)
    await fireEvent.blur(count)
  }
  await enter('核查过往车辆数', '350')
  await enter('出勤民警', '150')
  await enter('抓获欲偷渡人员数', '7')
  await tap('提交')
  // At its row and in the toast.
  await expect.poll(() => screen.queryAllByText('出勤民警最多填100')).toHaveLength(2)
  // The refused 150 stays in its field for the user to correct and is not cut to 100.
  screen.getByDisplayValue('150')
  await enter('出勤民警', '15')
  await tap('提交')
  await screen.findByText('提交成功！')
  // The 7 written by hand goes out in place of the counted figure, and the 15 officers alone make
  // up everybody on duty.
  expect(sentTo(world, checkPointReportApi.addPointReport)).toMatchObject([
    {
      heChaGWCLCount: 350,
      zhuaHuoYTDRYCount: 7,
      chuQinCount: 15,
      title: expect.stringMatching(/^云溪乡派出所\d{4}-\d\d-\d\d查缉点日报$/),
    },
  ])
})
