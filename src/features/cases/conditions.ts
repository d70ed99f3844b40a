import { gridCriterion } from '@/features/grids'
import { choices, entriesOf } from '@/ui/choices'
import type { Criterion } from '@/ui/criteria'
import { kindOf } from './kinds'

/** What cases are looked for by; an empty text means all. */
export type CaseConditions = {
  happenRegionCode: string
  region: string
  /** "YES": only what belongs to the region itself and to none below it. */
  currentLevel: string
  reGrid: string
  reGridName: string
  happenTimeS: string
  happenTimeE: string
  caseTypeId: string
  caseTypeName: string
  izReGrid: string
  izReGridName: string
  filter: string
  partyKeySearch: string
}

/** The rows of the query form, which the pages behind it repeat. */
export const caseCriteria: Criterion<CaseConditions>[] = [
  {
    kind: 'region',
    label: '行政区划',
    placeholder: '请选择行政区划',
    field: 'happenRegionCode',
    name: 'region',
    empties: ['currentLevel', 'reGrid', 'reGridName'],
  },
  gridCriterion({
    label: '案发网格',
    placeholder: '请选择案发网格',
    region: 'happenRegionCode',
    field: 'reGrid',
    name: 'reGridName',
  }),
  { kind: 'period', label: '案发日期', field: 'happenTimeS', to: 'happenTimeE' },
  {
    kind: 'option',
    label: '案件类型',
    placeholder: '请选择案件类型',
    marks: true,
    field: 'caseTypeId',
    name: 'caseTypeName',
    options: async () =>
      (await entriesOf('case_type')()).map(({ value, text }) => ({
        value,
        text: kindOf(value)?.name ?? text,
      })),
  },
  {
    kind: 'option',
    label: '案件入格',
    placeholder: '请选择案件入格状态',
    field: 'izReGrid',
    name: 'izReGridName',
    options: choices({ 已入格: '0', 未入格: '1', 全部: '' }),
  },
  { kind: 'text', label: '案件信息', placeholder: '请输入案发地址、详情查询', field: 'filter' },
  {
    kind: 'text',
    label: '当事人',
    field: 'partyKeySearch',
    placeholder: '请输入当事人姓名、联系电话、身份证号查询',
  },
]

/** What a link asks for, with the kind by its name here. */
export const named = <Query extends Partial<CaseConditions>>(query: Query): Query => {
  const kind = kindOf(query.caseTypeId)
  return kind ? { ...query, caseTypeName: kind.name } : query
}
