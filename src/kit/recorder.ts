import { silence } from './sound'

/** A voice note as every backend plays it. */
const SAMPLES = 16_000
const BITRATE = 96_000

/** Seconds that a voice note may last. */
export const LONGEST_NOTE = 60

export interface Recording {
  /** Resolves when the user stops, or the time is over; nothing when it was dropped or holds no sound. */
  note: Promise<File | undefined>
  stop: () => void
  drop: () => void
}

/** The encoder is large and comes with the first note. */
async function encode(sound: Blob) {
  const [
    { AudioBufferSource, BufferTarget, Mp3OutputFormat, Output, canEncodeAudio },
    { registerMp3Encoder },
  ] = await Promise.all([import('mediabunny'), import('@mediabunny/mp3-encoder')])
  if (!(await canEncodeAudio('mp3'))) registerMp3Encoder()
  const context = new OfflineAudioContext(1, 1, SAMPLES)
  const decoded = await context.decodeAudioData(await sound.arrayBuffer())
  const mono = context.createBuffer(1, decoded.length, SAMPLES)
  mono.copyToChannel(decoded.getChannelData(0), 0)

  const target = new BufferTarget()
  const output = new Output({ format: new Mp3OutputFormat(), target })
  const source = new AudioBufferSource({ codec: 'mp3', bitrate: BITRATE })
  output.addAudioTrack(source)
  await output.start()
  await source.add(mono)
  await output.finalize()
  return new File([target.buffer!], `语音${Date.now()}.mp3`, { type: 'audio/mpeg' })
}

/** Records from the microphone, for which the phone asks the user the first time. Rejects with what to tell him. */
export async function record(): Promise<Recording> {
  // Ready by the time the user has said what he had to say.
  void import('@mediabunny/mp3-encoder').catch(() => undefined)
  if (!navigator.mediaDevices) throw new Error('当前网址不是 HTTPS，浏览器不提供录音')
  const microphone = await navigator.mediaDevices.getUserMedia({ audio: true }).catch(({ name }: Error) => {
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
      return dropped || !sound.size ? undefined : encode(sound)
    }),
    stop,
    drop() {
      dropped = true
      stop()
    },
  }
}
