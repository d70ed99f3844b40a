import { asReply } from '@/backend/envelope'
import { newEntry, storedPersons } from '@/features/responsible'
import type { ResponsiblePerson } from '@/features/responsible/records'
import { fromOthers } from '@/kit/values'
import type { FactRow } from '@/ui/facts'
import type { GridTurnApply, GridTypeData } from './records'

/** The data of an application travels as a text. */
const parsed = <Data>(json: string | undefined) => fromOthers(JSON.parse(json || '{}') as Partial<Data>)
export const typeIn = (json: string | undefined) => {
  const { gridType = '', gridTypeDesc = '' } = parsed<GridTypeData>(json)
  return { gridType, gridTypeDesc: gridTypeDesc.trim() }
}

/** An application at the step that somebody takes. */
export interface TurnStep {
  turn: GridTurnApply
  bizCode: string
}
/**
 * Whom the application proposes, or who answers for the grid so far. It may be a step further, though whoever took this
 * one has not heard of it: what it proposes is for the next one then.
 */
export async function personsFor({ turn, bizCode }: TurnStep) {
  const { responsiblePersonVOS: proposed } = parsed<{ responsiblePersonVOS: ResponsiblePerson[] }>(
    turn.currFlowBizCode === bizCode ? turn.responsiblePersonObjJson : '',
  )
  if (proposed || !turn.grid) return asReply(proposed ?? [])
  const stored = await storedPersons(turn.grid.id)
  return { ...stored, data: stored.data.map(newEntry) }
}

/** What the centre advises its deputy secretary, or what he has granted. */
export const decidedFact = ({ status, decidedData }: GridTurnApply): FactRow => ({
  label: status === 1 ? '综治中心建议' : '审批结果',
  value: typeIn(decidedData).gridTypeDesc,
  when: decidedData,
})
/** The type that a grid has got by its application, or shall get. */
export const turnedTo = ({ status, decidedData, afterData }: GridTurnApply) =>
  typeIn((status === 0 && decidedData) || afterData)

export const tones = { 0: 'good', 1: 'info', [-1]: 'bad' } as const

export const turnFacts = (turn: GridTurnApply) => [
  { label: '申请类型', value: turn.applyTypeDesc },
  {
    label: '调整为',
    value: [typeIn(turn.beforeData), turnedTo(turn)]
      .map(({ gridTypeDesc }) => gridTypeDesc)
      .filter(Boolean)
      .join(' → '),
  },
  { label: '申请人', value: [turn.applyOrgName, turn.applyUserName].filter(Boolean).join(' ') },
]
