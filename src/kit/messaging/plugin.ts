/*
 * Binds the messaging client to a phone and returns one object with the methods that the app
 * calls. Settings, the current session and the wanted event kinds live in the closure of
 * `createPlugin`, so its methods share them. `initSDK` has to come before `login`, and `login`
 * before whatever goes through `signedIn`, which throws otherwise. Calls go to the session's own
 * store or its server, while news travels back through `raise` to the phone.
 */
import { idle } from '../idle'
import { MessageStatus, SendMessageFailedType } from './codes'
import { creations, createMessage } from './creations'
import { tidy } from './attachments'
import { called, each, type Called, type Created, type SessionMethods } from './callingForms'
import { openDatabase } from './database'
import { events } from './events'
import { refreshPaths, storeFile } from './files'
import { openLists } from './listStore'
import { serverMethods, type ServerMethods } from './methods'
import { openOutbox } from './outbox'
import { ownMethods } from './ownMethods'
import type { Config, Phone, Raise } from './phone'
import type { Message, OfflinePushInfo } from './records'
import { send, sendRest } from './sending'
import { openSession, type Session } from './session'

/** The messaging client in the calling forms of the phone's native plugin. */
export function createPlugin(phone: Phone) {
  let config: Config | undefined
  // Set at the end of the preparations in `login`; while those run, `signedIn` throws.
  let session: Session | undefined
  /** Counts sign-ins and sign-outs: the last one holds, however long those before it take. */
  let turn = 0
  /** The kinds of events that the app wants to hear. */
  const listeners = new Set([''])
  const listen = (kind: string) => () => void listeners.add(kind)

  // Drops events of a kind that nobody listens for. Objects and arrays travel as JSON text under
  // the field that `events` names, other values as they are. The outcome is spread last, so its
  // keys win over that field.
  const raise: Raise = (event, payload, outcome) => {
    const { listener, field } = events[event]
    if (!listeners.has(listener)) return
    const value = typeof payload === 'object' ? JSON.stringify(payload) : payload
    phone.raise(event, { ...(field && { [field]: value }), ...outcome })
  }
  function started() {
    if (!config) throw new Error('initSDK has not been called')
    return config
  }
  function signedIn() {
    if (!session) throw new Error('nobody is signed in to messaging')
    return session
  }
  const ask = (name: keyof ServerMethods, args: never) =>
    signedIn().server.ask(name, args, serverMethods[name].patience)
  // Raising `turn` also stops a `login` that is still preparing, which has no session to close
  // yet. The session gets this function as its `end`.
  function leave() {
    turn++
    session?.close()
    session = undefined
  }

  const sessionMethods: {
    [Name in keyof SessionMethods]: (...args: Parameters<SessionMethods[Name]>) => unknown
  } = {
    async login(userID, token) {
      leave()
      // Taken after `leave` has counted up. If a first login holds 1 and a second raises `turn` to
      // 2, the first finds 1 !== 2 below and gives up.
      const own = turn
      const config = started()
      const database = await openDatabase(`${config.data_dir}/${userID}`)
      const lists = await openLists(database)
      const outbox = openOutbox(`${config.data_dir}/${userID}`, userID)
      await refreshPaths(outbox)
      // Stands behind the last wait before `session` is set, so no other sign-in can slip in
      // between. The database belongs to this call until `openSession` takes it, hence it is
      // closed here.
      if (own !== turn) {
        database.close()
        throw new Error('another sign-in or sign-out came after this one')
      }
      session = openSession({ phone, config, raise, userID, token, database, lists, outbox, end: leave })
      sendRest(session)
      // Not awaited, so tidying doesn't hold up the login. The outbox is read once `idle`
      // resolves, which includes files of messages written meanwhile.
      idle()
        .then(() => tidy(outbox.all().flatMap(({ files }) => Object.values(files))))
        .catch(console.warn)
      await session.login
    },
    logout: leave,
    wakeUp: () => started() && session?.server.wake(),
    setAppBackgroundStatus: (isBackground) => session?.server.keepAlive(!isBackground),
  }

  // Where names coincide, the later spread wins. Creations answer directly with JSON text instead
  // of going through `called`.
  return {
    ...({
      ...each(sessionMethods, (_, method) => called(method)),
      ...each(ownMethods, (_, method) => called((...args) => method(signedIn() as never, ...args))),
      ...each(serverMethods, (name) => called((...args) => ask(name as keyof ServerMethods, args as never))),
    } as Called),
    ...(each(
      creations,
      (_, create) =>
        (_operationID: string, ...args: never[]) =>
          JSON.stringify(createMessage(signedIn(), create(...args) as Parameters<typeof createMessage>[1])),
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
      const created = JSON.parse(message) as Message
      // Without a session the message comes back as a failed one through an event, not as an
      // exception.
      if (session) return send(session, created, recvID, groupID, push)
      const reason = { errCode: SendMessageFailedType.Unknown, errMsg: '尚未登录' }
      raise('sendMessageFailed', { ...created, status: MessageStatus.Failed }, reason)
    },

    /** Its progress, from 0 on, and its outcome as `uploadFileSuccess` or `uploadFileFailed` carry the operation id. */
    uploadFile(operationID: string, path: string) {
      const tell = (progress: number) => raise('uploadFileProgress', undefined, { operationID, progress })
      tell(0)
      // Being async, this turns a throw of `signedIn` into a rejection, which then arrives as
      // `uploadFileFailed`.
      const storing = async () => storeFile(signedIn(), path, tell)
      storing().then(
        (address) => raise('uploadFileSuccess', address, { operationID }),
        ({ errCode = SendMessageFailedType.Unknown, message }: Error & { errCode?: number }) =>
          raise('uploadFileFailed', undefined, { operationID, errCode, errMsg: message }),
      )
    },
  }
}
export type MessagingPlugin = ReturnType<typeof createPlugin>
