/*
 * Follows one member through his duty as a commander sees it: he appears on the map, is called
 * into a group, reads its message and vanishes when he signs off. Two phones are driven in turn,
 * and each side waits for what the other has caused, so the order of the steps can't be changed.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

const MEMBER = '13800050002'

test('who is on duty stands on the map, is gathered and written to, and is gone when his duty ends', async () => {
  const [commander, member] = await Promise.all([
    takePhone('/pages/conversation/conversationList/index', '13800030001'),
    takePhone('', MEMBER),
  ])
  for (const phone of [commander, member]) {
    // Given before duty begins, as nobody is there to answer the browser's question about the
    // position.
    await phone.context().grantPermissions(['geolocation'])
    await phone.context().setGeolocation({ latitude: 27.03, longitude: 109.02 })
  }
  const name = await member.evaluate(
    () => (JSON.parse(localStorage.JCUserInfo as string) as { name: string }).name,
  )
  const onMap = commander.locator('.person-name', { hasText: name })

  await seen(member, '未上线').click()
  await seen(member, '确认上线').click()
  await seen(member, '已上线').waitFor()
  await commander.getByLabel('应急指挥').click()
  await onMap.first().waitFor()

  await seen(commander, '创建调度工作组').click()
  await commander.getByPlaceholder('请填写调度工作组名称').fill('河边抢险')
  // The button that opened the form carries the same words, so the search is limited to the form.
  await commander.locator('form').getByText('创建调度工作组').click()
  await commander.locator('footer').getByRole('textbox').fill('请到石桥集合')
  await seen(commander, '发送').click()

  await seen(member, '消息').click()
  await seen(member, '河边抢险').click()
  await seen(member, '请到石桥集合').waitFor()
  await member.goBack()
  await seen(member, '首页').click()
  await seen(member, '已上线').click()
  await seen(member, '确认下线').click()
  await seen(member, '未上线').waitFor()

  await commander.goBack()
  // The marker goes when word of the sign-off arrives, so its count is polled.
  await expect.poll(() => onMap.count()).toBe(0)
  await seen(commander, '河边抢险').waitFor()
})
