/*
 * Checks how responsible persons of a grid are removed and added when the stored list changes
 * between reading and saving. The pages run against a sandbox world whose list the tests replace
 * midway, as a colleague would. `storedIds` tells what the world holds in the end, `savedIds`
 * which whole lists were sent, so a save too many shows up even if the result looks right.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { responsible } from '@sandbox/grids/responsible'
import type { World } from '@sandbox/machinery/world'
import { userByRole } from '@sandbox/prefecture/users'
import { openApp, reloadApp, sentTo, trouble } from '@test/app'
import { chooseFirst, tap } from '@test/hands'
import { responsibleApi } from './api'
import type { ResponsibleList } from './records'

const GRID = 'grid-990821100001-1'
/**
 * `as const` keeps the exact address as the type, where a plain template would widen to `string`.
 */
const page = (name: 'responsibleList' | 'addResponsibleGrid') =>
  `/grassrootsGovernance/gridManagement/grid/${name}?id=${GRID}` as const

const storedIds = (world: World) =>
  responsible(world)
    .get(GRID)!
    .map(({ targetUserId }) => targetUserId)
const savedIds = (world: World) =>
  (sentTo(world, responsibleApi.addResponsible) as ResponsibleList[]).map(({ responsiblePersonVOS }) =>
    responsiblePersonVOS.map(({ targetUserId }) => targetUserId),
  )

async function remove(place: number) {
  const cards = await screen.findAllByRole('article')
  await fireEvent.click(within(cards[place]!).getByRole('button', { name: '移除责任人' }))
}

test('whoever is removed leaves all his slots, and somebody always stays', async () => {
  const { world } = openApp(page('responsibleList'))
  const [first, second] = responsible(world).get(GRID)!
  // The list is A, B, A. Cancelling saves nothing; removing the first card then drops both entries
  // of A and leaves B.
  responsible(world).set(GRID, [first!, second!, { ...first!, id: 'twice', targetUserSort: 3 }])

  await remove(1)
  await tap('取消')
  await remove(0)
  await tap('确认')
  await tap('知道了')
  // The list is read anew after a removal; without this wait the next click could hit an old card.
  await expect.poll(() => screen.getAllByRole('article')).toHaveLength(1)
  await remove(0)
  // The last card is refused before any question, so just one save, that of B alone, is expected.
  await screen.findByText('责任人不能为零')
  expect(savedIds(world)).toEqual([[second!.targetUserId]])
})

test('somebody is removed also when that leaves the same list as a removal whose reply got lost', async () => {
  const { world } = openApp(page('responsibleList'))
  const [first, second, third] = responsible(world).get(GRID)!
  responsible(world).set(GRID, [first!, second!])
  // The removal of B is stored as A alone, but the app never hears of it.
  trouble(world, responsibleApi.addResponsible, { unheard: true })
  await remove(1)
  await tap('确认')
  await screen.findByText(/不会重复提交/)
  // Removing C from A and C leaves A alone once more. Only the removed persons, which
  // `changeResponsible` adds to its key, tell this from a repeat of the first removal.
  responsible(world).set(GRID, [first!, third!])
  await reloadApp()
  await remove(1)
  await tap('确认')
  await tap('知道了')
  expect(storedIds(world)).toEqual([first!.targetUserId])
})

test('the last one stays also when a colleague has removed the others meanwhile', async () => {
  const { world } = openApp(page('responsibleList'))
  await screen.findAllByRole('article')
  const [first] = responsible(world).get(GRID)!
  // The page still shows the old cards, so its own check lets the removal pass. The list read just
  // before saving holds A alone and would end up empty, which stops it.
  responsible(world).set(GRID, [first!])
  await remove(0)
  await tap('确认')
  await screen.findByText('责任人不能为零')
  expect(responsible(world).get(GRID)).toEqual([first])
})

test('a person is added, by default in a free slot, to the list as it is stored, which has to be read first and stays in order', async () => {
  const { world } = openApp(page('addResponsibleGrid'))
  const [, second, third] = responsible(world).get(GRID)!
  // With only the second person stored the first slot is free, and the form has to offer it.
  responsible(world).set(GRID, [second!])
  await tap('确认添加')
  await screen.findByText('请填写必填内容')

  await fireEvent.click(screen.getAllByText('请选择责任人')[0]!)
  await fireEvent.click(await screen.findByText('云溪乡综治中心'))
  await fireEvent.click((await screen.findAllByText('选择'))[0]!)
  await chooseFirst('请选择责任人类型')
  expect(screen.getByPlaceholderText<HTMLInputElement>('请选择责任人类型').value).toBe('第一责任人')
  await fireEvent.update(screen.getByPlaceholderText('请填写责任人包保要求......'), '每月走访')

  // This hits one request only. A list that can't be read must not be replaced, so the store stays
  // as it was.
  trouble(world, responsibleApi.queryListBizId, { refuse: '服务维护中' })
  await tap('确认添加')
  await screen.findByText('责任人添加失败：服务维护中')
  expect(storedIds(world)).toEqual([second!.targetUserId])

  trouble(world, responsibleApi.addResponsible, { lost: true })
  await tap('确认添加')
  await screen.findByText(/不会重复提交/)
  // A second try leaves what a colleague has stored meanwhile.
  responsible(world).set(GRID, [second!, third!])
  // Taken before the save, which changes the store.
  const before = storedIds(world)
  // Other words for the same person make no second entry.
  await fireEvent.update(screen.getByPlaceholderText('请填写责任人包保要求......'), '每周走访')
  trouble(world, responsibleApi.queryListBizId, { delay: 50 })
  await tap('确认添加')
  await screen.findByText('责任人添加成功')
  // The lost try doesn't count as sent, so one list remains: the new person in slot one, then the
  // two stored ones.
  expect(savedIds(world)).toEqual([[userByRole(world, 'xiangjizongzhizhongxin_01').id, ...before]])
})

test('only townships see buttons', async () => {
  openApp(page('responsibleList'), 'xianshizongzhizhongxin_01')
  // Buttons could be absent merely because nothing has loaded yet, so the cards have to be there
  // first.
  await screen.findAllByRole('article')
  expect(screen.queryByRole('button', { name: /责任人$/ })).toBeNull()
})
