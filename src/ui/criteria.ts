import { me } from '@/backend/me'
import type { RegionNode } from '@/backend/records'
import { periodText } from './quickRange'

export type Values = Record<string, string | number>

export interface Option {
  text: string
  value: string | number
  /** Further fields that this option sets. */
  sets?: Values
}

interface Row<Field extends string, Query> {
  label: string
  placeholder?: string
  /** The field that is searched by. */
  field: Field
  /** The field with the text that the row shows, where it is another one. */
  name?: Field
  /** Fields that lose their value with every change of the row. */
  empties?: Field[]
  shown?: (query: Query) => boolean
}

/** One row of a query form. */
export type Criterion<Query, Field extends string = keyof Query & string> = Row<Field, Query> &
  (
    | { kind: 'text' }
    /** Of the user's own regions, or of another tree. */
    | { kind: 'region'; tree?: () => Promise<RegionNode | undefined> }
    | {
        kind: 'option'
        options: Option[] | ((query: Query) => Promise<Option[]>)
        /** Each option has a figure of its own, named like it: the chosen one is marked there. */
        marks?: true
      }
    /** A day; `from` names the field with the first day it may be. */
    | { kind: 'date'; from?: Field }
    /** Whole days from the moment in `field` to the one in `to`. */
    | { kind: 'period'; to: Field }
  )

/** The rows that there is something to choose in. Users of a village or a grid have no region to choose from. */
export const shownRows = <Query>(rows: Criterion<Query>[], query: Query) =>
  rows.filter(
    (row) =>
      (row.kind !== 'region' || row.tree || (me.level !== 'village' && me.level !== 'grid')) &&
      (row.shown?.(query) ?? true),
  )

/** All fields that a change of the row empties before it sets them. */
export const fieldsOf = <Query>(row: Criterion<Query>) => [
  row.field,
  ...(row.name ? [row.name] : []),
  ...(row.kind === 'period' ? [row.to] : []),
  ...(row.empties ?? []),
]

/** The query that a form's rows make up: what is given, and an empty text for all the rest. */
export function queryOf<Query extends object>(rows: Criterion<Query>[], given: Partial<Query> = {}) {
  const known = Object.entries(given).filter(([, value]) => value !== undefined)
  return Object.fromEntries([...rows.flatMap(fieldsOf).map((field) => [field, '']), ...known]) as Query
}

/** The query once a row is emptied, or holds what was chosen instead. */
export const changed = <Query extends object>(
  query: Query,
  row: Criterion<Query>,
  chosen: Values = {},
): Query => ({ ...query, ...Object.fromEntries(fieldsOf(row).map((field) => [field, ''])), ...chosen })

export const periodOf = <Query>(row: Criterion<Query> & { kind: 'period' }, query: Partial<Query>) => ({
  from: String(query[row.field] ?? ''),
  to: String(query[row.to] ?? ''),
})

/** What a row shows of a query. */
export function textOf<Query>(row: Criterion<Query>, query: Partial<Query>) {
  if (row.kind !== 'period') {
    const text = String(query[row.name ?? row.field] ?? '')
    const options = row.kind === 'option' && !row.name && Array.isArray(row.options) ? row.options : []
    return (text && options.find(({ value }) => String(value) === text)?.text) || text
  }
  const period = periodOf(row, query)
  return period.from || period.to ? periodText(period) : ''
}
