import { playsRole } from '@/backend/me'
import { systemUserApi } from '@/backend/userApi'

/** The member who works in a grid; null where there is none. */
export async function servingMember(orgId: string) {
  const { code, data } = await systemUserApi.getCurrentUserListByOrgId({ orgId })
  if (code !== 0) return
  const member = data
    ?.flatMap(({ currentOrgRoles }) => currentOrgRoles?.[0] ?? [])
    .find(({ roleId }) => playsRole(roleId, 'gridMember'))
  return member ? { ...member, id: member.userId, name: member.userName } : null
}
