import { openMedia } from './permissions'
import { silence } from './sound'
import { inTime } from './until'

/** A voice note as every backend plays it. */
const SAMPLES = 16_000
const BITRATE = 96_000

/** Seconds that a voice note may last. */
export const LONGEST_NOTE = 60

export interface Recording {
  /** Resolves when the user stops, or the time is over; nothing when it was dropped or holds no sound. */
  note: Promise<File | undefined>
  /** Nothing more is heard: the phone may also have taken the microphone away. */
  ended: Promise<void>
  stop: () => void
  drop: () => void
}

/** Milliseconds that a note waits for its encoder. */
const PATIENCE = 10_000
/** Without one it is written as it is, and no larger at the quality of a telephone. */
const PLAIN_SAMPLES = 8000

/** What was said, with one value for each of so many samples a second. */
async function decode(sound: Blob, samples: number) {
  const context = new OfflineAudioContext(1, 1, samples)
  return (await context.decodeAudioData(await sound.arrayBuffer())).getChannelData(0)
}

/** The smallest program with a vector in it. The encoder is full of them, and where none run it answers nothing. */
const VECTOR = Uint8Array.of(0, 97, 115, 109, 1, 0, 0, 0, 1, 5, 1, 96, 0, 1, 123)
/** iPhones can from iOS 16.4 on. */
const canEncode = () => WebAssembly.validate(VECTOR)

/** The encoder is large and comes with the first note. */
async function encode(sound: Blob) {
  const [
    { AudioBufferSource, BufferTarget, Mp3OutputFormat, Output, canEncodeAudio },
    { registerMp3Encoder },
  ] = await Promise.all([import('mediabunny'), import('@mediabunny/mp3-encoder')])
  if (!(await canEncodeAudio('mp3'))) registerMp3Encoder()
  const said = await decode(sound, SAMPLES)
  const mono = new AudioBuffer({ length: said.length, sampleRate: SAMPLES })
  mono.copyToChannel(said, 0)

  const target = new BufferTarget()
  const output = new Output({ format: new Mp3OutputFormat(), target })
  const source = new AudioBufferSource({ codec: 'mp3', bitrate: BITRATE })
  output.addAudioTrack(source)
  await output.start()
  await source.add(mono)
  await output.finalize()
  return new File([target.buffer!], `语音${Date.now()}.mp3`, { type: 'audio/mpeg' })
}

/** The same as WAV, which every phone plays too. */
async function writePlainly(sound: Blob) {
  const said = await decode(sound, PLAIN_SAMPLES)
  const bytes = 2 * said.length
  const head = new DataView(new ArrayBuffer(44))
  const write = (at: number, text: string) =>
    [...text].forEach((letter, index) => head.setUint8(at + index, letter.charCodeAt(0)))
  write(0, 'RIFF')
  head.setUint32(4, 36 + bytes, true)
  write(8, 'WAVEfmt ')
  head.setUint32(16, 16, true)
  // Uncompressed, and one channel.
  head.setUint16(20, 1, true)
  head.setUint16(22, 1, true)
  head.setUint32(24, PLAIN_SAMPLES, true)
  head.setUint32(28, 2 * PLAIN_SAMPLES, true)
  head.setUint16(32, 2, true)
  head.setUint16(34, 16, true)
  write(36, 'data')
  head.setUint32(40, bytes, true)
  const values = Int16Array.from(said, (value) => Math.max(-1, Math.min(1, value)) * 32_767)
  return new File([head, values], `语音${Date.now()}.wav`, { type: 'audio/wav' })
}

/** Recorders write no length into a file that they haven't finished: the same sound in one that tells it. */
async function withLength(sound: Blob) {
  const { BlobSource, BufferTarget, Conversion, Input, MP4, Mp4OutputFormat, Output } =
    await import('mediabunny')
  const target = new BufferTarget()
  const conversion = await Conversion.init({
    input: new Input({ formats: [MP4], source: new BlobSource(sound) }),
    output: new Output({ format: new Mp4OutputFormat(), target }),
  })
  await conversion.execute()
  return target.buffer!
}

/** Its code may be lost on a weak signal. */
const whatComes = <Result>(work: Promise<Result>) => inTime(work.catch(console.warn), PATIENCE)

/** Some iPhones can't read their own recordings, which others play: they go out as they are. */
async function asRecorded(sound: Blob) {
  const isMp4 = sound.type.startsWith('audio/mp4')
  const content = (isMp4 && (await whatComes(withLength(sound)))) || sound
  const [type, ending] = isMp4 ? ['audio/mp4', 'm4a'] : [sound.type, 'webm']
  return new File([content], `语音${Date.now()}.${ending}`, { type })
}

/** What somebody has said is never lost with a signal: nobody says it twice in the same words. */
const written = async (sound: Blob) =>
  (canEncode() && (await whatComes(encode(sound)))) || writePlainly(sound).catch(() => asRecorded(sound))

/** Records from the microphone, for which the phone asks the user the first time. Rejects with what to tell him. */
export async function record(): Promise<Recording> {
  // Ready by the time the user has said what he had to say.
  if (canEncode()) void import('@mediabunny/mp3-encoder').catch(() => undefined)
  if (!navigator.mediaDevices) throw new Error('当前网址不是 HTTPS，浏览器不提供录音')
  const microphone = await openMedia('audio').catch(({ name }: Error) => {
    throw new Error(
      name === 'NotAllowedError'
        ? '您已禁止访问麦克风，请在手机设置中允许本应用录音'
        : '麦克风无法使用，可能正在通话，请稍后重试',
    )
  })
  const recorder = new MediaRecorder(microphone)
  const parts: Blob[] = []
  let dropped = false
  const stop = () => void (recorder.state === 'recording' && recorder.stop())
  const timeOver = setTimeout(stop, LONGEST_NOTE * 1000)
  const ended = new Promise<void>((resolve) => (recorder.onstop = () => resolve()))
  recorder.ondataavailable = ({ data }) => parts.push(data)
  recorder.start()
  // Whoever only tries the microphone has dropped it by then, and listens on.
  setTimeout(() => recorder.state === 'recording' && silence())
  return {
    note: ended.then(() => {
      clearTimeout(timeOver)
      for (const track of microphone.getTracks()) track.stop()
      const sound = new Blob(parts, { type: recorder.mimeType })
      return dropped || !sound.size ? undefined : written(sound)
    }),
    ended,
    stop,
    drop() {
      dropped = true
      stop()
    },
  }
}
