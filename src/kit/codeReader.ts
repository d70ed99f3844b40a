import { isSecure } from './device'
import { openPicture, pickPictures } from './media'
import { openMedia } from './permissions'

/** Pixels of the longer edge at which a code is looked for: small ones are quick, large ones show more. */
const VIDEO = [640]
const PICTURE = [640, 1600]

async function readCode(source: CanvasImageSource, width: number, height: number, sizes: number[]) {
  const { default: decode } = await import('jsqr')
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  for (const size of sizes) {
    const scale = Math.min(1, size / Math.max(width, height))
    canvas.width = Math.round(width * scale)
    canvas.height = Math.round(height * scale)
    context.drawImage(source, 0, 0, canvas.width, canvas.height)
    const { data } = context.getImageData(0, 0, canvas.width, canvas.height)
    const code = decode(data, canvas.width, canvas.height, { inversionAttempts: 'dontInvert' })
    if (code?.data) return code.data
  }
  return undefined
}

/** The code in a picture of the album; the empty text when there is none in it, nothing without a picture. */
export async function readPicture() {
  const [picture] = await pickPictures({ count: 1, from: 'album' })
  if (!picture) return undefined
  const image = await openPicture(picture).catch(() => undefined)
  return (image && (await readCode(image, image.width, image.height, PICTURE))) ?? ''
}

/** Why there is no camera, in words for the user. */
function whyNot(error: unknown) {
  if (!isSecure()) return '当前网址不是 HTTPS，无法使用相机'
  return (error as Error).name === 'NotAllowedError' ? '请在手机设置中允许本应用使用相机' : '没有可用的相机'
}

interface Watching {
  found: (text: string) => void
  failed: (reason: string) => void
}

const PAUSE = 100

/** Shows what the camera sees and looks for a code in it, until one is found or the returned function called. */
export function watchCamera(video: HTMLVideoElement, { found, failed }: Watching) {
  let stream: MediaStream | undefined
  let over = false
  function stop() {
    over = true
    stream?.getTracks().forEach((track) => track.stop())
  }

  async function watch() {
    stream = await openMedia('video', { facingMode: 'environment', width: { ideal: 1280 } })
    if (over) return stop()
    video.srcObject = stream
    await video.play()
    while (!over) {
      const text = await readCode(video, video.videoWidth, video.videoHeight, VIDEO)
      if (text && !over) return found(text)
      await new Promise((resolve) => setTimeout(resolve, PAUSE))
    }
  }
  watch().catch((error: unknown) => over || failed(whyNot(error)))
  return stop
}
