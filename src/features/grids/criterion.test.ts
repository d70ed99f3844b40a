/*
 * Tests the search form with a row of each kind used here: region, grid, date, period and text.
 * `openForm` mounts the form on a bare page without the rest of the app and returns a function
 * that taps the search button and gives the query it produced. The tests change rows and then
 * compare that query, often as a whole, so that a field left over from an earlier choice is
 * noticed.
 */
import { fireEvent, render, screen } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { startPages, topPage, usePageTable } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import { signIn, startWorld } from '@test/app'
import { tap } from '@test/hands'
import type { Criterion } from '@/ui/criteria'
import CriteriaForm from '@/ui/CriteriaForm.vue'
import { periodText, quickRange } from '@/ui/quickRange'
import { gridCriterion } from './criterion'

/**
 * The full query with nothing chosen. Comparing with `toEqual` against it, or a spread of it, also
 * proves that the other fields are blank.
 */
const empty = { regionCode: '', region: '', gridId: '', gridName: '', day: '', from: '', to: '', word: '' }

/**
 * Signs in first, as the role decides which rows appear, and starts the pages before `topPage` is
 * asked for one.
 */
function openForm(role: string) {
  signIn(startWorld(), role)
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  const search = vi.fn<(query: typeof empty) => void>()
  const rows: Criterion<typeof empty>[] = [
    {
      kind: 'region',
      label: '区划',
      placeholder: '区划',
      field: 'regionCode',
      name: 'region',
      empties: ['gridId', 'gridName'],
    },
    gridCriterion({
      label: '网格',
      placeholder: '网格',
      region: 'regionCode',
      field: 'gridId',
      name: 'gridName',
    }),
    { kind: 'date', label: '生日', placeholder: '生日', field: 'day' },
    { kind: 'period', label: '上报日期', placeholder: '上报日期', field: 'from', to: 'to' },
    { kind: 'text', label: '关键字', placeholder: '关键字', field: 'word' },
  ]
  const page = topPage()!
  const Page = defineComponent({
    setup() {
      providePage(page)
      // The holder is named after the page's id and stands before the form, so it is already in
      // the document when the form is mounted.
      const popups = h('div', { id: `popups-${page.id}` })
      return () => [popups, h(CriteriaForm, { rows: rows as never, onSearch: search as never })]
    },
  })
  render(Page)
  /** What the form asks for now. */
  return async () => {
    await tap('查询')
    // Takes the latest call, because one test may search several times with the same spy.
    return search.mock.lastCall![0]
  }
}
const open = (label: string) => fireEvent.click(screen.getByPlaceholderText(label))

test('the grids on offer follow the region, and a new region drops the chosen grid', async () => {
  const asked = openForm('xiangjizongzhizhongxin_06')
  // A township user has no village chosen yet, so there is no row for grids. It appears with 王家湾村
  // and goes again once the township itself is chosen.
  expect(screen.queryByPlaceholderText('网格')).toBeNull()
  await open('区划')
  await tap('王家湾村')
  await tap('确定')
  await open('网格')
  await tap('王家湾村第一网格')
  expect(await asked()).toMatchObject({ region: '王家湾村', gridName: '王家湾村第一网格' })

  await open('区划')
  await tap('云溪乡')
  await tap('确定')
  // An exact comparison: the region is replaced, and `gridId` and `gridName`, listed in the region
  // row's `empties`, are blank again.
  expect(await asked()).toEqual({ ...empty, region: '云溪乡', regionCode: '990821100000' })
  expect(screen.queryByPlaceholderText('网格')).toBeNull()
})

test('a village chooses among its own grids', async () => {
  const asked = openForm('cun_role1')
  // A village has no region to choose, so the row for grids is there from the start.
  expect(screen.queryByPlaceholderText('区划')).toBeNull()
  await open('网格')
  await tap('王家湾村第一网格')
  expect((await asked()).gridId).toBe('grid-990821100001-1')
})

test('a day counts once it is confirmed, and every row can be emptied', async () => {
  const asked = openForm('cun_role1')
  await open('生日')
  await tap('取消')
  expect(await asked()).toEqual(empty)
  await open('生日')
  await tap('确定')
  // Confirming without a choice still gives a day. Just its form is checked, as the test names no
  // fixed date.
  expect((await asked()).day).toMatch(/^20\d\d-\d\d-\d\d$/)
  await fireEvent.update(screen.getByPlaceholderText('关键字'), '漏水')
  await tap('清空生日')
  // Emptying one row leaves the others alone: the day is gone, the keyword stays.
  expect(await asked()).toEqual({ ...empty, word: '漏水' })
  await tap('清空查询')
  expect(await asked()).toEqual(empty)
})

test('a period is whole days, by a quick range or by its ends', async () => {
  const asked = openForm('cun_role1')
  await open('上报日期')
  // A quick range counts at once, whereas ends chosen singly need 确定.
  await tap('上月')
  const { from, to } = quickRange('上月')
  expect(await asked()).toMatchObject({ from, to })
  expect(screen.getByPlaceholderText<HTMLInputElement>('上报日期').value).toBe(periodText({ from, to }))

  await open('上报日期')
  await tap('取消')
  // Cancelling a reopened period keeps the range chosen before instead of emptying it.
  expect(await asked()).toMatchObject({ from, to })
  await tap('清空上报日期')
  await open('上报日期')
  await tap('开始日期 2022-01-01')
  await tap('确定')
  // Only the start was touched, so `from` becomes the beginning of today and `to` stays empty: a
  // period may be open at its end.
  expect(await asked()).toMatchObject({ from: quickRange('当日').from, to: '' })
})
