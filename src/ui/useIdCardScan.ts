import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { uploadFile, type FileStoreName } from '@/backend/files'
import { modal } from '@/kit/dialogs'
import { compressPicture, pickPictures } from '@/kit/media'
import { usePage } from '@/kit/pages'
import { wordEnded } from '@/kit/words'

/** Milliseconds after which nobody has to wait for his card any more: he may type what stands on it. */
const PATIENCE = 5000

/**
 * Lets the user take a picture of an identity card and answers what stands on it, or nothing, also where he has typed its
 * `number` meanwhile. `stored` hears where the picture is, whatever can be read on it.
 */
export function useIdCardScan<Card extends { idCard: string }>(
  recognise: (picture: { fileId: string }) => Promise<ReplyEnvelope<Card | null>>,
  number: () => string,
  { store, stored }: { store?: FileStoreName; stored?: (fileId: string) => void } = {},
) {
  const { loading, toast, isShown } = usePage()

  return async function scan(): Promise<Card | undefined> {
    const ready = await modal({
      title: '提示',
      content: '为确保信息准确识别，请准备好身份证后清晰拍摄身份证人像面进行上传',
    })
    const [picture] = ready ? await pickPictures({ count: 1 }) : []
    if (!picture) return undefined
    const release = loading('识别中...')
    const before = number()
    const isWanted = () => number() === before
    /** On the next page it would seem to speak of that one. */
    const tell = (text: string) => void (isWanted() && isShown() && toast(text))
    const patience = setTimeout(() => {
      release()
      tell('网络较慢，仍在识别，也可以先手动填写')
    }, PATIENCE)
    try {
      const fileId = await uploadFile(await compressPicture(picture).catch(() => picture), store)
      stored?.(fileId)
      const { code, data } = await recognise({ fileId })
      await wordEnded()
      if (code === 0 && data?.idCard) return isWanted() ? data : undefined
      tell('识别失败，为确保信息准确识别，请准备好身份证后清晰拍摄身份证人像面进行上传！')
    } catch (error) {
      tell(failureText(error))
    } finally {
      clearTimeout(patience)
      release()
    }
    return undefined
  }
}
