/*
 * Records a visit with photos and reads it back from the list of that person's visits; a second
 * test checks that a list fills itself beyond ten rows without being scrolled. The first test
 * takes whoever heads the list and remembers the name, because the same person has to be found
 * again after saving.
 */
import { expect, test } from 'vitest'
import { seen, takePhone, titleOf } from './phone'

test('a grid member signs the agreement, visits somebody in his charge and photographs it', async () => {
  const phone = await takePhone(
    '/grassrootsGovernance/needHelpPersonnel/hookUp/index?pageTitle=挂钩帮扶对象开展帮扶',
    '13800050002',
  )
  await phone.getByText('已阅读并同意').tap()
  const person = phone.getByRole('article').first().getByRole('button')
  const name = await titleOf(person)
  await person.tap()
  // One screenshot serves as both photos; they differ by file name.
  const picture = await phone.screenshot()
  for (const file of ['入户.png', '慰问.png']) {
    const chooser = phone.waitForEvent('filechooser')
    await phone.getByRole('button', { name: /图片\(/ }).tap()
    await (await chooser).setFiles({ name: file, mimeType: 'image/png', buffer: picture })
  }
  await phone.getByRole('img', { name: '图片2' }).waitFor()
  // The time in milliseconds makes the text unique, so the visit found below is the one just saved
  // and not one of an earlier run.
  const content = `送去慰问品，身体恢复良好 ${Date.now()}`
  await phone.getByPlaceholder('请填写帮扶内容......').fill(content)
  await phone.getByRole('radio', { name: '向好转化' }).tap()
  await phone.getByRole('button', { name: '保存本次帮扶工作记录' }).tap()

  await phone.getByPlaceholder('请输入帮扶对象姓名查询').waitFor()
  await phone.getByRole('article').filter({ hasText: name }).first().getByRole('button').tap()
  await seen(phone, '查看详细信息').tap()
  const visits = phone.locator('dt', { hasText: '帮扶次数' }).locator('+ dd').getByRole('button')
  // parseInt takes the leading digits and ignores what follows, so "3次" would give 3. The list
  // that opens must hold as many visits as this figure says.
  const count = parseInt(await visits.innerText())
  await visits.tap()
  await expect.poll(() => phone.getByRole('article').filter({ hasText: '帮扶内容' }).count()).toBe(count)
  await phone.getByRole('article').filter({ hasText: content }).getByRole('button').tap()
  await phone.getByRole('img', { name: '图片2' }).filter({ visible: true }).waitFor()
})

test('somebody who was visited is chosen from a list that goes on where its first rows leave room', async () => {
  const phone = await takePhone(
    '/grassrootsGovernance/worker/needHelPersonnel/needHelPersonList',
    '13800050002',
  )
  // nth counts from 0, so this is the tenth row. The closing line is awaited too, because count()
  // takes what is there at that moment.
  await phone.getByRole('checkbox').nth(9).waitFor()
  await seen(phone, '没有更多了！').waitFor()
  expect(await phone.getByRole('checkbox').count()).toBeGreaterThan(10)
})
