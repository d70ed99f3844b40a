import { computed } from 'vue'
import { unitOf } from '@/features/messaging'
import type { GroupMemberInfo } from '@/kit/messaging/records'
import { namesakes } from '@/ui/namesakes'
import { listedMember, type Listed } from './listed'

/** How the members of a list are shown: those who share a name with their units. */
export function useMembers(members: () => GroupMemberInfo[]) {
  const shared = computed(() => namesakes(members().map(({ nickname }) => nickname)))
  return (member: GroupMemberInfo): Listed => {
    const person = listedMember(member)
    return shared.value.has(person.name) ? { ...person, note: unitOf(person.id, person.name) } : person
  }
}
