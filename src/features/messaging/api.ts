/*
 * Describes the operations of the messaging servers as table rows and sends them all through one
 * `post`. A row joins a service, which decides on the address, the token and the form of the
 * operation id, with a path and a function that makes the body from the arguments. Callers get the
 * reply's data or a rejection, and never see the envelope around it.
 */
import { addressOf } from '@/backend/client'
import { RequestFailed } from '@/backend/envelope'
import type { BackendName } from '@/backend/settings'
import { uuid } from '@/kit/device'
import type { InvitationData, SelfInfo } from '@/kit/messaging/records'
import { storage } from '@/kit/storage'
import { timeLimit } from '@/kit/transfer'
import { fromOthers } from '@/kit/values'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** A token of the business server's own; without one it takes `IMToken`. */
    BusinessToken: string
  }
}

/**
 * A service without `token` sends no token header at all; one whose `token` finds nothing sends an
 * empty header.
 */
interface Service {
  backend: BackendName
  token?: () => string | undefined
  operationID: () => string
}
/**
 * A function and not a value, so each request reads the token that is stored at that moment.
 */
const serverToken = () => storage.get('IMToken')
const server: Service = { backend: 'IMServer', token: serverToken, operationID: uuid }
/**
 * Has no token, as signing in and resetting a password happen before there is one. The two
 * services below are built from it and inherit its operation id.
 */
const account: Service = { backend: 'IMBusiness', operationID: () => String(Date.now()) }
/**
 * `??` falls back only when no business token is stored.
 */
const business: Service = { ...account, token: () => storage.get('BusinessToken') ?? serverToken() }
const config: Service = { ...account, backend: 'IMConfig' }

interface Reply<Data> {
  errCode?: number
  code?: number
  data?: Data
}

/** Resolves with the reply's `data`, rejects with the whole reply when it tells of a failure. */
async function post<Data>({ backend, token, operationID }: Service, path: string, body: object) {
  // The operation id is spread in last, so a field of that name in the body can't replace it.
  const reply = await fetch(addressOf(backend, path), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(token && { token: token() ?? '' }) },
    body: JSON.stringify({ ...body, operationID: operationID() }),
    signal: timeLimit().signal,
  })
  // A body that isn't JSON becomes `undefined` and is reported together with the HTTP status on
  // the next line.
  const told = await reply.json().then(fromOthers<Reply<Data> | undefined>, () => undefined)
  if (!reply.ok || !told) throw new RequestFailed(reply.status, told)
  // One zero is enough: `{ code: 0 }` passes though `errCode` is missing, while a reply with
  // neither field is thrown as a failure.
  if (told.errCode !== 0 && told.code !== 0) throw told
  // Missing data becomes `{}`, and so does any falsy value, such as `null` or 0.
  return told.data || ({} as Data)
}

/** One operation; `body` makes the request's fields of the arguments. */
function row<Args extends unknown[], Data = unknown>(
  service: Service,
  path: string,
  body: (...args: Args) => object,
) {
  const operation = (...args: Args) => post<Data>(service, path, body(...args))
  // The path and backend stay readable on the function itself, and the path doubles as the
  // operation's name.
  return Object.assign(operation, { row: { path, backend: service.backend, name: path } })
}
/**
 * For operations whose caller already passes the fields as the server names them.
 */
const given = (fields: object) => fields
const none = () => ({})

export interface OnlineState {
  userID: string
  status: 'online' | 'offline'
  detailPlatformStatus?: { platform: string; status: string }[]
}
interface UserSearch {
  totalNumber: number
  /** Missing when nobody is found. */
  userFullInfoList?: SelfInfo[]
}
export interface AppConfig {
  /** 1: colleagues may write without being friends; 2: only friends may. */
  allowSendMsgNotFriend: 1 | 2
}

export const imServerApi = {
  getOnlineStateFromSvr: row<[userID: string], OnlineState[]>(
    server,
    '/user/get_users_online_status',
    (id) => ({
      userIDList: [id],
    }),
  ),
  getRtcInvitaion: row<[], Partial<InvitationData>>(server, '/third/get_rtc_invitation_start_app', none),
  getAllTags: row(server, '/office/get_user_tags', none),
  createTag: row(server, '/office/create_tag', (tagName: string, userIDList: string[]) => ({
    tagName,
    userIDList,
  })),
  deleteTag: row(server, '/office/delete_tag', (tagID: string) => ({ tagID })),
  updateTag: row(server, '/office/set_tag', given),
  massMessage: row(server, '/office/send_msg_to_tag', given),
  massList: row(server, '/office/get_send_tag_log', (pageNumber: number, showNumber = 20) => ({
    pageNumber,
    showNumber,
  })),
}

export const imBusinessApi = {
  businessInfoUpdate: row(
    business,
    '/user/update_user_info',
    (fields: Partial<SelfInfo> & { userID: string }) => fields,
  ),
  businessGetUserInfo: row<[userID: string], Partial<UserSearch>>(
    business,
    '/user/get_users_full_info',
    (id) => ({
      userIDList: [id],
    }),
  ),
  businessSearchUserInfo: row<[content: string], UserSearch>(
    business,
    '/user/search_users_full_info',
    (content) => ({
      content,
      pageNumber: 0,
      showNumber: 20,
    }),
  ),
  getAppConfigFromSvr: row<[], Partial<AppConfig>>(config, '/admin/init/get_client_config', none),
  businessLogin: row(account, '/account/login', given),
  businessSendSms: row(account, '/account/code', given),
  businessVerifyCode: row(account, '/account/verify', given),
  businessRegister: row(account, '/account/password', given),
  businessReset: row(account, '/account/reset_password', given),
  businessModify: row(account, '/account/change_password', given),
}
