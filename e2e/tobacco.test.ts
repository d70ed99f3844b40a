/*
 * Follows one complaint there and back between two phones. The reporter sends it with a picture, a
 * clerk takes it through four steps, and the reporter then reads the answer and rates it. The text
 * of the complaint is what both find it by, so it has to be the same throughout.
 */
import { test } from 'vitest'
import { seen, takePhone } from './phone'

const REPORTER = '13800050002'

test('a complaint with a picture goes to the bureau, comes back answered and is rated', async () => {
  const reporter = await takePhone('/pages/governance/index2', REPORTER)
  await reporter.getByRole('tab', { name: '涉烟治理' }).tap()
  await reporter.getByRole('button', { name: '我要投诉' }).tap()
  await reporter.getByPlaceholder('请填写......').fill('送货员三天不送货')
  const camera = reporter.waitForEvent('filechooser')
  await reporter.getByRole('button', { name: '点击添加' }).tap()
  const picture = await reporter.screenshot()
  await (await camera).setFiles({ name: 'shop.png', mimeType: 'image/png', buffer: picture })
  // The form is sent only once the picture stands in it.
  await reporter.getByRole('button', { name: '图片1', exact: true }).waitFor()
  await reporter.getByRole('button', { name: '提交' }).tap()
  await reporter.getByRole('button', { name: '知道了' }).tap()

  const clerk = await takePhone('/pages/governance/index2', '13800070006')
  // Finds a button by its whole name among those in sight, as the page may hold hidden ones of the
  // same name.
  const button = (name: string) =>
    clerk.getByRole('button', { name, exact: true }).filter({ visible: true }).first()
  await clerk.getByRole('tab', { name: '涉烟治理' }).tap()
  await clerk.getByRole('button', { name: '投诉受理' }).tap()
  // The order counts: each step's button is expected only after the step before it was sent, and
  // the complaint is opened anew each time.
  for (const step of ['初核', '填写调查结果', '审批', '回复']) {
    await clerk.getByRole('article').getByRole('button', { name: '送货员三天不送货' }).tap()
    await clerk.getByRole('img', { name: '图片1' }).first().waitFor()
    await button(step).tap()
    await clerk.getByPlaceholder('请填写......').fill(`${step}：已补送`)
    await button('提交').tap()
    await button('知道了').tap()
  }

  await reporter.getByRole('button', { name: '我要投诉' }).tap()
  await reporter.getByRole('tab', { name: '投诉记录' }).tap()
  await reporter.getByRole('button', { name: '送货员三天不送货' }).tap()
  // This is what the loop typed in its last round, `${step}：已补送` with 回复 as the step.
  await seen(reporter, '回复：已补送').first().waitFor()
  await reporter.getByRole('button', { name: '评价' }).tap()
  await reporter.getByPlaceholder('请填写......').filter({ visible: true }).fill('谢谢')
  await reporter.getByRole('button', { name: '提交' }).filter({ visible: true }).tap()
  await reporter.getByRole('button', { name: '知道了' }).tap()
  await seen(reporter, '已评价').first().waitFor()
})
