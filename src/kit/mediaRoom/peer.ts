import type { Signal } from './protocol'

type Kind = 'audio' | 'video'

interface Options {
  iceServers: RTCIceServer[]
  /** What the two will send each other, when this phone makes the offer. */
  offers: Kind[] | false
  /** What this phone sends now. */
  sent: () => Partial<Record<Kind, MediaStreamTrack>>
  signal: (signal: Signal) => void
  receive: (track: MediaStreamTrack) => void
  /** The two have found a way to each other. */
  reached: () => void
}

export type Peer = ReturnType<typeof openPeer>

/** The direct connection to one other phone. The same one makes all offers, so that two never cross. */
export function openPeer({ iceServers, offers, sent, signal, receive, reached }: Options) {
  const connection = new RTCPeerConnection({ iceServers })
  // Each step waits for the one before: ways to a phone mean nothing before its offer.
  let steps = Promise.resolve()
  const next = (step: () => unknown) => void (steps = steps.then(step).then(() => undefined, console.warn))

  const tell = async (description: RTCSessionDescriptionInit, offer?: number) => {
    await connection.setLocalDescription(description)
    signal({ ...(connection.localDescription!.toJSON() as RTCSessionDescriptionInit), offer })
  }
  let lastOffer = 0
  const offer = (iceRestart: boolean) =>
    next(async () => tell(await connection.createOffer({ iceRestart }), ++lastOffer))

  async function answer(offer?: number) {
    for (const transceiver of connection.getTransceivers()) {
      transceiver.direction = 'sendrecv'
      await transceiver.sender.replaceTrack(sent()[transceiver.receiver.track.kind as Kind] ?? null)
    }
    await tell(await connection.createAnswer(), offer)
  }

  connection.ontrack = ({ track }) => receive(track)
  connection.onicecandidate = ({ candidate }) => candidate && signal(candidate.toJSON())

  const isBroken = () => ['disconnected', 'failed'].includes(connection.connectionState)
  connection.onconnectionstatechange = () => {
    if (connection.connectionState === 'connected') reached()
    if (offers && isBroken()) offer(true)
  }

  if (offers) {
    for (const kind of offers) {
      const { sender } = connection.addTransceiver(kind)
      next(() => sender.replaceTrack(sent()[kind] ?? null))
    }
    offer(false)
  }

  return {
    /**
     * Looks for a new way to a phone that has changed its network, once the two hear from each other's room again: an offer
     * that went out before got lost with the line.
     */
    mend: () =>
      void (offers && (isBroken() || connection.signalingState === 'have-local-offer') && offer(true)),
    take: (given: Signal) =>
      next(async () => {
        if (!('type' in given)) return connection.addIceCandidate(given as RTCIceCandidateInit)
        if (given.type === 'answer' && (given.offer ?? lastOffer) !== lastOffer) return
        await connection.setRemoteDescription(given)
        if (given.type === 'offer') await answer(given.offer)
      }),
    replace(kind: Kind, track: MediaStreamTrack | undefined) {
      const transceiver = connection.getTransceivers().find(({ receiver }) => receiver.track.kind === kind)
      transceiver?.sender.replaceTrack(track ?? null).catch(console.warn)
    },
    close: () => connection.close(),
  }
}
