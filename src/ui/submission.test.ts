/*
 * Follows a work report from the tap on its button to the answer, through lost replies, refusals,
 * a closed form, a restarted app and a phone put away. Each test opens the form above its list,
 * tells the simulated world how the next requests fare, submits, and then checks three things: the
 * message on the screen, what the world has stored, and the drafts under `written`. Delays matter:
 * each has to outlast the steps taken before the answer comes in.
 */
import { screen } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { addPicture, startUpload } from '@test/pictures'
import { fileStores } from '@/backend/files'
import { workReportApi } from '@/features/news/api'
import { openPage, pressBack, relaunch, topPage } from '@/kit/pages'
import { dialogs } from '@/kit/dialogs'
import { foreground } from '@/kit/foreground'
import { storage } from '@/kit/storage'
import { userByAccount } from '@sandbox/prefecture/users'

const LIST = '/pages/workInformation/infoList'
const FORM = '/pages/workInformation/addReport'
/**
 * Asked only about a draft whose report may have gone out; one that was left while its photo
 * travelled gets another question.
 */
const ASKED = '上次填写的内容没能确认是否已提交，要继续填写吗？'
const { addWorkReport } = workReportApi

/**
 * Reads the field once, as soon as it is there. Where a form empties itself a moment later, the
 * tests poll this instead.
 */
const text = async () => (await screen.findByPlaceholderText<HTMLTextAreaElement>('请填写工作内容')).value
async function fillIn(title: string, words: string) {
  await write('请填写工作动态标题', title)
  await write('请填写工作内容', words)
}
async function openForm() {
  const { world } = openApp(LIST)
  openPage(FORM)
  await fillIn('走访', '走访三户。')
  return world
}
/**
 * While a form is being sent, its hold turns the back press into a question. Only the tap on its
 * second button goes back, so the list is polled for.
 */
async function leave() {
  pressBack()
  await tap('离开')
  await expect.poll(() => topPage()!.path).toBe(LIST)
}
/**
 * The try has to end while the signal is gone: that lifts the hold, and the back press then leaves
 * without a question. The signal is back before the form is sent again.
 */
async function loseSignal() {
  const signal = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await expect.poll(() => topPage()!.sending).toBe(false)
  signal.mockRestore()
  pressBack()
}
async function changeRole() {
  await screen.findByText('提交中...')
  storage.set('JCZLBusinessRoleId', 'xiangjizongzhizhongxin_01')
}
const lost = () => screen.findByText(/不会重复提交/)

// Every case loses its reply, since `how` only adds to `unheard`. The delay of 50 keeps the
// request on its way while the user goes elsewhere.
test.each([
  ['goes to look after a lost reply', {}, () => lost().then(pressBack)],
  ['goes to look after a gateway has given up', { status: 504 }, () => lost().then(pressBack)],
  ['leaves it on its way', { delay: 50 }, leave],
  ['loses the signal meanwhile', { delay: 50 }, loseSignal],
  ['takes another role in another window', { delay: 50 }, changeRole],
  ['loses the app', {}, () => lost().then(reloadApp)],
])('whoever %s finds his form again, and it is stored once', async (_, how, goAway) => {
  const world = await openForm()
  await addPicture()
  trouble(world, addWorkReport, { unheard: true, ...how })
  await tap('提交')
  await goAway()

  // Only those who went back are at the list; after a change of role or a reload the form is
  // looked for where it is.
  if (topPage()!.path === LIST) openPage(FORM)
  await screen.findByText(ASKED)
  // Who goes back has not said anything yet.
  pressBack()
  // The first press takes away the question, this one the form. Neither is an answer, so the draft
  // stays and is offered again.
  pressBack()
  openPage(FORM)
  await screen.findByText(ASKED)
  await tap('继续')
  expect(await text()).toBe('走访三户。')
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
  pressBack()
  await expect.poll(() => topPage()!.path).toBe(LIST)
  // Matching an array also checks its length: two taps on the button have left one record, with
  // its one photo.
  expect(sentTo(world, addWorkReport)).toMatchObject([{ filesList: [{ name: 'river.png' }] }])
  expect(storage.get('written')).toEqual([])

  // The same words are another report now.
  openPage(FORM)
  expect(await text()).toBe('')
  await fillIn('走访', '走访三户。')
  await tap('提交')
  // Success has ended the first draft together with its key, so equal words go out under a new
  // one: one record and one more make two.
  await expect.poll(() => sentTo(world, addWorkReport)).toHaveLength(2)
})

test.each([
  ['is stored', {}, /^工作上报填报成功/],
  ['is refused', { refuse: '系统维护' }, '报送失败:系统维护'],
  ['gets no reply', { unheard: true } as const, /不会重复提交/],
])('whoever puts his phone away while his form %s reads so once he is back', async (_, how, outcome) => {
  const world = await openForm()
  trouble(world, addWorkReport, { delay: 50, ...how })
  await tap('提交')
  await screen.findByText('提交中...')
  // Has to come before the answer, or the message would count as seen.
  foreground.value = false
  await screen.findByText(outcome)
  // Its time is over before anybody has seen it.
  dialogs.toast = ''
  // The old message must be gone first; otherwise the last line would find it and prove nothing.
  await expect.poll(() => screen.queryByText(outcome)).toBeNull()
  foreground.value = true
  await screen.findByText(outcome)
})

test('whoever puts his phone away while a photo of his form is refused reads so once he is back', async () => {
  const world = await openForm()
  world.troubles.set(fileStores.worker.upload, [{ delay: 100, refuse: '照片无法识别' }])
  await startUpload()
  await tap('提交')
  await screen.findByText('文件上传中...')
  foreground.value = false
  await screen.findByText('照片无法识别')
  dialogs.toast = ''
  await expect.poll(() => screen.queryByText('照片无法识别')).toBeNull()
  foreground.value = true
  await screen.findByText('照片无法识别')
})

test('whoever changes his words after a lost reply is asked before a second report comes about', async () => {
  const world = await openForm()
  trouble(world, addWorkReport, { unheard: true })
  await tap('提交')
  await lost()
  await write('请填写工作内容', '走访四户。')
  await tap('提交')
  await screen.findByText(/会多出一条记录/)
  await tap('取消')
  // With the first words back, the form says what it said before, so it goes out as the same try:
  // no question, and still one record.
  await write('请填写工作内容', '走访三户。')
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
  expect(sentTo(world, addWorkReport)).toHaveLength(1)
})

test('a form that is left while its photo travels goes nowhere, and comes back with both', async () => {
  const world = await openForm()
  world.troubles.set(fileStores.worker.upload, [{ delay: 100 }])
  await startUpload()
  await tap('提交')
  await leave()
  openPage(FORM)
  await screen.findByText('上次填写的内容还没有提交，要继续填写吗？')
  await tap('继续')
  await screen.findByRole('button', { name: '删除图片1' })
  // Leaving ends the wait for the upload before anything is sent, so the photo alone has reached
  // the world.
  expect(sentTo(world, addWorkReport)).toEqual([])
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
  expect(sentTo(world, addWorkReport)).toMatchObject([{ filesList: [{ name: 'river.png' }] }])
})

test('whoever corrects his own entry has no other one to write, also while its photo travels', async () => {
  const entry = '/application/legalServices/lawyer/information'
  const world = startWorld()
  openApp(LIST, userByAccount(world, '13800070009'), world)
  openPage(entry)
  await screen.findByPlaceholderText('请输入律师简介......')
  world.troubles.set(fileStores.worker.upload, [{ delay: 200 }])
  await startUpload()
  await tap('信息更新')
  await leave()
  openPage(entry)
  await screen.findByText('上次填写的内容还没有提交，要继续填写吗？')
  // Checked only once the question is on the screen, as a missing button would prove nothing
  // before.
  expect(screen.queryByRole('button', { name: '另写一份' })).toBeNull()
})

test('whoever reports twice without a signal sends both later, each with its own words and photo', async () => {
  const world = await openForm()
  const slow = { delay: 200 }
  world.troubles.set(fileStores.worker.upload, [slow, slow, slow])
  // Leaves while the photo is still travelling, so the words stay behind as a draft and no report
  // goes out.
  async function sendInVain() {
    await startUpload()
    await tap('提交')
    await leave()
    openPage(FORM)
  }
  await sendInVain()
  await tap('另写一份')
  await expect.poll(text).toBe('')
  await fillIn('巡查', '河堤有裂缝。')
  await sendInVain()
  await screen.findByText(/^\d+月\d+日\d\d:\d\d填写的内容还没有提交，.*另有1份/)

  await reloadApp()
  // The latest draft is offered first, and sending it brings up the older one at the next opening.
  // The titles further down are expected in that order.
  for (const words of ['河堤有裂缝。', '走访三户。']) {
    await tap('继续')
    expect(await text()).toBe(words)
    await screen.findByRole('button', { name: '删除图片1' })
    await tap('提交')
    await screen.findByText(/^工作上报填报成功/)
    pressBack()
    await expect.poll(() => topPage()!.path).toBe(LIST)
    openPage(FORM)
  }
  expect(await text()).toBe('')
  const sent = sentTo(world, addWorkReport) as { title: string; filesList: { id: string }[] }[]
  expect(sent.map(({ title }) => title)).toEqual(['巡查', '走访'])
  // Both photos may have the same name, so their ids are compared: a photo shared by the two
  // reports would give 1 instead of 2.
  expect(new Set(sent.flatMap(({ filesList }) => filesList.map(({ id }) => id))).size).toBe(2)
  expect(storage.get('written')).toEqual([])
})

test('whoever does without one of two texts keeps the other, which is offered the next time', async () => {
  const world = await openForm()
  async function sendInVain() {
    // A message left from the first round would satisfy `lost` in the second before its request
    // has failed.
    dialogs.toast = ''
    trouble(world, addWorkReport, { lost: true })
    await tap('提交')
    await lost()
    pressBack()
    openPage(FORM)
  }
  await sendInVain()
  await tap('另写一份')
  await expect.poll(text).toBe('')
  await fillIn('巡查', '河堤有裂缝。')
  await sendInVain()
  await tap('清空重填')
  await expect.poll(text).toBe('')
  // Clearing drops the text that was offered, and the other one is not asked about until the form
  // is opened again.
  expect(dialogs.modals).toEqual([])
  pressBack()
  openPage(FORM)
  await tap('继续')
  expect(await text()).toBe('走访三户。')
})

test('who does without the older text begins anew, and what is stored after all is told wherever he is', async () => {
  const world = await openForm()
  trouble(world, addWorkReport, { delay: 50, refuse: '系统维护' })
  await tap('提交')
  await leave()
  await screen.findByText('报送失败:系统维护')
  openPage(FORM)
  await tap('清空重填')
  await expect.poll(text).toBe('')

  await fillIn('巡查', '一切正常。')
  trouble(world, addWorkReport, { delay: 150 })
  await tap('提交')
  await leave()
  openPage(FORM)
  await screen.findByText(ASKED)
  // The answer arrives while the question is still open: it takes the question away and empties
  // the form, as there is nothing left to go on with.
  await screen.findByText(/^工作上报填报成功/)
  await expect.poll(text).toBe('')
  expect(dialogs.modals).toEqual([])
  expect(sentTo(world, addWorkReport)).toMatchObject([{ title: '巡查' }])
})

test('a form that its user goes on with too early is empty once the first try has arrived', async () => {
  const world = await openForm()
  trouble(world, addWorkReport, { delay: 1000 })
  await tap('提交')
  await leave()
  openPage(FORM)
  await tap('继续')
  expect(await text()).toBe('走访三户。')
  await screen.findByText(/^工作上报填报成功/)
  // If the words stayed, another tap could send a report that is already stored.
  await expect.poll(text).toBe('')
  expect(storage.get('written')).toEqual([])
})

test('a report whose reply was lost is stored once, also when the next try is refused', async () => {
  const world = await openForm()
  trouble(world, addWorkReport, { unheard: true })
  await tap('提交')
  await lost()
  // The refusal answers the second try only. The first may still be stored, so its key must
  // survive for the third tap: three tries, one record.
  trouble(world, addWorkReport, { refuse: '系统维护' })
  await tap('提交')
  await screen.findByText('报送失败:系统维护')
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
  expect(sentTo(world, addWorkReport)).toHaveLength(1)
})

test('what a form asks goes with it when the session ends', async () => {
  const world = await openForm()
  trouble(world, addWorkReport, { unheard: true })
  await tap('提交')
  await lost()
  pressBack()
  openPage(FORM)
  await screen.findByText(ASKED)
  relaunch('/pages/login/index')
  await screen.findByText('欢迎来到')
  // Looked at only after the login page has appeared, when the form that asked is gone.
  expect(dialogs.modals).toEqual([])
})

test('what has arrived while its form was closed once more is not asked about', async () => {
  const world = await openForm()
  trouble(world, addWorkReport, { delay: 500 })
  await tap('提交')
  await leave()
  openPage(FORM)
  await screen.findByText(ASKED)
  pressBack()
  pressBack()
  // No form is open when the answer comes, so the draft has to be ended without one; the next
  // opening then finds nothing to offer.
  await screen.findByText(/^工作上报填报成功/)
  openPage(FORM)
  expect(await text()).toBe('')
  expect(storage.get('written')).toEqual([])
})
