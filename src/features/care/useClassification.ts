import { shallowRef, watch } from 'vue'
import { readOnce } from '@/backend/readOnce'
import type { StepOption } from '@/ui/steps'
import { levelApi } from './api'
import { helpLevels, type SentClass } from './records'

const readLevels = readOnce('care levels', async () => {
  const types = await levelApi.getStabilityTypeList()
  if (types.code !== 0) return undefined
  const type = types.data.find(({ name }) => name === '帮扶人群')
  if (!type) return []
  const { code, data } = await levelApi.getStabilityLevelList({ typeId: type.id })
  return code === 0 ? data.map(({ id, name, sort }) => ({ value: id, text: name, sort })) : undefined
})
const known = helpLevels.map(({ id, name }, sort) => ({ value: id as string, text: name as string, sort }))
/** The classes, for a form that shows them all. It need not wait for them: three are the same everywhere. */
export const levels = shallowRef(known)
/** Reads the classes of persons needing help; a greater `sort` is a lower class. */
export const levelOptions = async () => (levels.value = (await readLevels(undefined)) ?? known)

const readDetails = readOnce('care details', async (levelId: string) => {
  const { code, data } = await levelApi.getStabilityDetailList({ levelId })
  return code === 0 ? data.map(({ id, name }) => ({ value: id, text: name })) : undefined
})
/** What a person may be within a class. */
export const detailOptions = async (levelId: string) => (levelId ? readDetails.needed(levelId) : [])

/** The part of a form that tells a person's class. */
export interface Classified {
  level: StepOption | undefined
  detail: StepOption | undefined
}

/** The class of a person in a form, for the options of its two rows. Another class takes the detail with it. */
export function useClassification(form: Classified) {
  watch(
    () => [form.level?.value, form.detail?.value],
    ([level, detail], [levelBefore, detailBefore]) => {
      // A record that fills the form brings both.
      if (level !== levelBefore && detail === detailBefore) form.detail = undefined
    },
  )
  return { levels: levelOptions, details: () => detailOptions(form.level?.value ?? '') }
}

/** The class as requests carry it. */
export const sentClass = ({ level, detail }: Classified): SentClass => ({
  levelId: level?.value ?? '',
  levelName: level?.text ?? '',
  detailId: detail?.value ?? '',
  detailName: detail?.text ?? '',
  detailList: detail ? [detail.value] : [],
})
