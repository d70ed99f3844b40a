/*
 * Has a reporter at the border enter a seized person and a damaged boundary marker, and then looks
 * for both in the figures of a county account. The county reads them on phones of its own after
 * the reporter has signed out, so they must have reached the server. The second test fills in a
 * daily count by keyboard and makes sure that the return key ends the entry without sending the
 * report.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

test('a reporter at the border signs in and reports, and the county sees it in its figures', async () => {
  const phone = await takePhone('', null)
  // Hidden elements of the same name are left out and the first of the rest is taken, since a tap
  // on several matches is refused.
  const button = (name: string | RegExp) =>
    phone.getByRole('button', { name, exact: true }).filter({ visible: true }).first()
  const hint = (text: string) => phone.getByPlaceholder(text).filter({ visible: true })

  await button('密码登录').tap()
  await hint('请输入手机号').fill('13800080001')
  await hint('请输入密码').fill('Lanjiang@2026')
  await button('密码登录').tap()
  await button('确定').tap()

  await button('查获人员录入').tap()
  await hint('请填写查获人员证件号').fill('330199199003071236')
  // Nobody types this address: it appears once the identity number is filled in.
  await seen(phone, '浙江省杭州市').waitFor()
  // The tag belongs to the test: the county must see the very same characters, which it would not
  // if the name were inserted as HTML.
  await hint('请填写查获人员姓名').fill('丁<b>一山')
  await hint('请填写查获人员联系方式').fill('13888880001')
  await hint('请选择查获人员民族').tap()
  await button('确定').tap()
  await hint('请选择查获人员类型').tap()
  await button('欲偷渡人员').tap()
  await hint('请选择查获人员交通工具').tap()
  await button('摩托车').tap()
  await button('提交').tap()
  await button('知道了').tap()

  await button('损坏上报').tap()
  await hint('请选择损坏分类').tap()
  await button('界碑界桩').tap()
  await hint('请选择损坏程度').tap()
  await button('严重').tap()
  await hint('请选择损坏原因').tap()
  await button('人为破坏').tap()
  await hint('请填写损坏范围......').fill('两根界桩')
  await button('上报').tap()
  await button('知道了').tap()

  await button('退出登录').tap()
  await button('确认').tap()
  await seen(phone, '欢迎来到').waitFor()

  const county = await takePhone('/strongBoderProtection/damageReport/statistics', '13800080002')
  // Matched by its beginning, so that whatever the button says after the category, such as a
  // figure, doesn't matter.
  await county.getByRole('button', { name: /^界碑界桩/ }).tap()
  await seen(county, '两根界桩').waitFor()
  const seized = await takePhone(
    '/strongBoderProtection/verifyPerson/statistic/verifyPersonTotal',
    '13800080002',
  )
  await seized
    .getByRole('button', { name: /^查获人员/ })
    .first()
    .tap()
  await seen(seized, '丁<b>一山').waitFor()
})

test('a day at the border is counted with the keyboard, whose return key sends nothing yet', async () => {
  const phone = await takePhone('/strongBoderProtection/workDaily/report', '13800080001')
  const counter = phone.locator('.van-cell', { hasText: '巡逻次数' }).getByRole('spinbutton')
  // The second round meets the 5 of the first. The tap must select it, or 12 typed in front of it
  // would give 125.
  for (const count of ['5', '12']) {
    // Sooner, two taps are a double one, which selects by itself.
    await phone.waitForTimeout(500)
    // Before its first digit.
    await counter.tap({ position: { x: 6, y: 18 } })
    // No thumb types before the field has selected what stands there.
    await phone.evaluate(() => new Promise((resolve) => setTimeout(resolve, 50)))
    await phone.keyboard.type(count)
    await phone.keyboard.press('Enter')
    expect(await counter.inputValue()).toBe(count)
  }
  // The return key has also taken the focus from the field; the report is sent by the button
  // below.
  expect(await counter.evaluate((field) => field === document.activeElement)).toBe(false)
  await phone.getByRole('button', { name: '立即上报' }).tap()
  await seen(phone, '日报填写成功！').waitFor()
})
