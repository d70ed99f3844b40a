import { uploadFace } from '@/features/messaging'
import { pickPictures } from '@/kit/media'
import { usePage } from '@/kit/pages'

/** Lets the user choose a picture for himself or a group; `save` gets the address that it is stored at. */
export function useFace(save: (faceURL: string) => unknown) {
  const { toast, loading } = usePage()
  return async () => {
    const [picture] = await pickPictures({ count: 1 })
    if (!picture) return
    const release = loading('上传中...')
    const faceURL = await uploadFace(picture).catch(console.warn)
    release()
    if (faceURL) await save(faceURL)
    else toast('上传失败')
  }
}
