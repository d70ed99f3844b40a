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
export async function openDevice(kind: Kind, size: PictureSize, deviceId?: string) {
  const wanted = kind === 'audio' || { ...sizes[size], ...(deviceId && { deviceId: { exact: deviceId } }) }
  try {
    const stream = await openMedia(kind, wanted)
    return stream.getTracks()[0]!
  } catch (error) {
    console.warn(error)
    const isRefused = (error as Error).name === 'NotAllowedError'
    throw new Error(isRefused ? REFUSED : kind === 'audio' ? '麦克风无法使用' : '摄像头无法使用')
  }
}

/** Another camera than the one in use. */
export async function otherCamera(usedCameraID: string | undefined) {
  const devices = await navigator.mediaDevices.enumerateDevices()
  return devices.find(({ kind, deviceId }) => kind === 'videoinput' && deviceId !== usedCameraID)?.deviceId
}
