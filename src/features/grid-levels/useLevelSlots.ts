import { computed, reactive, watch } from 'vue'
import { systemUserApi } from '@/backend/userApi'
import { inSlots, isVacant, useAssessor } from '@/features/responsible'
import type { ResponsiblePerson } from '@/features/responsible/records'
import { whenLate } from '@/ui/late'
import type { ReadingState } from '@/ui/useReading'
import { inFreeSlots, levelSlots } from './levels'

const fields = ['first', 'second', 'third', 'assessor'] as const
/** The slots as fields of a form: what is said of one leaves the others alone. One that can't be read is undefined. */
type SlotFields = Record<(typeof fields)[number], ResponsiblePerson[] | undefined>

export function slotFields(persons: ResponsiblePerson[] | undefined) {
  const placed = persons && inFreeSlots(persons)
  return Object.fromEntries(
    levelSlots.map((slot, index) => [fields[index], placed && inSlots(placed, [slot])]),
  ) as SlotFields
}

/** All who are in the slots of a form. Where a colleague and the user have filled the same one, the user's choice counts. */
export const personsIn = (form: SlotFields) =>
  computed({
    get: () => fields.flatMap((field) => form[field]?.slice(-1) ?? []),
    set: (persons) =>
      levelSlots.forEach((slot, index) => {
        const [field, holders] = [fields[index]!, inSlots(persons, [slot])]
        if (holders.length || form[field]) form[field] = holders
      }),
  })

async function villageSecretary(orgId: string) {
  const { code, data } = await systemUserApi.getUserByRoleIdAndOrgID({ roleId: 'cun_role1', orgId })
  const user = code === 0 ? data?.[0] : undefined
  if (!user) return
  const role = user.roles?.[0]
  return {
    id: user.id,
    name: user.name,
    orgId: user.organization.id,
    orgName: user.organization.name,
    roleId: role?.id ?? '',
    roleName: role?.name ?? '',
    requirement: levelSlots[3]!.text,
  }
}

/**
 * The persons of a form that has begun with those who answer for a grid so far: whoever could not be read then comes
 * late. The secretary of the village is proposed to rate the work there, unless somebody does so already.
 */
export function useLevelSlots(form: SlotFields, persons: ReadingState<ResponsiblePerson[]>, gridId: string) {
  const responsible = personsIn(form)
  const assessor = levelSlots[3]!
  const propose = useAssessor(reactive({ responsible }), assessor, villageSecretary)
  whenLate(persons, (found) => {
    const late = slotFields(found)
    for (const field of fields) form[field] ??= late[field]
  })
  watch(
    () => persons.data.value && isVacant(responsible.value, [assessor]),
    (isFree) => isFree && void propose(gridId),
    { immediate: true },
  )
  return responsible
}
