import type { FileStoreName } from '@/backend/files'
import type { RegionNode, StoredFile } from '@/backend/records'
import { tooLong } from './checks'
import type { DocumentLimits } from './documentLimits'
import type { FileKind } from './fileKinds'
import type { Coordinate, PlaceOptions } from './usePlace'

export interface StepOption {
  value: string
  text: string
}
export interface Chosen {
  id: string
  name: string
}
export interface ChosenGrid extends Chosen {
  region: string
  regionCode: string
}
/** Where something is; `noPlace()` is what a form begins with. */
export interface Place {
  address: string
  coordinate: Coordinate
  regionCode: string
  regionName: string
}
export const noPlace = (): Place => ({
  address: '',
  coordinate: { lat: '', lng: '' },
  regionCode: '',
  regionName: '',
})

/** The fields of a form that hold a kind of value. */
type FieldOf<Form, Value> = {
  [Field in keyof Form]-?: NonNullable<Form[Field]> extends Value ? Field : never
}[keyof Form] &
  string

interface Asked {
  label: string
  /** Without it the row says in its place what `required` says. */
  placeholder?: string
  /** What to tell somebody who leaves the row empty; without it the row may stay empty. */
  required?: string
  /** What else a change of the row brings. */
  change?: () => unknown
}

/** One row of a form. */
export type StepRow<Form> =
  /** What follows stands on a card of its own. */
  | { kind: 'card'; title?: string }
  /** A fixed part of the opinion. */
  | { kind: 'text'; text: string }
  /** Few choices, all in sight. */
  | (Asked & {
      kind: 'choice'
      field: FieldOf<Form, string>
      /** Some may be in sight and out of reach. */
      options: (StepOption & { disabled?: boolean })[]
    })
  /** The same where all of it fits beside the label: "是" and "否". */
  | (Asked & {
      kind: 'radio'
      field: FieldOf<Form, string | number>
      options: readonly { value: string | number; text: string }[]
    })
  /** One of several; its text is part of the opinion. */
  | (Asked & {
      kind: 'option'
      field: FieldOf<Form, StepOption>
      title?: string
      options: StepOption[] | (() => Promise<StepOption[]>)
    })
  /** People or units; their names are part of the opinion. */
  | (Asked & {
      kind: 'chosen'
      field: FieldOf<Form, Chosen[]>
      pick: () => Promise<Chosen[] | undefined>
      most?: number
      /** The picker opens with what was chosen and answers all that is chosen now. */
      whole?: boolean
    })
  | (Asked & { kind: 'note'; field: FieldOf<Form, string> })
  | (Asked & {
      kind: 'line'
      field: FieldOf<Form, string>
      /**
       * What can be typed, with its keyboard; a `textarea` grows with a long line. Sums of money are a `number`: a `digit`
       * loses its point, and 12.5 is 125.
       */
      type?: 'tel' | 'digit' | 'number' | 'textarea'
      unit?: string
      /** The most characters. */
      most?: number
    })
  /** A whole number that is counted up and down, to 100 where nothing else is said. */
  | (Asked & { kind: 'stepper'; field: FieldOf<Form, number>; unit?: string; most?: number })
  /** A day from today on, or one up to today. */
  | (Asked & { kind: 'deadline' | 'day'; field: FieldOf<Form, string>; from?: string })
  /** Any day, or any from a first one on. */
  | (Asked & { kind: 'date'; field: FieldOf<Form, string>; from?: string | undefined })
  /**
   * A day with its time; `after` names the row with the moment that lies before it. The picker opens at `opens`, an
   * hour after that moment, or now.
   */
  | (Asked & {
      kind: 'moment'
      field: FieldOf<Form, string>
      after?: FieldOf<Form, string>
      from?: string
      until?: () => string
      opens?: string
    })
  /**
   * A number with its person: whatever the register knows of him goes into `name` and `mobile`. Not everybody has an
   * identity card of the mainland: a number of another shape is pointed out and goes along.
   */
  | (Asked & {
      kind: 'identity'
      field: FieldOf<Form, string>
      name?: FieldOf<Form, string>
      mobile?: FieldOf<Form, string>
      /** Whom the form is about already. */
      own?: { idCard?: string; name?: string; mobile?: string } | undefined
      /** Gets the file id of the card's picture. */
      scanned?: (fileId: string) => unknown
    })
  | (Asked & { kind: 'grid'; field: FieldOf<Form, ChosenGrid> })
  /** One of the user's own regions, or of another tree. */
  | (Asked & {
      kind: 'region'
      field: FieldOf<Form, Chosen>
      villages?: true
      tree?: () => Promise<RegionNode | undefined>
      /** Its name can be typed too, and has no id then. */
      editable?: true
    })
  /** Begins with where the phone is, unless the form has a place already. */
  | (Asked &
      Pick<PlaceOptions, 'system' | 'chosen'> & {
        kind: 'place'
        field: FieldOf<Form, Place>
        editable?: true
      })
  | (Asked & {
      kind: 'files'
      field: FieldOf<Form, StoredFile[]>
      kinds?: FileKind[]
      most?: number
      documents?: DocumentLimits
      /** What its button is called. */
      caption?: string
      store?: FileStoreName
    })
  /** The file id of a signature. */
  | (Asked & { kind: 'signature'; field: FieldOf<Form, string>; store?: FileStoreName })

/** A form's rows; one that isn't wanted now is `false`, so that it can stand behind its condition. */
export type StepRows<Form> = (StepRow<Form> | false)[]

/** The opinion as it stands in the form: fixed parts and chosen ones, one after the other. */
export const opinionOf = <Form>(rows: StepRows<Form>, form: Form) =>
  rows
    .map((row) => {
      if (!row) return ''
      if (row.kind === 'text') return row.text
      if (row.kind === 'option') return (form[row.field] as StepOption | undefined)?.text
      return row.kind === 'chosen' && namesOf(form[row.field] as Chosen[])
    })
    .filter(Boolean)
    .join('')
export const namesOf = (chosen: Chosen[]) => chosen.map(({ name }) => name).join(',')

/** Blanks alone say nothing. */
const isEmpty = (value: unknown) =>
  Array.isArray(value) ? !value.length : value !== 0 && !(typeof value === 'string' ? value.trim() : value)

/** Nothing of a number that is too large is cut: it would be stored as another one. */
export const tooMany = ({ label, most = 100 }: { label: string; most?: number }, count: number) =>
  count > most ? `${label}最多填${most}` : undefined

/** What a row's value lacks. */
function flaw<Form>(row: StepRow<Form>, rows: StepRows<Form>, form: Form) {
  if (!('field' in row)) return
  const value = row.kind === 'place' ? (form[row.field] as Place).address : form[row.field]
  if (isEmpty(value)) return row.required
  if (row.kind === 'stepper') return tooMany(row, value as number)
  if (row.kind === 'line') return tooLong(value as string, row.most)
  if (row.kind !== 'moment' || !row.after || value! > form[row.after]!) return
  return `${row.label}不能小于${labelOf(rows, row.after)}`
}
export const labelOf = <Form>(rows: StepRows<Form>, field: string) =>
  rows.map((row) => row && 'field' in row && row.field === field && row.label).find(Boolean) || ''

/** What is missing or can't be, by field. */
export const missingIn = <Form>(rows: StepRows<Form>, form: Form) =>
  Object.fromEntries(
    rows.flatMap((row) => {
      const message = row && flaw(row, rows, form)
      return message ? [[(row as { field: string }).field, message]] : []
    }),
  ) as Record<string, string>
