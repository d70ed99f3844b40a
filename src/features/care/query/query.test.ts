import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, openApp, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { needHelpPersons } from '@sandbox/care/records'
import type { World } from '@sandbox/machinery/world'
import { packed, topPage, type PageAddress } from '@/kit/pages'
import { useProtocolApi } from '../api'

const QUERY = '/grassrootsGovernance/wenkong/needHelPersonnelQuery'
const personsIn = (world: World, code: string, level: string) =>
  needHelpPersons(world).filter(
    ({ regionCode, levelName }) => regionCode.startsWith(code) && levelName === level,
  )

test('every figure opens as many persons as it tells, down to a township', async () => {
  const world = startWorld()
  // Somebody of two kinds is still one person.
  const [one] = personsIn(world, '990821', '帮扶一类')
  one!.detailSet = [
    { id: 'person-class-1-1', name: '严重精神障碍患者' },
    { id: 'person-class-1-2', name: '扬言极端行为人员' },
  ]
  openApp(`${QUERY}/needHelPersonnelSearch`, 'xianshizongzhizhongxin_01', world)
  await tap('查询')
  const county = personsIn(world, '990821', '帮扶一类')
  await tap(`${county.length}人 帮扶一类`)
  await screen.findByRole('heading', { name: `松岭县帮扶对象类别: ${county.length}` })
  await tap('返回')

  await tap('云溪乡帮扶对象')
  const township = personsIn(world, '990821100', '帮扶二类')
  await tap(`${township.length}人 帮扶二类`)
  const petitioners = township.filter(({ detailSet }) => detailSet[0]!.name === '非正常上访')
  await tap(`非正常上访 ${petitioners.length}`)
  await expect.poll(() => screen.queryAllByRole('article').length).toBe(Math.min(10, petitioners.length))
  expect(screen.getByText('纳入原因：非正常上访')).toBeTruthy()
})

const mine = (world: World) => needHelpPersons(world).find(({ id }) => id === 'person-1')!
const listOf = (name: string) =>
  `${QUERY}/preciseQueryList?queryData=${encodeURIComponent(packed({ name }))}` as PageAddress

test.each([
  ['zhoujizongzhizhongxin_02', true],
  ['zhoujizongzhizhongxin_03', false],
  ['xianshizongzhizhongxin_01', true],
  ['xianshizongzhizhongxin_05', false],
  ['xiangjizongzhizhongxin_03', true],
  ['xiangjizongzhizhongxin_04', false],
  // These two answer for the person.
  ['cun_role1', true],
  ['wg_02', true],
  ['cun_role3', false],
])('a name that is looked for opens the list, where %s sees it in full: %s', async (role, inFull) => {
  const world = startWorld()
  const person = mine(world)
  openApp(listOf(person.name), role, world)
  const { name, mobile } = person
  await screen.findAllByText(inFull ? name : name.replace(/.(?=.)/g, '*'))
  const shown = inFull ? mobile : `${mobile.slice(0, 3)}******${mobile.slice(-2)}`
  expect(screen.getAllByText(shown, { exact: false })).not.toHaveLength(0)
})

test('somebody who works for a grid finds those of his whole village, and behind a figure those of his grid', async () => {
  const world = startWorld()
  const there = needHelpPersons(world).filter(({ regionCode }) => regionCode === '990821100001')
  const own = there.filter(({ reGridId }) => reGridId === 'grid-990821100001-1')
  expect(there.length).toBeGreaterThan(own.length)
  openApp('/grassrootsGovernance/search/index', 'wg_02', world)
  await fireEvent.click(await screen.findByRole('tab', { name: '帮扶对象查询' }))
  await tap('查询')
  await expect.poll(() => screen.queryAllByRole('article')).toHaveLength(Math.min(10, there.length))
  as(world, 'wg_02').open(`${QUERY}/preciseQueryListNew?pageName=帮扶对象`)
  await expect.poll(() => screen.queryAllByRole('article')).toHaveLength(Math.min(10, own.length))
})

test('the agreement is signed once by each user, and brought to mind once a day', async () => {
  const { world } = openApp(`${QUERY}/preciseQueryListNew`, 'xianshizongzhizhongxin_03')
  trouble(world, useProtocolApi.signUseProtocol, { refuse: '服务维护中' })
  const agree = async () => fireEvent.click(await screen.findByRole('checkbox'))
  await agree()
  await screen.findByText('服务维护中')
  await agree()
  await expect.poll(() => screen.queryByRole('checkbox')).toBeNull()

  as(world, 'xianshizongzhizhongxin_03').open(`${QUERY}/preciseQueryListNew`)
  await tap('知晓并同意')
  expect(screen.queryByRole('button', { name: '知晓并同意' })).toBeNull()
  as(world, 'xianshizongzhizhongxin_04').open(`${QUERY}/preciseQueryListNew`)
  await screen.findByRole('checkbox')
  await fireEvent.click(document.querySelector('.van-popup__close-icon')!)
  await expect.poll(() => topPage()!.path).not.toBe(`${QUERY}/preciseQueryListNew`)
})

test('somebody is found by what was copied from elsewhere, with its blanks and invisible marks', async () => {
  const { world } = openApp('/grassrootsGovernance/search/index')
  await fireEvent.click(await screen.findByRole('tab', { name: '帮扶对象查询' }))
  const { name, idCard, mobile } = needHelpPersons(world).find(({ regionCode }) =>
    regionCode.startsWith('990821100'),
  )!
  await write('请输入帮扶对象姓名查询', `${name} `)
  await write('请输入帮扶对象身份证号查询', `${idCard.slice(0, 6)} ${idCard.slice(6)}`.toLowerCase())
  await write('请输入帮扶对象联系方式查询', `\u202d${mobile}\u202c`)
  await tap('查询')
  expect(await screen.findAllByRole('article')).toHaveLength(1)
})

test('from its tab of the search page, a query leads to the persons themselves', async () => {
  openApp('/grassrootsGovernance/search/index')
  await fireEvent.click(await screen.findByRole('tab', { name: '帮扶对象查询' }))
  await tap('查询')
  await expect.poll(() => topPage()!.path).toBe(`${QUERY}/preciseQueryListNew`)
  expect(await screen.findAllByRole('article')).toHaveLength(10)
})
