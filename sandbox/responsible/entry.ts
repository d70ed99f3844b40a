import { responsibleSlots, type ResponsiblePerson } from '@/features/responsible/records'
import { organisations } from '../prefecture/organisations'
import { colleagues, roles } from '../prefecture/users'
import type { World } from '../machinery/world'

/** In which organisation somebody answers for a grid or a person, as what, and for what. */
export type Duty = readonly [orgId: string, roleId: string, requirement: string]

/** The entry of whoever has that duty, in the slot at a place of the list. */
export function responsibleEntry(
  world: World,
  id: string,
  place: number,
  [orgId, roleId, requirement]: Duty,
): ResponsiblePerson {
  const user = colleagues(world, orgId).find(({ current }) => current.roleId === roleId)!
  const slot = responsibleSlots[place]!
  return {
    id,
    targetUserSort: slot.value,
    targetUserSortDesc: slot.text,
    targetUserId: user.id,
    targetUserName: user.name,
    targetUserMobile: user.account,
    targetOrgId: orgId,
    targetOrgName: organisations(world).get(orgId)!.name,
    targetRoleId: roleId,
    targetRoleName: roles.get(roleId)!,
    requirement,
  }
}
