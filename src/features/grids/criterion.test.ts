import { fireEvent, render, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { signIn, startWorld } from '@test/app'
import { startPages, topPage, usePageTable } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import type { Criterion } from '@/ui/criteria'
import CriteriaForm from '@/ui/CriteriaForm.vue'
import { gridCriterion } from './criterion'

const empty = { regionCode: '', region: '', gridId: '', gridName: '', from: '', to: '', status: '', word: '' }

function openForm(role: string) {
  signIn(startWorld(), role)
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  const query = ref({ ...empty })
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
    { kind: 'date', label: '开始', placeholder: '开始', field: 'from' },
    { kind: 'date', label: '结束', placeholder: '结束', field: 'to', from: 'from' },
    { kind: 'text', label: '关键字', placeholder: '关键字', field: 'word' },
  ]
  const Page = defineComponent({
    setup() {
      providePage(topPage()!)
      return () =>
        h(CriteriaForm, {
          rows: rows as never,
          modelValue: query.value,
          'onUpdate:modelValue': (next: object) => (query.value = next as typeof empty),
        })
    },
  })
  render(Page)
  return query
}
const tap = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }))
const open = (label: string) => fireEvent.click(screen.getByPlaceholderText(label))

test('the grids on offer follow the region, and a new region drops the chosen grid', async () => {
  const query = openForm('xiangjizongzhizhongxin_06')
  expect(screen.queryByPlaceholderText('网格')).toBeNull()
  await open('区划')
  await tap('王家湾村')
  await tap('确定')
  await open('网格')
  await tap('确定')
  expect(query.value).toMatchObject({ region: '王家湾村', gridName: '王家湾村第一网格' })

  await open('区划')
  await tap('云溪乡')
  await tap('确定')
  expect(query.value).toEqual({ ...empty, region: '云溪乡', regionCode: '990821100000' })
  expect(screen.queryByPlaceholderText('网格')).toBeNull()
})

test('a village chooses among its own grids', async () => {
  const query = openForm('cun_role1')
  expect(screen.queryByPlaceholderText('区划')).toBeNull()
  await open('网格')
  await tap('确定')
  expect(query.value.gridId).toBe('grid-990821100001-1')
})

test('a day counts once it is confirmed, and every row can be emptied', async () => {
  const query = openForm('cun_role1')
  await open('开始')
  await tap('取消')
  expect(query.value).toEqual(empty)
  await open('开始')
  await tap('确定')
  expect(query.value.from).toMatch(/^20\d\d-\d\d-\d\d$/)
  await fireEvent.update(screen.getByPlaceholderText('关键字'), '漏水')
  await tap('清空开始')
  expect(query.value).toEqual({ ...empty, word: '漏水' })
  await tap('清空查询')
  expect(query.value).toEqual(empty)
})
