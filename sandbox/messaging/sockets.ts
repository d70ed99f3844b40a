import { settings } from '@/backend/settings'
import type { Sockets } from '../handler'
import { openLine } from './lines'

export default {
  [settings.messaging.wsUrl](socket, _url, world) {
    const line = openLine(
      world,
      (frame) => socket.send(JSON.stringify(frame)),
      () => socket.close(),
    )
    socket.on('message', (text) => void line.hear(String(text)))
    socket.on('close', line.gone)
  },
} satisfies Sockets
