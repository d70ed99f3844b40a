import dayjs from 'dayjs'
import { uploadwmFile } from '@/backend/files'
import { findAddress, mapCentre } from '@/backend/map'
import { attach, IMApi, uuidv4 } from '@/features/messaging'
import { pickPictures } from '@/kit/media'
import { currentPosition } from '@/kit/position'
import { storage } from '@/kit/storage'
import type { Composer } from './actions'

/** The longer edge of a photo that is sent; the phone keeps the original. */
const LONGEST = 1152
const QUALITY = 0.8

/** Where photos are taken, in GCJ-02. */
let coordinate = { ...mapCentre, address: '' }

/** Finds out where the phone is while the user still chooses what to send. */
export async function locate() {
  coordinate = { ...mapCentre, address: '' }
  try {
    const here = { ...(await currentPosition('GCJ-02')), address: '' }
    coordinate = here
    here.address = (await findAddress(here))?.address ?? ''
  } catch (error) {
    console.warn(error)
  }
}

const degrees = (value: number, [positive, negative]: string) =>
  `${Math.abs(value)}°${value < 0 ? negative : positive}`

export const watermarkLines = (now: number, { lat, lng, address }: typeof coordinate) => [
  `拍摄人：${storage.get('username') ?? ''}`,
  `时   间：${dayjs(now).format('YYYY.MM.DD HH:mm:ss')}`,
  `地   点：${address}`,
  `经纬度：${degrees(lat, 'NS')},${degrees(lng, 'EW')}`,
]

const CODE = 92
const CORNER = 98

async function drawCode(id: string) {
  const { toCanvas } = await import('qrcode')
  const canvas = document.createElement('canvas')
  const content = JSON.stringify({ type: 'antifake', data: id })
  await toCanvas(canvas, content, { width: CODE, margin: 2, errorCorrectionLevel: 'L' })
  return canvas
}

/** The photo with who took it, when and where, and a code by which everybody can check that. */
async function watermarked(photo: File, id: string) {
  const [image, code] = await Promise.all([createImageBitmap(photo), drawCode(id)])
  const scale = Math.min(1, LONGEST / Math.max(image.width, image.height))
  const canvas = document.createElement('canvas')
  const width = (canvas.width = Math.round(scale * image.width))
  const height = (canvas.height = Math.round(scale * image.height))
  const context = canvas.getContext('2d')!
  context.drawImage(image, 0, 0, width, height)
  image.close()

  // Readable on a white wall too.
  Object.assign(context, {
    font: '16px sans-serif',
    fillStyle: '#00C8DC',
    shadowColor: '#000',
    shadowBlur: 3,
  })
  watermarkLines(Date.now(), coordinate).forEach((line, index) =>
    context.fillText(line, 20, height - 100 + 25 * index, width - 20 - CORNER - 8),
  )
  context.shadowBlur = 0
  context.drawImage(code, width - CORNER, height - CORNER)

  const stamped = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', QUALITY))
  if (!stamped) throw new Error('the photo could not be drawn')
  return new File([stamped], `${id}.jpg`, { type: stamped.type })
}

/** Side by side they would take the signal from the chat. */
let filed: Promise<unknown> = Promise.resolve()

/** Lets the user take or choose up to nine photos and sends each as soon as it is ready. */
export const sendPhotos =
  (from: 'camera' | 'album') =>
  async ({ sendMessage, loading, toast }: Composer) => {
    const photos = await pickPictures({ from })
    for (const [index, photo] of photos.entries()) {
      const release = loading(`图片处理${index + 1}/${photos.length}`)
      try {
        const id = uuidv4()
        const picture = await watermarked(photo, id)
        filed = filed.then(() => uploadwmFile(id, picture)).catch(console.warn)
        sendMessage(IMApi.createImageMessageFromFullPath(uuidv4(), await attach(picture)))
      } catch (error) {
        console.warn(error)
        toast(`第${index + 1}张图片无法处理`)
      } finally {
        release()
      }
    }
  }
