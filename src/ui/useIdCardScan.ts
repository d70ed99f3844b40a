import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { uploadFile, type FileStoreName } from '@/backend/files'
import { modal } from '@/kit/dialogs'
import { choosePictures } from '@/kit/media'
import { usePage } from '@/kit/pages'

/**
 * Lets the user take a picture of an identity card and answers what stands on it, or nothing.
 * The picture is stored for the recognition alone.
 */
export function useIdCardScan<Card>(
  recognise: (picture: { fileId: string }) => Promise<ReplyEnvelope<Card>>,
  store?: FileStoreName,
) {
  const { loading, toast } = usePage()

  return async function scan(): Promise<Card | undefined> {
    const ready = await modal({
      title: '提示',
      content: '为确保信息准确识别，请准备好身份证后清晰拍摄身份证人像面进行上传',
    })
    const [picture] = ready ? await choosePictures({ count: 1 }) : []
    if (!picture) return undefined
    const release = loading('识别中...')
    try {
      const { code, data } = await recognise({ fileId: await uploadFile(picture, store) })
      if (code === 0) return data
      toast('识别失败，为确保信息准确识别，请准备好身份证后清晰拍摄身份证人像面进行上传！', 3000)
    } catch (error) {
      toast(failureText(error))
    } finally {
      release()
    }
    return undefined
  }
}
