/*
 * Passes one request to change a grid's level through three accounts: a village asks, the centre
 * replaces the person responsible and hands it on, and a deputy agrees. The later phones find the
 * request by the grid's name and depend on the step before, so the order is fixed. At the end the
 * village's phone, still open, has to find the change completed in the history.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

const ROOM = '/grassrootsGovernance/gridManagement/guagouGrid'

test('a village asks for a key grid; the centre names another person though its phone closes the app, and the deputy agrees', async () => {
  const village = await takePhone(`${ROOM}/index?action=dttzsq`, '13800040001')
  await seen(village, '王家湾村第一网格').tap()
  await village.getByRole('radio', { name: '重点网格' }).tap()
  // Without exact, a longer placeholder that contains 请输入 would match as well.
  await village.getByPlaceholder('请输入', { exact: true }).fill('近期多起纠纷')
  await village.getByRole('button', { name: '提交到综治中心主任审核' }).tap()
  await seen(village, '动态调整申请成功').waitFor()

  const centre = await takePhone('/pages/home/toDoReminder', '13800030006')
  await seen(centre, '王家湾村第一网格').tap()
  await centre.getByRole('button', { name: '动态调整审核意见' }).tap()
  await centre.getByPlaceholder('请填写审批意见').fill('情况属实')
  await centre.getByRole('button', { name: '移除第一责任人' }).tap()
  await centre.getByRole('button', { name: '添加第一责任人' }).tap()
  await seen(centre, '请选择责任人').tap()
  await seen(centre, '云溪乡综治中心').tap()
  // The reload comes while the choice of a person lies over the review. Both the way back to the
  // review and the opinion typed before have to survive it, which the check of 情况属实 confirms.
  await centre.reload()
  await centre.getByText('选择', { exact: true }).first().tap()
  await centre.getByPlaceholder('请填写责任人包保要求......').fill('每周走访')
  await centre.getByRole('button', { name: '确定' }).tap()
  // A person who can be removed again shows that the choice has arrived in the form.
  await centre.getByRole('button', { name: '移除第一责任人' }).waitFor()
  expect(await centre.getByPlaceholder('请填写审批意见').inputValue()).toBe('情况属实')
  await centre.getByRole('button', { name: '提交政法副书记审批' }).tap()
  await centre.getByRole('button', { name: '确认' }).tap()
  await seen(centre, '操作成功').waitFor()

  const deputy = await takePhone('/grassrootsGovernance/gridExamine/adjustExamineList', '13800030003')
  await seen(deputy, '王家湾村第一网格').tap()
  await deputy.getByRole('button', { name: '动态调整审核意见' }).tap()
  await deputy.getByPlaceholder('请填写审批意见').fill('同意')
  await deputy.getByRole('button', { name: '同意调整' }).tap()
  await deputy.getByRole('button', { name: '确认' }).tap()
  await seen(deputy, '操作成功').waitFor()

  // Replaces just what follows the hash, so the app changes its page without the document being
  // loaded anew.
  await village.goto(village.url().replace(/#.*/, `#${ROOM}/adjustHistory`))
  await seen(village, '关注网格 → 重点网格').waitFor()
  await seen(village, '已完成调整').waitFor()
})
