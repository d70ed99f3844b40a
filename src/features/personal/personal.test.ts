/*
 * Runs the pages for colleagues and points against a sandbox world, in which `trouble` replaces
 * the answer of a single request. The tests act through what is on the screen and then check the
 * texts, the requests that were sent or the page on top. Expected figures and people are taken
 * from the same world, so they hold whatever data it is filled with.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { encrypt } from '@/backend/ciphers'
import { systemUserApi } from '@/backend/userApi'
import { openPage, topPage } from '@/kit/pages'
import { scanner } from '@/kit/scanner'
import { as, openApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { residents } from '@sandbox/prefecture/residents'
import { userByRole, users } from '@sandbox/prefecture/users'
import { earnedBy, sumOf } from '@sandbox/personal/points'
import { pointsApi } from './api'

test('a colleague joins by his code, with the role that was ticked and not its namesake', async () => {
  const { world } = openApp('/user/organization/orgUserList', 'xiangjizongzhizhongxin_06')
  // The number has to end in X, since the code below carries it in lower case: an "x" goes in, and
  // the request must hold "X" again.
  const person = [...residents(world).values()].find(
    ({ gridId, mobile, idCard }) => gridId && mobile && idCard.endsWith('X'),
  )!
  await tap('扫码添加用户')
  await waitFor(() => expect(scanner.answer).toBeTruthy())
  // A text that is no personal code makes `idCardOf` return undefined instead of throwing, which
  // the page reports.
  scanner.answer!('https://elsewhere.example')
  await screen.findByText('二维码信息错误！')

  // Two roles share a name and differ only in their id, so a page that went by names would send
  // the wrong one or both. The third must not be offered at all.
  trouble(world, systemUserApi.fetchRolesListByOrgId, {
    data: [
      { id: 'xiangjizongzhizhongxin_05', name: '工作人员' },
      { id: 'xiangjizongzhizhongxin_01', name: '工作人员' },
      { id: 'pfqj_gzz_zy', name: '普法组员' },
    ],
  })
  await tap('扫码添加用户')
  await waitFor(() => expect(scanner.answer).toBeTruthy())
  scanner.answer!(encrypt(JSON.stringify({ idCard: person.idCard.toLowerCase() })))
  // The first of the two namesakes is ticked, which is the one ending in _05.
  await fireEvent.click((await screen.findAllByRole('checkbox', { name: '工作人员' }))[0]!)
  expect(screen.queryByText('普法组员')).toBeNull()
  await write('请输入密码', 'a')
  await tap('确认添加')
  await screen.findByText('用户添加失败：密码应为数字、字母、特殊字符混合组合')
  // Only the password is written anew; the tick from before the refusal has to survive.
  await write('请输入密码', 'Abc@2026')
  await tap('确认添加')
  await screen.findByText('用户添加成功')
  expect(sentTo(world, systemUserApi.addUser).at(-1)).toMatchObject({
    roleIds: ['xiangjizongzhizhongxin_05'],
    idCard: person.idCard,
  })
  // The name was never typed, so it must have come from the resident with that identity number.
  expect([...users(world).values()].at(-1)).toMatchObject({ name: person.name })
})

test('everybody sees his own points, whoever used the phone before', async () => {
  // `totalPoints` is stored under a key without a user id. A total left by the first user would
  // therefore turn up as the second one's.
  const world = startWorld()
  const [first, second] = ['wg_02', 'cun_role1'].map((role) => userByRole(world, role))
  for (const user of [first!, second!]) {
    as(world, user).open('/user/integral/index')
    const all = sumOf(earnedBy(world, user.id))
    await waitFor(() => expect(document.querySelector('.river')!.textContent).toContain(`总积分:${all}`))
  }
})

test('points that cannot be read are told from having none', async () => {
  const world = startWorld()
  trouble(world, pointsApi.queryMypointsList, { lost: true })
  // The list and the total are separate requests, so both have to fail. The total then shows a
  // dash, as 0 would claim that nothing was earned.
  trouble(world, pointsApi.queryMyselfContent, { lost: true })
  as(world, 'wg_02').open('/user/integral/index')
  await screen.findByText('网络连接失败，请检查网络后重试')
  expect(document.querySelector('.river')!.textContent).toContain('总积分:—')
})

test('without his record a colleague still has his figures, and the user the way to his unit', async () => {
  const world = startWorld()
  const { id } = userByRole(world, 'wg_02')
  // Only the record fails; the figures come from other requests and must appear beside the error.
  trouble(world, systemUserApi.getUserInfo, { status: 500 })
  openApp(`/user/userinfo/searchUserInfoDetail?userId=${id}&orgId=1`, 'wg_02', world)
  await screen.findByText('服务器繁忙，请稍后重试')
  await screen.findByText('登记矛盾纠纷')
  trouble(world, systemUserApi.getUserInfo, { status: 500 })
  openPage('/user/userinfo/userinfo')
  // The way to the unit has to work although the user's record could not be read.
  await fireEvent.click(await screen.findByText('所在单位'))
  expect(topPage()?.path).toBe('/user/organization/organization')
})
