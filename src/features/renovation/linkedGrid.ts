import { gridApi } from '@/features/grids/api'

/** A grid that the user answers for, with all who do; without an `id` the first of them. `none` says that there is none. */
export async function linkedGrid(id?: string, none = '您不是该网格的责任人', gridType = '') {
  const reply = await gridApi.queryGridResponsible({ page: 1, limit: 100, sorts: '-createdDate', gridType })
  const grids = reply.data?.content ?? []
  const grid = id === undefined ? grids[0] : grids.find((one) => String(one.id) === String(id))
  if (reply.code !== 0 || grid) return { ...reply, data: grid! }
  return { code: 1, desc: none, data: undefined as never }
}
