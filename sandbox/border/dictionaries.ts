import type { BorderRegion } from '@/features/border/api'
import type { BorderDictItem } from '@/features/border/records'
import { dictionaries } from '../directory/dictionaries'
import { regionTree, type Region } from '../prefecture/regions'
import type { World } from '../machinery/world'

const entries = (texts: string): BorderDictItem[] =>
  texts.split(' ').map((dictLabel, index) => ({ dictLabel, dictValue: String(index + 1) }))

/** The dictionaries of the border defence by the id or name that asks for them. */
export const borderDictionaries = {
  /** What is damaged, how badly, and why. */
  'd9419310-6844-4c01-8f7f-6dfac024d25d': entries('铁丝网 监控设备 界碑界桩 巡逻道路 照明设施 其他设施'),
  'f65937e9-80bd-41bf-8f1d-5dd274842381': entries('一般 严重'),
  '96d94600-8298-4644-b30f-e18a6a182155': entries('自然灾害 人为破坏 设备老化 车辆撞击 动物损坏 其他原因'),
  nation: dictionaries.dict_nation!.map(({ innerId, text }) => ({ dictLabel: text, dictValue: innerId })),
  cjry_xz: entries('欲偷渡人员 组织偷渡人员 运送偷渡人员 非法入境人员 其他可疑人员'),
  cjry_ysfs: entries('步行 摩托车 私家车 网约车 客运班车 货车 船只'),
}
export type BorderDictionary = keyof typeof borderDictionaries

const cities = {
  33: ['浙江省', { 3301: '杭州市', 3303: '温州市' }],
  35: ['福建省', { 3501: '福州市', 3505: '泉州市' }],
  43: ['湖南省', { 4301: '长沙市', 4312: '怀化市' }],
  44: ['广东省', { 4401: '广州市', 4403: '深圳市' }],
  45: ['广西壮族自治区', { 4501: '南宁市', 4510: '百色市' }],
  51: ['四川省', { 5101: '成都市', 5115: '宜宾市' }],
  52: ['贵州省', { 5201: '贵阳市', 5203: '遵义市' }],
  53: ['云南省', { 5301: '昆明市', 5303: '曲靖市' }],
} as const

/** The border defence calls regions by their whole names. */
export const borderRegionOf = ({ id, name, level, children }: Region, deepest: number): BorderRegion => ({
  id,
  shortName: name,
  children: level < deepest ? children.map((child) => borderRegionOf(child, deepest)) : [],
})

/** Where people are registered: our own prefecture, and whence most of the others come. */
export const householdRegions = (world: World): BorderRegion[] => [
  { ...borderRegionOf(regionTree(world), 2), shortName: '岚江自治州' },
  ...Object.entries(cities).map(([province, [shortName, below]]) => ({
    id: province.padEnd(12, '0'),
    shortName,
    children: Object.entries(below).map(([city, name]) => ({
      id: city.padEnd(12, '0'),
      shortName: name,
      children: [],
    })),
  })),
]

/** The whole name of a city by the first four digits of its people's numbers. */
export function cityName(world: World, city: string) {
  const code = city.padEnd(12, '0')
  const province = householdRegions(world).find(({ id, children }) =>
    [id, ...children!.map((child) => child.id)].includes(code),
  )
  const below = province?.children!.find(({ id }) => id === code)
  return province && province.shortName + (below?.shortName ?? '')
}
