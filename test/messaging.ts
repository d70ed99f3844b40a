/*
 * Plays messaging in tests without a network: sockets that end in the sandbox, phones with a
 * client of their own, and the app's client signed in. A phone's client dials through
 * `dialSandbox`, what it raises gathers in a list, and its callbacks become promises. Signal and
 * world are read from a shared object at each use, so a test can change them while the client
 * runs. The app's client is signed out when the test ends.
 */
import { onTestFinished, vi } from 'vitest'
import { compatibleAPI, IMApi, IMMethods, uuidv4 } from '@/features/messaging'
import type { Socket } from '@/kit/messaging/connection'
import { events, type EventName, type EventPayload } from '@/kit/messaging/events'
import type { Methods, Result } from '@/kit/messaging/callingForms'
import { createPlugin } from '@/kit/messaging/plugin'
import { upload } from '@/kit/transfer'
import { openLine } from '@sandbox/messaging/lines'
import { createToken } from '@sandbox/machinery/tokens'
import { users, type User } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'

/** A socket whose other end is the sandbox's messaging server, with no port between them. */
export function dialSandbox(world: World): Socket {
  let open = true
  // Everything passes through a timer: no handler runs inside the call that caused it, and what
  // still waits when the line has closed is dropped.
  const later = (run: () => void) => setTimeout(() => open && run())
  const close = () => {
    if (!open) return
    line.gone()
    later(() => {
      open = false
      socket.onclose?.()
    })
  }
  // Both callbacks name `socket` before it exists; that works because they touch it only in a
  // later timer.
  const line = openLine(
    world,
    (frame) => later(() => socket.onmessage?.({ data: JSON.stringify(frame) })),
    close,
  )
  const socket: Socket = {
    onopen: null,
    onmessage: null,
    onclose: null,
    send: (text) => later(() => void line.hear(text)),
    close,
  }
  later(() => socket.onopen?.())
  return socket
}

export const imIdOf = (user: User) => `im-${user.id}`
export const imTokenOf = (world: World, user: User, end = world.now() + 86_400_000) =>
  createToken({ for: 'messaging', userId: user.id, end })

const listeners = ['User', 'Friend', 'Group', 'AdvancedMsg', 'Conversation', 'BatchMsg'] as const
/**
 * Counted by phones and by the app alike, so that no two generated names, and thus data
 * directories, are the same.
 */
let devices = 0

interface Target {
  user?: User
  groupID?: string
}
export type TestPhone = ReturnType<typeof startPhone>

/** A phone of its own with the messaging client on it, for tests with several of them. */
export function startPhone(world: World, device = `phone-${++devices}`) {
  const heard: { event: EventName; payload: Record<string, unknown> }[] = []
  const sockets = new Set<Socket>()
  const phone = {
    hasSignal: true,
    world,
    readFile: async (path: string): Promise<Blob> => new File([path], 'file'),
  }
  const plugin = createPlugin({
    device: () => device,
    dial() {
      if (!phone.hasSignal) {
        // Without signal the dial still gives a socket, and closes it in a timer, once the client
        // has had time to set its handlers.
        const dead: Socket = { onopen: null, onmessage: null, onclose: null, send() {}, close() {} }
        setTimeout(() => dead.onclose?.())
        return dead
      }
      const socket = dialSandbox(phone.world)
      sockets.add(socket)
      return socket
    },
    readFile: (path) => phone.readFile(path),
    async upload(url, file, options) {
      if (!phone.hasSignal) throw new TypeError('the connection broke')
      options?.progress?.(0.5)
      return upload(url, file, options)
    },
    raise: (event, payload) => void heard.push({ event: event as EventName, payload }),
  })
  const config = { platform: 2, api_addr: '/tessar-im-server-api/', ws_addr: 'ws', data_dir: device }
  plugin.initSDK('', { ...config, object_storage: '', log_level: 6 })
  for (const kind of listeners) plugin[`set${kind}Listener`]()

  const call = <Name extends keyof Methods>(method: Name, ...args: Parameters<Methods[Name]>) =>
    new Promise<Awaited<ReturnType<Methods[Name]>>>((resolve, reject) => {
      // An `errCode` of 0 means success; data is JSON, and an empty one is passed on unparsed.
      const callback = ({ errCode, errMsg, data }: Result) =>
        errCode ? reject(Object.assign(new Error(errMsg), { errCode })) : resolve(data && JSON.parse(data))
      ;(plugin[method] as (...given: unknown[]) => void)('', ...args, callback)
    })

  function send(message: string, to: Target) {
    const push = { title: '', desc: '', ex: '', iOSPushSound: '', iOSBadgeCount: true }
    plugin.sendMessage('', message, to.user ? imIdOf(to.user) : '', to.groupID ?? '', push)
    // The id stands in the message already, so it is returned without waiting for the server.
    return (JSON.parse(message) as { clientMsgID: string }).clientMsgID
  }

  return {
    call,
    plugin,
    phone,
    device,
    heard,
    signIn: (user: User, token = imTokenOf(phone.world, user)) => call('login', imIdOf(user), token),
    /** The records of all events of a kind so far. */
    told: <Name extends EventName>(name: Name) =>
      heard
        .filter(({ event }) => event === name)
        .map(({ payload }) => {
          // Only what begins like a list or an object is parsed: `[1]` becomes an array, while a
          // text such as `12` stays a string.
          const value = payload[events[name].field]
          return (
            typeof value === 'string' && /^[[{]/.test(value) ? JSON.parse(value) : value
          ) as EventPayload<Name>
        }),
    /** Creates a text, sends it and answers its id. */
    write: (text: string, to: Target) => send(plugin.createTextMessage('', text), to),
    /** Sends a created message and answers its id. */
    send,
    loseSignal() {
      // Set before the sockets close, so that a client that dials again gets a dead line.
      phone.hasSignal = false
      for (const socket of sockets) socket.close()
      sockets.clear()
    },
    /** The line leads nowhere any more, and nobody says so. */
    goSilent() {
      // No `onclose` comes from this: the client has to find out from the silence.
      for (const socket of sockets) Object.assign(socket, { send() {}, onmessage: null })
    },
    findSignal() {
      phone.hasSignal = true
      return call('wakeUp')
    },
  }
}

/** Colleagues who have never written to anybody, each signed in on a phone of his own. */
export async function startPhones(world: World, count: number) {
  // With a count of 3 these are the users at positions 100 to 102.
  const people = [...users(world).values()].slice(100, 100 + count)
  const phones = people.map(() => startPhone(world))
  await Promise.all(phones.map((phone, index) => phone.signIn(people[index]!)))
  return { people, phones }
}

/** Signs the app itself in to messaging, as its start does. */
export async function startMessaging(world: World, user: User) {
  vi.spyOn(console, 'info').mockImplementation(() => undefined)
  // An arrow function cannot be called with `new`; this one can, and the socket it returns takes
  // the place of the new object.
  vi.stubGlobal('WebSocket', function () {
    return dialSandbox(world)
  })
  const config = {
    platform: 2,
    api_addr: '/tessar-im-server-api/',
    ws_addr: 'ws',
    data_dir: `app-${++devices}`,
  }
  IMApi.initSDK('', { ...config, object_storage: '', log_level: 6 })
  for (const kind of listeners) IMApi[`set${kind}Listener`]()
  // Arranged before the login, so that it also runs when that fails.
  onTestFinished(async () => void (await compatibleAPI(IMMethods.Logout, uuidv4(), imIdOf(user))))
  await compatibleAPI(IMMethods.Login, uuidv4(), imIdOf(user), imTokenOf(world, user))
}
