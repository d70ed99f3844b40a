import { gridCriterion } from '@/features/grids'
import type { Criterion } from '@/ui/criteria'
import { detailOptions, levelOptions } from '../useClassification'

/** What persons needing help are looked for by; an empty text means all. */
export type PersonConditions = Record<
  | ('regionCode' | 'region' | 'currentLevel')
  | ('reGridId' | 'reGridName')
  | ('helpLevel' | 'helpLevelName')
  | ('helpTypeDetail' | 'helpTypeDetailName')
  | ('startTime' | 'endTime')
  | ('izResponsiblePerson' | 'izResponsiblePersonName')
  | ('izHelpRecord' | 'izHelpRecordName')
  | ('name' | 'idCard' | 'mobile'),
  string
>

const all = { value: '', text: '全部' }

/** The rows of the query form, which the pages behind it repeat. */
export const personCriteria: Criterion<PersonConditions>[] = [
  {
    kind: 'region',
    label: '行政区划',
    placeholder: '请选择行政区划',
    field: 'regionCode',
    name: 'region',
    empties: ['currentLevel', 'reGridId', 'reGridName'],
  },
  gridCriterion({
    label: '所属网格',
    placeholder: '请选择所属网格',
    region: 'regionCode',
    field: 'reGridId',
    name: 'reGridName',
  }),
  {
    kind: 'option',
    label: '帮扶级别',
    field: 'helpLevel',
    name: 'helpLevelName',
    marks: true,
    empties: ['helpTypeDetail', 'helpTypeDetailName'],
    options: async () => [...(await levelOptions()), all],
  },
  {
    kind: 'option',
    label: '纳入原因',
    field: 'helpTypeDetail',
    name: 'helpTypeDetailName',
    shown: ({ helpLevel }) => Boolean(helpLevel),
    options: ({ helpLevel }) => detailOptions(helpLevel),
  },
  { kind: 'period', label: '录入日期', field: 'startTime', to: 'endTime' },
  {
    kind: 'option',
    label: '是否包保',
    field: 'izResponsiblePerson',
    name: 'izResponsiblePersonName',
    options: [{ value: '0', text: '已包保' }, { value: '1', text: '未包保' }, all],
  },
  {
    kind: 'option',
    label: '是否开展帮扶工作',
    field: 'izHelpRecord',
    name: 'izHelpRecordName',
    options: [{ value: '0', text: '已开展' }, { value: '1', text: '未开展' }, all],
  },
  { kind: 'text', label: '姓名', placeholder: '请输入帮扶对象姓名查询', field: 'name' },
  { kind: 'text', label: '身份证号', placeholder: '请输入帮扶对象身份证号查询', field: 'idCard' },
  { kind: 'text', label: '联系方式', placeholder: '请输入帮扶对象联系方式查询', field: 'mobile' },
]
