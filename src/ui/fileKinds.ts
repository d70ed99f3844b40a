/** Extensions by the kind that attachment lists keep in `fileType`; upper and lower case count. */
const kinds = {
  camery: ['.png', '.PNG', '.jpg', '.JPG', '.jpeg', '.bmp', '.gif'],
  video: ['.mp4', '.avi', '.wmv', '.mov', '.mpg'],
  doc: ['.doc', '.docx'],
  xls: ['.xls', '.xlsx'],
  ppt: ['.ppt', '.pptx'],
  pdf: ['.pdf'],
  txt: ['.txt'],
  music: ['.mp3', '.WAV'],
  amr: ['.amr'],
}
export type FileKind = keyof typeof kinds | 'other'

/** The kind of an attachment, which chooses its icon. */
export function fetchFileType(fileName: string): FileKind {
  const dot = fileName.lastIndexOf('.')
  const extension = dot < 0 ? '' : fileName.slice(dot)
  const found = Object.entries(kinds).find(([, extensions]) => extensions.includes(extension))
  return found ? (found[0] as FileKind) : 'other'
}

const pictures = ['png', 'jpg', 'jpeg', 'bmp', 'gif', 'webp', 'psd', 'svg', 'tiff']
const videos = ['mp4', 'mov', 'm4v', '3gp', 'avi', 'm3u8', 'webm']

/** Tells pictures, videos and other files apart, for lists that show, play or download them. */
export const fileTypeUtil = {
  getFileExt: (fileName: string) => fileName.slice(fileName.lastIndexOf('.') + 1),
  isImg: (fileName: string) => pictures.includes(fileTypeUtil.getFileExt(fileName).toLowerCase()),
  isVideo: (fileName: string) => videos.includes(fileTypeUtil.getFileExt(fileName).toLowerCase()),
  getFileType: (fileName: string) =>
    fileTypeUtil.isImg(fileName) ? 'img' : fileTypeUtil.isVideo(fileName) ? 'video' : 'other',
  getFileExtSupport: () => ['doc', 'xls', 'ppt', 'pdf', 'docx', 'xlsx', 'pptx'],
}
