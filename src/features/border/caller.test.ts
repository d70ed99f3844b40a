import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo, signIn, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { DEMO_PASSWORD, userByAccount } from '@sandbox/prefecture/users'
import { borderAuthApi } from '@/features/accounts/api'
import { signOnBorder } from '@/features/accounts'
import { topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { checkPointReportApi, damageReportApi } from './api'

const WORKER = '13800070010'
const page = { page: 1, limit: 10 }
const damages = { ...page, categoryCode: '', damageDegreeCode: '' }

test('a mobile number alone gives nobody a session', async () => {
  startWorld()
  expect(await signOnBorder(WORKER)).toEqual({ desc: '请先登录' })
  expect(storage.get('tokenQBGF')).toBeUndefined()
})

test('a worker whose border token is refused is signed on again, once for all requests', async () => {
  const world = startWorld()
  const { account } = signIn(world, userByAccount(world, WORKER)!)
  await signOnBorder(account)
  storage.set('tokenQBGF', 'gone')
  const replies = await Promise.all([
    damageReportApi.queryDamageReportList(damages),
    checkPointReportApi.queryPointReportList(page),
  ])
  expect(replies.map(({ code }) => code)).toEqual([0, 0])
  expect(sentTo(world, borderAuthApi.borderOtplogin)).toHaveLength(2)
})

test('who has no other account gets new tokens, or signs in again and goes on with his report', async () => {
  const world = startWorld()
  openApp('/strongBoderProtection/index', userByAccount(world, '13800080001')!, world)
  storage.set('deviceId', 'phone-1')
  await fireEvent.click(await screen.findByRole('button', { name: '损坏上报' }))
  await write('请填写损坏范围......', '两根界桩')
  storage.set('tokenQBGF', 'gone')
  expect((await damageReportApi.queryDamageReportList(damages)).code).toBe(0)
  storage.set('tokenQBGF', 'gone')
  trouble(world, borderAuthApi.getOtpToolCode, { refuse: '账号已停用' })
  await expect(damageReportApi.queryDamageReportList(damages)).rejects.toMatchObject({ statusCode: 401 })
  await tap('密码登录')
  await waitFor(() => expect(storage.get('qbgfUesrId')).toBeUndefined())
  await write('请输入手机号', '13800080001')
  await write('请输入密码', DEMO_PASSWORD)
  await fireEvent.click((await screen.findAllByRole('button', { name: '密码登录' }))[0]!)
  await waitFor(() => expect(topPage()?.path).toBe('/strongBoderProtection/damageReport/report'))
  await screen.findByDisplayValue('两根界桩')
  expect(storage.get('qbgfOrgName')).toBe('云溪乡派出所')
})

test('without a border account reports are read with the token of the governance backend', async () => {
  const world = startWorld()
  signIn(world, 'xianshizongzhizhongxin_03')
  const { data } = await checkPointReportApi.queryPointReportList(page)
  expect(data.content.length).toBe(10)
  await expect(damageReportApi.queryDamageReportList(damages)).rejects.toMatchObject({ statusCode: 401 })
})
