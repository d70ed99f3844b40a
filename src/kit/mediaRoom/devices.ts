import { openMedia } from '../permissions'

type Kind = 'audio' | 'video'

/** What a picture is taken with: whole screens between two, tiles among many. */
const sizes = {
  screen: { width: 1280, height: 720, frameRate: 30 },
  tile: { width: 384, height: 216, frameRate: 15 },
}
export type PictureSize = keyof typeof sizes

export const REFUSED = '您已禁止访问麦克风或摄像头，请前往开启'

/** Opens the microphone or a camera; rejects with what to tell the user. */
export async function openDevice(kind: Kind, size: PictureSize, camera?: MediaTrackConstraints) {
  const wanted = kind === 'audio' || { ...sizes[size], ...camera }
  try {
    const stream = await openMedia(kind, wanted)
    return stream.getTracks()[0]!
  } catch (error) {
    console.warn(error)
    const isRefused = (error as Error).name === 'NotAllowedError'
    throw new Error(isRefused ? REFUSED : kind === 'audio' ? '麦克风无法使用' : '摄像头无法使用')
  }
}

export const cameraWithId = (id?: string): MediaTrackConstraints => ({ deviceId: { exact: id } })

/** Another camera than the one in use. Phones have several on either side, and list those of one side together. */
export async function otherCamera({ deviceId: usedID, facingMode }: MediaTrackSettings) {
  if (facingMode) return { facingMode: facingMode === 'user' ? 'environment' : 'user' }
  const devices = await navigator.mediaDevices.enumerateDevices()
  const other = devices.find(({ kind, deviceId }) => kind === 'videoinput' && deviceId !== usedID)
  return other && cameraWithId(other.deviceId)
}
