import dayjs from 'dayjs'
import { toCanvas } from 'qrcode'
import { watch } from 'vue'
import { findAddress } from '@/backend/map'
import { me } from '@/backend/me'
import { attachPicture, fileCopy, IMApi, uuidv4 } from '@/features/messaging'
import { now } from '@/kit/clock'
import { foreground } from '@/kit/foreground'
import { drawPicture, letGo, pickPictures } from '@/kit/media'
import { isRough, seekPosition, type Point } from '@/kit/position'
import type { Composer } from './actions'

/** The longer edge of a photo that is sent, by its own: small print stays readable, and phones can still draw it. */
const longest = (own: number) => Math.min(4096, Math.max(1152, 0.6 * own))
/** On so many pixels less is not seen, and the photo is on its way half as long. */
const QUALITY = 0.65

/** Where photos are taken, in GCJ-02, once that is found. */
interface Place extends Partial<Point> {
  address: string
}
let place: Place = { address: '' }
let found: Promise<unknown> = Promise.resolve()

/** Milliseconds that a better place than the first one is looked for. */
const BETTER = 10_000

/** Ends a search that has found nothing at first; photos don't wait for it. */
let giveUp = () => {}

/** Ends with the first place that is near enough; a better one may still take its place. */
const find = (here: Place) =>
  new Promise<void>((resolve) => {
    /** Beside the code that a photo is checked by, no place is better than a false one. */
    async function take(point: Point, metres: number) {
      setTimeout(end, BETTER)
      if (isRough(metres)) return
      Object.assign(here, point)
      const address = (await findAddress(point))?.address ?? ''
      if (here.lat !== point.lat) return
      here.address = address
      resolve()
    }
    const stop = seekPosition('GCJ-02', take, () => {
      resolve()
      giveUp()
      giveUp = stop
    })
    function end() {
      stop()
      resolve()
    }
  })
/** Finds out where the phone is while the user still chooses what to send. */
export function locate() {
  giveUp()
  place = { address: '' }
  found = find(place)
}

/** Milliseconds that photos wait for their place. */
const PATIENCE = 8000

/** They don't wait in an app that was left either: the phone may close it. */
const placeSettled = () =>
  new Promise<void>((resolve) => {
    const go = () => {
      clearTimeout(patience)
      stop()
      resolve()
    }
    const patience = setTimeout(go, PATIENCE)
    const stop = watch(foreground, (isSeen) => isSeen || go(), { flush: 'sync' })
    void found.then(go)
  })

/** Six digits tell a place to the decimetre. */
const degrees = (value: number, [positive, negative]: string) =>
  `${Number(Math.abs(value).toFixed(6))}°${value < 0 ? negative : positive}`

export const watermarkLines = (time: number, { lat, lng, address }: Place) => [
  `拍摄人：${me.name}`,
  `时   间：${dayjs(time).format('YYYY.MM.DD HH:mm:ss')}`,
  ...(address ? [`地   点：${address}`] : []),
  ...(lat === undefined ? [] : [`经纬度：${degrees(lat, 'NS')},${degrees(lng!, 'EW')}`]),
]

/** So wide is a photo on which the watermark has its own size; on larger ones it grows with them. */
const OWN_WIDTH = 750
const CORNER = 98

async function drawCode(id: string, width: number) {
  const canvas = document.createElement('canvas')
  const content = JSON.stringify({ type: 'antifake', data: id })
  await toCanvas(canvas, content, { width, margin: 2, errorCorrectionLevel: 'L' })
  return canvas
}

/**
 * The watermark would hide words of a lower picture, such as a few lines of a screenshot: there it stands below it. So it
 * does on pictures from the album: many have another watermark at the same place, and neither could be read.
 */
const LOW = 390
const ROOM = 120

function withRoom(picture: HTMLCanvasElement, room: number) {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: picture.width, height: picture.height + room })
  const context = canvas.getContext('2d')!
  context.fillStyle = '#1b2733'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0)
  letGo(picture)
  return { canvas, context }
}

/** The photo with who took it, when and where, and a code by which everybody can check that. */
async function watermarked(photo: File, id: string, here: Place, from: 'camera' | 'album') {
  const drawn = await drawPicture(photo, longest, ROOM / OWN_WIDTH)
  const { width } = drawn.canvas
  const size = Math.max(1, width / OWN_WIDTH)
  const corner = size * CORNER
  const isBelow = from === 'album' || drawn.canvas.height < size * LOW
  const { canvas, context } = isBelow ? withRoom(drawn.canvas, Math.ceil(size * ROOM)) : drawn
  const { height } = canvas
  context.drawImage(await drawCode(id, Math.round(size * (CORNER - 6))), width - corner, height - corner)
  // Readable on a white wall too.
  const look = { fillStyle: '#00C8DC', shadowColor: '#000', shadowBlur: 3 }
  Object.assign(context, { font: `${16 * size}px sans-serif`, ...look })
  watermarkLines(now(), here).forEach((line, index, { length }) =>
    context.fillText(line, 20 * size, height - 25 * (length - index) * size, width - corner - 28 * size),
  )

  const stamped = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', QUALITY))
  letGo(canvas)
  if (!stamped) throw new Error('the photo could not be drawn')
  return new File([stamped], `${id}.jpg`, { type: stamped.type })
}

/** Lets the user take or choose up to nine photos and sends each as soon as it is ready. */
export const sendPhotos =
  (from: 'camera' | 'album') =>
  async ({ sendMessage, loading, toast }: Composer) => {
    const photos = await pickPictures({ from })
    const here = place
    const settled = placeSettled()
    for (const [index, photo] of photos.entries()) {
      const release = loading(`图片处理${index + 1}/${photos.length}`)
      try {
        await settled
        const id = uuidv4()
        const picture = await watermarked(photo, id, here, from)
        void fileCopy(id, picture)
        sendMessage(IMApi.createImageMessageFromFullPath(uuidv4(), await attachPicture(picture)))
      } catch (error) {
        console.warn(error)
        toast(`第${index + 1}张图片无法处理`)
      } finally {
        release()
      }
    }
  }
