/*
 * Checks through the client's own calls that the sandbox refuses changes to people without the
 * right to make them, and that a poor rating keeps somebody in the ledger. Each case starts a
 * world, signs in by role, makes the call and compares the refusal's text.
 */
import { expect, test } from 'vitest'
import { signIn, startWorld } from '@test/app'
import { systemUserApi } from '@/backend/userApi'
import { dynamicTurnApi, effectEvaluateApi, levelApi } from '@/features/care/api'
import type { DynamicTurnForm, NeedHelpResidentForm } from '@/features/care/records'
import { disputesApi } from '@/features/disputes/api'
import type { DisputeDraft } from '@/features/disputes/records'
import { needHelpPersons } from './care/records'
import { disputes } from './disputes/records'
import { timeText, type World } from './machinery/world'

/**
 * The two cases that use this differ only in organisation and role; the other fields stay the
 * same.
 */
const newUser = (orgId: string, roleIds: string[]) =>
  systemUserApi.addUser({
    name: '岳新来',
    account: '13700000001',
    idCard: '990821199001010015',
    orgId,
    password: 'Neu-2027',
    roleIds,
    hideContact: 1,
    hideMobile: 1,
    sort: 99,
    izStaff: 0,
    posIdList: [],
  })
/**
 * Takes the first dispute with that status in the township 990821100 and sends nothing but its id,
 * as the refusal is all that matters.
 */
const correct = (world: World, flowStatus: number) => {
  const { id } = disputes(world).find(
    (dispute) => dispute.flowStatus === flowStatus && dispute.happenRegionCode.startsWith('990821100'),
  )!
  return disputesApi.editDisInfo({ id } as DisputeDraft)
}

const GRID = 'grid-990821100001-1'
/**
 * The seeded records must hold at least one person in this grid.
 */
const inGrid = (world: World) => needHelpPersons(world).find(({ reGridId }) => reGridId === GRID)!
const rate = (world: World, evaluationCode: 'GOOD' | 'POOR') =>
  effectEvaluateApi.addEffectEvaluate({
    needHelpResidentId: inGrid(world).id,
    yearMonth: timeText(world.now()).slice(0, 7),
    evaluationCode,
  })

// Each row holds a name, the role that signs in, the change he tries and the refusal he gets.
test.each<[string, string, (world: World) => Promise<{ code: number; desc: string }>, string]>([
  [
    'a user of the prefecture',
    'wg_02',
    () => newUser('org-990800000000', ['zhoujizongzhizhongxin_01']),
    '您只能添加本单位的用户',
  ],
  [
    'a role of another level',
    'wg_02',
    () => newUser('grid-990821100001-1', ['zhoujizongzhizhongxin_01']),
    '该单位没有所选的角色',
  ],
  ['an open dispute', 'cun_role1', (world) => correct(world, 1), '您没有补充该矛盾纠纷的权限'],
  ['a settled dispute', 'xiangjizongzhizhongxin_06', (world) => correct(world, 2), '该矛盾纠纷已办结'],
  ['the rating of help', 'cun_role3', (world) => rate(world, 'GOOD'), '只有帮扶对象所属网格或责任人可以评估'],
  [
    'the ledger',
    'wg_02',
    () => levelApi.addNeedHelpResident({ reGridId: GRID } as NeedHelpResidentForm),
    '您没有添加该网格帮扶对象的权限',
  ],
])('nobody changes what is not his: %s', async (_, role, change, refusal) => {
  // Every row gets a world of its own, and the sign-in comes before the change because the refusal
  // depends on who is calling.
  const world = startWorld()
  signIn(world, role)
  expect(await change(world)).toMatchObject({ code: 1, desc: refusal })
})

test('nobody leaves the ledger while his help was rated poor', async () => {
  const world = startWorld()
  signIn(world, 'wg_02')
  const { id } = inGrid(world)
  // The rating itself has to succeed, or the refusal below would have no cause. The grid's own
  // worker may give it, unlike cun_role3 above.
  expect(await rate(world, 'POOR')).toMatchObject({ code: 0 })
  // An empty level stands for leaving the ledger.
  const afterData = { levelId: '', levelName: '', details: [] }
  const application = {
    bizId: id,
    applyType: '2',
    afterData,
    turnReason: '好转',
  } as unknown as DynamicTurnForm
  expect(await dynamicTurnApi.applyDynamicTurn(application)).toMatchObject({
    desc: '近三次帮扶成效评估中有“差”，暂不支持向下调整',
  })
})
