import { uploadFace } from '@/features/messaging'
import { pickPictures } from '@/kit/media'
import { usePage } from '@/kit/pages'

/** The last choice for each: a picture that was held up on its way takes no later one's place. */
const lastChoices = new Map<string, symbol>()

/** Lets the user choose a picture for himself or a group; `save` gets the address that it is stored at. */
export function useFace(idOf: () => string, save: (faceURL: string, id: string) => unknown) {
  const { toast, loading } = usePage()
  return async () => {
    const id = idOf()
    const [picture] = await pickPictures({ count: 1 })
    if (!picture) return
    const choice = Symbol()
    lastChoices.set(id, choice)
    const release = loading('上传中...')
    const faceURL = await uploadFace(picture).catch(console.warn)
    release()
    if (lastChoices.get(id) !== choice) return
    if (faceURL) await save(faceURL, id)
    else toast('上传失败')
  }
}
