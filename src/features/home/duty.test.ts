/*
 * Tests duty through the running app: each test presses the buttons a user would press, moves a
 * fake clock on and checks which duty statuses reached the sandbox server, 0 for on duty and 1 for
 * off. The phone's geolocation is replaced by a stub whose answers depend on the two variables
 * below, which are reset before each test. Most tests begin with onDuty, which leaves exactly one
 * record sent.
 */
import { cleanup, fireEvent, screen } from '@testing-library/vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { openApp, sentTo, startApp, startWorld, trouble } from '@test/app'
import { signOut } from '@/features/accounts'
import { locationRecordApi } from '@/features/calls/api'
import { dialogs } from '@/kit/dialogs'
import { foreground } from '@/kit/foreground'
import { goBack, openPage, topPage } from '@/kit/pages'
import type { Point } from '@/kit/position'
import { storage } from '@/kit/storage'
import type { World } from '@sandbox/machinery/world'

const { recordPosition } = locationRecordApi

/**
 * Read anew at each request for a position, so a test can withdraw or grant the permission
 * halfway.
 */
let denied: boolean
/** Since when the phone has been asked without a break: it hears satellites half a minute later. */
let searching: Map<number, number>
beforeEach(() => {
  denied = false
  searching = new Map()
  let searches = 0
  // The fake clock also moves along with real time, without which the waiting queries of the
  // testing library could stall.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  vi.stubGlobal('navigator', {
    ...navigator,
    geolocation: {
      getCurrentPosition(found: (fix: object) => void, failed: (error: object) => void) {
        if (denied) return failed({ code: 1 })
        // One search that has lasted over 30 seconds is enough for the exact latitude 27.03;
        // before that the answer is 27.05.
        const isExact = [...searching.values()].some((since) => Date.now() - since > 30_000)
        found({ coords: { latitude: isExact ? 27.03 : 27.05, longitude: 109.02 } })
      },
      watchPosition() {
        // A new search takes over the start of the oldest one still running. With search 1 begun
        // at second 0, search 2 begun at second 6 also counts from 0, provided it starts before
        // search 1 is cleared; clearing first would begin the half minute again.
        searching.set(++searches, Math.min(Date.now(), ...searching.values()))
        return searches
      },
      clearWatch: (search: number) => searching.delete(search),
    },
  })
})

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const statuses = (world: World) =>
  sentTo(world, recordPosition).map((record) => (record as { dutyStatus: 0 }).dutyStatus)

/**
 * Clicks the label that shows the present state, then the answer in the dialog. As it waits for
 * the label, it also proves that the user is in that state.
 */
async function press(state: string, answer: string) {
  await fireEvent.click(await screen.findByText(state))
  await fireEvent.click(await screen.findByRole('button', { name: answer }))
}

async function onDuty(world = startWorld()) {
  openApp('/pages/home/index2', 'xiangjizongzhizhongxin_03', world)
  await press('未上线', '确认上线')
  await screen.findByText('已上线')
  // Waits for the first report, so that the tests can count later ones from a known start.
  await vi.waitFor(() => expect(statuses(world)).toEqual([0]))
  return world
}

test('a user on duty is seen every six seconds, below other pages too, until he goes off duty', async () => {
  const world = await onDuty()
  openPage('/pages/my/changePassword')
  // Two periods of six seconds, hence two more records after the first.
  await pass(12)
  expect(statuses(world)).toEqual([0, 0, 0])
  expect(sentTo(world, recordPosition)[0]).toMatchObject({ mapType: 3, dutyStatusDesc: '上线' })
  goBack()

  // A refusal and a lost connection must both leave the user on duty; only the third attempt,
  // which meets no trouble, ends it.
  trouble(world, recordPosition, { refuse: '系统维护' })
  await press('已上线', '确认下线')
  await screen.findByText('系统维护')
  await screen.findByText('已上线')
  trouble(world, recordPosition, { unheard: true })
  await press('已上线', '确认下线')
  await screen.findByText(/^网络连接失败/)
  await pass(6)
  await press('已上线', '确认下线')
  await screen.findByText('未上线')
  // A snapshot taken after the end of duty: twelve more seconds must add nothing to it.
  const told = statuses(world)
  expect(told.at(-1)).toBe(1)
  await pass(12)
  expect(statuses(world)).toEqual(told)
})

test('whoever goes on duty reads before he agrees when his place is not told', async () => {
  const world = startWorld()
  openApp('/pages/home/index2', 'xiangjizongzhizhongxin_03', world)
  await fireEvent.click(await screen.findByText('未上线'))
  await screen.findByText(/锁屏或打开其他应用时暂停上报/)
  await pass(12)
  // The open dialog alone sends nothing, even after two periods; only the confirmation does.
  expect(statuses(world)).toEqual([])
  await fireEvent.click(screen.getByRole('button', { name: '确认上线' }))
  await vi.waitFor(() => expect(statuses(world)).toEqual([0]))
})

test('whoever goes off duty on a silent line works on meanwhile, and hears of a failure on any page', async () => {
  const world = await onDuty()
  const other = '/pages/my/changePassword'
  for (const problem of ['系统维护', '']) {
    trouble(world, recordPosition, { delay: 40_000, ...(problem && { refuse: problem }) })
    await press('已上线', '确认下线')
    expect((await screen.findByRole('button', { name: '下线中...' })).matches(':disabled')).toBe(true)
    // Without a mask the page stays usable while the button waits for the answer.
    expect(topPage()!.masks).toEqual([])
    openPage(other)
    // One second more than the delay of 40, so the answer arrives while the other page is on top.
    await pass(41)
    if (problem) await screen.findByText(`未能下线：${problem}`)
    goBack()
    await screen.findByText(problem ? '已上线' : '未上线')
  }
  expect(statuses(world).at(-1)).toBe(1)
})

test('whoever puts his phone away meanwhile reads on his return that he is still on duty, unless he has signed out', async () => {
  const world = await onDuty()
  for (const leave of [() => (foreground.value = false), signOut]) {
    trouble(world, recordPosition, { delay: 20_000, lost: true })
    await press('已上线', '确认下线')
    await screen.findByText('下线中...')
    await leave()
    await pass(30)
    // Nothing is said while he is away. The message waits for his return, and after a sign-out it
    // does not come at all.
    expect(dialogs.toast).toBe('')
    foreground.value = true
    await pass(0)
    expect(dialogs.toast).toMatch(leave === signOut ? /^$/ : /^未能下线：网络连接失败/)
    await pass(10)
  }
})

test('a phone in a valley finds its exact place during duty, and looks for none afterwards', async () => {
  const world = await onDuty()
  await pass(42)
  // The places are asked for in GCJ-02, so the test compares their difference rather than the raw
  // values: 27.05 at first less 27.03 at last gives 0.02.
  const places = sentTo(world, recordPosition).map(
    (record) => (record as { coordinate: Point }).coordinate.lat,
  )
  expect(places[0]! - places.at(-1)!).toBeCloseTo(0.02, 3)
  await press('已上线', '确认下线')
  await screen.findByText('未上线')
  // The end of duty has to clear the last search too.
  expect(searching.size).toBe(0)
})

test('a phone that may not tell where it is says so once', async () => {
  denied = true
  openApp('/pages/home/index2')
  await press('未上线', '确认上线')
  await screen.findByText('指挥中心看不到您的位置：请在手机设置中允许本应用定位')
  await screen.findByText('无法定位')
  // Emptied so that a second message within the next two periods would be noticed.
  dialogs.toast = ''
  await pass(12)
  expect(dialogs.toast).toBe('')
  denied = false
  await pass(6)
  await screen.findByText('已上线')
})

test('duty outlives the app, follows the user to another phone, and ends with the sign-out', async () => {
  const world = await onDuty()
  cleanup()
  // With the state gone from this phone, 已上线 can only come back from what the server tells.
  storage.remove('onlineState')
  startApp('/pages/home/index2')
  await screen.findByText('已上线')

  await signOut()
  expect(statuses(world).at(-1)).toBe(1)
  const told = statuses(world)
  await pass(12)
  expect(statuses(world)).toEqual(told)
})

test('whoever has gone off duty on another phone is not put back on duty by this one', async () => {
  const world = await onDuty()
  // An hour exceeds the ten minutes of silence after which a report asks the server before it
  // sends anything.
  vi.setSystemTime(Date.now() + 3_600_000)
  const [told] = sentTo(world, recordPosition) as Parameters<typeof recordPosition>
  // Sent straight through the API, this stands for the other phone.
  await recordPosition({ ...told, dutyStatus: 1, dutyStatusDesc: '下线' })
  await pass(6)
  await screen.findByText('未上线')
  // The 1 comes from the other phone; another 0 behind it would mean that this one had put him
  // back on duty.
  expect(statuses(world)).toEqual([0, 1])
})

test('a phone that may not tell where it is follows the duty of another one to its end', async () => {
  const world = await onDuty()
  const [told] = sentTo(world, recordPosition) as Parameters<typeof recordPosition>
  await press('已上线', '确认下线')
  denied = true
  await press('未上线', '确认上线')
  await press('无法定位', '确认下线')
  await screen.findByText('未上线')
  for (const [dutyStatus, shown] of [
    [0, '无法定位'],
    [1, '未上线'],
  ] as const) {
    // Changes the server's record only; the restart then has to pick it up without any position of
    // its own.
    await recordPosition({ ...told, dutyStatus })
    cleanup()
    startApp('/pages/home/index2')
    await screen.findByText(shown)
  }
})

test('duty that began without a signal goes on once there is one, also where the phone has closed the app', async () => {
  const world = await onDuty()
  await press('已上线', '确认下线')
  await screen.findByText('未上线')

  trouble(world, recordPosition, { lost: true })
  await press('未上线', '确认上线')
  await screen.findByText('已上线')
  // The last status the server knows is 1, and after an hour the phone would ask for it. The mark
  // that the beginning is still untold must keep that old answer from ending the new duty.
  vi.setSystemTime(Date.now() + 3_600_000)
  cleanup()
  startApp('/pages/home/index2')
  await pass(6)
  await screen.findByText('已上线')
  expect(statuses(world).at(-1)).toBe(0)
})

test('a sign-out without a signal ends duty too, and the server hears of it at the next sign-in', async () => {
  const world = await onDuty()
  trouble(world, recordPosition, { lost: true })
  await signOut()
  expect(statuses(world)).not.toContain(1)
  cleanup()
  openApp('/pages/home/index2', 'xiangjizongzhizhongxin_03', world)
  await screen.findByText('未上线')
  // The mark kept in storage at the sign-out makes up for the lost record.
  await vi.waitFor(() => expect(statuses(world).at(-1)).toBe(1))
  await pass(12)
  expect(statuses(world).at(-1)).toBe(1)
})
