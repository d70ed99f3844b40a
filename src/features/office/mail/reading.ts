import { dataOf, needed } from '@/backend/envelope'
import { personDocBoxApi } from './api'

/** A received mail; its sender learns that it was read. */
export async function readReceived(id: string) {
  const { data, ...reply } = await personDocBoxApi.viewPersonDocDecail({ id })
  if (reply.code === 0) void dataOf(personDocBoxApi.signedDoc({ id }))
  return { ...reply, data: data?.document }
}

/** The mails that a received one answers. */
export async function readAnswered(id: string) {
  const records = (await needed(personDocBoxApi.docReplyRecordBrief({ id }))) ?? []
  const found = await Promise.all(
    records.map((record) => dataOf(personDocBoxApi.viewSendDocDecail({ id: record.historySendId }))),
  )
  return found.flatMap((mail) => mail ?? [])
}

/** The answers to a sent mail. */
export async function readAnswers(id: string) {
  const records = (await needed(personDocBoxApi.getSendViewReply({ id }))) ?? []
  return records.flatMap(({ replaySendDocument }) => replaySendDocument ?? [])
}
