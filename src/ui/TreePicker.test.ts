/*
 * Opens the tree picker in a popup of a started page and checks which rows are unfolded, how far
 * the tree is scrolled, and what is confirmed. The trees are generated with ids that spell the way
 * to each node, so the chosen one can be named beforehand.
 */
import { fireEvent, render, screen } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { startPages, topPage, usePageTable } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import TreePicker from './TreePicker.vue'

interface Area {
  id: string
  name: string
  children?: Area[]
}
/**
 * A depth of 2 gives three levels: a width of 3 makes 3 + 9 + 27 = 39 nodes. At depth 0 the spread
 * adds nothing, so leaves have no children field.
 */
const areas = (id: string, depth: number, width: number): Area[] =>
  Array.from({ length: width }, (_, index) => {
    const name = `${id}-${index}`
    return { id: name, name, ...(depth && { children: areas(name, depth - 1, width) }) }
  })

test.each([
  ['a small tree is unfolded, and begins near what was chosen before', 3, 39, 4],
  // The upper two levels of eleven, the eleven below the way to the node, and its own row.
  ['of a country only the upper levels are, and the way to what was chosen before', 11, 11 + 121 + 11, 1],
])('%s', async (_, width, count, above) => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  const show = ref(false)
  const confirm = vi.fn()
  const Page = defineComponent(() => {
    const page = topPage()!
    providePage(page)
    const popups = h('div', { id: `popups-${page.id}` })
    return () => [
      popups,
      h(TreePicker<Area>, {
        nodes: areas('区', 2, width),
        selected: '区-0-1-2',
        show: show.value,
        'onUpdate:show': (next: boolean) => (show.value = next),
        onConfirm: confirm,
      }),
    ]
  })
  render(Page)
  // The picker opens only after the first render, when the popups element is already in the
  // document.
  show.value = true
  await expect.poll(() => document.querySelectorAll('[role=treeitem]')).toHaveLength(count)
  await expect.poll(() => screen.getByRole('tree').scrollTop / 44).toBe(above)
  await fireEvent.click(screen.getByText('确定'))
  expect(confirm.mock.lastCall![0]).toMatchObject({ id: '区-0-1-2' })
})
