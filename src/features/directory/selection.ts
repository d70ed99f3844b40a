import type { SelectedOrg, SelectedUser, SystemUser } from './records'

declare module '@/kit/events' {
  interface PickerAnswers {
    /** Several users as a list, or one as his whole record; `selectedUsers` makes a list of either. */
    selectUser: SelectedUser[] | SystemUser
    selectOrg: SelectedOrg[]
  }
}

export function selectedUser({ id, name, organization, currentOrgRoles }: SystemUser): SelectedUser {
  const { orgId = organization.id, roleId = '', roleName = '' } = currentOrgRoles?.[0] ?? {}
  return { id, name, orgId, orgName: organization.name, roleId, roleName }
}

/** The users of a picker's answer, whichever picker gave it. */
export const selectedUsers = (answer: SelectedUser[] | SystemUser) =>
  Array.isArray(answer) ? answer : [selectedUser(answer)]
