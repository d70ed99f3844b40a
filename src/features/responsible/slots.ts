import type { SelectedUser } from '@/backend/records'
import type { ResponsiblePerson, Slot } from './records'

/**
 * The responsible persons in the order of their slots, of which one may have several. Each belongs where he says,
 * wherever the list holds him.
 */
export const inSlots = (persons: ResponsiblePerson[], slots: Slot[]) =>
  slots.flatMap(({ value }) => persons.filter(({ targetUserSort }) => Number(targetUserSort) === value))

/** Whether a slot is still empty. */
export const isVacant = (persons: ResponsiblePerson[], slots: Slot[]) =>
  slots.some((slot) => !inSlots(persons, [slot]).length)

export const slotOf = ({ value, text }: Slot) => ({
  targetUserSort: value,
  targetUserSortName: text,
  targetUserSortDesc: text,
})

/** Somebody as a responsible person. */
export const responsibleUser = (user: Omit<SelectedUser, 'account'>) => ({
  targetUserId: user.id,
  targetUserName: user.name,
  targetOrgId: user.orgId,
  targetOrgName: user.orgName,
  targetRoleId: user.roleId,
  targetRoleName: user.roleName,
})

export const missingIn = (person: Partial<ResponsiblePerson>) => ({
  user: !person.targetUserId && '请选择责任人',
  slot: !person.targetUserSort && '请选择责任人类型',
  requirement: !person.requirement?.trim() && '请填写责任人包保要求',
})
