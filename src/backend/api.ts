import { withNumbers, withZeros } from '@/kit/values'
import { request, type Flag, type RequestOptions } from './client'
import type { PagedReply, ReplyEnvelope } from './envelope'
import { settings, type BackendName } from './settings'

interface RowOptions {
  /** Who calls, where it is not the table's own flag. */
  flag?: Flag
  /** The backend, where it is not the flag's own. */
  backend?: BackendName
  header?: Record<string, string>
  /** The body travels as a form instead of JSON. */
  form?: true
  /** Fields for the query, where the path or the body would take them. */
  query?: string[]
  /** HTTP Basic authorisation by one of the app's clients. */
  client?: keyof typeof settings.clients
  /** The home tab asks it first, so that the page asks it before the app has arrived. */
  first?: true
  /** It tells or asks how something stands: said again, it is no second try. Sign-ins are such, unless they say false. */
  state?: boolean
  /** Members of its records that are counts: some backends write them as texts, and leave them out when they are 0. */
  counts?: string[]
  /** Makes its data whole where the backend says null. */
  whole?: (data: never) => object
}

/** One operation before it belongs to a table. `Sent` is what arrives at the backend. */
export interface Row<Args, Data, Sent = Args> extends RowOptions {
  method: RequestOptions['method']
  path: string
  types?: { args: Args; data: Data; sent: Sent }
}

/** Query fields arrive as texts. */
type Texts<Args> = { [Field in keyof Args]: Args[Field] extends string | undefined ? Args[Field] : string }

const row =
  (method: RequestOptions['method'], own: RowOptions = {}) =>
  <Args = void, Data = unknown>(path: string, options?: RowOptions): Row<Args, Data> => ({
    method,
    path,
    ...own,
    ...options,
  })
type Read = <Args = void, Data = unknown>(path: string, options?: RowOptions) => Row<Args, Data, Texts<Args>>
type ReadList = <Args, Entry>(path: string, options?: RowOptions) => Row<Args, Entry[], Texts<Args>>
type ReadPage = <Args, Entry>(path: string, options?: RowOptions) => Row<Args, PagedReply<Entry>, Texts<Args>>

/** Many backends say null where a list holds nothing. */
const list = { whole: (data?: unknown[]) => data ?? [] }
const page = {
  whole: (data?: PagedReply<unknown>) =>
    data?.content?.length ? data : { content: [], totalElements: 0, totalPages: 0, ...data },
}

/** `get.list<Query, Grid>('/grid/all')` answers all grids, and `get.page<Query, Grid>('/grid/query')` some of them. */
export const get = Object.assign(row('GET') as Read, {
  list: row('GET', list) as ReadList,
  page: row('GET', page) as ReadPage,
})
export const post = row('POST')
/** What is only read, though by POST: a second try asks anew. */
export const ask = Object.assign(row('POST', { state: true }), {
  list: row('POST', { state: true, ...list }) as <Args, Entry>(
    path: string,
    options?: RowOptions,
  ) => Row<Args, Entry[]>,
})
export const put = row('PUT')
export const del = row('DELETE')

/** Sends a request and answers the reply envelope; rejects only when the request itself failed. */
export interface Operation<Args, Data, Sent = Args> {
  (...args: Args extends void ? [] : [Args]): Promise<ReplyEnvelope<Data>>
  row: Row<Args, Data, Sent> & { flag: Flag; name: string }
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Rows = Record<string, Row<any, any, any>>

type Api<Table extends Rows> = {
  [Name in keyof Table]: Table[Name] extends Row<infer Args, infer Data, infer Sent>
    ? Operation<Args, Data, Sent>
    : never
}

const basic = (client: keyof typeof settings.clients) =>
  `Basic ${btoa(`${client}:${settings.clients[client]}`)}`

/** Splits the arguments: fields named in the path, fields for the query, and the body. */
function prepare(row: Row<unknown, unknown> & { flag: Flag }, args: unknown): RequestOptions {
  const fields = { ...(args as Record<string, unknown>) }
  const inPath = new Set<string>()
  const path = row.path.replace(/:(\w+)/g, (_, name: string) => {
    inPath.add(name)
    return encodeURIComponent(String(fields[name] ?? ''))
  })
  const wanted = new Set(row.query)
  const inQuery = Object.keys(fields).filter(
    (name) => wanted.has(name) || (row.method === 'GET' && !inPath.has(name)),
  )
  const params = Object.fromEntries(inQuery.map((name) => [name, fields[name]]))
  if (row.method !== 'GET') for (const name of wanted) delete fields[name]
  return {
    method: row.method,
    path,
    flag: row.flag,
    backend: row.backend,
    first: row.first,
    state: row.state,
    params,
    body: Array.isArray(args) ? args : fields,
    header: {
      ...(row.form && { 'Content-Type': 'application/x-www-form-urlencoded;charset=utf-8' }),
      ...(row.client && { Authorization: basic(row.client) }),
      ...row.header,
    },
  }
}

/**
 * A backend area as a table, one row an operation:
 * `defineApi('loginJCZL', { viewGridDetailNew: get<{ id: string }, Grid>('/grid/detail/:id') })`
 */
export function defineApi<Table extends Rows>(flag: Flag, table: Table): Api<Table> {
  const operations = Object.entries(table).map(([name, given]) => {
    const row = { flag, ...given, name }
    const { counts, whole } = row
    const operation = async (args?: unknown) => {
      const reply = await request(prepare(row, args))
      if (whole && reply.code === 0) reply.data = whole(reply.data as never)
      if (counts) withNumbers(withZeros(reply.data, counts), (name) => counts.includes(name))
      return reply
    }
    return [name, Object.assign(operation, { row })]
  })
  return Object.fromEntries(operations) as Api<Table>
}
