import { gridApi } from '@/features/grids/api'

/** A grid with those who answer for it, if the user is one of them; anybody else reads its facts alone. */
export async function linkedGrid(id: string) {
  const reply = await gridApi.queryGridResponsible({ page: 1, limit: 100, sorts: '-createdDate' })
  const linked = reply.data?.content?.find((grid) => String(grid.id) === id)
  return linked ? { ...reply, data: linked } : gridApi.viewGridDetailNew({ id })
}
