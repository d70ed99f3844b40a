/*
 * Plays the way of a task from the director who gives it to one of the two people who receive it.
 * The first phone fills in the form, adds a picture, chooses two people and a time, and sends it.
 * A second phone, signed in under another number, then has to show that task as its first card and
 * open it.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

const CENTRE = '/pages/home/toDoReminder'

test('a director gives two people a task with a picture; one of them finds it first in his list and opens it', async () => {
  const phone = await takePhone(CENTRE)
  await phone.getByRole('tab', { name: '任务发布' }).tap()
  await phone.getByPlaceholder('请填写交办事项').fill('检查河道')
  await phone.getByPlaceholder('请填写任务要求').fill('今天完成，拍照上传')
  // The wait begins before the tap: a chooser that opened before anyone listened would be missed,
  // and the wait would run out.
  const camera = phone.waitForEvent('filechooser')
  await phone.getByText('图片(3M内)').tap()
  const picture = await phone.screenshot()
  await (await camera).setFiles({ name: 'river.png', mimeType: 'image/png', buffer: picture })

  await phone.getByRole('button', { name: /交办对象/ }).tap()
  await phone.getByText('云溪乡综治中心').tap()
  await phone.getByText('13800030001').tap()
  await phone.getByText('13800030002').tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  // Choosing people must not cost what was typed before.
  expect(await phone.getByPlaceholder('请填写交办事项').inputValue()).toBe('检查河道')
  await phone.getByRole('button', { name: /完成时间/ }).tap()
  await phone.getByRole('button', { name: '确定', exact: true }).tap()
  await phone.getByRole('button', { name: '确认发布' }).tap()
  await phone.getByRole('navigation').waitFor()

  const receiver = await takePhone(CENTRE, '13800030002')
  const first = receiver.locator('button.card').first()
  await first.waitFor()
  // The card reads as mark, title, kind and a date whose year begins with 20.
  expect(await first.innerText()).toMatch(/^任\s+检查河道\s+上级交办任务\s+20\d\d-/)
  await first.tap()
  await receiver.waitForURL(/superiorTask\/dealModel\?mainId=/)
  await receiver.goBack()
  await seen(receiver, '检查河道').waitFor()
})
