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

/** Numbers, dates and the like go to a new line rather than break: "松政发〔2026〕12号". */
export const staysWhole = (value: FactRow['value']) =>
  /^(?=.*\d)[^\s，。；、]{1,24}( [\d:]+)?$/.test(String(value ?? ''))
