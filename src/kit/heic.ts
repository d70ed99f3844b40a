import HeicDecoder from './heicDecoder?worker'
import { NETWORK_TIMEOUT } from './transfer'

/** Many phones store photos as HEIC, which few browsers can draw. */
const isHeic = async (file: Blob) => /^ftyp(he|mif1|msf1)/.test(await file.slice(4, 12).text())

/** Nobody waits twice for a decoder that this line or phone is too slow for. */
let isTooSlow = false

/**
 * What is on a HEIC photo. The decoder comes with the first of them and ends with each: it would keep a hundred megabytes.
 * Rejects where it has not come or drawn it in time.
 */
export async function decodeHeic(photo: Blob) {
  if (isTooSlow || !(await isHeic(photo))) throw new TypeError('no HEIC photo, or no decoder')
  const decoder = new HeicDecoder()
  let patience: ReturnType<typeof setTimeout> | undefined
  try {
    return await new Promise<ImageBitmap>((resolve, reject) => {
      decoder.onmessage = ({ data }: MessageEvent<ImageData>) => resolve(createImageBitmap(data))
      decoder.onerror = reject
      patience = setTimeout(() => {
        isTooSlow = true
        reject(new DOMException('no decoder in time', 'TimeoutError'))
      }, NETWORK_TIMEOUT)
      decoder.postMessage(photo)
    })
  } finally {
    clearTimeout(patience)
    decoder.terminate()
  }
}
