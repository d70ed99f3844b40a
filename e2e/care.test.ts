/*
 * Enters a person into the ledger with one account and looks the person up with another, through
 * the query page. The grid chosen on entry is read again at the end, which ties the record that
 * was found to the one that was stored.
 */
import { test } from 'vitest'
import { seen, takePhone } from './phone'

test('whoever is entered into the ledger is found by a query of the county', async () => {
  const phone = await takePhone('/grassrootsGovernance/wenkong/needHelPersonnel/index')
  await phone.getByRole('button', { name: '新增' }).tap()
  await phone.getByPlaceholder('请填写帮扶对象身份证号').fill('990821197503034427')
  await phone.getByPlaceholder('请填写帮扶对象姓名').fill('欧阳春晓')
  await phone.getByPlaceholder('请填写帮扶对象联系方式').fill('13987650021')
  await phone.getByPlaceholder('请选择帮扶对象级别').tap()
  await phone.getByRole('button', { name: '帮扶一类' }).tap()
  await phone.getByPlaceholder('请选择帮扶对象类别').tap()
  // Whichever category stands first will do; the test relies on none by name.
  await phone.getByRole('dialog').getByRole('button').first().tap()
  await phone.getByText('请选择帮扶对象所属网格').tap()
  await phone.getByRole('button', { name: '选择王家湾村第二网格' }).tap()
  await phone.getByRole('button', { name: '确认添加' }).tap()
  await phone.getByText(/^添加成功！/).waitFor()
  await phone.getByRole('button', { name: '确定' }).tap()
  // The new row shows that the entry is stored before the other phone starts its query.
  await seen(phone, '欧阳春晓').waitFor()

  const other = await takePhone(
    '/grassrootsGovernance/wenkong/needHelPersonnelQuery/needHelPersonnelSearch',
    '13800020003',
  )
  await other.getByPlaceholder('请输入帮扶对象姓名查询').fill('欧阳春晓')
  await other.getByRole('button', { name: '查询', exact: true }).tap()
  await other.getByText('已阅读并同意').tap()
  // The result masks the name except for its last character: 欧阳春晓 becomes ***晓.
  await seen(other, '***晓').tap()
  await seen(other, '王家湾村第二网格').waitFor()
})
