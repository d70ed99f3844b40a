import { me } from '@/backend/me'
import { levelApi } from '@/features/care/api'
import { DataDesensitization, privilegedRoles } from '@/ui/masking'
import { useReading } from '@/ui/useReading'
import { responsibleApi } from './api'
import type { ResponsiblePerson } from './records'

/** The roles that see a person in full. Whoever answers for him does, in the one role that he acts in now. */
export function rolesFor(responsible: ResponsiblePerson[] | undefined) {
  const own = responsible?.filter(({ targetUserId }) => targetUserId === me.id)
  return own?.length === 1 && own[0]!.targetRoleId === me.roleId ? [me.roleId] : privilegedRoles
}

/** Shows what belongs to the person with that id as his own page does; without an id his user may see everything. */
export function useShown(id: string | undefined): typeof DataDesensitization {
  const { data, reload } = useReading(() => responsibleApi.queryListBizId({ id: id! }), { on: 'call' })
  if (id) void reload()
  return (value, kind) => (id ? DataDesensitization(value, kind, rolesFor(data.value)) : (value ?? ''))
}

/**
 * The same for a list of persons: once there is one to show, it asks for those whom the user answers for. A township's
 * leader answers for hundreds.
 */
export function useShownEach() {
  const own = { status: 0, sorts: '-createdDate', name: '', page: 1, limit: 1000 } as const
  const { data, reload } = useReading(() => levelApi.queryHelpDyResponsible(own), { on: 'call' })
  let isAsked = privilegedRoles.includes(me.roleId)
  return ({ id }: { id: string }, ...[value, kind]: Parameters<typeof DataDesensitization>) => {
    if (!isAsked) {
      isAsked = true
      void reload()
    }
    const person = data.value?.content.find((person) => person.id === id)
    return DataDesensitization(value, kind, rolesFor(person?.responsiblePeopleList))
  }
}
export type ShownEach = ReturnType<typeof useShownEach>
