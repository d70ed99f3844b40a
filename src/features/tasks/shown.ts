import type { MainTask } from './records'

/** Records keep their pictures as ids parted by commas. */
export const pictureIds = (ids: string | null | undefined) => (ids ? ids.split(',') : [])

export const urgencyTone = ({ taskUrgentCode }: Pick<MainTask, 'taskUrgentCode'>) =>
  (({ '001': 'bad', '002': 'info' }) as const)[taskUrgentCode] ?? 'plain'
