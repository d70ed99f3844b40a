/*
 * Follows one registration through two roles: a grid member enters a person, completes the record
 * and pushes it to the police station, whose own phone then shows the reminder. Each step waits
 * for the text or button that the one before it brings up, so their order can't be changed.
 */
import { test } from 'vitest'
import { seen, takePhone } from './phone'

test('a grid member registers somebody without a permit and tells the police station, which reads it', async () => {
  const member = await takePhone('/pages/home/index2', '13800050002')
  // Several buttons in the document may bear the same name. Hidden ones are left out, and of the
  // others the last is taken. The exact match counts for strings only, not for patterns.
  const button = (name: string | RegExp) =>
    member.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
  await member.getByRole('button', { name: /网格外来人员服务管理/ }).tap()
  await seen(member, '离格核实').waitFor()
  await member.locator('.title-bar button').filter({ visible: true }).last().tap()
  await member.getByPlaceholder('请输入证件号码').fill('99082919900101124X')
  await member.getByPlaceholder('请填写姓名').fill('司马远山')
  await member.getByPlaceholder('请填写联系电话').fill('13900000001')
  await seen(member, '请选择户籍地').tap()
  await button('武侯区').tap()
  await button('确定').tap()
  // The chosen region has to show in the form before the next field is opened.
  await button(/户籍地 四川省成都市武侯区/).waitFor()
  await member.getByPlaceholder('请选择暂住是由').tap()
  await button('务工').tap()
  await member.getByRole('radio', { name: '否' }).tap()
  await button('添加').tap()

  await seen(member, '司马远山').last().tap()
  await button('补齐人员信息').tap()
  await member.getByPlaceholder('请填写居住地址').fill('集市东口')
  await button('推送').tap()
  await seen(member, '请确认是否将外来人员司马远山信息推送至云溪乡派出所进行报备？').waitFor()
  await button('推送').tap()
  await seen(member, '推送成功').waitFor()
  await button('信息补齐').tap()
  await seen(member, '离格核实').waitFor()

  const station = await takePhone('/pages/home/toDoReminder', '13800070010')
  await seen(station, '外来人员司马远山未办理居住证').tap()
  await seen(station, '信息更新记录').waitFor()
})
