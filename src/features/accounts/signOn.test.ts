/*
 * Checks the sign-ons that follow the one to the worker backend: governance, border defence and
 * tobacco. Each test signs a sandbox user in, runs a sign-on, often with a reply spoiled
 * beforehand, and compares the stored keys. The common rule is that a missing answer leaves the
 * storage as it was, while a clear refusal by tobacco empties its keys.
 */
import { expect, test } from 'vitest'
import { signIn, startWorld, trouble } from '@test/app'
import { userByAccount } from '@sandbox/prefecture/users'
import { clearStorage } from '@/backend/session'
import { storage } from '@/kit/storage'
import { loginApi, tobaccoAuthApi } from './api'
import { readBorderUser, signOnBorder } from './border'
import { handleLoginJCZL, signOnTobacco } from './governance'

function signInAs(account: string) {
  const world = startWorld()
  return { world, user: signIn(world, userByAccount(world, account)!) }
}
const tobaccoKeys = () => [storage.get('userIdSYZL'), storage.get('orgIdSYZL')]

test('staff of tobacco units are signed on to their backend, all others hold nothing', async () => {
  const { world, user } = signInAs('13800070006')
  expect(await signOnTobacco()).toBe(true)
  expect(tobaccoKeys()).toEqual([user.id, 'unit-990821000000-3'])
  expect((await tobaccoAuthApi.getCurrentUserInfo()).data).toMatchObject({
    currentOrg: { name: '松岭县烟草专卖局' },
    roleCodeList: ['business_user'],
  })
  // In these three cases the sign-on throws, which signOnTobacco takes for "no answer": with a
  // token stored it keeps everything and answers true. The refusal further down is an answer, so
  // the keys become null.
  for (const outcome of [{ lost: true }, { status: 502 }, { code: 500 }] as const) {
    trouble(world, tobaccoAuthApi.tobaccoSSOlogin, outcome)
    expect(await signOnTobacco()).toBe(true)
    expect(tobaccoKeys()).toEqual([user.id, 'unit-990821000000-3'])
  }
  trouble(world, tobaccoAuthApi.tobaccoSSOlogin, { refuse: '账号已停用' })
  expect(await signOnTobacco()).toBe(false)
  expect(tobaccoKeys()).toEqual([null, null])

  signInAs('13800030006')
  expect(await signOnTobacco()).toBe(false)
  expect(tobaccoKeys()).toEqual([null, null])
})

test('a tobacco backend that does not answer holds nobody, and its own pages wait for their token', async () => {
  const { world } = signInAs('13800070006')
  // Without this token signOnGovernance goes through renew('tobacco') and does not wait for it.
  // The user is therefore back before the 300 ms are over, and the tobacco request joins the wait.
  storage.remove('tokenSYZL')
  trouble(world, tobaccoAuthApi.tobaccoSSOlogin, { delay: 300 })
  expect(await handleLoginJCZL()).toBeDefined()
  expect(storage.get('tokenSYZL')).toBeUndefined()
  expect((await tobaccoAuthApi.getCurrentUserInfo()).code).toBe(0)
  storage.set('tokenSYZL', 'refused')
  expect((await tobaccoAuthApi.getCurrentUserInfo()).code).toBe(0)
})

test('a user with a border account is signed on there, one without is told why', async () => {
  const { user } = signInAs('13800070010')
  const token = storage.get('token')
  expect((await signOnBorder(user.account)).grant).toBeDefined()
  await readBorderUser()
  expect(storage.get('qbgfRoles')).toEqual([{ code: 'staff_01' }, { code: 'town_admin' }])
  // The border sign-on fills keys of its own and must leave the worker's token alone.
  expect([storage.get('qbgfUserName'), storage.get('token')]).toEqual([user.name, token])
  expect(await signOnBorder('13800030006')).toEqual({ desc: '没有强边固防账号' })
  expect(storage.get('qbgfUserName')).toBe(user.name)
})

test('a renewal that fails, or comes after the sign-out, leaves everything as it was', async () => {
  const { world } = signInAs('13800030006')
  // The spread copies every stored pair, so a single key written by a failed renewal would show.
  const before = { ...localStorage }
  trouble(world, loginApi.getLoginStatus, { refuse: '维护中' })
  expect(await handleLoginJCZL()).toBeUndefined()
  // Trouble set for loginJCZLSSO also meets the renewal, which calls loginJCZLSSOAndRefresh.
  trouble(world, loginApi.loginJCZLSSO, { status: 502 })
  expect(await handleLoginJCZL()).toBeUndefined()
  expect({ ...localStorage }).toEqual(before)

  // By the time a reply could arrive the token is gone, and without it signOnGovernance stores
  // nothing.
  const late = handleLoginJCZL()
  await clearStorage()
  await late
  expect(storage.get('tokenJCZL')).toBeUndefined()
})

test('somebody to whom no role was given yet signs on again and again', async () => {
  const { world } = signInAs('13800030006')
  const data = { access_token: 'new', expand: { ...storage.get('JCUserInfo')!, lastLoginRoles: null } }
  // The second round is the one where the stored user has no role either. postOf then gives the
  // organisation's id followed by "undefined" on both sides, so the post counts as unchanged. The
  // missing role id is stored as an empty string.
  for (const _ of [1, 2]) {
    trouble(world, loginApi.loginJCZLSSO, { data })
    expect(await handleLoginJCZL()).toBeDefined()
  }
  expect([storage.get('tokenJCZL'), storage.get('JCZLBusinessRoleId')]).toEqual(['new', ''])
})
