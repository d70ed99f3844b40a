import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, openApp, sentTo, startWorld, trouble } from '@test/app'
import { chooseFirst, write } from '@test/hands'
import pushFlow, { raise } from '@sandbox/cases/flow'
import { needHelpPersons } from '@sandbox/care/records'
import { cases } from '@sandbox/cases/records'
import { allRegions } from '@sandbox/prefecture/regions'
import { userByAccount } from '@sandbox/prefecture/users'
import { disputesApi } from '@/features/disputes/api'
import { dialogs } from '@/kit/dialogs'
import { pressBack, topPage, type PageAddress } from '@/kit/pages'
import { dictionary } from '@/backend/dictionaries'
import { focusCase } from './api'
import type { CaseToAdd } from './records'

const WORKER = '/grassrootsGovernance/worker'
const PUSHES = `${WORKER}/focusCaseWarning/warningList`
/** A button that the user sees, by its name; much faster than by role. */
async function tap(name: string | RegExp) {
  const find = () =>
    [...document.querySelectorAll('button')].find((button) => {
      const text = (button.getAttribute('aria-label') ?? button.textContent).trim()
      const isIt = typeof name === 'string' ? text === name : name.test(text)
      return isIt && !button.closest('[style*="display: none"]')
    })
  await expect.poll(find).toBeTruthy()
  await fireEvent.click(find()!)
}
const tapText = async (text: string) => fireEvent.click((await screen.findAllByText(text))[0]!)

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
  async function act(user: typeof director, action: string, text: string, left = 0) {
    as(world, user!).open(PUSHES)
    // The newest comes first: a task before the stage that it was given in.
    await tap(new RegExp(push.warnContent))
    await tap(action)
    await write('请填写', text)
    await tap('确定')
    await screen.findByText(`案件风险评估推送${action}成功`)
    // Whoever presses "back" has read it.
    await pressBack()
    await expect.poll(() => topPage()!.path).toBe(PUSHES)
    await expect.poll(() => screen.queryAllByText(push.warnContent).length).toBe(left)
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
  trouble(world, focusCase.publishWarningTask, { unheard: true })
  await tap('派任务')
  await screen.findByText(/不会重复提交/)
  // Other words would be a second task.
  await write('请填写任务要求', '两日内上门走访')
  await tap('派任务')
  await screen.findByText(/会多出一条记录/)
  await tap('取消')
  await write('请填写任务要求', '三日内上门走访')
  // Whoever goes to look finds the push changed, and his form as it was.
  for (const path of ['warningDeal', 'warningList']) {
    pressBack()
    await expect.poll(() => topPage()!.path).toMatch(path)
  }
  await screen.findByText('县级任务办理')
  await fireEvent.click(screen.getAllByText(push.warnContent).at(-1)!)
  for (const button of ['发布任务', '继续', '派任务']) await tap(button)
  await screen.findByText('任务派发成功')
  expect(sentTo(world, focusCase.publishWarningTask)).toHaveLength(1)
  await pressBack()
  await expect.poll(() => topPage()!.path).toBe(PUSHES)

  await act(secretary, '任务办理', '已走访，情绪稳定')
  await act(centre, '任务结束', '双方已和解', 1)
  // The deputy has nothing to do any more; the push stays with its holder.
  as(world, deputy!).open(PUSHES)
  await screen.findByText('暂无数据')
  await act(centre, '办结', '风险已消除')

  as(world, director!).open(`${WORKER}/focusCase/viewModel?id=${push.bizId}`)
  await screen.findByText('已办结')
  await tap(/查看更多办理情况/)
  for (const told of [
    '需要公安介入 100%&#',
    /三日内上门走访/,
    '已走访，情绪稳定',
    '双方已和解',
    '风险已消除',
  ])
    expect(screen.getByText(told)).toBeTruthy()
})

test('a push that a colleague ends while it is open tells that, and offers nothing any more', async () => {
  const { world, push } = pushInTown()
  const [director, colleague] = ['13800030006', '13800070001'].map((account) =>
    userByAccount(world, account)!,
  )
  as(world, director!).open(PUSHES)
  await tap(new RegExp(push.warnContent))
  await tap('转帮扶')
  const [step] = pushFlow.stepsOf(world, push)
  pushFlow.take({ world, user: colleague! }, step!.id, '办结')
  await pressBack()
  await screen.findByText('已办结')
  expect(screen.queryByRole('button', { name: '办结' })).toBeNull()
})

test('what was handled tells by whom, also without a status, and stands below a case that is refused', async () => {
  const { world, push } = pushInTown()
  const node = { id: 'step', withBizObj: push, disposeTime: '2026-05-01 09:00:00', opUserName: '李明' }
  trouble(world, focusCase.queryCaseInfWarningYiBanList, {
    data: { content: [node], totalElements: 1, totalPages: 1 },
  })
  as(world, userByAccount(world, '13800030006')!).open(PUSHES)
  await fireEvent.click(await screen.findByRole('tab', { name: '已办' }))
  await screen.findByText('李明')
  trouble(world, focusCase.viewCaseDetail, { refuse: '系统繁忙' })
  await tapText(push.warnContent)
  await screen.findByText('系统繁忙')
  await screen.findByText('收起风险评估推送记录')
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

test.each([
  ['a village, cases of none of its grids among them', 'cun_role1'],
  ['a grid', 'wg_02'],
])('the sheet of %s adds up, and opens what it counts', async (_, role) => {
  openApp(`${WORKER}/focusCaseQuery/preciseQueryDetail`, role)
  const figure = async (name: string) =>
    parseInt((await screen.findByText(name)).closest('button')!.textContent)
  const [all, inside, outside] = [await figure('案发总数'), await figure('已入格'), await figure('未入格')]
  expect(inside).toBeGreaterThan(0)
  expect(all).toBe(inside + outside)
  await tapText('已入格')
  await screen.findByText(`三类案件：${inside}起`)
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

test('parties are handed over to the ledger together, and only such as are not in it', async () => {
  const { world, push } = pushInTown()
  const [first, second] = push.caseInf.caseInfPartyList
  const inLedger = needHelpPersons(world)[0]!
  push.caseInf.caseInfPartyList = [
    { ...first!, certificateCode: '990829199001011235', name: '丁一山' },
    { ...(second ?? first!), certificateCode: inLedger.idCard, name: inLedger.name },
  ]
  as(world, userByAccount(world, '13800030006')!).open(PUSHES)
  await tap(new RegExp(push.warnContent))
  await tap('转帮扶')
  await screen.findByText(new RegExp(`^${inLedger.name}已存在帮扶对象当中`))
  await write('请填写操作说明', '需要有人帮扶')
  await tap('转帮扶')
  expect(dialogs.toast).toBe('请完善需要转帮扶对象所属网格信息')
  for (const party of [0, 1]) {
    await fireEvent.click((await screen.findAllByText('请选择所属网格'))[0]!)
    await tap('选择王家湾村第一网格')
    await chooseFirst('请选择帮扶级别', party)
    await chooseFirst('请选择帮扶类别', party)
  }
  await tap('转帮扶')
  await screen.findByText(/^提交失败：该人员已存在帮扶对象当中（.+）$/)
  await tap(`移除${inLedger.name}`)
  await tap('移除')
  await tap('转帮扶')
  await screen.findByText('操作成功')

  as(world, userByAccount(world, '13800030006')!).open('/pages/home/toDoReminder')
  await tap(/丁一山.*帮扶对象入格/)
  await screen.findAllByText('三类案件推送')
})

test('only a case officer enters cases', async () => {
  openApp(`${WORKER}/focusCase/casekList`)
  await screen.findAllByRole('article')
  expect(screen.queryByText('录入')).toBeNull()
  const { desc } = await focusCase.addCase({} as CaseToAdd)
  expect(desc).toBe('您没有录入案件的权限')
})

test('the cases of a grid give way to all of another region that is chosen', async () => {
  const world = startWorld()
  const [village, town] = ['990821100001', '990821100000'].map((code) => allRegions(world).get(code)!.name)
  const query = `happenRegionCode=990821100001&region=${village}&reGrid=grid-990821100001-1&reGridName=第一网格`
  openApp(`${WORKER}/focusCase/casekList?${query}` as PageAddress, 'xiangjizongzhizhongxin_06', world)
  await screen.findByText('案发网格：第一网格')
  await tapText(village!)
  await tap(town!)
  await tap('确定')
  const all = cases(world).filter(({ regionCode }) => regionCode.startsWith('990821100'))
  await screen.findByText(`三类案件：${all.length}起`)
  expect(screen.queryByText('案发网格：第一网格')).toBeNull()
})

test('a new case needs its party first, and another region takes the grid with it', async () => {
  const { world } = openApp(`${WORKER}/focusCase/entry`, 'case_role1')
  const choose = async (hint: string, option: string) => {
    await fireEvent.click(await screen.findByPlaceholderText(hint))
    await tap(option)
  }
  const village = async (before: string, name: string) => {
    await tapText(before)
    // Townships have villages of the same name; the demo township comes first.
    await tap(name)
    await tap('确定')
  }
  await tap('确认录入')
  expect(dialogs.toast).toBe('请添加当事人信息！')

  await choose('请选择案件类别', '治安寻衅滋事')
  await fireEvent.click(await screen.findByPlaceholderText('请选择案发时间'))
  await tap('确定')
  await village('请选择案件发生地', '王家湾村')
  await choose('请选择所属网格', '王家湾村第一网格')
  await screen.findByDisplayValue('王家湾村第一网格')
  // The same village is only confirmed once more.
  await tapText('王家湾村')
  await tap('确定')
  await screen.findByDisplayValue('王家湾村第一网格')
  const other = allRegions(world).get('990821100002')!.name
  await village('王家湾村', other)
  await expect.poll(() => screen.queryByDisplayValue('王家湾村第一网格')).toBeNull()
  await write('请填写案发地详细地址', '集市东口')
  await write('请填写案件描述', '强拿硬要')
  // The number knows better than whoever says 女; a passport, which may be corrected, tells nothing of the kind.
  for (const [number, name, end] of [
    ['990829199001011235', '丁一山', ''],
    ['MMR123456', '吴敏', '7'],
  ] as const) {
    await tap('+ 添加当事人信息')
    await write('请输入证件号码', number)
    await write('请输入姓名', name)
    await write('请输入联系电话', '13888880001、13900000002')
    await dictionary('dict_gender')
    await choose('请选择性别', '女')
    if (end) await write('请输入证件号码', number + end)
    await tap('添加')
    await screen.findByText('联系电话不正确')
    await write('请输入联系电话', '13888880001')
    await tap('添加')
    await screen.findByText(number + end)
  }

  trouble(world, focusCase.addCase, { refuse: '服务维护中' })
  await tap('确认录入')
  await screen.findByText('服务维护中')
  await tap('确认录入')
  await screen.findByText('案件录入成功')
  expect(sentTo(world, focusCase.addCase)).toMatchObject([
    {
      caseTypeId: '01',
      caseType: '治安寻衅滋事',
      happenRegion: expect.stringMatching(/^云溪乡.+村$/),
      happenRegionCode: '990821100002',
      happenGridId: '',
      happenTime: expect.stringMatching(/^\d{4}-\d\d-\d\d 23:59:59$/),
      caseInfPartyVOList: [
        { name: '丁一山', id: expect.any(String), gender: '男', genderId: '1', birthday: '1990-01-01' },
        { certificateCode: 'MMR1234567', gender: '女', genderId: '2', birthday: '' },
      ],
    },
  ])
})

test('a sum counts nothing that could not be read, and is there after another try', async () => {
  const world = startWorld()
  trouble(world, focusCase.queryCaseList, { refuse: '系统繁忙' })
  const many = { content: [{ id: 'first', name: '宅基地纠纷' }], totalElements: 312, totalPages: 7 }
  trouble(world, disputesApi.getDisputesCurrentOrgList, { data: many })
  as(world, 'xiangjizongzhizhongxin_06').open(
    '/grassrootsGovernance/personInvolvedCase/gridInvolveCaseIndex?gridId=grid-990821100001-1',
  )
  const total = async () => (await screen.findByText(/^发案总数/)).textContent.trim()
  const count = async (name: string) =>
    (await screen.findByRole('tab', { name: new RegExp(name) })).querySelector('b')!.textContent
  await expect.poll(() => count('矛盾纠纷')).toBe('312')
  await expect.poll(() => count('案事件')).toMatch(/^\d+$/)
  expect([await count('三类案件'), await total()]).toEqual(['–', '发案总数 – 件'])

  await fireEvent.click(screen.getByRole('tab', { name: /三类案件/ }))
  await tap('重新加载')
  await expect.poll(() => count('三类案件')).toMatch(/^[1-9]/)
  const counts = await Promise.all(['矛盾纠纷', '案事件', '三类案件'].map(count))
  expect(await total()).toBe(`发案总数 ${counts.reduce((sum, one) => sum + Number(one), 0)} 件`)
})
