import { computed, ref } from 'vue'
import { handleLoginJCZL } from '@/features/accounts'
import { storage } from '@/kit/storage'
import { actingUser } from './actingUser'

/** As whom the backends know the user: another role, organisation or bureau has other figures and other work. */
export const identity = computed(() => {
  const user = storage.get('tokenJCZL') && actingUser.value
  return user ? `${user.roleId} ${user.org.id} ${storage.get('orgIdSYZL') ?? ''}` : ''
})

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
