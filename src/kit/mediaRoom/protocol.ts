/** How many phones a room holds: each sends to all others, and pictures weigh far more than voices. */
export const SEATS = { video: 8, audio: 16 }

/** What phones in a room know of each other. */
export interface Member {
  /** One stay of one phone in the room. */
  id: string
  /** JSON text that the messaging server gives: who it is. */
  metadata: string
  isAudioMuted: boolean
  isVideoMuted: boolean
}

/**
 * How two phones agree on what they send, and on which ways they reach each other. An answer has the number of its offer:
 * another one may have gone out meanwhile.
 */
export type Signal = (RTCSessionDescriptionInit & { offer?: number }) | RTCIceCandidateInit

/** A phone joins anew over every new line; whoever is known has only been away. */
export type PhoneFrame =
  | { join: Omit<Member, 'metadata'>; token: string }
  | { muted: Pick<Member, 'isAudioMuted' | 'isVideoMuted'> }
  | { to: string; signal: Signal }
  | { leave: true }
  | { ping: true }

export type RoomFrame =
  | { welcome: Member; others: Member[] }
  | { refused: string }
  | { member: Member }
  | { left: string }
  | { from: string; signal: Signal }
  | { pong: true }

/** Milliseconds between two signs of life. */
export const PING_PERIOD = 4000
/** Whoever has been silent for so long has left. */
export const PATIENCE = 20_000
