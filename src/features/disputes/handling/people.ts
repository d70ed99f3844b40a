import { holdersOf } from '@/backend/holders'
import type { Role } from '@/backend/me'
import type { SystemUser } from '@/backend/records'
import type { TargetUser } from '../records'

const targetOf = ({ id, name, organization }: SystemUser): TargetUser => ({
  targetUserId: id,
  targetUserName: name,
  targetOrgId: organization.id,
  targetOrgName: organization.shortName,
})

/** Who may get a step by his role, where the user works. */
export const targetsWith = async (role: Role) => (await holdersOf(role)).map(targetOf)
