import { watch } from 'vue'
import { isInOtherApp, systemInfo } from './device'
import { actionSheet, notice, showToast } from './dialogs'
import { foreground } from './foreground'
import { decodeHeic } from './heic'
import { storage } from './storage'

declare module './storage' {
  interface StorageKeys {
    /** When a camera was opened that has not come back yet. */
    cameraOpened: number
  }
}

/** The longer edge of a picture that is sent, and how much of its detail is kept. */
const LONGEST = 1920
const QUALITY = 0.8
/** Whether every phone can show it. */
export const isCommon = ({ type }: Blob) => /^image\/(jpeg|png|gif|webp)$/.test(type)

/** Milliseconds that a phone may take to cover the page with its chooser. */
const COVERED = 2000

/** Milliseconds in which nobody can choose nothing: the browser has answered by itself. */
const AT_ONCE = 500

/** Milliseconds after which nothing has opened: older Android browsers say neither that, nor that nothing was chosen. */
const SILENT = 5000

/** A chooser was asked for and has not covered the page yet. */
let isComing = false

/** Android browsers answer that nothing was chosen where they can't open what was asked for. */
function tellRefusal(camera: boolean, milliseconds: number) {
  if (systemInfo().platform !== 'android') return
  if (isInOtherApp() && milliseconds < AT_ONCE)
    void notice('这里无法选择文件，请在手机浏览器中打开本应用后再试')
  else if (camera) void notice('如果相机没有打开，请在手机设置中允许浏览器使用相机')
}

/**
 * Opens the phone's own chooser. Nothing chosen answers an empty list, and so does an impatient second tap; older phones
 * don't tell that nothing was chosen, and no answer comes then.
 */
function chooseFiles(accept: string, { several = false, camera = false }) {
  if (isComing) return Promise.resolve([])
  isComing = true
  return new Promise<File[]>((resolve) => {
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', accept, multiple: several, hidden: true })
    if (camera) input.setAttribute('capture', 'environment')
    const begun = Date.now()
    let wasLeft = false
    // Cheap phones close the app behind their camera: its next start finds the note. Older iPhones would leave it there.
    if (camera && systemInfo().platform === 'android') storage.set('cameraOpened', begun)
    const seenAgain = () => {
      stop()
      storage.remove('cameraOpened')
    }
    const stop = watch(foreground, (isSeen) => ((wasLeft = true), isSeen && seenAgain()), { flush: 'sync' })
    const silence = setTimeout(() => wasLeft || tellRefusal(camera, 0), SILENT)
    // A chooser may also lie over the page and leave it in sight.
    addEventListener('blur', () => clearTimeout(silence), { once: true })
    const answer = () => {
      isComing = false
      clearTimeout(covered)
      clearTimeout(silence)
      seenAgain()
      input.remove()
      const files = [...(input.files ?? [])]
      if (!files.length && !wasLeft) tellRefusal(camera, Date.now() - begun)
      resolve(files)
    }
    input.onchange = input.oncancel = answer
    const covered = setTimeout(() => (isComing = false), COVERED)
    // iPhones may forget an input that stands nowhere while their chooser is open.
    document.body.append(input)
    input.click()
  })
}

/** No phone draws a picture with a longer edge. */
const UTMOST = 12_000
/** iPhones leave a drawing with some more pixels empty. */
const MOST = 16_000_000
/** How many times as long as wide a phone's screen is at most. */
const LONGEST_SCREEN = 2.4

/**
 * What is on a picture, upright. iOS 15 draws a photo as it lies in its file, sideways and cut off, unless an element does.
 * It refuses the choice that others are given here, and so does Chrome before 112, which draws both alike, but no
 * element with the largest photos of today's phones.
 */
export const openPicture = (picture: File) =>
  createImageBitmap(picture, { imageOrientation: 'from-image' }).catch(async (error: Error) => {
    if (error.name !== 'TypeError') throw error
    if (/Chrome/.test(navigator.userAgent)) return createImageBitmap(picture)
    const image = new Image()
    image.src = URL.createObjectURL(picture)
    await image.decode().finally(() => URL.revokeObjectURL(image.src))
    return image
  })

/**
 * Draws a picture, with a longer edge of at most so much, which may depend on its own, to make a JPEG of it: what was
 * transparent would be black there. Of a strip, such as a screenshot of a whole chat, only twice its width counts, or
 * nobody could read it. A `room` below it, in parts of its width, can be added.
 */
export async function drawPicture(picture: File, longest: (own: number) => number, room = 0) {
  const image = await openPicture(picture).catch(() => decodeHeic(picture))
  const [width, edge] = [image.width, image.height].sort((one, other) => one - other) as [number, number]
  const own = edge > LONGEST_SCREEN * width ? 2 * width : edge
  const pixels = image.width * (image.height + room * image.width)
  const scale = Math.min(1, longest(own) / own, UTMOST / edge, Math.sqrt(MOST / pixels))
  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(image.width * scale)
  canvas.height = Math.ceil(image.height * scale)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  if ('close' in image) image.close()
  return { canvas, context }
}

/** For a canvas that is no longer needed: iPhones would keep its memory for a while. */
export const letGo = (canvas: HTMLCanvasElement) => void (canvas.width = canvas.height = 0)

/** Whether a picture also says where and with which phone it was taken. */
const tellsMore = async (picture: Blob) =>
  /Exif\0\0|exif:GPS|tiff:Make/.test(new TextDecoder('latin1').decode(await picture.arrayBuffer()))

/**
 * A smaller JPEG of the picture, which holds nothing but what can be seen. What can't be made smaller and says no more
 * than that stays as it is. Rejects what is no picture.
 */
export async function compressPicture(picture: File, longest = LONGEST): Promise<File> {
  const { canvas } = await drawPicture(picture, () => longest)
  const small = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', QUALITY))
  letGo(canvas)
  if (!small) return picture
  if (small.size >= picture.size && isCommon(picture) && !(await tellsMore(picture))) return picture
  return new File([small], `${picture.name.replace(/\.[a-z]+$/i, '')}.jpg`, { type: 'image/jpeg' })
}

/** Where pictures and films come from, as the user reads it. */
const sources = {
  picture: ['拍照', '从手机相册选择照片'],
  video: ['录像', '从手机相册选择视频'],
} as const

/** The chooser of Android phones shows the album alone, so the user is asked first. */
async function askSource(kind: keyof typeof sources) {
  if (isComing) return 'none'
  if (systemInfo().platform !== 'android') return undefined
  const chosen = await actionSheet([...sources[kind]])
  return chosen === undefined ? 'none' : (['camera', 'album'] as const)[chosen]
}

/** Choosers know no limit: the user hears of what is left out. */
function atMost(count: number, unit: string, files: File[]) {
  const left = files.length - count
  if (left > 0) showToast(`最多选${count}${unit}，其余${left}${unit}未添加`, 3000)
  return files.slice(0, count)
}

interface PictureChoice {
  count?: number
  from?: 'camera' | 'album'
}

/** Lets the user pick or take pictures, at most `count`, and answers them as the phone made them. */
export async function pickPictures({ count = 9, from: given }: PictureChoice = {}) {
  const from = given ?? (await askSource('picture'))
  if (from === 'none') return []
  const files = await chooseFiles('image/*', {
    several: count > 1 && from !== 'camera',
    camera: from === 'camera',
  })
  return atMost(count, '张', files)
}

/** The same, each compressed; the user hears when one can't be read. */
export async function choosePictures(choice?: PictureChoice) {
  const pictures = await pickPictures(choice)
  return Promise.all(pictures.map((picture) => compressPicture(picture))).catch(() => {
    showToast('图片打不开，请换一张')
    return []
  })
}

/** Lets the user take or pick one film. */
export async function pickVideo(given?: 'camera' | 'album'): Promise<File | undefined> {
  const from = given ?? (await askSource('video'))
  if (from === 'none') return undefined
  return (await chooseFiles('video/*', { camera: from === 'camera' }))[0]
}

/**
 * Lets the user pick files of any kind, or of the given extensions: ".pdf,.docx". Phones may offer others all the same, and
 * other apps that show the page would offer the first of these kinds alone.
 */
export const pickDocuments = async ({ count = 9, accept = '' } = {}) =>
  atMost(count, '个', await chooseFiles(isInOtherApp() ? '' : accept, { several: count > 1 }))
