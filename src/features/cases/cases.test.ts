import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, openApp, sentTo, startWorld } from '@test/app'
import { raise } from '@sandbox/cases/flow'
import { cases } from '@sandbox/cases/records'
import { userByAccount } from '@sandbox/users'
import { dialogs } from '@/kit/dialogs'
import { packed, pressBack, topPage, type PageAddress } from '@/kit/pages'
import { focusCase } from './api'

const WORKER = '/grassrootsGovernance/worker'
const PUSHES = `${WORKER}/focusCaseWarning/warningList`
const tap = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }))
const tapText = async (text: string) => fireEvent.click(await screen.findByText(text))
const write = async (hint: string, text: string) =>
  fireEvent.update(await screen.findByPlaceholderText(hint), text)

/** A new push that waits for the centre of the demo township. */
function pushInTown() {
  const world = startWorld()
  const found = cases(world).find(({ regionCode }) => regionCode.startsWith('990821100'))!
  const push = raise({ world, user: userByAccount(world, '13800070004')! }, found)
  push.warnContent = '持械伤人未到案'
  return { world, push }
}

test('a push goes up, becomes a task for two people, and ends; each step shows and no to-do stays', async () => {
  const { world, push } = pushInTown()
  const [director, centre, secretary, deputy] = [
    ...['13800030006', '13800020003', '13800020001', '13800020002'],
  ].map((account) => userByAccount(world, account)!)
  async function act(user: typeof director, action: string, text: string) {
    as(world, user!).open(PUSHES)
    await tap(new RegExp(push.warnContent))
    await tap(action)
    await write('请填写', text)
    await tap('确定')
    await screen.findByText(`案件风险评估推送${action}成功`)
    await expect.poll(() => topPage()!.path).toBe(PUSHES)
    await expect.poll(() => screen.queryByText(push.warnContent)).toBeNull()
  }

  await act(director, '上报', '需要公安介入 100%&#')

  as(world, centre!).open(PUSHES)
  await tap(new RegExp(push.warnContent))
  await tap('发布任务')
  await write('请填写任务要求', '三日内上门走访')
  await tapText('请选择任务责任人')
  await screen.findByPlaceholderText('请输入单位名称')
  await expect.poll(() => screen.getAllByText('松岭县综治中心').length).toBe(2)
  await fireEvent.click(screen.getAllByText('松岭县综治中心')[1]!)
  for (const { account } of [secretary!, deputy!]) await tapText(account)
  await tap('确定')
  await fireEvent.click(await screen.findByPlaceholderText('请选择任务办理完成截止时间'))
  await tap('确定')
  await tap('派任务')
  await screen.findByText('任务派发成功')
  await expect.poll(() => topPage()!.path).toBe(PUSHES)

  await act(secretary, '任务办理', '已走访，情绪稳定')
  await act(centre, '任务结束', '风险已消除')
  // The deputy has nothing to do any more.
  as(world, deputy!).open(PUSHES)
  await screen.findByText('暂无数据')

  as(world, director!).open(`${WORKER}/focusCase/viewModel?id=${push.bizId}`)
  await screen.findByText('已办结')
  await tap(/查看更多办理情况/)
  for (const told of ['需要公安介入 100%&#', /三日内上门走访/, '已走访，情绪稳定', '风险已消除'])
    expect(screen.getByText(told)).toBeTruthy()
})

test('every figure opens as many cases as it tells, under the conditions that were asked for', async () => {
  const { world } = openApp(`${WORKER}/focusCaseQuery/focusCaseQuerySearch`, 'xianshizongzhizhongxin_01')
  await tap('查询')
  await tap(/^云溪乡三类案件/)
  const fights = cases(world).filter(
    ({ regionCode, caseTypeValue }) => regionCode.startsWith('990821100') && caseTypeValue === '02',
  )
  await tap(new RegExp(`^${fights.length}件 ?打架斗殴`))
  await screen.findByText(`三类案件：${fights.length}起`)
  expect(screen.getByText('云溪乡')).toBeTruthy()
})

test('a party leads to what he was involved in, and back to his case', async () => {
  const world = startWorld()
  const { id, caseInfPartyList } = cases(world)[0]!
  const { name, certificateCode } = caseInfPartyList[0]!
  const own = cases(world).filter(({ caseInfPartyList }) =>
    caseInfPartyList.some((party) => party.certificateCode === certificateCode),
  )
  openApp(`${WORKER}/focusCase/viewModel?id=${id}`, 'xianshizongzhizhongxin_01', world)
  await tapText(name)
  await tap('查看涉案历史')
  await fireEvent.click(await screen.findByRole('tab', { name: `${own.length} 三类案件` }))
  expect((await screen.findAllByRole('article')).length).toBe(own.length)
  await pressBack()
  expect(topPage()!.path).toBe(`${WORKER}/focusCase/viewModel`)
})
