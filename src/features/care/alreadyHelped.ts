import { dataOf } from '@/backend/envelope'
import { me } from '@/backend/me'
import { notice } from '@/kit/dialogs'
import { isBackOn, usePage } from '@/kit/pages'
import { identityNumber } from '@/ui/checks'
import { isAsSent } from '@/ui/openForms'
import { levelApi, needHelpConfirmedApi } from './api'
import type { Identity } from './records'

const first = { page: 1, limit: 1 } as const
const isHe = (idCard: string) => (one: Identity) => identityNumber(one.idCard ?? '') === idCard

/**
 * Where the user's own region has somebody in its ledger, if it has him beside his `own` record there. Another region's
 * keeps nobody from moving here.
 */
async function placeOf(idCard: string, own?: string) {
  const known = await dataOf(
    levelApi.queryNeedHelpResidentList({ idCard, regionCode: me.regionCode, status: 0, ...first }),
  )
  const found = known?.content.find(isHe(idCard))
  if (found && found.id !== own) return [found.region, found.reGridName].filter(Boolean).join('，')
}
/** That somebody was reported, and how far his report has come, while his township is deciding on him. */
export async function whyReported(idCard: string) {
  const reported = await dataOf(
    needHelpConfirmedApi.getHelpResidentReportList({ filter: idCard, sorts: '-createdDate', ...first }),
  )
  const found = reported?.content.find(isHe(idCard))
  const isOpen = found?.flowStatus === 0 || found?.flowStatus === 1
  return isOpen ? `已上报，${found.flowStatusDesc || '正在审核'}` : ''
}

/** Why nobody needs to report somebody: he is in the ledger already, or on his way there. */
export async function whyKnown(idCard: string) {
  const place = await placeOf(idCard)
  return place === undefined ? whyReported(idCard) : `已存在帮扶对象当中${place && `（${place}）`}`
}
/** Why nobody can be reported or entered: the ledger has him already. */
export async function whyRefused(idCard: string, own?: string) {
  const place = await placeOf(idCard, own)
  if (place === undefined) return ''
  return `已存在帮扶对象当中，请勿重复添加，谢谢${place && `\n所在位置：${place}`}`
}

/**
 * Tells whoever reports or enters somebody, or corrects his `own` record, why that need not be, and whether there is a
 * reason. What was sent before may itself have brought him into the ledger, and is said again.
 */
export function useKnown(form: { idCard: string }, own?: string) {
  const { page } = usePage()
  return async function isKnown(why: (idCard: string, own?: string) => Promise<string>) {
    const { idCard } = form
    const reason = !isAsSent(page) && (await why(identityNumber(idCard), own))
    // The user may be busy with somebody else by now.
    if (!reason || !(await isBackOn(page)) || form.idCard !== idCard) return false
    await notice(`该人员${reason}`)
    return true
  }
}
