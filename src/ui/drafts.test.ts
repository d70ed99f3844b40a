/*
 * Drives whole pages through lost replies, reloads and ways back, and checks what a form shows
 * again and how much of it reaches the server. A test opens a page, types, breaks a call with
 * `trouble` or moves the phone's place or clock, and then reads the form on top or the calls that
 * `sentTo` lists. The sandbox's records are shared with the page under test, so a change to them
 * is what a colleague has done. Clocks and positions are replaced for the whole environment, which
 * is why tests that move the time put it back.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { startUpload } from '@test/pictures'
import { fileStores } from '@/backend/files'
import { disputesApi } from '@/features/disputes/api'
import { workReportApi } from '@/features/news/api'
import { dialogs } from '@/kit/dialogs'
import { openPage, pressBack, relaunch, topPage, type PageAddress } from '@/kit/pages'
import { historySettled } from '@/kit/pages/stack'
import { detailsOf, disputes } from '@sandbox/disputes/records'
import { residents } from '@sandbox/prefecture/residents'
import { layAside } from './drafts'

const FORM = '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant'
const ROOM = '/disputesResolvePlatform/resolveReport'
const name = async () => (await screen.findByPlaceholderText<HTMLInputElement>('请输入姓名')).value
const path = () => topPage()!.path

test('what was typed is there again after the phone has closed the app, and gone once the form is left', async () => {
  openApp(FORM)
  await write('请输入姓名', '王小兰')
  await reloadApp()
  expect(await name()).toBe('王小兰')
  pressBack()
  await expect.poll(() => screen.queryByPlaceholderText('请输入姓名')).toBeNull()
  openPage(FORM)
  expect(await name()).toBe('')
})

const REPORT = '/pages/workInformation/addReport'
/** The title of the report on top; the same form may live on beside it. */
async function title() {
  // The page stack changes before the document does; without this tick the page that was on top a
  // moment ago would still be the visible one.
  await nextTick()
  const pages = [...document.querySelectorAll<HTMLElement>('.page')]
  // Pages below the top stay in the document with `display: none`, so a search through the whole
  // screen could find the same placeholder twice.
  const top = within(pages.find(({ style }) => style.display !== 'none')!)
  return top.findByPlaceholderText<HTMLInputElement>('请填写工作动态标题')
}

test('two reports keep their own texts: one whose reply got lost, and one above it', async () => {
  const { world } = openApp(REPORT)
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  // Unlike `lost`, `unheard` lets the report be stored and loses only the reply, so the form
  // cannot know what became of it.
  trouble(world, workReportApi.addWorkReport, { unheard: true })
  await tap('提交')
  await screen.findByText(/不会重复提交/)
  openPage(REPORT)
  // The same path opened again is another page with a draft of its own: it must not take over the
  // text below it.
  expect((await title()).value).toBe('')
  await fireEvent.update(await title(), '巡查')
  await reloadApp()
  expect((await title()).value).toBe('巡查')
  // The lower form is built anew here, after the reload. It has its text back, and since its
  // sending was never confirmed it asks before it goes on.
  pressBack()
  expect((await title()).value).toBe('走访')
  await screen.findByText('上次填写的内容没能确认是否已提交，要继续填写吗？')
})

test('a form keeps its text over a weekend, also below a page that is written on first', async () => {
  openApp(REPORT)
  await write('请填写工作动态标题', '走访')
  openPage(REPORT)
  await title()
  // This moves the date alone, by 3 × 86,400,000 ms; timers keep running, so the waiting queries
  // still work.
  vi.setSystemTime(Date.now() + 3 * 86_400_000)
  await reloadApp()
  // Writing on the upper page stores a draft while the lower form has not been shown again yet.
  // That must not clear away the older draft as stale.
  await fireEvent.update(await title(), '巡查')
  pressBack()
  expect((await title()).value).toBe('走访')
  vi.useRealTimers()
})

test('a form that gives way to its records is there again with all that was typed, and what followed from it', async () => {
  const { world } = openApp('/grassrootsGovernance/needHelpPersonnel/firstEnter/add')
  const [first, second] = [...residents(world).values()]
  const known = async () => (await screen.findByPlaceholderText<HTMLInputElement>('请填写帮扶对象姓名')).value
  await write('请填写帮扶对象身份证号', first!.idCard)
  // The name is not typed but looked up by the number. Waiting for it makes sure that it belongs
  // to what is kept when the form gives way.
  await expect.poll(known).toBe(first!.name)
  await write('请填写拟纳入帮扶原因......', '独居，行动不便')
  await tap('记录')
  await screen.findByPlaceholderText('请输入姓名/电话/身份证查询')
  await tap('新增')
  const reason = await screen.findByPlaceholderText<HTMLTextAreaElement>('请填写拟纳入帮扶原因......')
  expect(reason.value).toBe('独居，行动不便')
  expect(await known()).toBe(first!.name)
  await write('请填写帮扶对象身份证号', second!.idCard)
  // The form that came back must still react: another number has to replace the name that was
  // restored.
  await expect.poll(known).toBe(second!.name)
})

/** Fills in the party's form; `leave` goes back while it is on its way. */
async function addParty(world: ReturnType<typeof startWorld>, leave = false) {
  // The two ways of calling take different residents, so that a room with both of them shows two
  // remove buttons.
  const resident = [...residents(world).values()][leave ? 1 : 0]!
  await write('请输入证件号码', resident.idCard)
  await expect.poll(name).toBe(resident.name)
  // The delay of 100 ms keeps the reply away until `pressBack` below has left the form.
  if (leave) trouble(world, disputesApi.addPartiesPeopel, { delay: 100 })
  await tap('添加')
  if (leave) pressBack()
  // Without `leave` the form closes by itself once the party is stored; with it the way back has
  // closed it. Either way the party must turn up in the room.
  await expect.poll(path).not.toBe(FORM)
  await screen.findByRole('button', { name: `移除${resident.name}` })
}

test('what a picker answers reaches its form, built anew after a reload or entered again too early', async () => {
  const { world } = openApp(`${ROOM}/index`)
  await write('请填写纠纷基本情况', '为地界争执')
  await tap('+ 添加当事人信息')
  await expect.poll(path).toBe(FORM)
  // The reload also takes away the room that waits for the answer. The party has to find the room
  // that is built in its place, with its earlier text still there.
  await reloadApp()
  await addParty(world)
  expect(screen.getByPlaceholderText<HTMLTextAreaElement>('请填写纠纷基本情况').value).toBe('为地界争执')
  await tap('+ 添加当事人信息')
  await addParty(world, true)
  expect(screen.getAllByRole('button', { name: /^移除/ })).toHaveLength(2)
})

test('both parties of a dispute are written down without a signal, and join it once there is one', async () => {
  const { world } = openApp(`${ROOM}/index`)
  const people = [...residents(world).values()].slice(0, 2)
  for (const [index, { idCard, name: known }] of people.entries()) {
    await tap('+ 添加当事人信息')
    // From the second round on the form offers the person who could not be sent. Declining that
    // with another sheet must give an empty form and keep the first one.
    if (index) await tap('另写一份')
    await expect.poll(name).toBe('')
    await write('请输入证件号码', idCard)
    await expect.poll(name).toBe(known)
    trouble(world, disputesApi.addPartiesPeopel, { lost: true })
    await tap('添加')
    await screen.findByText(/不会重复提交/)
    // The message of this round would otherwise still stand there, and the next round would take
    // it for its own.
    dialogs.toast = ''
    pressBack()
    await expect.poll(path).toBe(`${ROOM}/index`)
  }
  // The sheets come back from the newest to the oldest, so the person written last is expected
  // first.
  for (const { name } of people.reverse()) {
    await tap('+ 添加当事人信息')
    await tap('继续')
    await tap('添加')
    await screen.findByRole('button', { name: `移除${name}` })
  }
  expect(screen.getAllByRole('button', { name: /^移除/ })).toHaveLength(2)
})

test('what was stored while its reply got lost is not stored again after a reload', async () => {
  const { world } = openApp(FORM)
  const [resident] = residents(world).values()
  await write('请输入证件号码', resident!.idCard)
  await expect.poll(name).toBe(resident!.name)
  trouble(world, disputesApi.addPartiesPeopel, { unheard: true })
  await tap('添加')
  await screen.findByText(/不会重复提交/)
  await reloadApp()
  // Nothing is typed after the reload: the kept draft alone has to tell the form that this is the
  // same try again.
  await tap('添加')
  await screen.findByText('添加当事人信息成功！')
  // Two presses and a message of success, yet one call: the second press finds out that the first
  // has arrived.
  expect(sentTo(world, disputesApi.addPartiesPeopel)).toHaveLength(1)
})

test.each([
  ['is known', {}, () => screen.findByDisplayValue(/县/)],
  ['was not found', { lost: true }, () => screen.findByText(/^暂时查不到这里的地址/)],
] as const)(
  'a report from a place whose address %s is not stored again elsewhere',
  async (_, how, located) => {
    let latitude = 27.03
    const position = (found: (position: object) => void) => found({ coords: { latitude, longitude: 109.02 } })
    // Browsers give a position only in a secure context, so the page has to pass for one.
    vi.stubGlobal('isSecureContext', true)
    Object.defineProperty(navigator, 'geolocation', {
      configurable: true,
      value: { getCurrentPosition: position },
    })
    const form = '/pages/workInformation/addReport'
    const { world } = openApp(form)
    // Troubles are listed per call. The empty one changes nothing, so the first row gets its
    // address as usual.
    world.troubles.set('/v3/geocode/regeo', [how])
    await write('请填写工作动态标题', '走访')
    await write('请填写工作内容', '走访三户。')
    await located()
    trouble(world, workReportApi.addWorkReport, { unheard: true })
    await tap('提交')
    await screen.findByText(/不会重复提交/)

    // From 27.03 to 27.04: the second try would carry another place, and must still count as the
    // same report.
    latitude += 0.01
    // Nobody has left the page: the app is gone with all that it knew of its pages.
    layAside(topPage()!)
    await historySettled()
    // The history entry's state goes as well, and the address alone is left, as when the app is
    // started afresh.
    history.replaceState(null, '', `#${form}`)
    await reloadApp()
    await tap('提交')
    await screen.findByText(/^工作上报填报成功/)
    // Had the changed place made it a new report, there would be two here.
    expect(sentTo(world, workReportApi.addWorkReport)).toHaveLength(1)
  },
)

/** The phone finds its place at once, and its user can take it elsewhere. */
function carryPhone() {
  const place = { latitude: 27.03, longitude: 109.02 }
  vi.stubGlobal('isSecureContext', true)
  Object.defineProperty(navigator, 'geolocation', {
    configurable: true,
    value: {
      getCurrentPosition: (found: (position: object) => void) => found({ coords: { ...place } }),
    },
  })
  // Tests move the phone by changing this object. Each reading copies it, so a place that was
  // already given keeps its old numbers.
  return place
}

test('what was written at the scene names the scene, also when its signal and the app came back only elsewhere', async () => {
  const place = carryPhone()
  const { world } = openApp(REPORT)
  world.troubles.set('/v3/geocode/regeo', [{ lost: true }])
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  await screen.findByText(/^暂时查不到这里的地址/)
  // The phone is now at 27.53, so the number in the report tells which reading it took.
  place.latitude += 0.5
  await reloadApp()
  await screen.findByDisplayValue(/县/)
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
  // The address was found only after the move, but it has to be that of the scene, with the first
  // reading's 27.03.
  expect(JSON.stringify(sentTo(world, workReportApi.addWorkReport))).toContain('27.03')
})

test.each([
  ['names the scene', () => nextTick(), '27.03'],
  ['leaves nothing behind once it is removed', () => tap('取消上传'), '27.53'],
])('a photo alone that waits for a signal as the phone closes the app %s', async (_, then, told) => {
  const place = carryPhone()
  const { world } = openApp(REPORT)
  await screen.findByDisplayValue(/县/)
  world.troubles.set(fileStores.worker.upload, [{ lost: true }])
  await startUpload()
  await screen.findByText('等待信号')
  // Runs while the photo still waits: the first row does nothing, the second removes it, and then
  // no content is left that ties the form to the old place.
  await then()
  place.latitude += 0.5
  await reloadApp()
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  await screen.findByDisplayValue(/县/)
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
  // With the photo kept the report says 27.03; with it removed the form starts over where the
  // phone is now, at 27.53.
  expect(JSON.stringify(sentTo(world, workReportApi.addWorkReport))).toContain(told)
})

test.each([
  ['gives way to a better one', 2500, 0, 27.03],
  ['stays where its user has been driven on', 200, 5, 27.05],
])('a rough place, after which the phone has closed the app, %s', async (_, accuracy, minutes, told) => {
  // This watch never reports anything, so a better place can come only from the reading after the
  // reload. The 1 is the watch's id.
  const watchPosition = vi.fn(() => 1)
  let coords = { latitude: 27.05, longitude: 109.02, accuracy }
  vi.stubGlobal('isSecureContext', true)
  Object.defineProperty(navigator, 'geolocation', {
    configurable: true,
    value: {
      getCurrentPosition: (found: (position: object) => void) => found({ coords }),
      watchPosition,
      clearWatch: () => undefined,
    },
  })
  const { world } = openApp(REPORT)
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  // The watch shows that the first reading was taken as a rough one. Changing `coords` any earlier
  // could make the good place the first.
  await expect.poll(() => watchPosition).toHaveBeenCalled()
  // 0.02 degrees of latitude are about 2.2 km: within the 2500 metres of the first row's rough
  // reading, but far outside the 200 of the second.
  coords = { latitude: 27.03, longitude: 109.02, accuracy: 20 }
  vi.setSystemTime(Date.now() + minutes * 60_000)
  await reloadApp()
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
  expect(JSON.stringify(sentTo(world, workReportApi.addWorkReport))).toContain(String(told))
  vi.useRealTimers()
})

test('a report goes out with the best place so far, and one that gets better between two tries is stored once', async () => {
  type Found = (position: object) => void
  const at = (latitude: number, accuracy: number) => ({ coords: { latitude, longitude: 109.02, accuracy } })
  let see: Found | undefined
  vi.stubGlobal('isSecureContext', true)
  Object.defineProperty(navigator, 'geolocation', {
    configurable: true,
    value: {
      getCurrentPosition: (found: Found) => found(at(27.05, 2500)),
      // Keeps the callback, so that the test decides when a better reading comes, and returns 1 as
      // the watch's id.
      watchPosition: (found: Found) => ((see = found), 1),
      clearWatch: () => undefined,
    },
  })
  const { world } = openApp(REPORT)
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  await expect.poll(() => see).toBeTruthy()
  // 900 metres are better than the first 2500, so the report leaves with 27.04 although the search
  // goes on.
  see!(at(27.04, 900))
  trouble(world, workReportApi.addWorkReport, { unheard: true })
  await tap('提交')
  await screen.findByText(/不会重复提交/)
  see!(at(27.03, 20))
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
  const sent = sentTo(world, workReportApi.addWorkReport)
  // An array is matched with its length too, so a second report with 27.03 would fail here.
  expect(sent).toMatchObject([{ coordinate: { lat: 27.04 }, address: expect.stringMatching(/县/) as string }])
})

test('a form that nobody has written into has the day and the place of its user, who was away', async () => {
  const hide = (state: string) => {
    // The property is read-only, so its getter is replaced; the event then makes the app look at
    // it.
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state as 'hidden')
    document.dispatchEvent(new Event('visibilitychange'))
    return nextTick()
  }
  // Returns the id of the page on top afterwards: another id means that the form was replaced by a
  // fresh one.
  const away = async (minutes: number) => {
    await hide('hidden')
    vi.setSystemTime(Date.now() + minutes * 60_000)
    await hide('visible')
    vi.useRealTimers()
    return topPage()!.id
  }
  openApp('/grassrootsGovernance/eventReport/report/Index', 'wg_02')
  await screen.findByText('位置')
  const { id } = topPage()!
  // Nine minutes away leave the page as it is, eleven renew it, and the same eleven change nothing
  // once something has been written.
  expect(await away(9)).toBe(id)
  const renewed = await away(11)
  expect(renewed).not.toBe(id)
  await write('请填写基本情况', '路面塌方')
  // The draft is stored by a watcher that runs after the change; the app must not be hidden before
  // that.
  await nextTick()
  expect(await away(11)).toBe(renewed)
})

test('an older draft offers itself to what a colleague has written meanwhile, and takes nothing away', async () => {
  const world = startWorld()
  const dispute = disputes(world).find(
    ({ status, happenRegionCode }) => status === 2 && happenRegionCode === '990821100001',
  )!
  // This is the record that the server answers with, so changing it in place below plays the
  // colleague.
  const details = detailsOf(world, dispute)
  const [first, second] = details.applicantPartiesList
  details.applicantPartiesList = [{ ...first!, name: '王明' }]
  as(world, 'xiangjizongzhizhongxin_06').open(`${ROOM}/updateInfo?id=${dispute.id}` as PageAddress)
  const text = async () =>
    (await screen.findByPlaceholderText<HTMLTextAreaElement>('请填写纠纷基本情况')).value
  await write('请填写纠纷基本情况', '界桩已找到。')
  await tap('移除王明')
  await reloadApp()
  // The record has not changed since, so the draft returns without a question.
  expect(await text()).toBe('界桩已找到。')

  details.applicantPartiesList.push({ ...second!, name: '李强' })
  details.applyContent = '双方同意重新丈量。'
  await reloadApp()
  // Now the newest record is shown and the older draft waits for an answer. The removal of 王明
  // waits with it, so his button is back.
  expect(await text()).toBe('双方同意重新丈量。')
  screen.getByRole('button', { name: '移除王明' })

  // The session ends before he has answered, and he comes back.
  layAside(topPage()!)
  relaunch('/pages/home/index2')
  // The question belongs to a page that is gone, and must close with it without counting as a
  // refusal.
  await expect.poll(() => dialogs.modals).toEqual([])
  openPage(`${ROOM}/updateInfo?id=${dispute.id}` as PageAddress)
  await tap('补充')
  // The colleague's text comes first and the draft follows on a line of its own; neither replaces
  // the other.
  expect(await text()).toBe('双方同意重新丈量。\n界桩已找到。')
  screen.getByRole('button', { name: '移除李强' })
  // The lists are joined by what each side did: he took 王明 away, the colleague added 李强, so 李强
  // alone remains.
  expect(screen.queryByRole('button', { name: '移除王明' })).toBeNull()
})
