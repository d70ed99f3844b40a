import { expect, test } from 'vitest'
import { signIn, startWorld } from '@test/app'
import { systemUserApi } from '@/backend/userApi'
import { disputesApi } from '@/features/disputes/api'
import type { DisputeDraft } from '@/features/disputes/records'
import { disputes } from './disputes/records'
import type { World } from './machinery/world'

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
const correct = (world: World, flowStatus: number) => {
  const { id } = disputes(world).find(
    (dispute) => dispute.flowStatus === flowStatus && dispute.happenRegionCode.startsWith('990821100'),
  )!
  return disputesApi.editDisInfo({ id } as DisputeDraft)
}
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
])('nobody changes what is not his: %s', async (_, role, change, refusal) => {
  const world = startWorld()
  signIn(world, role)
  expect(await change(world)).toMatchObject({ code: 1, desc: refusal })
})
