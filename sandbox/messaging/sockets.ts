import { settings } from '@/backend/settings'
import type { Sockets } from '../machinery/handler'
import { openLine } from './lines'

/** Milliseconds in which a phone has to answer a ping; those that don't are gone. */
const SILENCE = 20_000

export default {
  [settings.messaging.wsUrl](socket, _url, world) {
    const line = openLine(
      world,
      (frame) => socket.send(JSON.stringify(frame)),
      () => socket.close(),
    )
    socket.on('message', (text) => void line.hear(String(text)))
    let isAlive = true
    socket.on('pong', () => (isAlive = true))
    const pinging = setInterval(() => {
      if (!isAlive) return socket.terminate()
      isAlive = false
      socket.ping()
    }, SILENCE)
    socket.on('close', () => {
      clearInterval(pinging)
      line.gone()
    })
  },
} satisfies Sockets
