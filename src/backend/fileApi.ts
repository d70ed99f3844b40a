import { defineApi, get, post } from './api'

/** Files themselves travel through `@/backend/files`. */
export const fileRecordApi = defineApi('loginJCZL', {
  /** The MD5 text kept for a watermarked file. */
  getwmMD5: get<{ id: string }, string>('/watermark-file/md5/:id'),

  uploadFile: post<Record<string, unknown>>('/file-record'),
  downloadFile: get<{ fileId: string }>('/file-record/download/:fileId'),
})

export const registerFileApi = defineApi('worker', {
  uploadFile: post<Record<string, unknown>>('/file-record'),
  downloadFile: get<{ fileId: string }>('/file-record/download/:fileId'),
})
