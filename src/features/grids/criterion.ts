import { needed } from '@/backend/envelope'
import { me } from '@/backend/me'
import type { Criterion } from '@/ui/criteria'
import { gridApi } from './api'

interface Fields<Query> {
  label: string
  placeholder?: string
  /** Where the form keeps the region's code, the grid's id and its name. */
  region: keyof Query & string
  field: keyof Query & string
  name: keyof Query & string
}

/** The row of a query form that offers the grids of the chosen village, or of the user's own. */
export function gridCriterion<Query extends object>({ region, ...row }: Fields<Query>): Criterion<Query> {
  return {
    ...row,
    kind: 'option',
    shown: (query) =>
      me.level === 'village' || (me.level !== 'grid' && !String(query[region] || '000').endsWith('000')),
    async options(query) {
      const code = String(query[region] || me.regionCode)
      const found = await needed(gridApi.queryGridList({ code, page: 1, limit: 100 }))
      return (found?.content ?? []).map(({ id, name }) => ({ value: id, text: name }))
    },
  }
}
