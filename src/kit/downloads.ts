import { isInOtherApp, systemInfo } from './device'
import { modal, notice } from './dialogs'

/** Puts a file among the phone's downloads; false where that can't be done, which the user is told. */
export function saveToDownloads(file: Blob, name: string) {
  if (isInOtherApp()) {
    void notice('这里无法保存文件，请在手机浏览器中打开本应用后再试')
    return false
  }
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return true
}

/** Hands a file to another app where the phone can, else to its downloads: computers only send what they share. */
export async function openElsewhere(file: File) {
  const isDone =
    matchMedia('(pointer: coarse)').matches &&
    navigator.canShare?.({ files: [file] }) &&
    (await navigator.share({ files: [file] }).then(
      () => true,
      // The user may change his mind, while some kinds may go to no other app this way.
      (error: Error) => error.name !== 'NotAllowedError',
    ))
  if (!isDone) saveToDownloads(file, file.name)
}

/** Opens the phone's own sheet for a file; false when the user closes it. */
const share = (file: File) =>
  navigator.share({ files: [file] }).then(
    () => true,
    (error: DOMException) => {
      if (error.name === 'AbortError') return false
      throw error
    },
  )

/**
 * Puts a picture or film among the user's photos, and answers whether it is there. iPhones keep downloads elsewhere:
 * there the user saves it from the phone's own sheet.
 */
export async function saveToAlbum(file: File) {
  if (systemInfo().platform === 'ios' && navigator.canShare?.({ files: [file] }))
    return share(file).catch(async (error: DOMException) => {
      if (error.name !== 'NotAllowedError') throw error
      // It has loaded for longer than the user's tap counts: the sheet needs another one.
      return Boolean(await modal({ content: '下载完成，是否保存到相册？', confirm: '保存' })) && share(file)
    })
  return saveToDownloads(file, file.name)
}
