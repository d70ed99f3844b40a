/*
 * Runs two flows through forms in which people are chosen from a list. In the first, the
 * director's phone publishes a task, a receiver's phone reports on it with a photo, and the
 * director's phone, open all the while, sees the report and ends the task. The second looks at one
 * number field and what typing into it does.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

const PAGES = '/grassrootsGovernance/superiorTask'

test('a director gives two people a task; one reports with a photo, and the director ends it', async () => {
  const director = await takePhone(`${PAGES}/publishTask`)
  await director.getByPlaceholder('请填写交办事项').fill('清理河道漂浮物')
  await director.getByPlaceholder('请填写任务要求').fill('前后各拍一张照片')
  await director.getByRole('button', { name: /交办对象/ }).tap()
  await director.getByText('云溪乡综治中心').tap()
  await director.getByText('13800030001').tap()
  await director.getByText('13800030002').tap()
  await director.getByRole('button', { name: '确定' }).tap()
  await director.getByRole('button', { name: /完成时间/ }).tap()
  await director.getByRole('button', { name: '确定', exact: true }).tap()
  await director.getByRole('button', { name: '确认发布' }).tap()
  await director.getByRole('navigation').waitFor()

  const receiver = await takePhone('/pages/home/toDoReminder', '13800030002')
  await seen(receiver, '清理河道漂浮物').tap()
  await receiver.getByPlaceholder('请填写办理情况').fill('已清理两公里')
  const camera = receiver.waitForEvent('filechooser')
  await receiver.getByText('图片(3M内)').tap()
  const picture = await receiver.screenshot()
  await (await camera).setFiles({ name: 'river.png', mimeType: 'image/png', buffer: picture })
  await receiver.getByRole('button', { name: '上报' }).tap()
  await receiver.getByRole('tab', { name: '任务接收' }).waitFor()
  // The list may still show the task for a moment after the report, so the count is asked again
  // until it is 0.
  await expect.poll(() => seen(receiver, '清理河道漂浮物').count()).toBe(0)

  // Changes the part after the # alone, so the director's page goes to the list without a new
  // start.
  await director.goto(director.url().replace(/#.*/, `#${PAGES}/publishList`))
  await seen(director, '清理河道漂浮物').tap()
  // Two people were chosen and one has reported, hence 1/2.
  await seen(director, '已上报1/2').waitFor()
  await seen(director, '已清理两公里').waitFor()
  await director.getByRole('img', { name: '图片1' }).waitFor()
  await director.getByRole('button', { name: '结束任务' }).tap()
  // Without `exact` the name would also match 结束任务, the button that was tapped just before.
  await director.getByRole('button', { name: '结束', exact: true }).tap()
  await seen(director, '没有更多了！').waitFor()
})

test('the residents whom somebody brings to a joint defence are counted by hand', async () => {
  const deputy = await takePhone('/grassrootsGovernance/qfgzManage/publishTak/addModel', '13800030003')
  await deputy.getByRole('button', { name: '+ 添加' }).tap()
  await deputy.getByText('云溪乡派出所').tap()
  await deputy.getByText('13800070010').tap()
  await deputy.getByRole('button', { name: '选择', exact: true }).tap()
  const count = deputy.getByLabel('+ 群众')
  // Before the 0 that stands there.
  await count.tap({ position: { x: 6, y: 18 } })
  // Typing has to wait until the field has selected its 0. With the caret merely before it, the 5
  // would give 50.
  await expect.poll(() => deputy.evaluate(() => String(getSelection()))).not.toBe('')
  await deputy.keyboard.type('5')
  expect(await count.inputValue()).toBe('5')
})
