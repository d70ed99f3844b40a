import type { StoredFile } from '@/backend/records'

/** Extensions by the word that attachment lists keep in `fileType`. */
const words = {
  camery: ['png', 'jpg', 'jpeg', 'bmp', 'gif', 'webp', 'svg', 'tiff', 'psd', 'heic'],
  video: ['mp4', 'mov', 'm4v', '3gp', 'avi', 'wmv', 'mpg', 'm3u8', 'webm', 'mkv'],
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
export type FileKind = NonNullable<StoredFile['kind']>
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

/** Documents whose type is called otherwise than their extension, by its end. */
const extensions = {
  msword: 'doc',
  'ms-excel': 'xls',
  'ms-powerpoint': 'ppt',
  'wordprocessingml.document': 'docx',
  'spreadsheetml.sheet': 'xlsx',
  'presentationml.presentation': 'pptx',
  '/zip': 'zip',
}

const usual = { picture: 'jpg', video: 'mp4', sound: 'mp3', document: '' }
/**
 * A name by which colleagues and other apps know what the file is: some phones and backends give none with an extension.
 * Its type says more than its kind.
 */
export function fullName(name: string, kind: FileKind, type = '') {
  if (/\.(?=\w*[a-z])\w{2,5}$/i.test(name)) return name
  const office = Object.entries(extensions).find(([end]) => type.endsWith(end))?.[1]
  const told = /\/(\w+)/.exec(type)?.[1] ?? ''
  const extension = office ?? (fetchFileType(`.${told}`) === 'other' ? usual[kind] : told)
  return extension ? `${name}.${extension}` : name
}

/** Whether a chosen document is one of these: ".pdf,.docx"; without any, all are. */
export function isOneOf(accept: string, { name, type }: File) {
  const whole = fullName(name, 'document', type).toLowerCase()
  return !accept || accept.split(',').some((extension) => whole.endsWith(extension))
}

/** The same for lists that tell only pictures and videos from the rest. */
export const fileTypeUtil = {
  getFileExt: (fileName: string) => fileName.slice(fileName.lastIndexOf('.') + 1),
  isImg: (fileName: string) => fileKindOf(fileName) === 'picture',
  isVideo: (fileName: string) => fileKindOf(fileName) === 'video',
  getFileType: (fileName: string) =>
    fileTypeUtil.isImg(fileName) ? 'img' : fileTypeUtil.isVideo(fileName) ? 'video' : 'other',
  getFileExtSupport: () => ['doc', 'xls', 'ppt', 'pdf', 'docx', 'xlsx', 'pptx'],
}
