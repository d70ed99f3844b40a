import { systemInfo } from './device'

/** Puts a file among the phone's downloads. */
export function saveToDownloads(file: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/**
 * Puts a picture or film among the user's photos, and answers whether it is there. iPhones keep downloads elsewhere:
 * there the user saves it from the phone's own sheet.
 */
export async function saveToAlbum(file: File) {
  if (systemInfo().platform === 'ios' && navigator.canShare?.({ files: [file] }))
    return navigator.share({ files: [file] }).then(
      () => true,
      (error: DOMException) => {
        // He has closed the sheet.
        if (error.name === 'AbortError') return false
        throw error
      },
    )
  saveToDownloads(file, file.name)
  return true
}
