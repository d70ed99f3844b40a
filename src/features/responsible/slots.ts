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

/** Somebody who is stored already, for a list that is stored anew: his old entry stays out of it. */
export const newEntry = ({
  requirement = '',
  targetOrgId,
  targetOrgName,
  targetRoleId,
  targetRoleName,
  targetUserId,
  targetUserName,
  targetUserSort,
  targetUserSortDesc = '',
}: ResponsiblePerson): ResponsiblePerson => ({
  requirement,
  targetOrgId,
  targetOrgName,
  targetRoleId,
  targetRoleName,
  targetUserId,
  targetUserName,
  targetUserSort,
  targetUserSortDesc,
})

/** Persons with those who were found late: these take only slots that are still free. */
export const joinedBy = (persons: ResponsiblePerson[], late: ResponsiblePerson[]) => [
  ...persons,
  ...late.filter(({ targetUserSort: value }) => isVacant(persons, [{ value: Number(value), text: '' }])),
]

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
