import { imAccountApi } from '@/features/accounts/api'
import { systemInfo } from '@/kit/device'
import { compressPicture } from '@/kit/media'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The address of the user's own picture. */
    IMUserFaceImg: string
  }
}

let signingIn: Promise<void> | undefined

async function signIn(userID: string) {
  const { code, data } = await imAccountApi.getIMUserSig({
    platform: systemInfo().platform === 'ios' ? 1 : 2,
  })
  if (code !== 0) return
  storage.set('IMUserID', userID)
  storage.set('IMToken', data)
}

/** Signs in to messaging in the background; nothing in the app waits for it. Asked twice, it signs in once. */
export function signInMessaging(userID: string) {
  signingIn ??= signIn(userID).finally(() => (signingIn = undefined))
  return signingIn
}

export async function signOutMessaging() {
  storage.remove('IMToken')
}

const FACE_SIZE = 320

/** Makes a picture ready to be the user's own and answers its address. */
export async function uploadFace(picture: File) {
  const small = await compressPicture(picture, FACE_SIZE)
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(small)
  })
}

/** Shows the picture to everybody, and here at once. */
export async function saveFace(faceURL: string) {
  const reply = await imAccountApi.setAvatar({ faceURL })
  if (reply.code === 0) storage.set('IMUserFaceImg', faceURL)
  return reply
}
