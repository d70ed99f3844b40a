import { attach, IMApi, uuidv4 } from '@/features/messaging'
import { compressPicture, pickVideo } from '@/kit/media'
import type { Composer } from './actions'

/** The longer edge of the picture that stands for a film in the chat. */
const SNAPSHOT = 640

/** Milliseconds that a film may take to show its first picture: iPhones that save power may show none before a tap. */
const PATIENCE = 8000
/** What stands for such a film, unless it has told its size. */
const UNSEEN = { width: 640, height: 360 }

/** The first picture of a film, and its seconds. */
async function snapshotOf(film: File) {
  const player = document.createElement('video')
  Object.assign(player, { muted: true, playsInline: true, autoplay: true })
  player.src = URL.createObjectURL(film)
  try {
    await new Promise((resolve, reject) => {
      player.oncanplay = resolve
      setTimeout(resolve, PATIENCE)
      player.onerror = () => reject(player.error)
    })
    const canvas = document.createElement('canvas')
    canvas.width = player.videoWidth || UNSEEN.width
    canvas.height = player.videoHeight || UNSEEN.height
    const context = canvas.getContext('2d')!
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(player, 0, 0)
    const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
    if (!picture) throw new Error('the film has no picture')
    const snapshot = await compressPicture(
      new File([picture], 'snapshot.png', { type: picture.type }),
      SNAPSHOT,
    )
    return { snapshot, duration: Number.isFinite(player.duration) ? Math.round(player.duration) : 0 }
  } finally {
    player.pause()
    URL.revokeObjectURL(player.src)
  }
}

/** Lets the user take or choose a film and sends it. */
export const sendVideo =
  (from: 'camera' | 'album') =>
  async ({ sendMessage, loading, toast }: Composer) => {
    const film = await pickVideo(from)
    if (!film) return
    const release = loading('视频处理中...')
    try {
      const { snapshot, duration } = await snapshotOf(film)
      const type = film.name.split('.').at(-1)!
      const [path, picture] = [await attach(film), await attach(snapshot)]
      sendMessage(IMApi.createVideoMessageFromFullPath(uuidv4(), path, type, duration, picture))
    } catch (error) {
      console.warn(error)
      toast('这个视频无法发送')
    } finally {
      release()
    }
  }
