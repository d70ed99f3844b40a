/*
 * Supplies the choices for a place's type and for the category of a key place, both from the
 * backend.
 */
import { dictionary } from '@/backend/dictionaries'
import { readOnce } from '@/backend/readOnce'
import { levelApi } from '../../care/api'

/** Kinds of industry places. */
export async function placeTypes() {
  // The text doubles as value, because a place stores its type as text.
  const types = await dictionary.needed('enterprise_type')
  return types.map(({ text }) => ({ value: text, text }))
}

/**
 * Undefined stands for a refused read, an empty list for a missing type.
 */
const categories = readOnce('key places', async () => {
  const types = await levelApi.getStabilityTypeList()
  if (types.code !== 0) return undefined
  const type = types.data.find(({ name }) => name === '重点场所')
  if (!type) return []
  const { code, data } = await levelApi.getStabilityDetailList({ typeId: type.id })
  return code === 0 ? data.map(({ id, name }) => ({ value: id, text: name })) : undefined
})
/** What a key place may be. */
export const keyPlaceCategories = () => categories.needed(undefined)
