import type { GridTurnApply } from './records'

/** The data of an application travels as a text. */
export const typeIn = (json: string | undefined) => {
  const { gridType = '', gridTypeDesc = '' } = JSON.parse(json || '{}') as Partial<{
    gridType: string | number
    gridTypeDesc: string
  }>
  return { gridType, gridTypeDesc: gridTypeDesc.trim() }
}

export const tones = { 0: 'good', 1: 'info', [-1]: 'bad' } as const

export const turnFacts = (turn: GridTurnApply) => [
  { label: '申请类型', value: turn.applyTypeDesc },
  {
    label: '调整为',
    value: `${typeIn(turn.beforeData).gridTypeDesc} → ${typeIn(turn.afterData).gridTypeDesc}`,
  },
  { label: '申请人', value: `${turn.applyOrgName} ${turn.applyUserName}` },
]
