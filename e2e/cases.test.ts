/*
 * Carries one case through three accounts: an officer records it, a leader finds it by the name of
 * its party, and a third account has it among its reminders. Each further phone is taken after the
 * case was stored, so no open page has to refresh itself.
 */
import { test } from 'vitest'
import { seen, takePhone } from './phone'

test('a case officer enters a case, a leader finds it by its party, and its township has it to do', async () => {
  const phone = await takePhone('/grassrootsGovernance/worker/focusCase/casekList', '13800070004')
  // Names match in part unless exact is asked for. That is needed where one name is contained in
  // another, as 王家湾村 is in 王家湾村第一网格 and 添加 in + 添加当事人信息.
  const button = (name: string | RegExp, exact = false) =>
    phone.getByRole('button', { name, exact }).filter({ visible: true }).first()
  const hint = (text: string) => phone.getByPlaceholder(text).filter({ visible: true })

  await button('录入').tap()
  await hint('请选择案件类别').tap()
  await button('治安寻衅滋事').tap()
  await hint('请选择案发时间').tap()
  await button('确定').tap()
  await seen(phone, '请选择案件发生地').tap()
  await button('王家湾村', true).tap()
  await button('确定').tap()
  await hint('请选择所属网格').tap()
  await button('王家湾村第一网格').tap()
  await hint('请填写案发地详细地址').fill('集市东口')
  // The signs %, & and # have a meaning in addresses; the leader must read them unchanged.
  await hint('请填写案件描述').fill('强拿硬要 100% & #滋事')
  await button('+ 添加当事人信息').tap()
  await hint('请输入证件号码').fill('990829199001011235')
  await hint('请输入姓名').fill('丁一山')
  await hint('请输入联系电话').fill('13888880001')
  await button('添加', true).tap()
  await button('确认录入').tap()
  await seen(phone, '案件录入成功').waitFor()

  const leader = await takePhone(
    '/grassrootsGovernance/worker/focusCaseQuery/focusCaseQuerySearch',
    '13800020001',
  )
  await leader.getByPlaceholder('请输入当事人姓名、联系电话、身份证号查询').fill('丁一山')
  await leader.getByRole('button', { name: '查询', exact: true }).tap()
  await leader.getByRole('article').getByRole('button').tap()
  await seen(leader, '强拿硬要 100% & #滋事').waitFor()
  await seen(leader, '乡镇综治中心处置').first().waitFor()

  const director = await takePhone('/pages/home/toDoReminder', '13800030006')
  // The title joins the village and the category that were chosen above.
  await seen(director, '王家湾村治安寻衅滋事案件风险评估推送').first().waitFor()
})
