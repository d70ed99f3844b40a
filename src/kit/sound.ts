let audio: AudioContext | undefined

/** Two short notes, as [frequency, start, end] in hertz and seconds. */
const notes = [
  [880, 0, 0.18],
  [1319, 0.14, 0.5],
] as const

/** Rings once for something new. Browsers keep silent until the user has touched the page. */
export async function ring() {
  if (!globalThis.AudioContext || navigator.userActivation?.hasBeenActive === false) return
  audio ??= new AudioContext()
  await audio.resume()
  for (const [frequency, start, end] of notes) {
    const note = new OscillatorNode(audio, { frequency })
    const volume = new GainNode(audio, { gain: 0 })
    const now = audio.currentTime
    volume.gain.setValueAtTime(0, now + start)
    volume.gain.linearRampToValueAtTime(0.3, now + start + 0.01)
    volume.gain.exponentialRampToValueAtTime(0.001, now + end)
    note.connect(volume).connect(audio.destination)
    note.start(now + start)
    note.stop(now + end)
  }
}
