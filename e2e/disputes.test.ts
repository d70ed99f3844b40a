/*
 * Follows one quarrel from the mediator's form to the township director's list. The form is filled
 * in, reloaded midway and reported; then a second phone with another account has to show a title
 * made of both parties' names and the kind of dispute.
 */
import { test } from 'vitest'
import { seen, takePhone } from './phone'

test('a mediator registers a quarrel, mediates in vain and reports it up to the township', async () => {
  const phone = await takePhone('/disputesResolvePlatform/resolveReport/index', '13800040006')
  const button = (name: string | RegExp) =>
    phone.getByRole('button', { name }).filter({ visible: true }).first()
  const hint = (text: string) => phone.getByPlaceholder(text).filter({ visible: true })

  await phone.getByText('请在地图上选择或直接填写').waitFor()
  await hint('请选择位置').fill('王家湾村村口')
  await seen(phone, '请选择纠纷发生地所属网格').tap()
  await button('选择王家湾村第二网格').tap()
  await hint('请选择纠纷类型').tap()
  await button('邻里纠纷').tap()
  // The percent sign, ampersand and hash have meanings of their own in addresses, so this text
  // would suffer if it travelled in one unescaped.
  await hint('请填写纠纷基本情况').fill('围墙占道 100% & #争吵')
  for (const [idCard, name] of [
    ['990829199001011235', '丁一山'],
    ['990829198501011224', '丁二河'],
  ] as const) {
    await button('+ 添加当事人信息').tap()
    await hint('请输入证件号码').fill(idCard)
    await hint('请输入姓名').fill(name)
    await hint('请输入联系电话').fill('13888880001')
    await button('添加').tap()
  }

  await button('+ 添加调解记录').tap()
  await hint('请填写调解地点').fill('村委会')
  await hint('请填写调解内容').fill('约定明日再谈')
  await button('保存本次调解记录').tap()
  // A reload in between loses nothing.
  await phone.waitForURL(/index\?id=/)
  // The wait for an id in the address keeps the reload from coming before the record has one.
  await phone.reload()
  // The first tap brings up the field for the reason; the second, on a button of the same name,
  // sends the report.
  await button('上报乡镇综治中心').tap()
  await hint('请填写未能化解的原因').fill('分歧过大')
  await button('上报乡镇综治中心').tap()
  await seen(phone, '本条矛盾纠纷上报成功！').waitFor()

  const director = await takePhone('/pages/home/toDoReminder', '13800030006')
  await seen(director, '丁一山与丁二河邻里纠纷').waitFor()
})
