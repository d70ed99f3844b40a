import { computed, ref } from 'vue'
import { me } from '@/backend/me'
import { handleLoginJCZL } from '@/features/accounts'
import { storage } from '@/kit/storage'

/** As whom the backends know the user: another role, organisation or bureau has other figures and other work. */
export const identity = computed(() =>
  storage.get('tokenJCZL') && me.org ? `${me.roleId} ${me.org.id} ${storage.get('orgIdSYZL') ?? ''}` : '',
)

/** Signs on to the governance backend; `<LoadingCard>` tells when that failed and tries again. */
export function useSignOn() {
  const failed = ref(false)
  async function signOn() {
    failed.value = false
    const user = await handleLoginJCZL()
    failed.value = !user
    return Boolean(user)
  }
  return { failed, signOn }
}
