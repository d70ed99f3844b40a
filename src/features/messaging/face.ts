import { compressPicture } from '@/kit/media'
import { compatibleAPI, hear, IMApi, IMMethods, uuidv4 } from './compatibleIM'
import { store } from './store'

const FACE_SIZE = 320

/** Stores a picture that the user wants to be his own and answers its address. */
export async function uploadFace(picture: File) {
  const path = URL.createObjectURL(await compressPicture(picture, FACE_SIZE))
  const stops: (() => void)[] = []
  try {
    return await new Promise<string>((resolve, reject) => {
      stops.push(
        hear('uploadFileSuccess', resolve),
        hear('uploadFileFailed', () => reject(new Error('the picture was not stored'))),
      )
      IMApi.uploadFile(uuidv4(), path)
    })
  } finally {
    for (const stop of stops) stop()
    URL.revokeObjectURL(path)
  }
}

/** Shows the picture to everybody, and here at once. */
export async function saveFace(faceURL: string) {
  await compatibleAPI(IMMethods.SetSelfInfo, uuidv4(), { faceURL })
  await store.user.getSelfInfo()
  return { code: 0, desc: '', data: undefined }
}
