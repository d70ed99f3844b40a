/** The fields of a form, each as a text, so that they can be compared and copied. */
export type Fields = Record<string, string>

export const fieldsOf = (form: object): Fields =>
  Object.fromEntries(Object.entries(form).map(([name, value]) => [name, JSON.stringify(value) ?? '']))
export const valueOf = (text: string): unknown => (text ? JSON.parse(text) : undefined)
export const fill = (form: object, fields: Fields) =>
  Object.assign(form, Object.fromEntries(Object.entries(fields).map(([name, text]) => [name, valueOf(text)])))
export const differing = (fields: Fields, from: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([name, text]) => text !== from[name]))
export const isAlike = (one: Fields, other: Fields) =>
  !Object.keys({ ...differing(one, other), ...differing(other, one) }).length
export const picked = (fields: Fields, names: Iterable<string>): Fields =>
  Object.fromEntries(Array.from(names, (name) => [name, fields[name] ?? '']))

/**
 * What a value says, in whatever order a backend tells it, be it a number or a text, an empty list or none. `byId` an
 * item is its id alone: what was sent comes back without names, or with more fields.
 */
function gist(value: unknown, byId = false): string {
  if (typeof value !== 'object' || !value) return String(value ?? '')
  const { id } = value as { id?: unknown }
  if (byId && id) return gist(id)
  const parts = Object.entries(value).map(
    ([name, part]) => `${Array.isArray(value) ? '' : name} ${gist(part, byId)}`,
  )
  return parts.length ? JSON.stringify(parts.sort()) : ''
}

/** Whether two texts of `fieldsOf` name the same things. */
export const isSame = (one: string, other: string) => gist(valueOf(one), true) === gist(valueOf(other), true)

/**
 * Whether a colleague has changed a field of a record since a form has `begun` with it; each is the text of `fieldsOf`.
 * What is stored as it is `written` in the form came from there, and its reply got lost.
 */
export function isNews(newest: string, begun: string, written?: string) {
  if (newest === begun) return false
  // What goes along as it was has to be as it was, down to the order.
  if (written === undefined) return true
  const [now, before, mine] = [newest, begun, written].map((text) => gist(valueOf(text)))
  return now !== before && (mine === before || !isSame(newest, written))
}

const LONG = 20
const HAN = /\p{Script=Han}/u
/** What somebody would not like to write once more, also without its commas. An id has no Chinese letters. */
export const isLong = (value: unknown): value is string =>
  typeof value === 'string' && value.length >= LONG && HAN.test(value)

/** A text as somebody writes it, and no name, code or day. */
const isProse = (value: unknown) => typeof value === 'string' && /[，。；！？\n]/.test(value)

const idOf = (item: unknown) => (item as { id?: unknown } | null)?.id ?? JSON.stringify(item)

/** What somebody has typed over a stored field: where a colleague has changed it too, lists and texts take in both. */
export function united(typed = '', before = '', stored = '') {
  const [mine, earlier, theirs] = [typed, before, stored].map(valueOf)
  if (gist(theirs) === gist(earlier)) return mine
  if (isProse(mine) && isProse(theirs) && mine !== theirs) return `${theirs as string}\n${mine as string}`
  if (!Array.isArray(mine) || !Array.isArray(theirs)) return mine
  const [had, has] = [earlier, mine].map((list) => new Set((list as unknown[] | undefined)?.map(idOf)))
  const known = new Set(theirs.map(idOf))
  return [
    ...theirs.filter((item) => has!.has(idOf(item)) || !had!.has(idOf(item))),
    ...mine.filter((item) => !known.has(idOf(item)) && !had!.has(idOf(item))),
  ] as unknown[]
}
