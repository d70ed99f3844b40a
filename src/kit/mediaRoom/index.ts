import { shallowReactive, watch } from 'vue'
import { uuid } from '../device'
import { foreground } from '../foreground'
import { cameraWithId, openDevice, otherCamera, type PictureSize } from './devices'
import { openLine } from './line'
import { openPeer, type Peer } from './peer'
import type { Member } from './protocol'

export { REFUSED } from './devices'

/** Somebody in the room, with what is heard and seen of him. */
export interface Participant extends Member {
  isLocal: boolean
  /** He and the user have found a way to each other. */
  isReached?: boolean
  audio?: MediaStreamTrack
  video?: MediaStreamTrack
}

/** A room in which people hear and see each other. A client of a media server takes its place with the same face. */
export interface MediaRoom {
  /** The user first, then the others as they came; nobody once the room has given the user up. */
  readonly participants: readonly Participant[]
  /** Rejects with what to tell the user; does nothing in a room that is joined. */
  connect: (address: string, token: string) => Promise<void>
  leave: () => void
  setMicrophone: (on: boolean) => Promise<void>
  setCamera: (on: boolean) => Promise<void>
  switchCamera: () => Promise<void>
}

interface Options {
  isVideo: boolean
  pictures: PictureSize
  iceServers: RTCIceServer[]
}

/** Each phone sends to each other one, which phones bear up to the number that the room's server lets in. */
export function createMediaRoom({ isVideo, pictures, iceServers }: Options): MediaRoom {
  const me: Participant = shallowReactive({
    id: uuid(),
    metadata: '',
    isLocal: true,
    isAudioMuted: true,
    isVideoMuted: true,
  })
  const participants = shallowReactive([me])
  const peers = new Map<string, Peer>()
  let line: ReturnType<typeof openLine> | undefined

  const send = (kind: 'audio' | 'video', track: MediaStreamTrack | undefined) => {
    // The user may have left while the phone was still asking him.
    if (!line) return track?.stop()
    // A tap may have opened another one meanwhile, which nobody would close.
    me[kind]?.stop()
    me[kind] = track
    for (const peer of peers.values()) peer.replace(kind, track)
  }
  function setMuted(muted: Partial<Member>) {
    Object.assign(me, muted)
    line?.send({ muted: { isAudioMuted: me.isAudioMuted, isVideoMuted: me.isVideoMuted } })
  }

  /** What the phone has given to another app, or taken away while it was locked. Once the user is back it is free. */
  let isMicrophoneTaken = false
  let takenCamera: MediaTrackSettings | undefined
  function takeBack() {
    if (!line || !foreground.value) return
    const camera = takenCamera
    if (camera) setCamera(true, cameraWithId(camera.deviceId)).catch(() => (takenCamera = camera))
    if (isMicrophoneTaken) setMicrophone(true).catch(() => (isMicrophoneTaken = true))
  }
  watch(foreground, takeBack)

  async function openMicrophone() {
    isMicrophoneTaken = false
    const track = await openDevice('audio', pictures)
    track.enabled = !me.isAudioMuted
    // The phone takes it away with a headset that goes, and has another one.
    track.onended = () =>
      void openMicrophone().catch(() => {
        isMicrophoneTaken = !me.isAudioMuted
        setMuted({ isAudioMuted: true })
      })
    send('audio', track)
  }
  async function setMicrophone(on: boolean) {
    if (on && me.audio?.readyState !== 'live') await openMicrophone()
    if (me.audio) me.audio.enabled = on
    setMuted({ isAudioMuted: !on })
  }

  async function setCamera(on: boolean, camera?: MediaTrackConstraints) {
    takenCamera = undefined
    // Phones open one camera at a time.
    send('video', undefined)
    try {
      if (!on) return
      const track = await openDevice('video', pictures, camera)
      track.onended = () => {
        setMuted({ isVideoMuted: true })
        takenCamera = track.getSettings()
        takeBack()
      }
      send('video', track)
    } finally {
      setMuted({ isVideoMuted: !me.video })
    }
  }

  /** Who comes later makes the offer, also to somebody whose line is broken just then. */
  function peerWith(other: Participant, offers: boolean) {
    const known = peers.get(other.id)
    if (known) return known
    const peer = openPeer({
      iceServers,
      offers: offers && (isVideo ? ['audio', 'video'] : ['audio']),
      sent: () => me,
      signal: (signal) => line?.send({ to: other.id, signal }),
      receive: (track) => (other[track.kind as 'audio' | 'video'] = track),
      reached: () => (other.isReached = true),
    })
    peers.set(other.id, peer)
    return peer
  }

  const withId = (id: string) => participants.find((participant) => participant.id === id)
  function meet(member: Member) {
    const known = withId(member.id)
    if (known) return Object.assign(known, member)
    const other: Participant = shallowReactive({ ...member, isLocal: false })
    participants.push(other)
    return other
  }
  function part(id: string) {
    peers.get(id)?.close()
    peers.delete(id)
    const at = participants.findIndex((participant) => participant.id === id)
    if (at > 0) participants.splice(at, 1)
  }

  const leave = () => {
    removeEventListener('pagehide', leave)
    line?.close()
    line = undefined
    for (const { id } of participants.slice(1)) part(id)
    me.audio?.stop()
    me.video?.stop()
    me.audio = me.video = undefined
  }

  function enter(address: string, token: string) {
    addEventListener('pagehide', leave)
    line = openLine(address, {
      introduce: () => ({
        join: { id: me.id, isAudioMuted: me.isAudioMuted, isVideoMuted: me.isVideoMuted },
        token,
      }),
      lost() {
        leave()
        participants.length = 0
      },
      hear(frame) {
        if ('welcome' in frame) {
          const isNew = !me.metadata
          me.metadata = frame.welcome.metadata
          for (const { id } of participants.slice(1))
            if (!frame.others.some((member) => member.id === id)) part(id)
          for (const member of frame.others) peerWith(meet(member), isNew).mend()
        } else if ('member' in frame) {
          meet(frame.member)
          peers.get(frame.member.id)?.mend()
        } else if ('left' in frame) part(frame.left)
        else if ('from' in frame) {
          const other = withId(frame.from)
          if (other) peerWith(other, false).take(frame.signal)
        }
      },
    })
    return line.joined
  }

  return {
    participants,
    leave,
    setMicrophone,
    setCamera,
    async connect(address, token) {
      if (line) return
      try {
        const entered = enter(address, token)
        // Without a camera the user can still be heard.
        await Promise.all([entered, setMicrophone(true), isVideo && setCamera(true).catch(console.warn)])
      } catch (error) {
        leave()
        throw error
      }
    },
    async switchCamera() {
      // Nobody is seen who has turned his camera off.
      if (!me.video) return
      const camera = await otherCamera(me.video.getSettings())
      if (camera) await setCamera(true, camera)
    },
  }
}
