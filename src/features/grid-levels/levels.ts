import { gridTypes } from '@/features/grids/records'
import { responsibleSlots, type ResponsiblePerson, type Slot } from '@/features/responsible/records'

/** The slots of a grid whose level is decided. */
export const levelSlots: Slot[] = [
  ...responsibleSlots.slice(0, 3),
  { value: 4, text: '网格整治评估员', isKept: true },
]

/** Everybody in his own slot; who has none, or one that is taken, goes to a free one. */
export function inFreeSlots(persons: ResponsiblePerson[]) {
  const placed = new Map<number, ResponsiblePerson>()
  const others = persons.filter((person) => {
    const slot = Number(person.targetUserSort)
    if (placed.has(slot) || !levelSlots.some(({ value }) => value === slot)) return true
    placed.set(slot, person)
    return false
  })
  return levelSlots.flatMap(({ value, text }) => {
    const person = placed.get(value) ?? others.shift()
    return person
      ? { ...person, targetUserSort: value, targetUserSortName: text, targetUserSortDesc: text }
      : []
  })
}

/** A type as forms send it: its name ends in a blank there. */
export const sentType = <Type extends string | number>(gridType: Type) => ({
  gridType,
  gridTypeDesc: `${gridTypes[Number(gridType)]!.label} `,
})
/** The types as a form offers them. */
export const typeOptions = gridTypes.map(({ label }, value) => ({ value: String(value), text: label }))
