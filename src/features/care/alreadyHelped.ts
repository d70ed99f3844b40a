import { notice } from '@/kit/dialogs'
import { levelApi } from './api'

/** Tells whoever reports or enters somebody that the ledger has him already. */
export async function isAlreadyHelped(idCard: string) {
  const reply = await levelApi
    .queryNeedHelpResidentList({ idCard, status: 0, page: 1, limit: 1 })
    .catch(() => undefined)
  const found =
    reply?.code === 0 && reply.data.content.some((person) => person.idCard.toUpperCase() === idCard)
  if (found) await notice('该人员已存在帮扶对象当中，请勿重复添加，谢谢')
  return found
}
