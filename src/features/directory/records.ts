/*
 * Ties each picker's address to the type of its answer, and turns a full user record into the
 * short one that forms receive.
 */
import type { ChosenPlace } from '@/backend/map'
import type { SelectedOrg, SelectedUser, SystemUser } from '@/backend/records'

declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/grassrootsGovernance/components/organization': SelectedUser[]
    '/grassrootsGovernance/components/selectUser': SelectedUser[]
    '/grassrootsGovernance/components/radioSelectUser': SelectedUser[]
    '/grassrootsGovernance/components/selectOrg': SelectedOrg[]
    '/map/xmap': ChosenPlace
  }
}

export interface UserOfUnit extends SystemUser {
  /** Tells his unit from others of its name. */
  township?: string | undefined
}

export function selectedUser(user: UserOfUnit): SelectedUser {
  const { id, name, account, organization, currentOrgRoles, township } = user
  // Only the first current role counts; without one, the organisation's own id and empty role
  // texts stand in.
  const { orgId = organization.id, roleId = '', roleName = '' } = currentOrgRoles?.[0] ?? {}
  // Without a township nothing is spread, so `unit` is absent.
  const unit = township && { unit: `${township}${organization.name}` }
  return { id, name, account, orgId, orgName: organization.name, roleId, roleName, ...unit }
}
