/*
 * Checks what the app tells a user at its next start about a form whose sending was cut short or
 * never confirmed. A test fills in and sends a report while the simulated backend makes trouble,
 * unmounts the app and mounts it again at some page, and what the app has kept carries the form
 * across. The launch steps are called by hand, and the open modals then show who told what.
 */
import { cleanup, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, reloadApp, startApp, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { startUpload } from '@test/pictures'
import { fileStores } from '@/backend/files'
import { workReportApi } from '@/features/news/api'
import { dialogs } from '@/kit/dialogs'
import { idle } from '@/kit/idle'
import { openPage, pressBack, relaunch } from '@/kit/pages'
import { storage } from '@/kit/storage'
import unsent from './lifecycle/unsent'

const FORM = '/pages/workInformation/addReport'
const told = () => dialogs.modals.map(({ content }) => content)
const launch = () => Promise.all(unsent.launch!.map((step) => step()))
/** By then the start has told whatever it has to tell. */
const settled = async () => {
  // An expectation that nothing was told would hold at once, so it proves something only after
  // these turns.
  for (let turn = 0; turn < 3; turn++) await idle()
}

/** Somebody has sent his report, and the phone has closed the app before anybody had heard of it. */
async function closeUnheard() {
  const { world } = openApp(FORM)
  trouble(world, workReportApi.addWorkReport, { unheard: true })
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  await tap('提交')
  // The app is closed only once it has shown how the sending ended; closing it earlier would cut
  // off the sending itself.
  await screen.findByText(/不会重复提交/)
  cleanup()
  // The list of modals belongs to its module and outlives the unmounting, so told() would count a
  // leftover dialog after the next start.
  dialogs.modals = []
}

test('whoever takes his report for sent, though the phone has closed the app before, reads so once at its next start', async () => {
  const { world } = openApp(FORM)
  // The slow upload holds the report back, so the reload comes before the sending. That is why the
  // texts below say 还没有提交 and not 没能确认.
  world.troubles.set(fileStores.worker.upload, [{ delay: 500 }])
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  await startUpload()
  await tap('提交')
  await screen.findByText('文件上传中...')

  // The form itself is there again, and nobody else has to tell.
  await reloadApp()
  await launch()
  expect(told()).toEqual(['上次填写的内容还没有提交，要继续填写吗？'])

  cleanup()
  dialogs.modals = []
  startApp('/pages/home/index2')
  void launch()
  await expect.poll(told).toEqual([expect.stringMatching(/^上次填写的“.+”还没有提交/)])
  await tap('确定')
  await launch()
  expect(told()).toEqual([])
})

test('what was not heard of is told on the first page, neither over another one nor to whoever has to sign in', async () => {
  await closeUnheard()
  startApp('/pages/my/avatar')
  void launch()
  await settled()
  expect(told()).toEqual([])
  relaunch('/pages/login/index')
  await settled()
  expect(told()).toEqual([])
  // No further launch is called: the notice comes from the one start that kept silent on the two
  // pages before.
  relaunch('/pages/home/index2')
  await expect.poll(told).toEqual([expect.stringMatching(/^上次填写的“.+”没能确认/)])
})

test('whoever opens his form before he is told is asked there, and not told any more', async () => {
  await closeUnheard()
  startApp('/pages/my/avatar')
  void launch()
  await settled()
  openPage(FORM)
  await screen.findByText('上次填写的内容没能确认是否已提交，要继续填写吗？')
  expect(told()).toHaveLength(1)
  // Neither answer was tapped: being asked by the form is enough to count as told.
  pressBack()
  relaunch('/pages/home/index2')
  await settled()
  expect(told()).toEqual([])
})

test('whoever was told, and goes on with his form without sending it, is not told again', async () => {
  await closeUnheard()
  startApp('/pages/home/index2')
  void launch()
  await tap('确定')
  openPage(FORM)
  await tap('继续')
  await write('请填写工作内容', '走访四户。')
  // The list of modals is not emptied here, so the empty result below also needs both dialogs to
  // have closed on their taps.
  cleanup()
  startApp('/pages/home/index2')
  void launch()
  await settled()
  expect(told()).toEqual([])
})

test('what was sent in one organisation is not asked for in another', async () => {
  await closeUnheard()
  const org = storage.get('orgJCZL')!
  storage.set('orgJCZL', { ...org, id: 'another' })
  startApp('/pages/my/avatar')
  await launch()
  expect(told()).toEqual([])
  // The second launch can tell only if the first one, under the other organisation, has left the
  // kept form alone.
  storage.set('orgJCZL', org)
  relaunch('/pages/home/index2')
  void launch()
  await expect.poll(told).toHaveLength(1)
})

test('a form that a link opens over that notice asks all the same', async () => {
  await closeUnheard()
  startApp('/pages/home/index2')
  void launch()
  await expect.poll(told).toHaveLength(1)
  openPage(FORM)
  // The notice is still unanswered, and must not hold back the form's own question.
  await screen.findByText('上次填写的内容没能确认是否已提交，要继续填写吗？')
})
