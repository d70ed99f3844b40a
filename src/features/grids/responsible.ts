import { levelApi } from '../care/api'
import type { ResponsibleList, ResponsiblePerson } from '../care/records'

/**
 * Changes the responsible persons of a grid, or with "10002" those of a person needing help. A save replaces the whole list, so it starts from the one that is
 * stored at that moment, and nothing is saved when that cannot be read.
 */
export async function changeResponsible(
  bizId: string,
  change: (stored: ResponsiblePerson[]) => ResponsiblePerson[],
  bizCode: ResponsibleList['bizCode'] = '10001',
) {
  const stored = await levelApi.queryListBizId({ id: bizId })
  if (stored.code !== 0) return { ...stored, data: null }
  const responsiblePersonVOS = change(stored.data ?? [])
  return levelApi.addResponsible({ bizCode, bizId, responsiblePersonVOS })
}
