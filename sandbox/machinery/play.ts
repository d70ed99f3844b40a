import type { Operation } from '@/backend/api'
import { addressOf, backendOf, type Flag } from '@/backend/client'
import type { PagedReply, ReplyEnvelope } from '@/backend/envelope'
import { DAY, SENDING } from '@/backend/sendings'
import type { BackendName } from '@/backend/settings'
import { organisations, type Organisation } from '../prefecture/organisations'
import { users, type User } from '../prefecture/users'
import { readToken } from './tokens'
import type { World } from './world'

/** A reply with another code than 0. */
class Refusal extends Error {
  constructor(
    desc: string,
    readonly code = 1,
    readonly data: unknown = null,
  ) {
    super(desc)
  }
}
export function refuse(desc: string, code?: number, data?: unknown): never {
  throw new Refusal(desc, code, data)
}

/** Whoever calls. Asking for the user of a call without a good token answers HTTP 401. */
export class Who {
  constructor(
    readonly world: World,
    readonly request: Request,
    private readonly called: Pick<Played, 'backend' | 'flag'>,
  ) {}

  get user(): User {
    const token = this.request.headers.get('authorization')?.replace(/^bearer /, '') ?? ''
    const claim = readToken(token, this.world.now())
    const user = claim && tokensOf(this.called).includes(claim.for) && users(this.world).get(claim.userId)
    if (!user) throw new Unauthorised()
    user.isSignedIn = true
    return user
  }
  get org(): Organisation {
    return organisations(this.world).get(this.user.current.orgId)!
  }
  get roleId() {
    return this.user.current.roleId
  }
}
class Unauthorised extends Error {}

/** Search, messaging and mall take the governance backend's token, the border defence takes it besides its own. */
const tokensOf = ({ backend, flag }: Pick<Played, 'backend' | 'flag'>): string[] =>
  flag === 'readsQBGF'
    ? ['QBGF', 'JCZL']
    : [['ZHCX', 'IM', 'Mall', 'MallLogin'].includes(backend) ? 'JCZL' : backend]

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type AnyOperation = Operation<any, any, any>

type Answers<Table> = {
  [Name in keyof Table]?: Table[Name] extends Operation<infer _Args, infer Data, infer Sent>
    ? (args: Sent, who: Who) => Data | Promise<Data>
    : never
}

/** Names differ between tables, and one operation may stand in two of them: its method and address tell it apart. */
export const keyOf = ({ name, method, path, flag, backend }: OperationRow) =>
  method && flag ? `${method} ${addressOf(backend ?? backendOf(flag), path!)}` : name
export type OperationRow = { name: string } & Partial<
  Pick<AnyOperation['row'], 'method' | 'path' | 'flag' | 'backend'>
>

/** One endpoint that the sandbox answers. */
export interface Played {
  /** By which tests find it, by default its name. */
  key?: string
  method: string
  /** The whole path, with `:name` for what varies. */
  path: string
  name: string
  flag: Flag
  backend: BackendName
  answer: ((request: Request, args: Record<string, string>, who: Who) => unknown) | undefined
}

/** Answers operations of the app's own tables; the others refuse with their name. */
export function play<Table extends Record<string, AnyOperation>>(
  api: Table,
  answers: Answers<Table>,
): Played[]
export function play(api: Record<string, AnyOperation>, answers: Record<string, unknown>): Played[] {
  return Object.entries(api).map(([name, { row }]) => {
    const answer = answers[name] as ((args: unknown, who: Who) => unknown) | undefined
    const backend = row.backend ?? backendOf(row.flag)
    const key = keyOf(row)
    return {
      key,
      method: row.method,
      path: addressOf(backend, row.path),
      name,
      flag: row.flag,
      backend,
      answer:
        answer &&
        (async (request, inPath, who) => {
          const body = request.method === 'GET' ? {} : await readBody(request)
          const query = Object.fromEntries(new URL(request.url).searchParams)
          const args = Array.isArray(body) ? body : { ...query, ...(body as object), ...inPath }
          who.world.calls.push({ key, name, args })
          return answer(args, who)
        }),
    }
  })
}

/** Answers a request that is no operation of a table, for instance a file transfer. */
export const playPath = (
  flag: Flag,
  method: 'GET' | 'POST',
  path: string,
  answer: NonNullable<Played['answer']>,
): Played => ({
  method,
  path: addressOf(backendOf(flag), path),
  name: path,
  flag,
  backend: backendOf(flag),
  answer,
})

/** No record is longer, in bytes; files travel as forms, and only for whoever has signed in. */
export const LONGEST = 4_000_000

async function readBody(request: Request): Promise<unknown> {
  if (Number(request.headers.get('content-length')) > LONGEST) refuse('内容过长')
  const text = await request.text()
  if (!text) return {}
  return request.headers.get('content-type')?.startsWith('application/x-www-form-urlencoded')
    ? Object.fromEntries(new URLSearchParams(text))
    : JSON.parse(text)
}

/** A page of rows as the backends cut it; `sorts` names a field, "-" in front means largest first. */
export function paged<Row extends object>(
  rows: Row[],
  { page = 1, limit = 10, sorts }: { page?: unknown; limit?: unknown; sorts?: string | undefined },
): PagedReply<Row> {
  const size = Math.max(1, Number(limit))
  const field = sorts?.replace('-', '') as keyof Row | undefined
  const sorted = field
    ? [...rows].sort(
        (a, b) =>
          (a[field] < b[field] ? -1 : a[field] > b[field] ? 1 : 0) * (sorts!.startsWith('-') ? -1 : 1),
      )
    : rows
  return {
    content: sorted.slice((Number(page) - 1) * size, Number(page) * size),
    totalElements: rows.length,
    totalPages: Math.ceil(rows.length / size),
  }
}

const json = (body: ReplyEnvelope, status = 200) => Response.json(body, { status })
const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

function matcher(path: string) {
  const names: string[] = []
  const pattern = path.replace(/:(\w+)/g, (_, name: string) => {
    names.push(name)
    return '([^/]*)'
  })
  const expression = new RegExp(`^${pattern}$`)
  return (pathname: string) => {
    const found = expression.exec(pathname)
    return (
      found && Object.fromEntries(names.map((name, index) => [name, decodeURIComponent(found[index + 1]!)]))
    )
  }
}

/** Answers requests from the given endpoints; `undefined` means that the path belongs to no backend. */
export function createAnswering(world: World, endpoints: Played[]) {
  // Plain paths come before those with variables, played operations before the others.
  const ranked = endpoints
    .map((endpoint) => ({ key: endpoint.name, ...endpoint, match: matcher(endpoint.path) }))
    .sort(
      (a, b) =>
        Number(!a.answer) - Number(!b.answer) || Number(a.path.includes(':')) - Number(b.path.includes(':')),
    )
  const answered = ranked.filter((endpoint) => endpoint.answer).map(({ method, path }) => `${method} ${path}`)
  const twice = answered.filter((endpoint, index) => answered.indexOf(endpoint) !== index)
  if (twice.length) throw new Error(`more than one answer: ${twice.join(', ')}`)

  /** What comes a second time, because its reply was lost, is answered like the first time and stored once. */
  async function once(request: Request, run: () => Promise<Response>) {
    const sending = request.headers.get(SENDING)
    if (!sending) return run()
    const known = world.sendings.get(sending)
    if (known && Date.now() - known.time < DAY) return (await known.reply).clone()
    const reply = run()
    world.sendings.set(sending, { reply, time: Date.now() })
    // What was not carried out is tried anew.
    reply.catch(() => world.sendings.delete(sending))
    if (world.sendings.size > 1000) world.sendings.delete(world.sendings.keys().next().value!)
    return (await reply).clone()
  }

  async function carryOut(request: Request, endpoint: Played, inPath: Record<string, string>) {
    const who = new Who(world, request, endpoint)
    try {
      if (endpoint.flag !== 'login' && endpoint.flag !== 'publish') void who.user
      return await once(request, async () => {
        const data = await endpoint.answer!(request, inPath, who)
        return data instanceof Response ? data : json({ code: 0, desc: '操作成功', data: data ?? null })
      })
    } catch (error) {
      if (error instanceof Refusal) return json({ code: error.code, desc: error.message, data: error.data })
      if (error instanceof Unauthorised)
        return json({ code: 401, desc: '登录已过期，请重新登录', data: null }, 401)
      console.error(endpoint.name, error)
      return json({ code: 500, desc: '服务异常', data: null }, 500)
    }
  }

  return async (request: Request): Promise<Response> => {
    const { pathname } = new URL(request.url)
    for (const endpoint of ranked) {
      const inPath = endpoint.method === request.method && endpoint.match(pathname)
      if (!inPath) continue
      const trouble = world.troubles.get(endpoint.key)?.shift()
      if (trouble?.delay) await wait(trouble.delay)
      if (trouble?.lost) throw new TypeError('the connection broke')
      if (trouble?.status && !trouble.unheard)
        return json({ code: trouble.status, desc: '服务异常', data: null }, trouble.status)
      if (trouble?.refuse) return json({ code: trouble.code ?? 1, desc: trouble.refuse, data: null })
      if (trouble && 'data' in trouble) return json({ code: 0, desc: '操作成功', data: trouble.data })
      if (!endpoint.answer) return json({ code: 501, desc: `沙箱尚不支持 ${endpoint.name}`, data: null })
      const reply = await carryOut(request, endpoint, inPath)
      if (!trouble?.unheard) return reply
      if (trouble.status) return new Response('', { status: trouble.status })
      throw new TypeError('the connection broke')
    }
    return json({ code: 501, desc: `沙箱尚不支持 ${request.method} ${pathname}`, data: null })
  }
}
