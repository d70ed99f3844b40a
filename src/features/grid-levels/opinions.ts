import { asReply, needed, RequestFailed } from '@/backend/envelope'
import { me } from '@/backend/me'
import { storedPersons } from '@/features/responsible'
import { dataQueryApi } from './api'

export interface Opinions {
  /** An earlier opinion has not been confirmed yet. */
  waits: boolean
  /** How many there are of others. */
  others: number
}

/** What was said about a grid's level so far: nothing where a backend refuses it, as for a grid that nobody has judged. */
export async function earlierOpinions(id: string) {
  const { data: opinions = [] } = await dataQueryApi.getGridVerifyRecord({ id })
  const last = opinions.length ? await dataQueryApi.verifyGridView({ id }) : undefined
  // His own may have arrived without his knowing, and is no news to him.
  const others = opinions.filter(
    ({ verifyUserName, verifyOrgName }) => verifyUserName !== me.name || verifyOrgName !== me.org?.name,
  )
  const data: Opinions = {
    waits: last?.data?.bigDataKeyGridMark?.flowStatus === 1,
    others: others.length,
  }
  return asReply(data)
}

/** A backend that can't tell what was said holds up nobody; without a connection nothing goes out. */
function unlessLost(error: unknown) {
  if (!(error instanceof RequestFailed && error.statusCode)) throw error
}

/** What a form about a grid's level began with, as it is by now. Persons that it began without are no news. */
export async function readStanding(id: string, withPersons: boolean, begun: Opinions | undefined) {
  const [persons, opinions] = await Promise.all([
    withPersons ? needed(storedPersons(id)) : undefined,
    needed(earlierOpinions(id)).catch(unlessLost),
  ])
  return asReply({ persons, ...(opinions ?? begun) })
}

export const replacesOpinion = {
  kind: 'text',
  text: '上次的研判意见待政法副书记审核，再次提交将替换原意见。',
} as const
