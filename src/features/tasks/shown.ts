import { needed, type PagedReply, type ReplyEnvelope } from '@/backend/envelope'

import type { MainTask } from './records'

/** Records keep their pictures as ids parted by commas. */
export const pictureIds = (ids: string | null | undefined) => (ids ? ids.split(',') : [])

export const urgencyTone = ({ taskUrgentCode }: Pick<MainTask, 'taskUrgentCode'>) =>
  (({ '001': 'bad', '002': 'info' }) as const)[taskUrgentCode] ?? 'plain'

/** A task with a part that some backends tell only in the list of all. */
export async function withPart<Task extends { id: string }>(
  part: keyof Task,
  reply: ReplyEnvelope<Task>,
  list: () => Promise<ReplyEnvelope<PagedReply<Task>>>,
) {
  if (!reply.data || reply.data[part]) return reply
  const listed = (await needed(list()))?.content?.find(({ id }) => id === reply.data.id)
  return { ...reply, data: { ...reply.data, ...listed } }
}
