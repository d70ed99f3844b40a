import { watch } from 'vue'
import { systemUserApi } from '@/backend/userApi'
import { isVacant, joinedBy, useAssessor } from '@/features/responsible'
import type { ResponsiblePerson } from '@/features/responsible/records'
import { whenLate } from '@/ui/late'
import type { ReadingState } from '@/ui/useReading'
import { inFreeSlots, levelSlots } from './levels'

const assessor = levelSlots[3]!

async function villageSecretary(orgId: string) {
  const { code, data } = await systemUserApi.getUserByRoleIdAndOrgID({ roleId: 'cun_role1', orgId })
  const user = code === 0 ? data?.[0] : undefined
  const role = user?.roles?.[0]
  // Somebody without a role could not be sent.
  if (!user || !role) return
  return {
    id: user.id,
    name: user.name,
    orgId: user.organization.id,
    orgName: user.organization.name,
    roleId: role.id,
    roleName: role.name,
    requirement: assessor.text,
  }
}

/**
 * The slots of a form that has begun with those who answer for a grid so far: whoever could not be read then comes
 * late. The secretary of the village is proposed to rate the work there, unless somebody does so already.
 */
export function useLevelSlots(
  form: { responsible: ResponsiblePerson[] },
  persons: ReadingState<ResponsiblePerson[]>,
  gridId: string,
) {
  const propose = useAssessor(form, assessor, villageSecretary)
  whenLate(persons, (found) => {
    form.responsible = joinedBy(form.responsible, inFreeSlots(found))
  })
  watch(
    () => persons.data.value && isVacant(form.responsible, [assessor]),
    (isFree) => isFree && void propose(gridId),
    { immediate: true },
  )
}
