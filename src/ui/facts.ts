/** A label with its value. */
export interface FactRow {
  label: string
  value: string | number | null | undefined
  /** Stands in place of an empty value. */
  empty?: string
  /** The row shows only with something here, where this is given at all. */
  when?: unknown
  /** Colours a value that must be seen. */
  tone?: 'bad' | 'warn' | undefined
  tap?: () => unknown
  icon?: string
}

export const factTones = { bad: 'text-bad-ink', warn: 'text-warn-ink' }

/** Moments are shown to the minute. */
export const toMinute = (value: FactRow['value']) =>
  typeof value === 'string' ? value.replace(/(\d{4}-\d\d-\d\d \d\d:\d\d):\d\d$/, '$1') : value

export const factRows = (of: Record<string, FactRow['value']> | FactRow[]): FactRow[] =>
  (Array.isArray(of)
    ? of.filter((row) => !('when' in row) || row.when)
    : Object.entries(of).map(([label, value]) => ({ label, value }))
  ).map((row) => ({ ...row, value: toMinute(row.value) }))

/** Numbers, dates and the like go to a new line rather than break: "松政发〔2026〕12号". What is short has no need to. */
export function staysWhole(value: FactRow['value']) {
  const text = String(value ?? '')
  const words = text.match(/\p{Script=Han}/gu)?.length ?? 0
  return text.length <= 4 || (text.length <= 24 && words <= 5 && /\d.*\d/.test(text))
}
