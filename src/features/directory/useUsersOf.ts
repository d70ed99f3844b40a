import { ref } from 'vue'
import { inPortions } from '@/ui/inPortions'
import { usePagedList } from '@/ui/usePagedList'
import type { SystemUser } from '@/backend/records'
import { systemUserApi } from '@/backend/userApi'

/** The users of an organisation, with the name they are searched by. */
export function useUsersOf(orgId: string) {
  const name = ref('')
  const list = usePagedList<SystemUser>(
    inPortions(() => systemUserApi.getCurrentUserListByOrgId({ orgId, name: name.value })),
  )
  return { name, list }
}
