import { dataOf, needed, type ReplyEnvelope } from '@/backend/envelope'
import { personDocBoxApi } from './api'
import type { PersonDoc, PersonDocReceive } from './records'

/** A mail with those who have it, where the page tells that. */
interface OpenMail {
  mail: PersonDoc
  receivers: PersonDocReceive[]
}

export async function readSent(id: string): Promise<ReplyEnvelope<OpenMail>> {
  const [{ data: mail, ...reply }, receivers] = await Promise.all([
    personDocBoxApi.viewSendDocDecail({ id }),
    needed(personDocBoxApi.getSendReceives({ id })),
  ])
  return { ...reply, data: mail && { mail, receivers: receivers?.content ?? [] } }
}

/** A received mail; its sender learns that it was read. */
export async function readReceived(id: string): Promise<ReplyEnvelope<OpenMail>> {
  const { data, ...reply } = await personDocBoxApi.viewPersonDocDecail({ id })
  if (reply.code === 0) void dataOf(personDocBoxApi.signedDoc({ id }))
  return { ...reply, data: data && { mail: data.document, receivers: [] } }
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
