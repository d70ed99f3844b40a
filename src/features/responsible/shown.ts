import { me } from '@/backend/me'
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
