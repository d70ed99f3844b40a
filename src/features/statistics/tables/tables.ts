/*
 * Describes the tables by region as data: the operation that loads the figures, and the lines with
 * the field each one shows. `lines` keeps the order in which labels are written, as
 * `Object.entries` does for keys that are not whole numbers. `cases` builds on it: `gysh` gives
 * the fields `ajzs_gysh` and `sars_gysh`, grouped under 故意伤害.
 */
import { secretaryDataApi } from '../api'

interface Line {
  label: string
  field: string
  /**
   * Stands in where a region has no figure: for disputes 0 in the counts, but `'-'` in the success
   * rate and the average time.
   */
  none?: number | string
  /**
   * Labels repeat between groups, as 案发总数 does, so a line is identified by its group and label
   * together.
   */
  group?: string
}
interface Table {
  corner?: string
  /**
   * Typed after one operation; the loaders of the other tables must be assignable to it.
   */
  load: (typeof secretaryDataApi)['secretaryOrg']
  lines: Line[]
  /** See `<RegionTable>`. */
  whole?: true
}

/**
 * `tables` is a record over these names, so a name added here does not compile until it has a
 * table.
 */
export type TableName =
  | ('orgIndex' | 'gridStaticIndex' | 'gridUserIndex')
  | ('disIndex' | 'evenetReportIndex' | 'specialIndex' | 'thirdCaseIndex')

/** Lines by their names and fields; where there is no figure, all of them show the same. */
const lines = (none: number | string | undefined, fields: Record<string, string>, group?: string): Line[] =>
  Object.entries(fields).map(([label, field]) => ({ label, field, none, group }))

/** Cases and persons involved in them, by kind. */
const cases = (kind: string, end: string) =>
  lines(0, { 案发总数: `ajzs_${end}`, 涉案人数: `sars_${end}` }, kind)

/** The tables that leaders look at. */
export const tables: Record<TableName, Table> = {
  orgIndex: {
    corner: '(单位)',
    load: secretaryDataApi.secretaryOrg,
    whole: true,
    lines: lines('-', {
      州综治中心: 'zs_zzzx',
      县综治中心: 'xs_zzzx',
      乡镇综治中心: 'xz_zzzx',
      村综治中心: 'csq_zzzx',
      网格: 'wg',
    }),
  },
  gridStaticIndex: {
    load: secretaryDataApi.secretaryGridInf,
    whole: true,
    lines: lines(0, {
      网格总数: 'gridCount',
      网格居民数: 'grCount',
      网格员人数: 'gmCount',
      常态网格: 'gridType01',
      关注网格: 'gridType02',
      重点网格: 'gridType03',
    }),
  },
  gridUserIndex: {
    load: secretaryDataApi.secretaryGridResident,
    whole: true,
    lines: lines(undefined, {
      网格居民数: 'total',
      男: 'man',
      女: 'woman',
      '20岁以下': 'below20',
      '20-35岁': 'between2035',
      '35-60岁': 'between3560',
      '60岁以上': 'surpass60',
    }),
  },
  disIndex: {
    load: secretaryDataApi.secretaryDisputes,
    lines: [
      ...lines(0, { 排查登记: 'allCount', 调解中: 'tjzCount', 调解成功: 'tjcgCount', 调解失败: 'tjsbCount' }),
      ...lines('-', { 调解成功率: 'tjcgRatio', 平均用时: 'tjysAvg' }),
    ],
  },
  evenetReportIndex: {
    load: secretaryDataApi.secretaryEvent,
    lines: [
      ...lines(0, { 上报: 'allCount', 办理中: 'blzCount', '办结(含归档)': 'bjCount' }),
      ...lines('-', { 办结率: 'bjRatio', 平均用时: 'bjysAvg' }),
    ],
  },
  specialIndex: {
    load: secretaryDataApi.secretaryNeedHelpResident,
    lines: [
      ...lines(0, {
        总数: 'total',
        一类帮扶: 'levelOne',
        二类帮扶: 'levelTwo',
        三类帮扶: 'levelThree',
        已包保: 'hasResponsible',
      }),
      ...lines('-', { 包保比率: 'percentageResponsible' }),
      ...lines(0, { 已帮扶: 'hasRecord' }),
      ...lines('-', { 帮扶比率: 'percentageRecord' }),
    ],
  },
  thirdCaseIndex: {
    load: secretaryDataApi.secretaryCaseInf,
    lines: [
      ...lines(0, { 案发总数: 'ajzs', 涉案人数: 'sars' }),
      ...cases('故意伤害', 'gysh'),
      ...cases('打架斗殴', 'djdo'),
      ...cases('寻衅滋事', 'zaxxzs'),
    ],
  },
}
