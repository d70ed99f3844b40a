import { me } from '@/backend/me'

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
    | { kind: 'region' }
    | { kind: 'option'; options: Option[] | ((query: Query) => Promise<Option[]>) }
    /** A day; `from` names the field with the first day it may be. */
    | { kind: 'date'; from?: Field }
  )

/** Users of a village or a grid have no region to choose from. */
export const choosesRegion = () => me.level !== 'village' && me.level !== 'grid'
