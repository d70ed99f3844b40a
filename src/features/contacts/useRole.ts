/*
 * Gives the user's role as a computed value, read from the store while its current member belongs
 * to this group, otherwise from a single request.
 */
import { computed, ref } from 'vue'
import { compatibleAPI, IMMethods, signedIn, store, uuidv4, type GroupMemberRole } from '@/features/messaging'

/** The user's role in a group, whose chat need not be open. */
export function useRole(groupID: string) {
  const found = ref<GroupMemberRole>()
  const isOpen = () => store.storeCurrentMemberInGroup.groupID === groupID

  async function checkCurrentMember() {
    await signedIn()
    const ids = [store.storeCurrentUserID]
    const { data } = await compatibleAPI(IMMethods.GetGroupMembersInfo, uuidv4(), groupID, ids)
    found.value = data[0]?.roleLevel
  }
  // An empty id asks nothing. Until the answer comes, or if it fails, the role is undefined.
  if (groupID && !isOpen()) checkCurrentMember().catch(console.warn)
  return computed(() => (isOpen() ? store.storeCurrentMemberInGroup.roleLevel : found.value))
}
