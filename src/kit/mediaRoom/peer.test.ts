/*
 * Runs peers and rooms against a stubbed connection, socket and media devices, so nothing goes
 * over a network. The first test drives one peer directly with signals. The others join a room and
 * play its server by calling the `onmessage` that the dialled line has set on the stub.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { foreground } from '../foreground'
import { createMediaRoom } from '.'
import { openPeer } from './peer'
import type { Member, PhoneFrame, RoomFrame, Signal } from './protocol'

/** What a browser's connection does with offers and answers. */
class Connection {
  connectionState = 'new'
  signalingState = 'stable'
  localDescription?: { toJSON: () => RTCSessionDescriptionInit }
  made = 0
  taken: unknown[] = []
  addTransceiver = () => ({ sender: { replaceTrack: async () => undefined } })
  createOffer = async () => ({ type: 'offer', sdp: `offer ${++this.made}` }) as const
  async setLocalDescription(description: RTCSessionDescriptionInit) {
    this.signalingState = 'have-local-offer'
    this.localDescription = { toJSON: () => description }
  }
  async setRemoteDescription({ sdp }: RTCSessionDescriptionInit) {
    this.signalingState = 'stable'
    this.taken.push(sdp)
  }
  close() {}
}

test('an offer that got lost with the line goes out again, and a late answer to the first one does not count', async () => {
  const connection = new Connection()
  // Called with `new`, a function that returns an object yields that object, so the test holds the
  // very connection that the peer uses.
  vi.stubGlobal('RTCPeerConnection', function () {
    return connection
  })
  const sent: Signal[] = []
  const peer = openPeer({
    iceServers: [],
    offers: ['audio'],
    sent: () => ({}),
    signal: (signal) => sent.push(signal),
    receive: () => undefined,
    reached: () => undefined,
  })
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  peer.mend()
  await vi.waitFor(() => expect(sent).toHaveLength(2))
  const [first, second] = sent as { offer: number }[]
  peer.take({ type: 'answer', sdp: 'late', offer: first!.offer })
  peer.take({ type: 'answer', sdp: 'right', offer: second!.offer })
  await vi.waitFor(() => expect(connection.taken).toEqual(['right']))
  // Now the two agree, and whoever only mutes himself changes nothing.
  peer.mend()
  // Lets pending promises finish first; otherwise the check could pass before a third offer had
  // the time to go out.
  await new Promise((resolve) => setTimeout(resolve))
  expect(sent).toHaveLength(2)
})

test('of two phones one makes the offer, also when the other had no signal as it came', async () => {
  vi.stubGlobal('RTCPeerConnection', Connection)
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: () => new Promise(() => {}) } })
  const line = { readyState: 1, close() {}, sent: [] as PhoneFrame[], onmessage(_: { data: string }) {} }
  const send = (text: string) => line.sent.push(JSON.parse(text) as PhoneFrame)
  vi.stubGlobal('WebSocket', function () {
    return Object.assign(line, { send })
  })
  const room = createMediaRoom({ isVideo: false, pictures: 'tile', iceServers: [] })
  void room.connect('/room', 'token')
  const member = (id: string): Member => ({ id, metadata: id, isAudioMuted: false, isVideoMuted: true })
  const hear = (frame: RoomFrame) => line.onmessage({ data: JSON.stringify(frame) })
  // The first welcome finds the user's metadata empty, so he is new and offers to 'earlier'. The
  // second, as after a broken line, finds it filled: 'later' gets no offer, since he came after
  // the user and makes it himself.
  hear({ welcome: member('me'), others: [member('earlier')] })
  hear({ welcome: member('me'), others: [member('earlier'), member('later')] })
  await new Promise((resolve) => setTimeout(resolve))
  const offeredTo = line.sent.flatMap((frame) => ('to' in frame ? frame.to : []))
  // Compared as sets, because the second welcome mends the peer of 'earlier' too, which may signal
  // to him again.
  expect(new Set(offeredTo)).toEqual(new Set(['earlier']))
  // Ends the ping interval, which would otherwise outlast the test.
  room.leave()
})

test.each([
  ['camera', 'video', 'isVideoMuted'],
  ['microphone', 'audio', 'isAudioMuted'],
] as const)('a taken %s is opened again when the user is back and it is free', async (_, kind, isMuted) => {
  const opened: MediaStreamTrack[] = []
  let isTaken = false
  const getUserMedia = async (asked: MediaStreamConstraints) => {
    if (asked[kind] && isTaken) throw new DOMException('in use', 'NotReadableError')
    const track = { stop() {}, getSettings: () => ({ deviceId: 'back' }) } as MediaStreamTrack
    if (asked[kind]) opened.push(track)
    return { getTracks: () => [track] }
  }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const line = { readyState: 1, send() {}, close() {}, onmessage(_: { data: string }) {} }
  vi.stubGlobal('WebSocket', function () {
    return line
  })
  const room = createMediaRoom({ isVideo: true, pictures: 'tile', iceServers: [] })
  const me = room.participants[0]!
  const joined = room.connect('/room', 'token')
  // connect() dials before it first waits, so the line's handler is already in place here.
  line.onmessage({ data: JSON.stringify({ welcome: me, others: [] }) })
  await joined
  const seeApp = async (isSeen: boolean) => {
    foreground.value = isSeen
    // The room's watcher on `foreground` runs with Vue's next flush, and the opening that it
    // starts takes further promise turns.
    await nextTick()
    await new Promise((resolve) => setTimeout(resolve))
  }
  await seeApp(false)
  // Set before the track ends, because an ended microphone is opened again at once, even out of
  // sight, and only the failure marks it as taken. The camera waits until the app is seen.
  isTaken = true
  opened[0]!.onended!(new Event('ended'))
  await vi.waitFor(() => expect([opened.length, me[isMuted]]).toEqual([1, true]))
  // The device is still in use, so this attempt fails. The room has to remember it as taken once
  // more, or the later return would try nothing.
  await seeApp(true)
  expect([opened.length, me[isMuted]]).toEqual([1, true])
  isTaken = false
  // The watcher fires on a change alone, so the user has to leave and come back before the device
  // is tried again.
  await seeApp(false)
  await seeApp(true)
  expect([opened.length, me[isMuted]]).toEqual([2, false])
  room.leave()
})
