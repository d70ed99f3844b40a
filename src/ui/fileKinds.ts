/** Extensions by the word that attachment lists keep in `fileType`. */
const words = {
  camery: ['png', 'jpg', 'jpeg', 'bmp', 'gif', 'webp', 'svg', 'tiff', 'psd', 'heic'],
  video: ['mp4', 'mov', 'm4v', '3gp', 'avi', 'wmv', 'mpg', 'm3u8', 'webm'],
  doc: ['doc', 'docx'],
  xls: ['xls', 'xlsx'],
  ppt: ['ppt', 'pptx'],
  pdf: ['pdf'],
  txt: ['txt', 'csv', 'log'],
  music: ['mp3', 'wav', 'm4a', 'aac', 'ogg'],
  amr: ['amr'],
}
export type FileWord = keyof typeof words | 'other'

/** What an attachment is for whoever looks at it. */
export type FileKind = 'picture' | 'video' | 'sound' | 'document'
const kinds: { [Word in FileWord]?: FileKind } = {
  camery: 'picture',
  video: 'video',
  music: 'sound',
  amr: 'sound',
}

const extensionOf = (fileName: string) => /\.(\w+)$/.exec(fileName)?.[1]?.toLowerCase() ?? ''

export function fetchFileType(fileName: string): FileWord {
  const extension = extensionOf(fileName)
  const found = Object.entries(words).find(([, extensions]) => extensions.includes(extension))
  return found ? (found[0] as FileWord) : 'other'
}
export const fileKindOf = (fileName: string): FileKind => kinds[fetchFileType(fileName)] ?? 'document'

/** The same for lists that tell only pictures and videos from the rest. */
export const fileTypeUtil = {
  getFileExt: (fileName: string) => fileName.slice(fileName.lastIndexOf('.') + 1),
  isImg: (fileName: string) => fileKindOf(fileName) === 'picture',
  isVideo: (fileName: string) => fileKindOf(fileName) === 'video',
  getFileType: (fileName: string) =>
    fileTypeUtil.isImg(fileName) ? 'img' : fileTypeUtil.isVideo(fileName) ? 'video' : 'other',
  getFileExtSupport: () => ['doc', 'xls', 'ppt', 'pdf', 'docx', 'xlsx', 'pptx'],
}

/** The files that offices exchange, for fields that refuse all others. */
export const exchangedFiles =
  '.png,.jpg,.jpeg,.bmp,.gif,.mp4,.avi,.wmv,.mov,.mpg,.doc,.docx,.xls,.xlsx,.ppt,.pptx,.pdf,.amr,.mp3,.wav'
