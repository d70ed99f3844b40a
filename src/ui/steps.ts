import type { FileStoreName } from '@/backend/files'
import type { StoredFile } from '@/backend/records'
import type { FileKind } from './fileKinds'

export interface StepOption {
  value: string
  text: string
}
export interface Chosen {
  id: string
  name: string
}

/** The fields of a form that hold a kind of value. */
type FieldOf<Form, Value> = {
  [Field in keyof Form]-?: NonNullable<Form[Field]> extends Value ? Field : never
}[keyof Form] &
  string

interface Asked {
  label: string
  placeholder?: string
  /** What to tell somebody who leaves the row empty; without it the row may stay empty. */
  required?: string
}

/** One row of the form by which somebody takes a step. */
export type StepRow<Form> =
  /** A fixed part of the opinion. */
  | { kind: 'text'; text: string }
  /** Few choices, all in sight. */
  | {
      kind: 'choice'
      field: FieldOf<Form, string>
      label: string
      required?: string
      /** Some may be in sight and out of reach. */
      options: (StepOption & { disabled?: boolean })[]
      change?: () => unknown
    }
  /** One of several; its text is part of the opinion. */
  | (Asked & {
      kind: 'option'
      field: FieldOf<Form, StepOption>
      title: string
      options: () => Promise<StepOption[]>
    })
  /** People or units; their names are part of the opinion. */
  | (Asked & {
      kind: 'chosen'
      field: FieldOf<Form, Chosen[]>
      pick: () => Promise<Chosen[] | undefined>
      most?: number
    })
  | (Asked & { kind: 'note'; field: FieldOf<Form, string> })
  | (Asked & { kind: 'line'; field: FieldOf<Form, string>; number?: true })
  /** A day from today on, or one up to today. */
  | (Asked & { kind: 'deadline' | 'day'; field: FieldOf<Form, string> })
  | (Asked & {
      kind: 'files'
      field: FieldOf<Form, StoredFile[]>
      kinds?: FileKind[]
      most?: number
      store?: FileStoreName
    })
  /** The file id of a signature. */
  | (Asked & { kind: 'signature'; field: FieldOf<Form, string> })

/** The opinion as it stands in the form: fixed parts and chosen ones, one after the other. */
export const opinionOf = <Form>(rows: StepRow<Form>[], form: Form) =>
  rows
    .map((row) => {
      if (row.kind === 'text') return row.text
      if (row.kind === 'option') return (form[row.field] as StepOption | undefined)?.text
      return row.kind === 'chosen' && namesOf(form[row.field] as Chosen[])
    })
    .filter(Boolean)
    .join('')
export const namesOf = (chosen: Chosen[]) => chosen.map(({ name }) => name).join(',')

/** What is missing, by field. */
export const missingIn = <Form>(rows: StepRow<Form>[], form: Form) =>
  Object.fromEntries(
    rows.flatMap((row) => {
      if (!('required' in row) || !row.required) return []
      const value = form[row.field] as string | unknown[] | undefined
      return (Array.isArray(value) ? value.length : value) ? [] : [[row.field, row.required]]
    }),
  ) as Record<string, string>
