import { storage } from '@/kit/storage'
import { NETWORK_TIMEOUT } from '@/kit/transfer'
import { RequestFailed, type ReplyEnvelope } from './envelope'
import { ownedStorage } from './session'
import { settings, type BackendName } from './settings'

/** Which backend a flag reaches, and whose token goes along. */
const flags = {
  worker: { backend: 'worker', token: () => storage.get('token') },
  loginJCZL: { backend: 'JCZL', token: () => storage.get('tokenJCZL') },
  loginSYZL: { backend: 'SYZL', token: () => storage.get('tokenSYZL') },
  loginQBGF: { backend: 'QBGF', token: () => ownedStorage.get('tokenQBGF') },
  ImApi: { backend: 'IM', token: () => storage.get('tokenJCZL') },
  ZHCXApi: { backend: 'ZHCX', token: () => storage.get('tokenJCZL') },
  MallApi: { backend: 'Mall', token: () => storage.get('tokenJCZL') },
  MallLoginApi: { backend: 'MallLogin', token: () => storage.get('tokenJCZL') },
  /** Sign-in calls bring their own authorisation. */
  login: { backend: 'worker', token: undefined },
  /** Calls made without a signed-in user. */
  publish: { backend: 'worker', token: undefined },
} satisfies Record<string, { backend: BackendName; token?: (() => string | null | undefined) | undefined }>

export type Flag = keyof typeof flags

export const backendOf = (flag: Flag): BackendName => flags[flag].backend

export const authorization = (flag: Flag) => {
  const { token } = flags[flag]
  return token && `bearer ${token() ?? ''}`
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
}

/** Name=value pairs; 0, "" and false are values, null and undefined are none. */
function pairs(fields: Record<string, unknown>) {
  const text = new URLSearchParams()
  for (const [name, value] of Object.entries(fields)) {
    if (value !== undefined && value !== null) text.append(name, String(value))
  }
  return text.toString()
}

/** Sends one request. It resolves with the reply for HTTP 200 to 299 and rejects with `RequestFailed` otherwise. */
export async function request<Data>({
  method,
  path,
  flag,
  backend = backendOf(flag),
  params = {},
  body,
  header,
}: RequestOptions): Promise<ReplyEnvelope<Data>> {
  const headers: Record<string, string> = {
    'Content-Type': 'application/json;charset=utf-8',
    Authorization: authorization(flag) ?? '',
    ...header,
  }
  // A caller's empty authorisation means none at all.
  if (!headers.Authorization) delete headers.Authorization

  const query = pairs(params)
  const isForm = headers['Content-Type']!.startsWith('application/x-www-form-urlencoded')
  let reply: Response
  try {
    reply = await fetch(addressOf(backend, path) + (query && `?${query}`), {
      method,
      headers,
      body:
        method === 'GET'
          ? null
          : isForm
            ? pairs(body as Record<string, unknown>)
            : JSON.stringify(body ?? {}),
      signal: AbortSignal.timeout(NETWORK_TIMEOUT),
    })
  } catch (error) {
    throw new RequestFailed(undefined, undefined, error)
  }
  const data = (await reply.json().catch(() => undefined)) as ReplyEnvelope<Data> | undefined
  if (!reply.ok || !data) throw new RequestFailed(reply.status, data)
  return data
}
