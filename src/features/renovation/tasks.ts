import dayjs from 'dayjs'
import type { StoredFile } from '@/backend/records'
import type { EvaluationCode, OnSite, RenovationTask } from './records'

/** Tasks are known by the day they began. */
export const dayTitle = (time: string | undefined) =>
  time ? dayjs(time).format('YYYY年MM月DD日整治任务') : '整治任务'
export const titleOf = ({ startTime, handleDesc }: Pick<RenovationTask, 'startTime' | 'handleDesc'>) =>
  `${dayTitle(startTime)}(${handleDesc})`

export const onSiteOptions: { value: OnSite; text: string }[] = [
  { value: 'YES', text: '到达现场' },
  { value: 'NO', text: '未到达现场' },
]
export const resultOptions: { value: EvaluationCode; text: string }[] = [
  { value: 'GOOD', text: '好' },
  { value: 'MEDIUM', text: '中' },
  { value: 'POOR', text: '差' },
]

const kinds = { Audio: 'sound', Image: 'picture', Video: 'video' } as const
/** A task's attachments. Some are named after a place on a phone. */
export const filesOf = ({ filesList }: Pick<RenovationTask, 'filesList'>): StoredFile[] =>
  (filesList ?? []).map(({ fileId: id, fileType, fileName, name }) => ({
    id,
    name: (fileName || name || '').split(/[\\/]/).at(-1)!,
    kind: kinds[fileType],
  }))

/** What a task asks for. A voice note can say it all. */
export const contentOf = ({ jobContent, filesList }: Pick<RenovationTask, 'jobContent' | 'filesList'>) =>
  jobContent || (filesList?.some(({ fileType }) => fileType === 'Audio') ? '语音说明' : '')

const day = (time: string) => (time ? dayjs(time).format('YYYY年MM月DD日') : '')
export const periodOf = ({ startTime, endTime }: Pick<RenovationTask, 'startTime' | 'endTime'>) =>
  `${day(startTime)} 至 ${day(endTime)}`
