import type { FactRow } from '@/ui/facts'
import type { GridTurnApply } from './records'

/** The data of an application travels as a text. */
export const typeIn = (json: string | undefined) => {
  const { gridType = '', gridTypeDesc = '' } = JSON.parse(json || '{}') as Partial<{
    gridType: string | number
    gridTypeDesc: string
  }>
  return { gridType, gridTypeDesc: gridTypeDesc.trim() }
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
    value: `${typeIn(turn.beforeData).gridTypeDesc} → ${turnedTo(turn).gridTypeDesc}`,
  },
  { label: '申请人', value: `${turn.applyOrgName} ${turn.applyUserName}` },
]
