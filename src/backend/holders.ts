import { roleIdOf, type Role } from './me'
import { systemUserApi } from './userApi'

/** Who holds a role where the user works. */
export async function holdersOf(role: Role) {
  const { data } = await systemUserApi.getCurrentUserListByOrgId({ roleId: roleIdOf(role) })
  return data ?? []
}
