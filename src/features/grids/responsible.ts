import { levelApi } from '../care/api'
import type { ResponsiblePerson } from '../care/records'

/**
 * Changes the responsible persons of a grid. A save replaces the whole list, so it starts from the one that is
 * stored at that moment, and nothing is saved when that cannot be read.
 */
export async function changeResponsible(
  gridId: string,
  change: (stored: ResponsiblePerson[]) => ResponsiblePerson[],
) {
  const stored = await levelApi.queryListBizId({ id: gridId })
  if (stored.code !== 0) return { ...stored, data: null }
  const responsiblePersonVOS = change(stored.data ?? [])
  return levelApi.addResponsible({ bizCode: '10001', bizId: gridId, responsiblePersonVOS })
}
