/*
 * Follows reminders and supervision from the list of late cases to the records. In the first test
 * two accounts, each on a phone of its own, share the world of that test, so what one does reaches
 * the other. In the second a secretary acts alone.
 */
import { test } from 'vitest'
import { seen, takePhone, titleOf } from './phone'

const EVENTS = '/grassrootsGovernance/eventReport/notify'
const DISPUTES = '/disputesResolvePlatform/notify'
const SECRETARY = '13800030001'
const POLICE = '13800070010'

test('a secretary urges the police about a late event; they close it, and he sees that', async () => {
  const secretary = await takePhone(`${EVENTS}/toNotifyList`, SECRETARY)
  // A locator searches anew at each use, so at the end of the test it tells whether the event has
  // left the list.
  const late = secretary.getByRole('article').filter({ hasText: '云溪乡派出所' })
  // Read before the tap, since the police and the records are searched by this title later on.
  const title = await titleOf(late.first())
  await late.first().tap()
  await secretary.getByRole('button', { name: '提醒' }).tap()
  await secretary.getByPlaceholder('请填写提醒说明....').fill('请今天内到现场处置')
  // The button that opened the form has the same name, so only the visible one is meant.
  await secretary.getByRole('button', { name: '提醒' }).filter({ visible: true }).tap()
  await seen(secretary, '案件办理提醒成功').waitFor()

  const police = await takePhone('/pages/home/toDoReminder', POLICE)
  await police
    .getByRole('button', { name: `${title} 案事件催督办` })
    .first()
    .tap()
  await seen(police, '请今天内到现场处置').waitFor()
  await police.getByRole('button', { name: '前往办理' }).tap()
  await police.getByRole('button', { name: '案件办结' }).tap()
  await police.getByRole('textbox').filter({ visible: true }).fill('护栏已经修好')
  await police.getByRole('button', { name: '办结', exact: true }).tap()
  // Back on the reminder, he sees what he has done and has nothing left to do.
  await seen(police, '护栏已经修好').first().waitFor()
  // The link to the task goes once the event is closed.
  await police.getByRole('button', { name: '前往办理' }).waitFor({ state: 'hidden' })

  await secretary.getByRole('button', { name: '记录' }).tap()
  await secretary.getByRole('article').filter({ hasText: title }).filter({ hasText: '已办理' }).first().tap()
  await seen(secretary, '护栏已经修好').first().waitFor()
  // One step back leaves the record, the other the list of records.
  await secretary.goBack()
  await secretary.goBack()
  await late.first().waitFor({ state: 'hidden' })
})

test('a secretary supervises a late dispute with a new time limit and a photo, and finds that among his records', async () => {
  const secretary = await takePhone(`${DISPUTES}/toNotifyList`, SECRETARY)
  const late = secretary.getByRole('article').first()
  const name = await titleOf(late)
  await late.tap()
  await secretary.getByRole('button', { name: '督办' }).tap()
  await secretary.getByPlaceholder('请填写督办意见').fill('请再次组织双方调解')
  // The time limit is taken as the picker offers it, by confirming without a choice.
  await secretary.getByPlaceholder('请选择办理时限').tap()
  await secretary.getByRole('button', { name: '确定' }).tap()
  // Set up before the tap, or the file chooser could open unnoticed.
  const camera = secretary.waitForEvent('filechooser')
  await secretary.getByText('图片(3M内)').tap()
  // A screenshot serves as the photo: a real PNG, with no picture file needed beside the tests.
  const picture = await secretary.screenshot()
  await (await camera).setFiles({ name: 'place.png', mimeType: 'image/png', buffer: picture })
  await secretary.getByRole('button', { name: '督办' }).filter({ visible: true }).tap()
  await seen(secretary, '矛盾纠纷督办成功！').waitFor()

  await secretary.getByRole('button', { name: '记录' }).tap()
  await secretary.getByRole('button', { name: '筛选' }).tap()
  await secretary.getByRole('option', { name: '督办' }).tap()
  // Both texts must stand in the same row: the name alone could also match an older record of this
  // dispute.
  await secretary.getByRole('article').filter({ hasText: name }).filter({ hasText: '未查看' }).first().tap()
  await seen(secretary, '请再次组织双方调解').waitFor()
})
