import { focusCase } from '@/features/cases/api'

type Kind = 'BJPCS' | 'ZAPCS'

/** Police stations by the cases that they entered: those at the border, the others, or all of them. */
export async function rankStations(code: string, kinds: Kind[] = ['BJPCS', 'ZAPCS']) {
  const replies = await Promise.all(
    kinds.map((policeType) => focusCase.queryPoliceByXz({ code, policeType })),
  )
  const reply = replies.find(({ code }) => code !== 0) ?? replies[0]!
  return {
    ...reply,
    data: replies
      .flatMap(({ data }) => data ?? [])
      .map(({ orgId, orgName, ct }) => ({ code: orgId, name: orgName, value: ct }))
      .sort((one, other) => other.value - one.value),
  }
}
