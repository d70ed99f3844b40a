/*
 * Drives the pages for industry places through the rendered app and a simulated backend world. The
 * tests act by visible texts as a user would, then check the screen, the places stored in the
 * world or the requests it recorded. What an operation should answer wrongly is arranged with
 * `trouble` ahead of the step that sends it. Reloads in between check which entries and
 * submissions outlive the page.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { findOnMap, tap, write } from '@test/hands'
import type { OperationRow } from '@sandbox/machinery/play'
import { industryPlaces } from '@sandbox/grids/industry'
import type { World } from '@sandbox/machinery/world'
import { currentQuarter } from '@/ui/evaluations'
import { industryPlaceApi } from '../api'

/**
 * `as const` keeps the exact path as the type, where a plain template would widen to string.
 */
const page = <Name extends string>(name: Name) =>
  `/grassrootsGovernance/gridManagement/gridEnterprise/${name}` as const

/**
 * Gives undefined when nothing was recorded, which the cast hides from the type; the first test
 * relies on that.
 */
const lastSent = <Body>(world: World, operation: { row: OperationRow }) =>
  sentTo(world, operation).at(-1) as Body

/**
 * The login with which places are changed, removed and evaluated below; without a login, `openApp`
 * gets a user who is offered neither removal nor change.
 */
const VILLAGE = 'cun_role1'

test('a grid’s place is complete, has mobile numbers and loses the category with the key place', async () => {
  const world = startWorld()
  // Used before the page opens, this makes the form's early count of the grid's places fail, so
  // that sending has to ask again.
  const hideOthers = () => trouble(world, industryPlaceApi.getEnterpriseList, { refuse: '服务维护中' })
  hideOthers()
  const { user } = openApp(page('add'), 'wg_01', world)
  for (const label of ['场所名称', '法人', '实际管理者姓名']) await write(`请填写${label}`, '王')
  await write('请填写法人联系电话', '13800010001')
  const mobile = await screen.findByPlaceholderText('请填写实际管理者电话')
  // Ten digits, one short of a mobile number; the error is due when the field loses focus.
  await fireEvent.update(mobile, '1380001000')
  await fireEvent.blur(mobile)
  await screen.findByText('手机号码不正确')
  // This user works for a grid, which the form fills in by itself, so there is no row to choose
  // one.
  expect(screen.queryByText('所属网格')).toBeNull()

  await fireEvent.click(screen.getByPlaceholderText('请选择行业场所类型'))
  await tap('餐饮店')
  expect(screen.queryByRole('button', { name: '出租房' })).toBeNull()
  await findOnMap('王家湾村卫生室')
  await tap('确定')

  // As a key place it also needs a category, and without one the form counts as incomplete.
  await fireEvent.click(screen.getByRole('radio', { name: '是' }))
  await tap('添加行业场所')
  await screen.findByText('请填写必填内容')
  await fireEvent.click(screen.getByPlaceholderText('请选择'))
  await tap('娱乐场所')
  // The category chosen just before must not survive this answer: both of its fields are expected
  // empty in the request.
  await fireEvent.click(screen.getByRole('radio', { name: '否' }))
  await fireEvent.update(mobile, '+86 138-0001-0002')
  await fireEvent.blur(mobile)
  // The repeated count fails too. That must not stop the submission: a missing count is taken as
  // 0, and the refusal awaited below comes from adding the place itself.
  hideOthers()
  trouble(world, industryPlaceApi.addEnterprise, { refuse: '名称重复' })
  await tap('添加行业场所')
  await screen.findByText('添加失败:名称重复')
  // A refused request is not among those recorded as sent.
  expect(lastSent(world, industryPlaceApi.addEnterprise)).toBeUndefined()
  // The place that is stored already counts among the grid's others, and is not stored again.
  trouble(world, industryPlaceApi.addEnterprise, { unheard: true })
  await tap('添加行业场所')
  // The backend has stored the place but its answer got lost. Trying again after a reload has to
  // end in success with still one recorded request.
  await screen.findByText(/不会重复提交/)
  await reloadApp()
  await tap('添加行业场所')
  await screen.findByText('行业场所添加成功')
  expect(sentTo(world, industryPlaceApi.addEnterprise)).toHaveLength(1)
  // The form sends the number of other places plus one. With 4 others it sends 5, and once the
  // place is stored the grid holds 5, which is what the filter counts.
  expect(lastSent(world, industryPlaceApi.addEnterprise)).toMatchObject({
    gridId: user.current.orgId,
    contactMobile: '13800010002',
    sort: industryPlaces(world).filter(({ gridId }) => gridId === user.current.orgId).length,
    type: '餐饮店',
    address: '岚江州松岭县云溪乡王家湾村',
    izFocusOnIndustryPlace: 1,
    focusOnDetaillId: '',
    focusOnDetaillName: '',
  })
})

test('a change keeps position, address and everything else that the form does not show', async () => {
  const { world } = openApp(page('updateAddGridEnt?id=place-3'), VILLAGE)
  // A copy, so that a change made to the stored object itself can't alter the expectation as well.
  const before = { ...industryPlaces(world)[2]! }
  await write('请填写场所名称', '新名称')
  // A landline number is accepted here, whereas adding a place above insists on a mobile number.
  await write('请填写联系人联系电话', '0859-7654321')
  await tap('更新')
  await screen.findByText('更新成功')
  expect(industryPlaces(world)[2]).toEqual({ ...before, name: '新名称', contactMobile: '0859-7654321' })
})

test.each([
  ['gridEnterpriseDetail', '添加时间'],
  ['detail', '综合评估'],
] as const)('the village removes a place; a township only reads it: %s', async (name, part) => {
  const detail = page(`${name}?id=place-1`)
  const { world, unmount } = openApp(detail, VILLAGE)
  await tap('移除')
  await screen.findByText(/^请确认是否将“.+”从王家湾村第.网格移除？$/)
  await tap('确定')
  await screen.findByText('已移除！')
  expect(industryPlaces(world).some(({ id }) => id === 'place-1')).toBe(false)
  unmount()

  openApp(detail)
  // Waits until the record is displayed; on a page still loading, the absence of the buttons would
  // prove nothing.
  await screen.findByText(part)
  expect(screen.queryByRole('button', { name: /移除|更新/ })).toBeNull()
})

test('the list masks who runs a place and starts from the own region on every show', async () => {
  const { world } = openApp(page('index'))
  const own = await screen.findByRole('button', { name: '云溪乡' })
  expect(screen.queryByRole('button', { name: '新增' })).toBeNull()
  await fireEvent.click(own)
  await tap('王家湾村')
  await tap('确定')
  const [first] = await screen.findAllByRole('button', { name: /王家湾村第.网格/ })
  // Ten stars and the last digit, or the note that no number is filled in.
  expect(first!.textContent).toMatch(/实际管理者电话(\*{10}\d|未填写)/)
  await fireEvent.click(first!)
  await screen.findByText('综合评估')
  await tap('返回')
  await screen.findByRole('button', { name: '云溪乡' })
  // One request on opening, one for the chosen village and one after coming back, which asks for
  // the township again instead of keeping the choice.
  expect(
    sentTo(world, industryPlaceApi.getEnterpriseList).map((query) => (query as { code: string }).code),
  ).toEqual(['990821100000', '990821100001', '990821100000'])
})

test('a quarter without an evaluation can be evaluated from the record', async () => {
  const { world } = openApp(page('detail?id=place-1'), VILLAGE)
  const year = new Date().getFullYear()
  const [place, other] = industryPlaces(world)
  // Any evaluation of the first two places serves as a pattern; at least one of them must have
  // one.
  const sample = [...place!.evaluations, ...other!.evaluations][0]!
  // Leaves just the second quarter of last year evaluated, so the third is open whatever today's
  // date is.
  place!.evaluations = [{ ...sample, year: year - 1, quarter: 2 }]

  // Looks the slots up afresh on each call, because the app is reloaded between two uses.
  const slotsNow = async () => {
    const record = (await screen.findByText(`${year - 1}年评估记录`)).closest('details')!
    return [...record.querySelectorAll('section')]
  }
  const slots = await slotsNow()
  expect(slots.map((slot) => slot.textContent!.slice(0, 8))).toEqual([
    '一季度评估结果 ',
    '二季度评估结果 ',
    '三季度评估结果 ',
    '四季度评估结果 ',
  ])
  expect(slots[1]!.textContent).toContain('评估单位')
  expect(slots[2]!.textContent).toMatch(/未评估 ?，去评估/)
  expect(slots[2]!.textContent).not.toContain('当前')

  const choose = async () =>
    fireEvent.click(within((await slotsNow())[2]!).getByRole('button', { name: '去评估' }))
  const grounds = '治安案件XX起、矛盾纠纷XX起、投诉XX起'
  await choose()
  await screen.findByText(`请在此录入${year - 1}年三季度评估结果`)
  await write(grounds, '旧的')
  await tap('暂不评估')
  // Declining drops both the text and the chosen quarter, even across a reload: saving then finds
  // no grounds and sends nothing.
  await reloadApp()
  await tap('保存评估')
  await screen.findAllByText('请输入评估依据')
  expect(sentTo(world, industryPlaceApi.addEvaluation)).toEqual([])

  await choose()
  await write(grounds, '投诉1起')
  trouble(world, industryPlaceApi.addEvaluation, { unheard: true })
  await tap('保存评估')
  await screen.findByText(/不会重复提交/)
  // After a lost answer the opposite holds: quarter and text are still there, and saving again
  // leaves a single recorded request. Level 1 is what goes out when none is picked.
  await reloadApp()
  await tap('继续')
  await screen.findByText(`请在此录入${year - 1}年三季度评估结果`)
  await tap('保存评估')
  await screen.findByText(/投诉1起/)
  expect(sentTo(world, industryPlaceApi.addEvaluation)).toMatchObject([
    { mainId: 'place-1', year: year - 1, quarter: 3, evaluationLevel: 1, evaluationBaseOn: '投诉1起' },
  ])
})

test('a quarter that a colleague has evaluated meanwhile is not asked for any more', async () => {
  const { world } = openApp(page('detail?id=place-1'), VILLAGE)
  const [place, other] = industryPlaces(world)
  const sample = [...place!.evaluations, ...other!.evaluations][0]!
  place!.evaluations = []
  await write('治安案件XX起、矛盾纠纷XX起、投诉XX起', '投诉1起')
  // Stored behind the back of the open page, which still offers its form; the clash shows only on
  // saving.
  place!.evaluations = [{ ...sample, ...currentQuarter() }]
  await tap('保存评估')
  await screen.findByText(/当前季度已完成评估/)
})

test('a slot tells that this quarter is evaluated, also by the number of its level alone', async () => {
  const world = startWorld()
  const { year, quarter } = currentQuarter()
  // One entry per quarter so far, the last one filled. In the third quarter that is two empty
  // objects and then quarter "3" with level "3", numbers as text and no description.
  const yearEvaluationRecord = Array.from({ length: quarter }, (_, index) =>
    index === quarter - 1
      ? { quarter: String(quarter), evaluationLevel: '3', evaluationLevelDesc: null }
      : {},
  )
  industryPlaces(world)[0]!.evaluations = []
  trouble(world, industryPlaceApi.getEvaluationJson, { data: [{ year: String(year), yearEvaluationRecord }] })
  openApp(page('detail?id=place-1'), VILLAGE, world)
  await screen.findByText('当前季度已完成评估,请点击评估记录查看')
  // The word has to be derived from level 3, as the description is null; `getByText` throws if it
  // is missing.
  screen.getByText('差')
})

test('a place that could not be read is neither evaluated nor said to be', async () => {
  const world = startWorld()
  trouble(world, industryPlaceApi.getEnterpriseDetail, { refuse: '服务维护中' })
  openApp(page('detail?id=place-1'), VILLAGE, world)
  await screen.findByText('服务维护中')
  // Without the record, it is unknown whether the quarter is evaluated, so neither the form nor
  // the notice may appear.
  expect(screen.queryByText(/当前季度已完成评估|保存评估/)).toBeNull()
})
