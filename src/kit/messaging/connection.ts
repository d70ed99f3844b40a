import { uuid } from '../device'
import { NETWORK_TIMEOUT } from '../transfer'
import { SendMessageFailedType } from './codes'
import { Refusal, type Answered, type ClientFrame, type Login, type ServerFrame } from './protocol'

/** As much of a WebSocket as is needed. */
export interface Socket {
  onopen: (() => void) | null
  onmessage: ((event: { data: string }) => void) | null
  onclose: (() => void) | null
  send(text: string): void
  close(): void
}

interface Call {
  text: string
  settle: (frame: { data: unknown } | { errCode: number; errMsg: string }) => void
}

/** Milliseconds. */
const ANSWER_TIME = 10_000
/** A question without an answer for so long is followed by a ping, and a ping without one by a new connection. */
const QUESTION_TIME = 2000
const PING_TIME = 2500
/** So long after a group could not be created, the same one is no further group. */
const SAME_TRY = 600_000
/** Letters in a millisecond, on a weak signal. */
const SLOWEST = 10
const PING_PERIOD = 30_000
const LONGEST_PAUSE = 30_000

interface Listener {
  /** A fresh connection needs an introduction. */
  introduce: () => Login
  /** Everything but answers. */
  hear: (frame: ServerFrame) => void
  lost: () => void
}

/**
 * A connection that comes back by itself. Questions wait for it, and those still open when it broke are asked
 * again; the server knows them by their id.
 */
export function openConnection(dial: () => Socket, { introduce, hear, lost }: Listener) {
  const calls = new Map<string, Call>()
  /** Groups whose question was given up: they may have been created all the same. */
  const doubtful = new Map<string, { id: string; time: number }>()
  let socket: Socket | undefined
  let welcome = false
  let welcomed = 0
  let closed = false
  let failures = 0
  let retry: ReturnType<typeof setTimeout> | undefined
  let pinging: ReturnType<typeof setInterval> | undefined
  let signsOfLife = 0
  /** How much had been heard when the last doubt arose. */
  let doubted = 0
  /** Grows with every line that was given up for its silence: it may only have been slow. */
  let patience = 1
  /** Told when the line is there. */
  const awaited: (() => void)[] = []

  const send = (frame: ClientFrame) => socket?.send(JSON.stringify(frame))

  function open() {
    clearTimeout(retry)
    const opened = (socket = dial())
    check(ANSWER_TIME)
    opened.onopen = () => {
      signsOfLife++
      send({ login: introduce() })
      check(NETWORK_TIMEOUT)
    }
    opened.onmessage = ({ data }) => {
      signsOfLife++
      if (opened === socket) take(JSON.parse(data) as ServerFrame)
      // A first load may be long.
      if (!welcome) check(NETWORK_TIMEOUT)
    }
    opened.onclose = () => opened === socket && drop()
  }

  function take(frame: ServerFrame) {
    if ('id' in frame) {
      patience = 1
      return calls.get(frame.id)?.settle(frame)
    }
    hear(frame)
    if (!('welcome' in frame)) return
    welcome = true
    welcomed = Date.now()
    failures = 0
    for (const { text } of calls.values()) put(text)
    for (const go of awaited.splice(0)) go()
  }

  /** Sends a question and finds out whether the line still leads anywhere. */
  function put(text: string) {
    socket?.send(text)
    const [asked, before] = [socket, signsOfLife]
    setTimeout(
      () => {
        // Of many questions one leads to a ping.
        if (asked !== socket || before !== signsOfLife || doubted === before) return
        doubted = before
        ping(PING_TIME * patience)
      },
      QUESTION_TIME * patience + text.length / SLOWEST,
    )
  }

  /** Gives the socket up and tries again, each time after a longer pause. */
  function drop() {
    const old = socket
    socket = undefined
    welcome = false
    old?.close()
    if (closed) return
    retry = setTimeout(open, Math.min(LONGEST_PAUSE, 500 * 2 ** failures++))
    lost()
  }

  /** A phone that changed its network keeps a socket that leads nowhere: nothing heard means lost. */
  function check(time: number) {
    const [asked, before] = [socket, signsOfLife]
    setTimeout(() => {
      if (asked !== socket || before !== signsOfLife) return
      if (welcome) patience = Math.min(8, 2 * patience)
      drop()
    }, time)
  }
  function ping(time: number) {
    if (!welcome) return
    send({ ping: true })
    check(time)
  }

  /** The user or the network is back: no waiting for the next try. */
  function wake() {
    failures = 0
    if (socket) return ping(PING_TIME * patience)
    open()
  }

  /** In the background the phone saves its battery. */
  function keepAlive(on: boolean) {
    clearInterval(pinging)
    if (on) pinging = setInterval(() => ping(ANSWER_TIME), PING_PERIOD)
  }

  open()
  keepAlive(true)
  globalThis.addEventListener?.('online', wake)

  return {
    isOpen: () => welcome,
    /** Since when there is a signal; without one that is yet to come. */
    openSince: () => (welcome ? welcomed : Date.now()),
    opened: () => (welcome ? Promise.resolve() : new Promise<void>((go) => awaited.push(go))),
    keepAlive,
    wake,

    ask<Name extends keyof Answered>(
      method: Name,
      args: Parameters<Answered[Name]>,
      time = ANSWER_TIME,
      cancel?: AbortSignal,
    ): Promise<ReturnType<Answered[Name]>> {
      const group = method === 'createGroup' && JSON.stringify(args)
      const earlier = group && doubtful.get(group)
      const id = earlier && Date.now() - earlier.time < SAME_TRY ? earlier.id : uuid()
      const text = JSON.stringify({ id, method, args })
      return new Promise((resolve, reject) => {
        const settle: Call['settle'] = (frame) => {
          clearTimeout(timer)
          calls.delete(id)
          if (group) doubtful.delete(group)
          if ('errCode' in frame) reject(new Refusal(frame.errCode, frame.errMsg))
          else resolve(frame.data as ReturnType<Answered[Name]>)
        }
        const giveUp = () => {
          settle({ errCode: SendMessageFailedType.Unknown, errMsg: '网络连接失败' })
          if (group) doubtful.set(group, { id, time: Date.now() })
        }
        const timer = setTimeout(giveUp, time)
        cancel?.addEventListener('abort', giveUp)
        calls.set(id, { text, settle })
        if (welcome) put(text)
        // Phones don't tell of the end of a dead spot: whoever writes or calls tries at once.
        else if (!closed) wake()
      })
    },

    close() {
      closed = true
      keepAlive(false)
      globalThis.removeEventListener?.('online', wake)
      clearTimeout(retry)
      drop()
      for (const { settle } of [...calls.values()])
        settle({ errCode: SendMessageFailedType.Unknown, errMsg: '已退出登录' })
    },
  }
}
