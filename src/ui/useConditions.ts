import { shallowRef, type ShallowRef } from 'vue'
import { me } from '@/backend/me'
import { regionPath, regionTree } from '@/backend/regions'
import { outlast, usePage } from '@/kit/pages'
import { fieldsOf, queryOf, type Criterion } from './criteria'

/** The name that belongs to a row's value. */
async function nameOf<Query>(row: Criterion<Query>, query: Query) {
  const value = String(query[row.field])
  if (row.kind === 'region') return regionPath(await regionTree(), value).at(-1)?.name
  if (row.kind !== 'option') return
  const options = typeof row.options === 'function' ? await row.options(query) : row.options
  return options.find((option) => String(option.value) === value)?.text
}

/** Callers may send values alone: their names are looked up, unless something else was chosen meanwhile. */
export function nameChosen<Query extends object>(
  criteria: Criterion<Query>[],
  conditions: ShallowRef<Query>,
) {
  for (const row of criteria) {
    const { field, name } = row
    const asked = conditions.value[field]
    if (!name || conditions.value[name] || String(asked) === '') continue
    nameOf(row, conditions.value).then(
      (text) => {
        if (text && conditions.value[field] === asked)
          conditions.value = { ...conditions.value, [name]: text }
      },
      () => undefined,
    )
  }
}

/**
 * The conditions that a page was opened with, in the user's own region where they name none. Whatever
 * else its caller sends is none of the conditions.
 */
export function useConditions<Query extends object>(criteria: Criterion<Query>[], given: Partial<Query>) {
  const region = criteria.find(({ kind }) => kind === 'region')!
  const placed = (query: Query): Query =>
    query[region.field] ? query : { ...query, [region.field]: me.regionCode, [region.name!]: me.area }

  const known = criteria.flatMap(fieldsOf).map((field) => [field, given[field]])
  const left = outlast(usePage().page, 'conditions', () => conditions.value)
  const conditions: ShallowRef<Query> = shallowRef(
    left ?? placed(queryOf(criteria, Object.fromEntries(known) as Partial<Query>)),
  )
  const change = (changed: Partial<Query>) => (conditions.value = placed({ ...conditions.value, ...changed }))

  nameChosen(criteria, conditions)
  return { conditions, change }
}
