import { needed } from './envelope'
import { roleIdOf, type Role } from './me'
import { systemUserApi } from './userApi'

/** Who holds a role where the user works; a refusal doesn't mean that there is nobody. */
export async function holdersOf(role: Role) {
  return (await needed(systemUserApi.getCurrentUserListByOrgId({ roleId: roleIdOf(role) }))) ?? []
}
