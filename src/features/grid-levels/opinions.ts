import { dataOf, needed } from '@/backend/envelope'
import { me } from '@/backend/me'
import { storedPersons } from '@/features/responsible'
import { dataQueryApi } from './api'

/** What somebody has to know before he says which level a grid should have. */
export async function readStanding(id: string) {
  const [persons, opinions] = await Promise.all([
    needed(storedPersons(id)),
    needed(dataQueryApi.getGridVerifyRecord({ id })),
  ])
  const last = opinions?.length ? await dataOf(dataQueryApi.verifyGridView({ id })) : undefined
  // His own may have arrived without his knowing, and is no news to him.
  const others = opinions?.filter(
    ({ verifyUserName, verifyOrgName }) => verifyUserName !== me.name || verifyOrgName !== me.org?.name,
  )
  const data = {
    persons,
    /** An earlier opinion has not been confirmed yet. */
    waits: last?.bigDataKeyGridMark.flowStatus === 1,
    opinionsOfOthers: others?.length ?? 0,
  }
  return { code: 0, desc: '', data }
}
export type Standing = Awaited<ReturnType<typeof readStanding>>['data']

export const replacesOpinion = {
  kind: 'text',
  text: '上次的研判意见待政法副书记审核，再次提交将替换原意见。',
} as const
