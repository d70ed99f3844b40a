import { upload } from '../transfer'
import { creations, createMessage } from './creations'
import { events } from './events'
import { serverMethods, type ServerMethods } from './methods'
import { ownMethods } from './ownMethods'
import type { Config, Phone, Raise } from './phone'
import type { Message, OfflinePushInfo } from './records'
import { send } from './sending'
import { openSession, type Session } from './session'

/** What a callback receives. */
export interface Result {
  /** 0 is success. */
  errCode: number
  errMsg: string
  /** The answer as JSON text. */
  data: string
}
type Callback = (result: Result) => void

type Tail<Own> = Own extends (session: Session, ...args: infer Args) => infer Data
  ? (...args: Args) => Data
  : never
type OwnMethods = { [Name in keyof typeof ownMethods]: Tail<(typeof ownMethods)[Name]> }

/** Signing in and out, and what the app tells of itself. */
interface SessionMethods {
  login(userID: string, token: string): void
  logout(): void
  wakeUp(): void
  setAppBackgroundStatus(isBackground: boolean): void
}

/** Every method that answers a callback, without its calling form. */
export type Methods = ServerMethods & OwnMethods & SessionMethods

/** Operation id first, one callback last. */
type Called = {
  [Name in keyof Methods]: (
    operationID: string,
    ...rest: [...args: Parameters<Methods[Name]>, callback: Callback]
  ) => void
}
/** These answer the new message at once, as JSON text. */
type Created = {
  [Name in keyof typeof creations]: (
    operationID: string,
    ...args: Parameters<(typeof creations)[Name]>
  ) => string
}
type Method = (...args: never[]) => unknown

const called =
  (method: Method) =>
  (_operationID: string, ...rest: never[]) => {
    const callback = rest.pop() as unknown as Callback
    const answer = async () => method(...rest)
    answer().then(
      (data) => callback({ errCode: 0, errMsg: '', data: JSON.stringify(data) ?? '' }),
      (error: Error & { errCode?: number }) =>
        callback({ errCode: error.errCode ?? -1, errMsg: error.message, data: '' }),
    )
  }

const each = (table: object, form: (name: string, entry: Method) => unknown) =>
  Object.fromEntries(Object.entries(table).map(([name, entry]) => [name, form(name, entry as Method)]))

/** The messaging client in the calling forms of the phone's native plugin. */
export function createPlugin(phone: Phone) {
  let config: Config | undefined
  let session: Session | undefined
  /** The kinds of events that the app wants to hear. */
  const listeners = new Set([''])
  const listen = (kind: string) => () => void listeners.add(kind)

  const raise: Raise = (event, payload, more) => {
    const { listener, field } = events[event]
    if (!listeners.has(listener)) return
    const value = typeof payload === 'object' ? JSON.stringify(payload) : payload
    phone.raise(event, { ...(field && { [field]: value }), ...more })
  }
  function started() {
    if (!config) throw new Error('initSDK has not been called')
    return config
  }
  function signedIn() {
    if (!session) throw new Error('nobody is signed in to messaging')
    return session
  }
  function leave() {
    session?.close()
    session = undefined
  }

  const sessionMethods: {
    [Name in keyof SessionMethods]: (...args: Parameters<SessionMethods[Name]>) => unknown
  } = {
    async login(userID, token) {
      leave()
      const ended = () => (session = undefined)
      session = await openSession({ phone, config: started(), raise, userID, token, ended })
      await session.login
    },
    logout: leave,
    wakeUp: () => started() && session?.server.wake(),
    setAppBackgroundStatus: (isBackground) => session?.server.keepAlive(!isBackground),
  }

  return {
    ...({
      ...each(sessionMethods, (_, method) => called(method)),
      ...each(ownMethods, (_, method) => called((...args) => method(signedIn() as never, ...args))),
      ...each(serverMethods, (name) =>
        called((...args) => signedIn().server.ask(name as keyof ServerMethods, args as never)),
      ),
    } as Called),
    ...(each(
      creations,
      (_, create) =>
        (_operationID: string, ...args: never[]) =>
          JSON.stringify(createMessage(signedIn(), create(...args) as Message)),
    ) as Created),

    /** Answers whether the client could start. */
    initSDK(_operationID: string, given: Config) {
      config = given
      return Boolean(given.api_addr && given.ws_addr)
    },
    setUserListener: listen('User'),
    setFriendListener: listen('Friend'),
    setGroupListener: listen('Group'),
    setAdvancedMsgListener: listen('AdvancedMsg'),
    setConversationListener: listen('Conversation'),
    setBatchMsgListener: listen('BatchMsg'),

    /** The outcome arrives as `sendMessageSuccess` or `sendMessageFailed`. */
    sendMessage(
      _operationID: string,
      message: string,
      recvID: string,
      groupID: string,
      push: OfflinePushInfo,
    ) {
      void send(signedIn(), JSON.parse(message) as Message, recvID, groupID, push)
    },

    /** The outcome arrives as `uploadFileSuccess` or `uploadFileFailed`. */
    uploadFile(_operationID: string, path: string) {
      void storeFile(path).then(
        (address) => raise('uploadFileSuccess', address),
        () => raise('uploadFileFailed', undefined),
      )
    },
  }

  async function storeFile(path: string) {
    const header = { token: signedIn().token }
    const reply = await upload(`${started().api_addr}third/upload`, await phone.readFile(path), { header })
    return (JSON.parse(reply.data) as { data: { url: string } }).data.url
  }
}
export type MessagingPlugin = ReturnType<typeof createPlugin>
