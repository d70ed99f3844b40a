import { levelApi } from '../../care/api'
import { readOnce } from '../../directory'

/** The categories of key places, as options. */
const categories = readOnce(async () => {
  const types = await levelApi.getStabilityTypeList()
  if (types.code !== 0) return undefined
  const type = types.data.find(({ name }) => name === '重点场所')
  if (!type) return []
  const { code, data } = await levelApi.getStabilityDetailList({ typeId: type.id })
  return code === 0 ? data.map(({ id, name }) => ({ value: id, text: name })) : undefined
})
export const keyPlaceCategories = async () => (await categories(undefined)) ?? []
