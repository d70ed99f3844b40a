import type { SelectedUser } from '@/backend/records'
import type { ResponsiblePerson } from '../records'

export interface Slot {
  value: number
  text: string
}

/** The responsible persons in the order of their slots. Each belongs where he says, wherever the list holds him. */
export const inSlots = (persons: ResponsiblePerson[], slots: Slot[]) =>
  slots.flatMap(({ value }) => persons.find(({ targetUserSort }) => Number(targetUserSort) === value) ?? [])

/** Somebody as a responsible person. */
export const responsibleUser = (user: Omit<SelectedUser, 'account'>) => ({
  targetUserId: user.id,
  targetUserName: user.name,
  targetOrgId: user.orgId,
  targetOrgName: user.orgName,
  targetRoleId: user.roleId,
  targetRoleName: user.roleName,
})
