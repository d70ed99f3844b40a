import { systemUserApi } from '@/backend/userApi'
import { levelSlots } from './levels'

export const ASSESSOR = levelSlots[3]!

/** The secretary of a grid's village rates how it is put in order. */
export async function villageSecretary(gridId: string) {
  const { code, data } = await systemUserApi.getUserByRoleIdAndOrgID({ roleId: 'cun_role1', orgId: gridId })
  const user = code === 0 ? data?.[0] : undefined
  if (!user) return
  const [role] = user.roles
  return {
    id: user.id,
    name: user.name,
    orgId: user.organization.id,
    orgName: user.organization.name,
    roleId: role?.id ?? '',
    roleName: role?.name ?? '',
    requirement: ASSESSOR.text,
  }
}
