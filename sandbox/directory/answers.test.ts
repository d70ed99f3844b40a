/*
 * Checks the directory through its backend calls: adding a user, walking the organisation tree and
 * listing the people who can be given work. Each test starts its own world and signs somebody in
 * before the first call, because answers such as adding a user depend on the organisation of
 * whoever asks.
 */
import { expect, test } from 'vitest'
import { signIn, startWorld } from '@test/app'
import { orgApi, systemUserApi } from '@/backend/userApi'
import { regionTree } from '../prefecture/regions'

test('a user who was added is found by his name and holds his role', async () => {
  signIn(startWorld(), 'cun_role1')
  const orgId = 'grid-990821100001-1'
  const { data: roles } = await systemUserApi.fetchRolesListByOrgId({ orgId })
  // His role is whichever the grid's list names first, and the search by wg_01 below finds him
  // only if that is the one.
  const user = {
    name: '岳新来',
    account: '13700000001',
    idCard: '990821199001010015',
    orgId,
    password: 'Neu-2027',
    roleIds: [roles[0]!.id],
    hideContact: 1,
    hideMobile: 1,
    sort: 99,
    izStaff: 0,
    posIdList: [],
  }
  expect((await systemUserApi.addUser(user)).code).toBe(0)
  // The second call sends the same account, so it is refused. A refusal comes back as code 1 with
  // its text and does not reject the promise.
  expect(await systemUserApi.addUser(user)).toMatchObject({ code: 1, desc: '该手机号已有账号' })

  const everywhere = await systemUserApi.getSystemUserList({ name: '岳新来', orgId: '', izGlobal: 0 })
  expect(everywhere.data.content).toMatchObject([{ account: user.account, organization: { id: orgId } }])
  const holding = await systemUserApi.getUserByRoleIdAndOrgID({ roleId: 'wg_01', orgId })
  expect(holding.data.map(({ name }) => name)).toContain('岳新来')
  // The question names the grid, yet the answer comes from the village above it.
  const secretary = await systemUserApi.getUserByRoleIdAndOrgID({ roleId: 'cun_role1', orgId })
  expect(secretary.data[0]!.organization.name).toBe('王家湾村')
})

test('every entry of the organisation tree leads back to the level that lists it', async () => {
  const world = startWorld()
  signIn(world, 'zhoujizongzhizhongxin_03')
  const top = regionTree(world)
  for (const { id } of [top, top.children[0]!, top.children[0]!.children[0]!.children[0]!]) {
    const { data: nodes } = await orgApi.fetchOrgListByOrgId({ parentId: id })
    const parents = await Promise.all(nodes.map((node) => orgApi.fetchOrgDetailById({ orgId: node.id })))
    // Comparing sets also catches an empty list, which would give an empty set instead of the one
    // id.
    expect(new Set(parents.map(({ data }) => data.parentOrg!.id))).toEqual(new Set([id]))
  }
})

test('only who can open what he is sent is offered', async () => {
  signIn(startWorld(), 'cun_role1')
  const { data } = await systemUserApi.getSystemUserPageList({ page: 1, limit: 9999, name: '' })
  const accounts = data.content.map(({ account }) => account)
  expect(accounts).toContain('13800070010')
  // The border defence has pages of its own; the other account is closed.
  expect(accounts).not.toContain('13800080001')
  expect(accounts).not.toContain('13800090001')
})
