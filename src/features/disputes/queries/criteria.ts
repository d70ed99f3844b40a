import { gridCriterion } from '@/features/grids'
import { choices, departments, entriesOf } from '@/ui/choices'
import type { Criterion } from '@/ui/criteria'

/** What disputes are looked for by; an empty text means all. */
export interface DisputeConditions {
  regionCode: string
  region: string
  /** "YES": only what belongs to the region itself and to none below it. */
  currentLevel: string
  happenGridId: string
  happenGridName: string
  reportTimeS: string
  reportTimeE: string
  status: string
  flowStatus: string
  flowStatusName: string
  typeId: string
  typeName: string
  riskLevel: string
  riskLevelName: string
  industryUnit: string
  industryUnitName: string
  partyKeySearch: string
  registNo: string
  name: string
  linkman: string
}

/** The rows of the query form, which the pages behind it repeat. */
export const disputeCriteria: Criterion<DisputeConditions>[] = [
  {
    kind: 'region',
    label: '行政区划',
    placeholder: '请选择行政区划',
    field: 'regionCode',
    name: 'region',
    empties: ['currentLevel', 'happenGridId', 'happenGridName'],
  },
  gridCriterion({
    label: '案发网格',
    placeholder: '请选择案发网格',
    region: 'regionCode',
    field: 'happenGridId',
    name: 'happenGridName',
  }),
  {
    kind: 'period',
    label: '上报日期',
    placeholder: '请选择上报日期',
    field: 'reportTimeS',
    to: 'reportTimeE',
  },
  {
    kind: 'option',
    label: '调解状态',
    placeholder: '请选择调解状态',
    marks: true,
    field: 'flowStatus',
    name: 'flowStatusName',
    empties: ['status'],
    options: [
      // What is still open has no outcome to ask for.
      { text: '调解中', value: '', sets: { status: '2' } },
      ...choices({ 调解成功: '2', 调解失败: '3', 全部: '' }),
    ],
  },
  {
    kind: 'option',
    label: '纠纷类型',
    placeholder: '请选择纠纷类型',
    field: 'typeId',
    name: 'typeName',
    options: entriesOf('mediate_type'),
  },
  {
    kind: 'option',
    label: '风险等级',
    placeholder: '请选择风险等级',
    field: 'riskLevel',
    name: 'riskLevelName',
    options: choices({ 高风险: '1', 中风险: '2', 低风险: '3', 全部: '' }),
  },
  {
    kind: 'option',
    label: '行业部门',
    placeholder: '请选择行业部门',
    field: 'industryUnit',
    name: 'industryUnitName',
    options: choices({
      ...departments,
      住房和城乡: '8',
      边境派出所: '11',
      卫生院: '61',
      其他: '99',
      无: '',
    }),
  },
  {
    kind: 'text',
    label: '当事人',
    field: 'partyKeySearch',
    placeholder: '请输入当事人姓名、手机号、身份证号查询',
  },
  {
    kind: 'text',
    label: '案件编号',
    field: 'registNo',
    placeholder: '请输入矛盾纠纷名称标题信息、查询',
  },
  { kind: 'text', label: '纠纷名称', field: 'name', placeholder: '请输入矛盾纠纷名称标题信息、查询' },
  { kind: 'text', label: '联系人', field: 'linkman', placeholder: '请输入纠纷联系人姓名查询' },
]

/** What became of disputes: each has a figure, and a list with the code that the figure hands over. */
export const outcomes = [
  { label: '排查登记', field: 'allCount', flowStatus: '' },
  { label: '调解中', field: 'doingCount', flowStatus: '1', tone: 'info', color: '#1890FF' },
  { label: '调解成功', field: 'success', flowStatus: '2', tone: 'good', color: '#3CA272' },
  { label: '调解失败', field: 'fail', flowStatus: '3', tone: 'bad', color: '#EE6666' },
] as const
