/** A label with its value. */
export interface FactRow {
  label: string
  value: string | number | null | undefined
  /** Stands in place of an empty value. */
  empty?: string
  /** false hides the row. */
  when?: unknown
  tap?: () => unknown
  icon?: string
}

export const factRows = (of: Record<string, FactRow['value']> | FactRow[]): FactRow[] =>
  Array.isArray(of)
    ? of.filter(({ when = true }) => when)
    : Object.entries(of).map(([label, value]) => ({ label, value }))
