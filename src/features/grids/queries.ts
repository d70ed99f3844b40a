/*
 * Describes the search forms for grids and for residents as data: each row names its kind, its
 * label and the properties of the query that it fills. Option rows keep a value for the backend
 * next to the text that is displayed, so a page can repeat the choice without looking it up.
 */
import type { Criterion } from '@/ui/criteria'
import type { ResidentQuery } from './records'
import { gridTypes } from './records'

// What grids and residents are looked for by: the rows of the forms, which the pages behind them repeat.

/** Which grids are looked for; an empty text means all. */
export interface GridConditions {
  /**
   * The region's code; `region` holds its name for display.
   */
  code: string
  region: string
  /**
   * The number of a type as text, "0" to "2", with its label in `gridTypeName`.
   */
  gridType: string
  gridTypeName: string
  /**
   * YES, NO or empty.
   */
  izGridReformRecord: string
  izGridReformRecordName: string
  gridName: string
  gridManagerName: string
}

/**
 * Type values come from the position in `gridTypes`: 常态网格 is "0" and 重点网格 "2". Reordering that
 * table would change what is searched for. "全部" carries the empty text and so sets no condition.
 */
export const gridCriteria: Criterion<GridConditions>[] = [
  { kind: 'region', label: '行政区划', placeholder: '请选择行政区划', field: 'code', name: 'region' },
  {
    kind: 'option',
    label: '网格类型',
    field: 'gridType',
    name: 'gridTypeName',
    marks: true,
    options: [
      ...gridTypes.map(({ label }, type) => ({ value: String(type), text: label })),
      { value: '', text: '全部' },
    ],
  },
  {
    kind: 'option',
    label: '是否开展网格整治',
    placeholder: '请选择网格整治开展状态',
    field: 'izGridReformRecord',
    name: 'izGridReformRecordName',
    options: [
      { value: 'YES', text: '已开展' },
      { value: 'NO', text: '未开展' },
      { value: '', text: '全部' },
    ],
  },
  { kind: 'text', label: '网格名称', placeholder: '请输入网格名称查询', field: 'gridName' },
  { kind: 'text', label: '网格员', placeholder: '请输入网格员名称查询', field: 'gridManagerName' },
]

/**
 * The values of sex and age have to be those that `ResidentQuery` allows, since they go into the
 * query as they are; the texts are for reading.
 */
export const residentCriteria: Criterion<ResidentQuery>[] = [
  { kind: 'region', label: '行政区划', placeholder: '请选择行政区划', field: 'regionCode', name: 'region' },
  {
    kind: 'option',
    label: '性别',
    placeholder: '请选择网格居民性别',
    field: 'sex',
    name: 'sexName',
    options: [
      { value: 'man', text: '男' },
      { value: 'woman', text: '女' },
      { value: '', text: '全部' },
    ],
  },
  {
    kind: 'option',
    label: '年龄段',
    placeholder: '请选择网格居民年龄段',
    field: 'age',
    name: 'ageName',
    options: [
      { value: 'below20', text: '20岁以下' },
      { value: 'between2035', text: '20-35岁' },
      { value: 'between3560', text: '35-60岁' },
      { value: 'surpass60', text: '60岁以上' },
      { value: '', text: '全部' },
    ],
  },
  { kind: 'text', label: '姓名', placeholder: '请输入网格居民姓名查询', field: 'name' },
  { kind: 'text', label: '身份证号', placeholder: '请输入网格居民身份证号查询', field: 'idCard' },
  { kind: 'text', label: '联系方式', placeholder: '请输入网格居民联系方式查询', field: 'mobile' },
]
