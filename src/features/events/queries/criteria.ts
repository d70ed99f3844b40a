import { gridCriterion } from '@/features/grids'
import { all, choices, departments, entriesOf } from '@/ui/choices'
import type { Criterion } from '@/ui/criteria'

/** What events are looked for by; an empty text means all. */
export interface EventConditions {
  regionCode: string
  region: string
  /** "YES": only what belongs to the region itself and to none below it. */
  currentLevel: string
  happenGridId: string
  happenGridName: string
  reportTimeS: string
  reportTimeE: string
  status: string
  statusName: string
  eventTypeCode: string
  eventTypeName: string
  eventUrgentCode: string
  eventUrgentName: string
  eventLevelCode: string
  eventLevelName: string
  industryUnit: string
  industryUnitName: string
  partyKeySearch: string
  keyWord: string
}

/** The rows of the query form, which the pages behind it repeat. */
export const eventCriteria: Criterion<EventConditions>[] = [
  {
    kind: 'region',
    label: '行政区划',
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
    label: '事件状态',
    placeholder: '请选择事件状态',
    marks: true,
    field: 'status',
    name: 'statusName',
    options: [...choices({ 办理中: '2', 办结: '0', 归档: '3' }), all],
  },
  {
    kind: 'option',
    label: '事件类型',
    placeholder: '请选择事件类型',
    field: 'eventTypeCode',
    name: 'eventTypeName',
    options: entriesOf('event_report_type'),
  },
  {
    kind: 'option',
    label: '紧急程度',
    placeholder: '请选择紧急程度',
    field: 'eventUrgentCode',
    name: 'eventUrgentName',
    options: entriesOf('dict_anshijian_jjcd'),
  },
  {
    kind: 'option',
    label: '事件级别',
    placeholder: '请选择事件级别',
    field: 'eventLevelCode',
    name: 'eventLevelName',
    options: entriesOf('dict_anshijian_jb'),
  },
  {
    kind: 'option',
    label: '行业部门',
    placeholder: '请选择行业部门',
    field: 'industryUnit',
    name: 'industryUnitName',
    options: [...choices({ ...departments, 其他: '99' }), all],
  },
  {
    kind: 'text',
    label: '当事人',
    field: 'partyKeySearch',
    placeholder: '请输入当事人姓名、手机号、身份证号查询',
  },
  { kind: 'text', label: '事件信息', field: 'keyWord', placeholder: '请输入事件名称、内容等关键字查询' },
]

/** How far events are: each has a figure, and a list with the code that the figure hands over. */
export const states = [
  { label: '报送', field: 'allCount', status: '' },
  { label: '办理中', field: 'doingCount', status: '2', tone: 'warn', color: '#F1A532' },
  { label: '办结', field: 'finish', status: '0', tone: 'good', color: '#18B566' },
  { label: '归档', field: 'fileDone', status: '3', tone: 'info', color: '#1890FF' },
] as const
