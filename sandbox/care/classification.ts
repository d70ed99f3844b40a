/*
 * Builds the types, levels and classes from which the care answers choose, with the classes of
 * persons tied to a level and those of places only to their type.
 */
import { helpLevels, PETITIONER, type StabilityDetail, type StabilityType } from '@/features/care/records'

const PERSONS = 'type-persons'
const PLACES = 'type-places'

export const stabilityTypes: StabilityType[] = [
  { id: PERSONS, name: '帮扶人群' },
  { id: PLACES, name: '重点场所' },
]

export const stabilityLevels = helpLevels.map((level, index) => ({
  ...level,
  typeId: PERSONS,
  sort: index + 1,
}))

const placeClasses = ['宾馆旅店', '学校幼儿园', '集贸市场', '娱乐场所', '危爆物品场所', '寄递物流场所']
/**
 * Each row belongs to the level at the same index, so the rows must keep the order of helpLevels.
 */
const personClasses = [
  ['严重精神障碍患者', '扬言极端行为人员', '矛盾激化当事人', '家庭暴力高风险人员'],
  ['非正常上访', '社区矫正对象', '刑满释放人员', '戒毒康复人员', '心理失衡人员'],
  ['孤寡独居老人', '留守儿童', '困境未成年人', '重病残疾人员', '失业困难人员'],
]

export const stabilityDetails: (StabilityDetail & { typeId: string })[] = [
  ...personClasses.flatMap((names, index) => {
    const { id: levelId, name: levelName } = stabilityLevels[index]!
    // Ids come from the position: the second name of the third row is person-class-3-2. Inserting
    // a name in between renumbers those after it. One class has the fixed id PETITIONER instead.
    return names.map((name, place) => ({
      name,
      levelId,
      levelName,
      typeId: PERSONS,
      id: name === '非正常上访' ? PETITIONER : `person-class-${index + 1}-${place + 1}`,
    }))
  }),
  ...placeClasses.map((name, index) => ({ id: `place-class-${index + 1}`, name, typeId: PLACES })),
]
