import { PATIENCE, SEATS, type Member, type PhoneFrame, type RoomFrame } from '@/kit/mediaRoom/protocol'
import { readToken } from '../machinery/tokens'
import { defineRecords, type World } from '../machinery/world'
import { hangUp, roomOfToken } from '../messaging/calls'
import { messaging } from '../messaging/messaging'
import { findPerson } from '../messaging/state'

interface Seat {
  member: Member
  userID: string
  send: (frame: RoomFrame) => void
  patience?: NodeJS.Timeout
}

/** Who is in which room of a call, by the id of his stay. */
const rooms = defineRecords('rooms of calls', () => new Map<string, Map<string, Seat>>())

/** A phone's line into a room. What it says goes to the answer; a line that breaks may be followed by another. */
export function openSeat(world: World, send: (frame: RoomFrame) => void) {
  const im = messaging(world)
  let roomID = ''
  let seat: Seat | undefined

  const seats = () => rooms(world).get(roomID) ?? new Map<string, Seat>()
  const others = () => [...seats().values()].filter((other) => other !== seat)
  const tellOthers = (frame: RoomFrame) => others().forEach((other) => other.send(frame))

  /** The room of a group belongs to its members, for as long as they are. */
  const maySit = (userID: string) => im.groups.get(roomID)?.members.has(userID) ?? true

  function leave() {
    if (!seat || !seats().delete(seat.member.id)) return
    clearTimeout(seat.patience)
    tellOthers({ left: seat.member.id })
    if (!seats().size) rooms(world).delete(roomID)
    hangUp(im, roomID, findPerson(im, seat.userID)!)
  }

  function join(given: Omit<Member, 'metadata'>, token: string) {
    const claim = readToken(token, world.now())
    const room = claim && roomOfToken(claim)
    const person = claim && findPerson(im, claim.userId)
    if (!room || !person) return send({ refused: '连接失败！' })
    roomID = room.roomID
    const { userID, nickname, faceURL } = person.info
    if (!maySit(userID)) return send({ refused: '不是群成员' })
    const known = seats().get(given.id)
    const isFull = seats().size >= SEATS[room.mediaType]
    if (known ? known.userID !== userID : isFull) return send({ refused: '通话人数已满' })
    const groupMemberInfo = im.groups.get(roomID)?.members.get(userID) ?? { userID, nickname, faceURL }
    const member = { ...given, metadata: JSON.stringify({ groupMemberInfo }) }
    clearTimeout(known?.patience)
    seat = { member, userID, send }
    rooms(world).set(roomID, seats().set(given.id, seat))
    send({ welcome: member, others: others().map((other) => other.member) })
    tellOthers({ member })
  }

  return (frame: PhoneFrame) => {
    if ('join' in frame) join(frame.join, frame.token)
    if (!seat) return
    if (!maySit(seat.userID)) leave()
    // He has been given up, or has come back over another line.
    if (seats().get(seat.member.id) !== seat) return send({ refused: '通话已结束' })
    if ('ping' in frame) send({ pong: true })
    if ('muted' in frame) {
      // Who he is only the server says.
      const { isAudioMuted, isVideoMuted } = frame.muted
      tellOthers({ member: Object.assign(seat.member, { isAudioMuted, isVideoMuted }) })
    }
    if ('to' in frame) seats().get(frame.to)?.send({ from: seat.member.id, signal: frame.signal })
    if ('leave' in frame) return leave()
    clearTimeout(seat.patience)
    seat.patience = setTimeout(leave, PATIENCE)
  }
}
