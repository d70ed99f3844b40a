/*
 * Follows one dispute through the hands of four users, each on a phone of his own: director,
 * deputy, leader and a unit. Every step depends on the one before, as it puts the dispute on the
 * next user's list, and each waits for its confirmation before the next phone opens. The title
 * found at the start is what ties the phones together; the director's phone stays open and checks
 * the outcome at the end.
 */
import { expect, test } from 'vitest'
import { search, seen, takePhone } from './phone'

const WAITING = '/disputesResolvePlatform/handleList/handleWaitList'

test('a director proposes a leader, two units get the dispute, and one settles it with a photo', async () => {
  const director = await takePhone(WAITING, '13800030006')
  await director.getByRole('article').first().waitFor()
  // What a party reports himself goes another way; this one comes from a grid.
  const fromGrid = (await director.getByRole('article').allInnerTexts()).find((text) => {
    // The pattern [^] also matches line breaks, so the title and the reporter may stand on
    // different lines of the card. A title that contains the reporter's name is passed over. A
    // card without either part would make exec return null and stop the test.
    const [, name, reporter] = /(\S+纠纷)[^]*报送人：\s*(\S+)/.exec(text)!
    return !name!.includes(reporter!)
  })!
  const [name] = /\S+纠纷/.exec(fromGrid)!
  await seen(director, name).tap()
  await director.getByRole('button', { name: '矛盾纠纷研判分流' }).tap()
  await director.getByPlaceholder('请选择分管领导').tap()
  await director.getByRole('dialog').getByRole('button').first().tap()
  await director.getByRole('button', { name: '报送至政法副书记审核' }).tap()
  await seen(director, '本条矛盾纠纷已报送至政法副书记').waitFor()

  const deputy = await takePhone(WAITING, '13800030003')
  await seen(deputy, name).tap()
  await deputy.getByRole('button', { name: '矛盾纠纷转办审核' }).tap()
  // The button that opened the form has the same name as the one that submits it, so the filter
  // leaves out whichever is hidden by now.
  await deputy.getByRole('button', { name: '矛盾纠纷转办审核' }).filter({ visible: true }).tap()
  await seen(deputy, '本条矛盾纠纷已分流至领导班子').waitFor()

  const leader = await takePhone(WAITING, '13800030005')
  await seen(leader, name).tap()
  await leader.getByRole('button', { name: '矛盾纠纷转办督办' }).tap()
  await leader.getByRole('button', { name: /行业站所/ }).tap()
  await seen(leader, '云溪乡派出所').tap()
  await seen(leader, '云溪乡司法所').tap()
  await leader.getByRole('button', { name: '确定' }).tap()
  await leader.getByPlaceholder('请选择办理时限').tap()
  await leader.getByRole('button', { name: '确定' }).filter({ visible: true }).tap()
  await leader.getByRole('button', { name: '矛盾纠纷转办督办' }).filter({ visible: true }).tap()
  await seen(leader, '本条矛盾纠纷已转办至云溪乡派出所、云溪乡司法所！').waitFor()

  const unit = await takePhone('/pages/home/toDoReminder', '13800070010')
  await unit.getByRole('button', { name: `${name} 矛盾纠纷办理` }).tap()
  await unit.getByRole('button', { name: '调解成功综治中心归档' }).tap()
  for (const [field, text] of Object.entries({
    申请人: '李财康',
    被申请人: '吴生',
    调解地点: '村委会',
    调解结果: '双方握手言和',
    协议内容: '按界桩恢复原状',
  }))
    await unit.getByPlaceholder(`请填写${field}`).fill(text)
  await unit.getByPlaceholder('请选择履行方式').tap()
  await unit.getByRole('button', { name: '当场履行' }).tap()
  // The wait starts before the tap and is awaited only later; begun afterwards, it could miss the
  // event.
  const camera = unit.waitForEvent('filechooser')
  await unit.getByText('图片(3M内)').tap()
  const picture = await unit.screenshot()
  await (await camera).setFiles({ name: 'agreement.png', mimeType: 'image/png', buffer: picture })
  await unit.getByRole('button', { name: '调解成功、综治中心归档' }).tap()
  await seen(unit, '矛盾纠纷调解成功,已提交至综治中心归档！').waitFor()

  await director.getByRole('button', { name: '记录' }).tap()
  await search(director, '请输入矛盾纠纷标题', name)
  await seen(director, name).tap()
  await seen(director, '：调解成功').waitFor()
  await seen(director, '达成协议').waitFor()
  expect(await director.getByRole('button', { name: '矛盾纠纷研判分流' }).count()).toBe(0)
})
