import { asReply } from '@/backend/envelope'
import { compressPicture } from '@/kit/media'
import { compatibleAPI, IMMethods, uuidv4 } from './compatibleIM'
import { store } from './store'
import { uploadFile } from './uploads'

const FACE_SIZE = 320

/** Stores a picture that stands for a person or a group and answers its address. */
export const uploadFace = async (picture: File) => uploadFile(await compressPicture(picture, FACE_SIZE))

/** Shows the picture to everybody, and here at once. */
export async function saveFace(faceURL: string) {
  await compatibleAPI(IMMethods.SetSelfInfo, uuidv4(), { userID: store.storeCurrentUserID, faceURL })
  await store.user.getSelfInfo()
  return asReply(undefined)
}
