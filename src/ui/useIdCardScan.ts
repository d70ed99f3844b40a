import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { uploadFile, type FileStoreName } from '@/backend/files'
import { modal } from '@/kit/dialogs'
import { choosePictures } from '@/kit/media'
import { usePage } from '@/kit/pages'

/** Lets the user take a picture of an identity card and answers what stands on it and where it is stored, or nothing. */
export function useIdCardScan<Card extends { idCard: string }>(
  recognise: (picture: { fileId: string }) => Promise<ReplyEnvelope<Card | null>>,
  store?: FileStoreName,
) {
  const { loading, toast } = usePage()

  return async function scan(): Promise<(Card & { fileId: string }) | undefined> {
    const ready = await modal({
      title: '提示',
      content: '为确保信息准确识别，请准备好身份证后清晰拍摄身份证人像面进行上传',
    })
    const [picture] = ready ? await choosePictures({ count: 1 }) : []
    if (!picture) return undefined
    const release = loading('识别中...')
    try {
      const fileId = await uploadFile(picture, store)
      const { code, data } = await recognise({ fileId })
      if (code === 0 && data?.idCard) return { ...data, fileId }
      toast('识别失败，为确保信息准确识别，请准备好身份证后清晰拍摄身份证人像面进行上传！', 3000)
    } catch (error) {
      toast(failureText(error))
    } finally {
      release()
    }
    return undefined
  }
}
