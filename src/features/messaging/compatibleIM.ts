import { uuid } from '@/kit/device'
import { events, messagingPlugin } from '@/kit/messaging'
import type { EventName, EventPayload, Methods, Outcome } from '@/kit/messaging'
import type { OfflinePushInfo } from '@/kit/messaging/records'
import { nativeEvents } from '@/kit/native'
import { push } from '@/kit/push'
import { storage } from '@/kit/storage'
import { fromOthers } from '@/kit/values'
import { IMEvents, IMMethods } from './names'
import { whole } from './whole'

/** `Logout` takes the user id too, for whose push alias it ends. */
export type Args<Name extends keyof Methods> = Name extends 'logout'
  ? [userID: string]
  : Parameters<Methods[Name]>

export type Data<Name extends keyof Methods> = Awaited<ReturnType<Methods[Name]>>

export interface Answer<Data = unknown> {
  /** 0 is success. */
  errCode: number
  errMsg: string
  data: Data
}

export const IMApi = messagingPlugin

/** A fresh operation id: every call of the plugin carries one as its first argument. */
export const uuidv4 = uuid

/** What the plugin says as text. */
export function read(text: string): unknown {
  try {
    return whole(fromOthers(JSON.parse(text)))
  } catch {
    return text
  }
}

/** Methods that answer a list, which may be missing while it is empty. */
const listing = /List|(Users|Groups|Members)Info$|Multiple|^search/

/** Calls a method of the plugin. Resolves or rejects with its answer; what to tell the user is the caller's. */
export function compatibleAPI<Name extends keyof Methods>(
  method: Name,
  operationID: string,
  ...args: Args<Name>
): Promise<Answer<Data<Name>>> {
  const [userID] = args as string[]
  const isLogin = method === IMMethods.Login
  const isLogout = method === IMMethods.Logout
  const shown = JSON.stringify([operationID, ...(isLogin ? [userID, '***'] : args)])
  console.info(`SDK => [OperationID:${operationID}] (invoked by app) run ${method} with args ${shown}`)

  return new Promise((resolve, reject) => {
    const call = IMApi[method] as ((...given: unknown[]) => void) | undefined
    if (!call) throw new Error(`the messaging plugin has no method "${method}"`)
    call(operationID, ...(isLogout ? [] : args), (answer: Answer<string>) => {
      if (answer.errCode !== 0) return reject(answer)
      if (isLogin) push.bindAlias(userID!)
      const data = read(answer.data) ?? (listing.test(method) ? [] : undefined)
      resolve({ ...answer, data: data as Data<Name> })
    })
    if (!isLogout) return
    storage.remove('IMToken', 'BusinessToken')
    push.unbindAlias(userID!)
  })
}

type Handler = (payload: Record<string, string>) => unknown

export function subscribe(event: string, handler: Handler) {
  console.info('subscribe:::', event)
  nativeEvents.on(event, handler)
}
export function unsubscribe(event: string, handler: Handler) {
  console.info('unsubscribe:::', event)
  nativeEvents.off(event, handler)
}

/** Hears an event with its record already read, until the returned function is called. */
export function hear<Name extends EventName>(
  event: Name,
  handler: (record: EventPayload<Name>, outcome: Outcome) => unknown,
) {
  const { field } = events[event]
  const heard: Handler = (payload) => handler(read(String(payload[field])) as EventPayload<Name>, payload)
  subscribe(event, heard)
  return () => unsubscribe(event, heard)
}

/** How every sent message announces itself on the receiver's phone. */
export const offlinePushInfo: OfflinePushInfo = {
  title: '澄川',
  desc: '您有一条新的消息',
  ex: '',
  iOSPushSound: '',
  iOSBadgeCount: true,
}

export { IMEvents, IMMethods }
