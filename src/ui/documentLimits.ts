import { systemInfo } from '@/kit/device'

/** What a field takes through its button for files; pictures, films and notes know no such limits. */
export interface DocumentLimits {
  most?: number
  /** The most that one of them may have. */
  megabytes?: number
  /** The only extensions: ".pdf,.docx". */
  accept?: string
  /** What is said of another one. */
  refusal?: string
}

const exchanged =
  '.png,.jpg,.jpeg,.bmp,.gif,.mp4,.avi,.wmv,.mov,.mpg,.doc,.docx,.xls,.xlsx,.ppt,.pptx,.pdf,.amr,.mp3,.wav'
/** Only Android phones are held to what offices exchange: the file browsers of others take any file. */
export const exchangedFiles = (most = 9): DocumentLimits =>
  systemInfo().platform === 'android' ? { most, megabytes: 30, accept: exchanged } : {}
