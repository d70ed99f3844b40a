/*
 * Runs `record` with a fake microphone, recorder and decoder, and checks which file comes out when
 * the MP3 encoder can't be had. `said` makes one whole recording; the tests then go from WAV to
 * the untouched recording, and to a phone where the encoder isn't even tried. They share
 * `encoder.asked`, which the last one replaces for good.
 */
import { expect, test, vi } from 'vitest'
import { record } from './recorder'

/**
 * Mocks are set up before the imports run, so what their factory uses has to be hoisted too.
 */
const encoder = vi.hoisted(() => ({
  asked: async () => {
    throw new TypeError('the encoder got lost on its way')
  },
}))
vi.mock('mediabunny', async (original) => ({
  ...(await original<object>()),
  canEncodeAudio: () => encoder.asked(),
}))

/** Records on a phone that decodes so. */
async function said(decodeAudioData: () => Promise<object>, mimeType = 'audio/webm') {
  const microphone = { getTracks: () => [{ stop: vi.fn() }] }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => microphone } })
  vi.stubGlobal(
    'MediaRecorder',
    class {
      /**
       * It never changes, and `stop` of a recording reaches the recorder only in this state.
       */
      state = 'recording'
      mimeType = mimeType
      declare onstop: () => void
      declare ondataavailable: (event: { data: Blob }) => void
      start() {}
      stop() {
        this.ondataavailable({ data: new Blob(['words']) })
        this.onstop()
      }
    },
  )
  vi.stubGlobal(
    'OfflineAudioContext',
    class {
      decodeAudioData = decodeAudioData
    },
  )
  vi.spyOn(console, 'warn').mockReturnValue()

  const { note, stop } = await record()
  stop()
  return (await note)!
}

test('what was said while the encoder could not come is there all the same', async () => {
  const file = await said(async () => ({ getChannelData: () => new Float32Array([0, 0.5, -1, 1.2]) }))
  expect(file.name).toMatch(/\.wav$/)
  const bytes = await file.arrayBuffer()
  expect(new TextDecoder().decode(bytes.slice(0, 4))).toBe('RIFF')
  // Four samples make 8 bytes after a head of 44, so the field says 44 in a file of 52.
  expect(new DataView(bytes).getUint32(4, true)).toBe(bytes.byteLength - 8)
  // Values are clamped to -1 and 1, then multiplied by 32,767 and cut: 0.5 gives 16,383.5 and so
  // 16,383, while 1.2 counts as 1.
  expect([...new Int16Array(bytes.slice(44))]).toEqual([0, 16_383, -32_767, 32_767])
})

test('a phone that can’t decode its own recording hands it out as it is', async () => {
  const refuse = () => Promise.reject(new DOMException('Decoding failed', 'EncodingError'))
  const file = await said(refuse, 'audio/mp4; codecs=mp4a.40.2')
  expect(file.name).toMatch(/\.m4a$/)
  expect(file.type).toBe('audio/mp4')
  expect(await file.text()).toBe('words')
})

test('a phone on which the encoder would never answer doesn’t wait for it', async () => {
  encoder.asked = () => new Promise(() => {})
  // Were the encoder tried, its silence would cost the full ten seconds of patience, which the
  // limit of five below would catch.
  vi.spyOn(WebAssembly, 'validate').mockReturnValue(false)
  const asked = performance.now()
  const file = await said(async () => ({ getChannelData: () => new Float32Array(8) }))
  expect(file.name).toMatch(/\.wav$/)
  expect(performance.now() - asked).toBeLessThan(5000)
})
