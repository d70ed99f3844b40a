/*
 * Drives the dispute search on one phone, from the filters through county and township figures
 * down to a single record. The count read from the county's figure is carried forward: it has to
 * return in the heading of the categories, on the button tapped next and in the sentence that
 * leads the list, so the levels are checked against each other.
 */
import { test } from 'vitest'
import { seen, takePhone, titleOf } from './phone'

test('a county leader goes from the settled disputes of a month to a single one', async () => {
  const phone = await takePhone('/disputesResolvePlatform/disputesQueryList/disSearch', '13800020001')
  const tap = (name: string | RegExp) =>
    phone.getByRole('button', { name, exact: true }).filter({ visible: true }).first().tap()
  await phone.getByPlaceholder('请选择上报日期').tap()
  await tap('上月')
  await phone.getByPlaceholder('请选择调解状态').tap()
  await tap('调解成功')
  await tap('查询')

  await phone.getByRole('heading', { name: '松岭县矛盾纠纷报送情况' }).waitFor()
  await phone.getByRole('img', { name: /调解成功\d+/ }).waitFor()
  await tap('云溪乡矛盾纠纷报送情况')
  await phone.getByRole('heading', { name: '云溪乡矛盾纠纷报送情况' }).waitFor()
  await tap(/返回\s*上级/)
  await phone.getByRole('heading', { name: '松岭县矛盾纠纷报送情况' }).waitFor()

  // The pattern leaves the beginning open because the count stands there, as in 12调解成功, and
  // parseInt stops at the first character that isn't a digit.
  const figure = phone.getByRole('button', { name: /调解成功$/ }).first()
  const count = parseInt(await figure.innerText())
  await figure.tap()
  await phone.getByRole('heading', { name: `松岭县矛盾纠纷类别: ${count}` }).waitFor()
  await tap(String(count))
  await seen(phone, `松岭县调解成功矛盾纠纷${count}条。`).waitFor()
  const dispute = phone.getByRole('article').filter({ visible: true }).first().getByRole('button')
  const title = await titleOf(dispute)
  await dispute.tap()
  await phone.getByRole('heading', { level: 1, name: '矛盾纠纷详情' }).waitFor()
  await seen(phone, title).first().waitFor()
})
