import { attach, IMApi, uuidv4 } from '@/features/messaging'
import { compressPicture, pickVideo } from '@/kit/media'
import type { Composer } from './actions'

/** The longer edge of the picture that stands for a film in the chat. */
const SNAPSHOT = 640

/** The first picture of a film, and its seconds. */
async function snapshotOf(film: File) {
  const player = document.createElement('video')
  Object.assign(player, { muted: true, playsInline: true, autoplay: true })
  player.src = URL.createObjectURL(film)
  try {
    await new Promise((resolve, reject) => {
      player.oncanplay = resolve
      player.onerror = () => reject(player.error)
    })
    const canvas = document.createElement('canvas')
    canvas.width = player.videoWidth
    canvas.height = player.videoHeight
    canvas.getContext('2d')!.drawImage(player, 0, 0)
    const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
    if (!picture) throw new Error('the film has no picture')
    const snapshot = await compressPicture(
      new File([picture], 'snapshot.png', { type: picture.type }),
      SNAPSHOT,
    )
    return { snapshot, duration: Math.round(player.duration) }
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
