/*
 * Keeps a WebSocket to the room's server and hands its frames on. Each socket introduces the user
 * anew once it opens, and `joined` settles with the first welcome or with the end. A ping timer
 * dials again when the line is silent or closed. After more than PATIENCE without a frame, or on a
 * refusal, the line closes for good, rejects `joined` and calls `lost`.
 */
import { PATIENCE, PING_PERIOD, type PhoneFrame, type RoomFrame } from './protocol'

interface Options {
  introduce: () => PhoneFrame
  hear: (frame: RoomFrame) => void
  /** The room counts the user as gone. */
  lost: () => void
}

/** The line to a room's server. It is dialled again when it breaks or falls silent, until the room has given up. */
export function openLine(address: string, { introduce, hear, lost }: Options) {
  const url = new URL(address, location.href)
  url.protocol = url.protocol.replace('http', 'ws')
  let socket: WebSocket
  let heardAt = Date.now()
  let dialledAt = heardAt
  let settle = { resolve: () => {}, reject: (_: Error) => {} }
  const joined = new Promise<void>((resolve, reject) => (settle = { resolve, reject }))

  const send = (frame: PhoneFrame) => void (socket.readyState === 1 && socket.send(JSON.stringify(frame)))
  function dial() {
    dialledAt = Date.now()
    const dialled = (socket = new WebSocket(url))
    dialled.onopen = () => send(introduce())
    dialled.onmessage = ({ data }: MessageEvent<string>) => {
      // A late frame from a replaced socket must not pass for a sign of life of the present one.
      if (dialled !== socket) return
      heardAt = Date.now()
      const frame = JSON.parse(data) as RoomFrame
      if ('refused' in frame) return end(frame.refused)
      hear(frame)
      if ('welcome' in frame) settle.resolve()
    }
  }
  const pinging = setInterval(() => {
    const now = Date.now()
    if (now - heardAt > PATIENCE) return end('连接失败！')
    // A new socket gets two periods of its own, counted from its dialling. PATIENCE above counts
    // from the last frame alone, so dialling again doesn't prolong it.
    if (now - Math.max(heardAt, dialledAt) > 2 * PING_PERIOD || socket.readyState > 1) {
      socket.close()
      dial()
    } else send({ ping: true })
  }, PING_PERIOD)
  dial()

  function close() {
    clearInterval(pinging)
    send({ leave: true })
    socket.close()
  }
  function end(reason: string) {
    close()
    settle.reject(new Error(reason))
    lost()
  }
  return { joined, send, close }
}
