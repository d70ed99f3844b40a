import type { AllowedComponentProps, VNodeProps } from 'vue'

/** Every room's table of pages, which the room declares in its `routes.ts`: links are checked by the page they open. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageTables {}

/** The paths of all pages; any other one does not compile. */
export type PagePath = { [Room in keyof PageTables]: keyof PageTables[Room] }[keyof PageTables] & string
/** Where to go: a path, a ready-made path with its query, or a path relative to the current page. */
export type PageAddress = PagePath | `${PagePath}?${string}` | `./${string}` | `../${string}`

export type Query = Record<string, string>
/** Plain values; they travel as texts, and what is null or undefined stays away. */
export type QueryValues = Record<string, string | number | boolean | null | undefined>

type PropsAt<Path extends string> = {
  [Room in keyof PageTables]: PageTables[Room] extends {
    [Key in Path]: { page: () => Promise<{ default: new () => { $props: infer Props } }> }
  }
    ? Omit<Props, keyof VNodeProps | keyof AllowedComponentProps>
    : never
}[keyof PageTables]

/** A text prop takes any plain value. */
type FieldOf<Value> = string extends Value ? QueryValues[string] : Value | null
/** What a page takes; paths without a page, and addresses from data, take anything. */
type QueryOf<Address extends string> = [PropsAt<Address>] extends [never]
  ? QueryValues
  : { [Field in keyof PropsAt<Address>]: FieldOf<PropsAt<Address>[Field]> }
/** The fields behind an address; they can be left out where the page needs none. */
export type QueryArguments<Address extends string> =
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  {} extends QueryOf<Address> ? [query?: QueryOf<Address>] : [query: QueryOf<Address>]

/** A whole record on its way through a query: `packed(row)` on one side, `unpacked(props.row)` on the other. */
export type Packed<Value> = string & { readonly packed?: Value }
export const packed = <Value>(value: Value): Packed<Value> => JSON.stringify(value)
export function unpacked<Value>(text: Packed<Value> | undefined): Value | undefined {
  if (!text) return undefined
  try {
    return JSON.parse(text) as Value
  } catch {
    return undefined
  }
}

/** Ready-made addresses may hold a raw "%", which is no encoding. */
function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function resolve(path: string, from: string) {
  if (path.startsWith('/')) return path
  const parts = from.split('/').slice(0, -1)
  for (const part of path.split('/')) {
    if (part === '..') parts.pop()
    else if (part !== '.') parts.push(part)
  }
  return parts.join('/')
}

export interface Place {
  path: string
  query: Query
}

export function parseAddress(address: string, from = '/', values: QueryValues = {}): Place {
  const mark = address.indexOf('?')
  const query: Query = {}
  if (mark >= 0) {
    for (const pair of address.slice(mark + 1).split('&')) {
      if (!pair) continue
      const equals = pair.indexOf('=')
      const name = equals < 0 ? pair : pair.slice(0, equals)
      query[decode(name)] = equals < 0 ? '' : decode(pair.slice(equals + 1))
    }
  }
  for (const [name, value] of Object.entries(values)) {
    if (value !== null && value !== undefined) query[name] = String(value)
  }
  return { path: resolve(mark < 0 ? address : address.slice(0, mark), from), query }
}

export function formatAddress({ path, query }: Place) {
  const pairs = Object.entries(query).map(
    ([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`,
  )
  return pairs.length ? `${path}?${pairs.join('&')}` : path
}

/** An identity number or a mobile number, which tell who somebody is wherever they stand. */
const PERSONAL = /^(?:\d{6}(?:19|20)?\d\d(?:0[1-9]|1[0-2])(?:0[1-9]|[12]\d|3[01])\d{3}[\dx]?|1[3-9]\d{9})$/i

/** Ids, codes, kinds, days and small numbers tell which record a page shows, and nobody whom it is about. */
const isPublic = ([name, text]: [string, string]) =>
  /(?:id|code|type|kind|status|action)$/i.test(name)
    ? /^(?:[\w-]{1,64}|\p{Script=Han}{1,12})$/u.test(text) && !PERSONAL.test(text)
    : /^(?:\d{1,4}|true|false|YES|NO|20\d{6}|20\d\d-\d\d-\d\d(?: [\d:]{8})?)$/.test(text)

/** What a page can't do without, unlike a title or a mark: a record, somebody's number, a place, a file, a page of the web. */
const isNeeded = ([name, text]: [string, string]) =>
  PERSONAL.test(text) || /^(?:[[{/]|[a-z]+:|-?\d+\.\d)/.test(text) || (/card$/i.test(name) && text !== '')

/**
 * A record and a step, for instance. Whoever writes an address could put a step of another record beside one: its reader would
 * see the one and decide about the other.
 */
const namesSeveral = (fields: [string, string][]) =>
  new Set(fields.flatMap(([name, text]) => (/id$/i.test(name) && text) || [])).size > 1

/**
 * What of a place may stand in its address, and be believed of one: browsers keep addresses for months, and anybody can
 * write them. All else a page gets from the one that opens it, and the browser's history keeps it for a reload. Who comes
 * by the address alone reads by `partly` that something is missing, or that nothing tells whether its ids belong together,
 * unless it `isTrusted`.
 */
export function publicPlace({ path, query }: Place, isTrusted = false): Place {
  const fields = Object.entries(query)
  const isPartly =
    (!isTrusted && namesSeveral(fields)) || fields.some((field) => !isPublic(field) && isNeeded(field))
  return {
    path,
    query: { ...Object.fromEntries(fields.filter(isPublic)), ...(isPartly && { partly: 'true' }) },
  }
}
