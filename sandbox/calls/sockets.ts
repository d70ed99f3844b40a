/*
 * Joins each socket on LIVE_URL to a seat in a call room, with frames as JSON both ways.
 */
import type { PhoneFrame } from '@/kit/mediaRoom/protocol'
import type { Sockets } from '../machinery/handler'
import { LIVE_URL } from '../messaging/calls'
import { openSeat } from './rooms'

export default {
  [LIVE_URL](socket, _url, world) {
    const hear = openSeat(world, (frame) => socket.send(JSON.stringify(frame)))
    socket.on('message', (text) => {
      try {
        hear(JSON.parse(String(text)) as PhoneFrame)
      } catch (error) {
        // A frame that cannot be parsed or handled closes this socket.
        console.error(error)
        socket.close()
      }
    })
  },
} satisfies Sockets
