/*
 * Takes an industry place through its whole course on one village user's phone: a form with a
 * wrong number at first, a spot found through the map, the entry in the list and its evaluation.
 * The name typed at the start is what finds the entry again, and the remark of the evaluation has
 * to turn up in the records.
 */
import { expect, test } from 'vitest'
import { takePhone } from './phone'

test('a village user records an industry place, finds it in the list and evaluates it for this quarter', async () => {
  const phone = await takePhone('/grassrootsGovernance/gridManagement/gridEnterprise/add', '13800040001')
  const tap = (name: string) => phone.getByRole('button', { name, exact: true }).tap()

  await phone.getByPlaceholder('请填写场所名称').fill('溪畔茶馆')
  // Exact, since 请填写法人 is also how the placeholder for his phone number begins.
  await phone.getByPlaceholder('请填写法人', { exact: true }).fill('岳秀兰')
  await phone.getByPlaceholder('请填写法人联系电话').fill('13800010001')
  await phone.getByPlaceholder('请填写实际管理者姓名').fill('岳小溪')
  // A message appears above the choice that he taps next, and doesn't take the tap.
  await phone.getByPlaceholder('请填写实际管理者电话').fill('1380001')
  await phone.getByRole('radio', { name: '是' }).tap()
  await phone.getByText('手机号码不正确').waitFor()
  // This field is the sign that the tap on 是 counted, although the message came up at the same
  // moment.
  await phone.getByText('重点场所类别').waitFor()
  await phone.getByRole('radio', { name: '否' }).tap()
  await phone.getByPlaceholder('请填写实际管理者电话').fill('13800010002')
  await phone.getByPlaceholder('请选择行业场所类型').tap()
  await tap('餐饮店')
  await phone.getByText('请选择所属网格').tap()
  await phone.getByText('王家湾村第二网格').tap()
  await tap('在地图上选择')
  await phone.getByPlaceholder('搜索附近的地点').fill('王家湾村便民服务站')
  await phone.getByText('王家湾村便民服务站').first().tap()
  await tap('确定')
  await tap('添加行业场所')

  const place = phone.getByRole('button', { name: '溪畔茶馆' })
  await place.getByText('王家湾村第二网格').waitFor()
  // The list masks the name up to its last character: 岳小溪 becomes **溪.
  expect(await place.innerText()).toContain('**溪')
  await place.tap()

  await phone.getByText('暂无评估数据').waitFor()
  await phone.getByRole('radio', { name: '中' }).tap()
  await phone.getByPlaceholder('治安案件XX起、矛盾纠纷XX起、投诉XX起').fill('投诉2起')
  await tap('保存评估')
  await phone.getByText('当前季度已完成评估,请点击评估记录查看').waitFor()
  await phone.getByText('年评估记录').tap()
  await phone.getByText('投诉2起').waitFor()
})
