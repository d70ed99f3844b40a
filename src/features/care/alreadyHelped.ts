import { dataOf } from '@/backend/envelope'
import { notice } from '@/kit/dialogs'
import { levelApi, needHelpConfirmedApi } from './api'
import type { Identity } from './records'

const first = { page: 1, limit: 1 } as const
const isHe = (idCard: string) => (one: Identity) => one.idCard.toUpperCase() === idCard

/** Tells whoever reports or enters somebody that the ledger has him already, and where. */
export async function isAlreadyHelped(idCard: string) {
  const known = await dataOf(levelApi.queryNeedHelpResidentList({ idCard, status: 0, ...first }))
  const found = known?.content.find(isHe(idCard))
  if (!found) return false
  const place = [found.region, found.reGridName].filter(Boolean).join('，')
  await notice(`该人员已存在帮扶对象当中，请勿重复添加，谢谢${place && `\n所在位置：${place}`}`)
  return true
}

/** Tells whoever reports somebody that a centre is deciding on him. */
export async function isUnderReview(idCard: string) {
  const reported = await dataOf(
    needHelpConfirmedApi.getHelpResidentReportList({ filter: idCard, sorts: '-createdDate', ...first }),
  )
  const found = reported?.content.find(isHe(idCard))
  if (!found || found.flowStatus > 1) return false
  await notice(`该人员已上报，${found.flowStatusDesc}`)
  return true
}
