import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo, signIn, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { DEMO_PASSWORD, userByAccount } from '@sandbox/prefecture/users'
import { borderAuthApi } from '@/features/accounts/api'
import { signOnBorder } from '@/features/accounts'
import { openPage, topPage } from '@/kit/pages'
import { loseSession } from '@/backend/session'
import { storage } from '@/kit/storage'
import { checkPointReportApi, dailyWorkReportApi, damageReportApi } from './api'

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

test.each([
  ['at once', false],
  ['from the apps tab, where the border defence has not answered', true],
])(
  'a worker who is signed out over a border report sends it after he has signed in again, %s',
  async (_, isLost) => {
    const world = startWorld()
    openApp('/pages/governance/index2', userByAccount(world, WORKER)!, world)
    storage.set('deviceId', 'phone-1')
    await waitFor(() => expect(storage.get('qbgfRegionCode')).toBeDefined())
    openPage('/strongBoderProtection/workDaily/report')
    await screen.findByText('巡逻次数')
    loseSession('账号在其他设备登录')
    await tap('密码登录')
    await write('请输入手机号', WORKER)
    await write('请输入密码', DEMO_PASSWORD)
    if (isLost) trouble(world, borderAuthApi.getOtpToolCode, { lost: true })
    await fireEvent.click((await screen.findAllByRole('button', { name: '密码登录' }))[0]!)
    if (isLost) {
      await waitFor(() => expect(storage.get('qbgfRegionCode')).toBeDefined())
      expect(topPage()!.path).toBe('/pages/governance/index2')
      openPage('/strongBoderProtection/workDaily/report')
    }
    await tap('立即上报')
    await screen.findByText('日报填写成功！')
    expect(sentTo(world, dailyWorkReportApi.addDailyWorkReport).at(-1)).toMatchObject({
      title: '赵丽工作日报',
      fromRegionCode: storage.get('qbgfRegionCode'),
    })
  },
)

test('without a border account reports are read with the token of the governance backend', async () => {
  const world = startWorld()
  signIn(world, 'xianshizongzhizhongxin_03')
  const { data } = await checkPointReportApi.queryPointReportList(page)
  expect(data.content.length).toBe(10)
  await expect(damageReportApi.queryDamageReportList(damages)).rejects.toMatchObject({ statusCode: 401 })
})
