import { ref } from 'vue'
import { inPortions } from '@/ui/inPortions'
import { usePagedList } from '@/ui/usePagedList'
import type { SystemUser } from '@/backend/records'
import { systemUserApi } from '@/backend/userApi'
import type { UserOfUnit } from './records'

/** The users of an organisation, with the name they are searched by; `township` tells it from others of its name. */
export function useUsersOf(orgId: string, township?: string) {
  const name = ref('')
  const list = usePagedList<SystemUser, UserOfUnit>({
    ...inPortions(() => systemUserApi.getCurrentUserListByOrgId({ orgId, name: name.value })),
    map: (user) => ({ ...user, township }),
  })
  return { name, list }
}
