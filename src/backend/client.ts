import { setClock } from '@/kit/clock'
import { urgent } from '@/kit/idle'
import { storage } from '@/kit/storage'
import { timeLimit } from '@/kit/transfer'
import { earlyReply } from './early'
import { envelopeOf, isTrouble, RequestFailed, type ReplyEnvelope } from './envelope'
import { currentTry, SENDING } from './sendings'
import { currentPost, isBorderUser, tokenRefused, tokenRenewal, type Renewal } from './session'
import { settings, type BackendName } from './settings'

interface FlagRow {
  backend: BackendName
  token?: () => string | null | undefined
  renewal?: Renewal
  /** The token is another backend's: a refusal says nothing about it. */
  isLent?: true
}

const governance = { token: () => storage.get('tokenJCZL'), renewal: 'governance' } as const
const lent = { ...governance, isLent: true } as const
const border = { backend: 'QBGF', token: () => storage.get('tokenQBGF'), renewal: 'border' } as const

/** Which backend a flag reaches, whose token goes along, and which renewal that token waits for. */
const flags = {
  worker: { backend: 'worker', token: () => storage.get('token'), renewal: 'worker' },
  loginJCZL: { backend: 'JCZL', ...governance },
  loginSYZL: { backend: 'SYZL', token: () => storage.get('tokenSYZL'), renewal: 'tobacco' },
  loginQBGF: border,
  /** Whoever has no account of the border defence reads there with the governance backend's token. */
  get readsQBGF(): FlagRow {
    return isBorderUser() ? border : { ...lent, backend: 'QBGF' }
  },
  ImApi: { backend: 'IM', ...lent },
  ZHCXApi: { backend: 'ZHCX', ...lent },
  MallApi: { backend: 'Mall', ...lent },
  MallLoginApi: { backend: 'MallLogin', ...lent },
  /** Sign-in calls bring their own authorisation. */
  login: { backend: 'worker' },
  /** Calls made without a signed-in user. */
  publish: { backend: 'worker' },
} satisfies Record<string, FlagRow>

export type Flag = keyof typeof flags

export const backendOf = (flag: Flag): BackendName => flags[flag].backend

export const authorization = (flag: Flag) => {
  const { token }: FlagRow = flags[flag]
  return token && `bearer ${token() ?? ''}`
}

/** Lets a session that goes on get its new token first; usually there is nothing to wait for. */
export const tokenReady = (flag: Flag) => {
  const { renewal }: FlagRow = flags[flag]
  return renewal && tokenRenewal(renewal)
}

/** After a 401: whether there is a newer token than the refused one, or will be when `tokenReady` has waited. */
export const isReplaced = (flag: Flag, refused: string | undefined) => {
  const { token, renewal, isLent }: FlagRow = flags[flag]
  return renewal && token?.() && (refused !== authorization(flag) || (!isLent && tokenRefused(renewal)))
}

/** Base address and path, joined with one "/". */
export const addressOf = (backend: BackendName, path: string) =>
  `${settings.addresses[backend].replace(/\/$/, '')}/${path.replace(/^\//, '')}`

export interface RequestOptions {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  path: string
  flag: Flag
  /** The backend where it is not the flag's own. */
  backend?: BackendName | undefined
  params?: Record<string, unknown>
  body?: unknown
  header?: Record<string, string> | undefined
  /** The first thing that the home tab asks: see `earlyReply`. */
  first?: boolean | undefined
  /** It tells how something stands: said again, it is no second try. */
  state?: boolean | undefined
}

/** Name=value pairs; 0, "" and false are values, null and undefined are none. */
function pairs(fields: Record<string, unknown>) {
  const text = new URLSearchParams()
  for (const [name, value] of Object.entries(fields)) {
    if (value !== undefined && value !== null) text.append(name, String(value))
  }
  return text.toString()
}

/**
 * Whether a reply tells what became of the request. Gateways give up on a backend that may go on and store it, and a
 * refused token says nothing of an earlier try.
 */
const isOutcome = (status: number, data: ReplyEnvelope | undefined) =>
  ![401, 502, 504].includes(status) && (data?.code !== undefined || (status >= 400 && status < 500))

/** Sends one request. It resolves with the reply for HTTP 200 to 299 and rejects with `RequestFailed` otherwise. */
export async function request<Data>(
  options: RequestOptions,
  isSecondTry = false,
  sending = currentTry(),
): Promise<ReplyEnvelope<Data>> {
  const { method, path, flag, backend = backendOf(flag), params = {}, body, header } = options
  const user = storage.get('account')
  /** Whoever signs in after him on the same phone doesn't send it under his own name, and doesn't get the answer. */
  const stopForOthers = () => {
    if (user && user !== storage.get('account')) throw new RequestFailed(undefined, undefined)
  }
  await tokenReady(flag)
  stopForOthers()
  const post = currentPost()
  const headers: Record<string, string> = {
    'Content-Type': 'application/json;charset=utf-8',
    Authorization: authorization(flag) ?? '',
    ...header,
  }
  // A caller's empty authorisation means none at all.
  if (!headers.Authorization) delete headers.Authorization

  const query = pairs(params)
  const url = addressOf(backend, path) + (query && `?${query}`)
  const isForm = headers['Content-Type']!.startsWith('application/x-www-form-urlencoded')
  const written = isForm ? pairs(body as Record<string, unknown>) : JSON.stringify(body ?? {})
  const { state = flag === 'login' } = options
  const stores = method !== 'GET' && !state
  const { body: text, key } = stores ? sending.outgoing(url, written) : { body: written }
  if (key) headers[SENDING] = key
  let reply: Response
  const asked = Date.now()
  try {
    const send = () =>
      fetch(url, { method, headers, body: method === 'GET' ? null : text, signal: timeLimit().signal })
    const early = options.first && !isSecondTry ? earlyReply(url, headers.Authorization) : undefined
    reply = await urgent(early?.catch(send) ?? send())
  } catch (error) {
    throw new RequestFailed(undefined, undefined, error, Boolean(key))
  }
  const answered = Date.now()
  const data = await reply.json().then(envelopeOf<Data>, () => undefined)
  stopForOthers()
  const isSamePost = post === currentPost()
  if (reply.status === 401 && !isSecondTry && isSamePost && isReplaced(flag, headers.Authorization))
    return request(options, true, sending)
  // Others may come from a cache, or from a router that knows no time.
  if (method !== 'GET' && data?.code !== undefined) setClock(reply, asked, answered)
  const isHeard = isOutcome(reply.status, data)
  if (key && isHeard && !isTrouble(data?.code)) sending.heardOf?.(key)
  // A gateway that answers in a backend's place tells no code: what it says is no record, and no refusal either.
  if (!reply.ok || data?.code === undefined)
    throw new RequestFailed(reply.status, data, undefined, Boolean(key) && !isHeard)
  // What was read for the post that the user has left would stand under the name of the new one.
  if (method === 'GET' && post && !isSamePost) throw new RequestFailed(undefined, undefined)
  return data
}
