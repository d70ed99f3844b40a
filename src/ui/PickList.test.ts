/*
 * Checks how a paged list behaves when its backend returns everything at once, first through the
 * mounted picker and then through usePagedList alone. In both, inPortions stands between the
 * single reply and the list that asks for pages. The page table is shared state, so it is set and
 * the pages are started before each test.
 */
import { fireEvent, render, screen } from '@testing-library/vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import type { ReplyEnvelope } from '@/backend/envelope'
import { onPage } from '@test/app'
import { startPages, topPage, usePageTable } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import { inPortions } from './inPortions'
import PickList from './PickList.vue'
import { usePagedList } from './usePagedList'

beforeEach(() => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
})

interface Unit {
  id: string
  name: string
}
const units = (count: number, name = '单位'): ReplyEnvelope<Unit[]> => ({
  code: 0,
  desc: '',
  data: Array.from({ length: count }, (_, index) => ({ id: String(index), name: `${name}${index}` })),
})

test('one of several: a later choice replaces the earlier one', async () => {
  const picked = vi.fn()
  const Units = defineComponent(() => {
    const list = usePagedList<Unit>(inPortions(async () => units(3)))
    const search = ref('')
    return () =>
      h(PickList<Unit>, { list, placeholder: '', choice: 'one', modelValue: search.value, onPick: picked })
  })
  const page = topPage()!
  // The footer comes before the list in the render order, so an element with this page's id is in
  // place when the list mounts.
  const foot = h('footer', { id: `foot-${page.id}` })
  render(defineComponent(() => (providePage(page), () => [foot, h(Units)])))
  await fireEvent.click(await screen.findByText('单位0'))
  await fireEvent.click(screen.getByText('单位2'))
  await fireEvent.click(screen.getByText('确定'))
  // The nesting is calls, arguments, rows: one call, whose single argument is a list even where
  // one row may be chosen.
  expect(picked.mock.calls).toEqual([[[{ id: '2', name: '单位2' }]]])
})

test('a whole list is asked for once and drawn in portions; an overtaken answer stays out of it', async () => {
  const answers: ((reply: ReplyEnvelope<Unit[]>) => void)[] = []
  const ask = vi.fn(() => new Promise<ReplyEnvelope<Unit[]>>((resolve) => answers.push(resolve)))
  const { result: list } = onPage(() => usePagedList<Unit>(inPortions(ask)))
  void list.restart()
  // Mounting made the first request and restart the second, so index 1 is the newer one and is
  // answered first.
  answers[1]!(units(120, '新'))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(50))
  answers[0]!(units(500, '旧'))
  // The 120 rows show as 50, 100 and 120; the third call finds nothing further, and none of them
  // asks the backend again.
  await list.more()
  await list.more()
  await list.more()
  expect(ask).toHaveBeenCalledTimes(2)
  expect(list.rows.value).toEqual(units(120, '新').data)
  expect(list.state.total).toBe(120)
})
