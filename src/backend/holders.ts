import { roleIdOf, type Role } from './me'
import { systemUserApi } from './userApi'

/** Who holds a role where the user works; a refusal doesn't mean that there is nobody. */
export async function holdersOf(role: Role) {
  const { code, desc, data } = await systemUserApi.getCurrentUserListByOrgId({ roleId: roleIdOf(role) })
  if (code !== 0) throw new Error(desc)
  return data ?? []
}
