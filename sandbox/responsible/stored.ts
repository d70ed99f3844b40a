/*
 * Prepares a list of responsible persons for storing: refuses doubles, gives new entries an id and
 * takes the mobile number from the user's account.
 */
import type { ResponsiblePerson } from '@/features/responsible/records'
import { refuse } from '../machinery/play'
import type { World } from '../machinery/world'
import { users } from '../prefecture/users'

/** Responsible persons as they are stored: nobody stands twice in one slot. */
export function storedResponsible(world: World, bizId: string, list: ResponsiblePerson[]) {
  const taken = new Set<string>()
  return list.map((person, index) => {
    // Person and slot together, so the same person may still stand in two different slots.
    const key = `${person.targetUserId} ${person.targetUserSort}`
    if (taken.has(key)) refuse(`${person.targetUserName}已是${person.targetUserSortDesc ?? '该类责任人'}`)
    taken.add(key)
    // The name of the slot is stored as its description and not as a field of its own.
    const { targetUserSortName, ...rest } = person
    return {
      ...rest,
      id: person.id ?? `${bizId}-responsible-${world.now()}-${index}`,
      targetUserSortDesc: targetUserSortName ?? person.targetUserSortDesc ?? '',
      targetUserMobile: users(world).get(person.targetUserId)?.account ?? '',
    }
  })
}
