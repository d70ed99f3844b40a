/** The player that was heard last: two at once understands nobody. */
let heard: HTMLAudioElement | undefined

/** Plays a voice note, and silences the one before. */
export function playAlone(player: HTMLAudioElement) {
  if (heard !== player) heard?.pause()
  heard = player
  // One that could not be fetched stays silent until it is asked for anew.
  if (player.error) player.load()
  // A tap on a note that is still on its way ends it; nothing has failed.
  return player.play().catch((error: Error) => {
    if (error.name !== 'AbortError') throw error
  })
}

/** Whoever speaks is not to be heard over a note that still plays. */
export const silence = () => heard?.pause()

/** Notes as [frequency, start, end] in hertz and seconds. */
const tunes = {
  /** Something new. */
  message: [
    [880, 0, 0.18],
    [1319, 0.14, 0.5],
  ],
  /** Somebody calls. */
  incoming: [
    [659, 0, 0.3],
    [784, 0.25, 0.55],
    [988, 0.5, 0.8],
    [784, 0.75, 1.3],
  ],
  /** The other phone rings. */
  outgoing: [[450, 0, 1]],
  silence: [[0, 0, 0.1]],
} as const
type Tune = keyof typeof tunes

let audio: AudioContext | undefined
/** What sounds now, or is about to. */
const notes = new Set<OscillatorNode>()
const hush = () => notes.forEach((note) => note.stop())

/** Rings once, by default for something new. Browsers keep silent until the user has touched the page. */
export async function ring(tune: Tune = 'message') {
  if (!globalThis.AudioContext || navigator.userActivation?.hasBeenActive === false) return
  const context = (audio ??= new AudioContext())
  const now = context.currentTime
  for (const [frequency, start, end] of tunes[tune]) {
    const note = new OscillatorNode(context, { frequency })
    const volume = new GainNode(context, { gain: 0 })
    volume.gain.setValueAtTime(0, now + start)
    volume.gain.linearRampToValueAtTime(0.3, now + start + 0.01)
    volume.gain.exponentialRampToValueAtTime(0.001, now + end)
    note.connect(volume).connect(context.destination)
    note.start(now + start)
    note.stop(now + end)
    notes.add(note)
    note.onended = () => {
      notes.delete(note)
      // Between two tunes it rests, which spares the battery.
      if (!notes.size) void context.suspend()
    }
  }
  // What a phone holds back, until a tap or the end of another call, would only startle later. Where time has gone on, this
  // tune has sounded, and the next one may be about to.
  setTimeout(() => context.currentTime === now && hush(), 2000)
  await context.resume()
}

// WebKit lets a page ring only with what has sounded in a tap before. The first tap sees to that.
globalThis.addEventListener?.('click', () => void ring('silence').catch(console.warn), {
  capture: true,
  once: true,
})

/** Rings again and again until the returned function is called, which ends it in the middle of a note. */
export function keepRinging(tune: Tune) {
  const again = () => void ring(tune).catch(console.warn)
  const ringing = setInterval(again, 3000)
  again()
  return () => {
    clearInterval(ringing)
    hush()
  }
}
