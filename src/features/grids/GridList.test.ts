/*
 * Runs the grid list in the whole app against a sandbox world and checks what is on the screen
 * together with the requests that were sent. The tests cover paging, a start from query
 * parameters, the way from a card's figure to the police alerts, and recovery from failed
 * requests. Each test opens an app of its own, and `trouble` is set just before the step whose
 * request shall fail.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, reachBottom, sentTo, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { grids } from '@sandbox/grids/records'
import { focusCase } from '../cases/api'
import { gridApi } from './api'

const LIST = '/grassrootsGovernance/gridManagement/grid/index'

test('lists the grids of the own region, newest first, and grows at the bottom', async () => {
  const { world } = openApp(LIST)
  await screen.findAllByRole('article')
  // Matching against an array of one also checks that a single request has gone out so far. Page
  // and limit are expected as strings, and the code is that of the user's own region.
  expect(sentTo(world, gridApi.queryGridList)).toMatchObject([
    { page: '1', limit: '10', code: '990821100000' },
  ])
  expect(screen.getAllByRole('article')).toHaveLength(10)

  await reachBottom()
  await expect.poll(() => screen.getAllByRole('article')).toHaveLength(20)
})

test('takes title and filters from the query', async () => {
  openApp(`${LIST}?pageTitle=重点网格&gridType=2&code=990821000000`)
  await screen.findByRole('heading', { level: 1, name: '重点网格' })
  // The page title has the same text as the tag, so the selector counts only matches inside cards.
  // One tag per card shows that the type filter holds for every row.
  const tags = await screen.findAllByText('重点网格', { selector: 'article *' })
  expect(tags).toHaveLength(screen.getAllByRole('article').length)
})

test.each(['发案情况', '案件警情'])(
  '%s of a grid leads to as many alerts of the police as its card counts',
  async (figure) => {
    const { world } = openApp(LIST)
    // The grid must have alerts, as `findAllByText` fails on none, and its two counts must differ,
    // so that mixing them up would be noticed.
    const { id, name } = grids(world).find(
      (grid) => grid.regionCode.startsWith('990821100') && grid.caseInfNo && grid.caseNo !== grid.caseInfNo,
    )!
    await write('请输入网格名称查询', name)
    const heading = await screen.findByRole('heading', { name: new RegExp(name) })
    const button = within(heading.closest('article')!).getByRole('button', { name: new RegExp(figure) })
    // `parseInt` reads the leading digits and ignores the label after them. The count is taken
    // before the click leads away from the card.
    const count = parseInt(button.textContent!)
    await fireEvent.click(button)
    await screen.findByRole('heading', { level: 1, name: '三类案件警情' })
    expect(await screen.findAllByText(/上报的三类案件警情$/)).toHaveLength(count)
    expect(sentTo(world, focusCase.queryPoliceCaseInfList).at(-1)).toMatchObject({ happenGridId: id })
  },
)

test('a refusal tells why and leaves the rows; whatever did not come can be asked for again', async () => {
  const { world } = openApp(LIST)
  await screen.findAllByRole('article')
  trouble(world, gridApi.queryGridList, { refuse: '网格服务维护中' })
  await reachBottom()
  await screen.findByText('网格服务维护中')
  expect(screen.getAllByRole('article')).toHaveLength(10)
  await tap('重新加载')
  await expect.poll(() => screen.getAllByRole('article')).toHaveLength(20)
  expect(screen.queryByText('加载失败')).toBeNull()

  // The first failure was a refusal with a message; this one is a lost request during a search.
  // The test lifts neither trouble itself and relies on the retry getting through.
  trouble(world, gridApi.queryGridList, { lost: true })
  await fireEvent.update(screen.getByPlaceholderText('请输入网格名称查询'), '王家湾')
  await fireEvent.keyPress(screen.getByPlaceholderText('请输入网格名称查询'), { key: 'Enter', keyCode: 13 })
  await fireEvent.click(await screen.findByText('重新加载'))
  expect(await screen.findAllByText(/^王家湾村第.网格$/)).toHaveLength(4)
})
