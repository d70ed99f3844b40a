import type { StoredFile } from '@/backend/records'
import { kindOf } from './attachments'
import { fullName } from './fileKinds'

const icons = [
  [/\.docx?$/i, 'i-ph-file-doc-fill text-info'],
  [/\.xlsx?$/i, 'i-ph-file-xls-fill text-good'],
  [/\.pptx?$/i, 'i-ph-file-ppt-fill text-warn'],
  [/\.pdf$/i, 'i-ph-file-pdf-fill text-bad'],
  [/\.(mp4|mov|m4v|3gp|avi|wmv|mpg|webm|mkv)$/i, 'i-ph-film-strip-fill text-brand'],
  [/\.(mp3|wav|m4a|aac|ogg|amr)$/i, 'i-ph-music-notes-fill text-brand'],
  [/\.(png|jpe?g|gif|bmp|webp|heic)$/i, 'i-ph-file-image-fill text-brand'],
  [/\.zip$/i, 'i-ph-file-zip-fill text-brand'],
  [/./, 'i-ph-file-fill text-faint'],
] as const

/** How a file looks in chats and among attachments, by its name. */
export const iconOf = (fileName: string) => icons.find(([names]) => names.test(fileName))?.[1]

/** How an attachment looks in a row of its own. */
export function rowOf(file: StoredFile) {
  const text = file.name || '附件'
  return { file, text, icon: iconOf(fullName(text, kindOf(file))) }
}
