import type { Criterion } from '@/ui/criteria'
import { seizedPersonApi, type SeizedGroup } from '../api'

/** A group as the list takes it from a figure, with what it is called. */
export interface ChosenGroup extends SeizedGroup {
  ryxzName: string
  fangXiangName: string
  ysfsName: string
  ageGroupName: string
}

/** By what people who were caught are counted. */
export const groups = [
  { title: '年龄段', field: 'ageGroup', ask: seizedPersonApi.queryCjryInfoAGE },
  { title: '人员性质', field: 'ryxz', ask: seizedPersonApi.queryCjryInfoRYXZ },
  { title: '查获人员方向', field: 'fangXiang', ask: seizedPersonApi.queryCjryInfoYRFX },
  { title: '交通工具', field: 'ysfs', ask: seizedPersonApi.queryCjryInfoYSFS },
] as const
type Group = (typeof groups)[number]

/** A figure leads to those whom it counts. */
export const onlyOf = (
  { field }: Group,
  { code, name }: { code: string; name: string },
): Partial<ChosenGroup> => ({
  [field]: code,
  [`${field}Name`]: name,
})

export const groupFilter = ({ title: label, field, ask }: Group): Criterion<ChosenGroup> => ({
  kind: 'option',
  label,
  field,
  name: `${field}Name`,
  options: async () => {
    const { code, data } = await ask({})
    return code === 0 ? data.map(({ code: value, name: text }) => ({ value, text })) : []
  },
})
