import dayjs from 'dayjs'

/** A quarter that was evaluated; without `quarter` it has not been yet. */
export interface QuarterEvaluation {
  quarter?: number
  /** Who evaluated, and for which organisation. */
  entryOrgName?: string
  entryUserName?: string
  createdDate?: string
  evaluationLevel?: number | string
  /** The level in words, which may be all that is known of it. */
  evaluationLevelDesc?: string
  /** The grounds, and what should be corrected. */
  evaluationBaseOn?: string
  suggestContent?: string
}

/** The quarters of a year in their order: the first slot is the first quarter, whatever it says. */
export interface EvaluationYear {
  year: number
  yearEvaluationRecord?: QuarterEvaluation[]
}

export interface Quarter {
  year: number
  /** 1 to 4. */
  quarter: number
}

export const quarterName = (quarter: number) => `${'一二三四'[quarter - 1]}季度`

export function currentQuarter(): Quarter {
  const today = dayjs()
  return { year: today.year(), quarter: Math.floor(today.month() / 3) + 1 }
}

/** Each quarter is evaluated once. */
export const isEvaluated = (years: EvaluationYear[], { year, quarter }: Quarter) =>
  years
    .filter((one) => Number(one.year) === year)
    .some(({ yearEvaluationRecord }) => {
      const slot = yearEvaluationRecord?.[quarter - 1]
      return slot?.evaluationLevel || slot?.evaluationLevelDesc
    })

export const evaluationLevels = [
  { value: 1, text: '好', tone: 'good' },
  { value: 2, text: '中', tone: 'warn' },
  { value: 3, text: '差', tone: 'bad' },
] as const

/** The level of an evaluated quarter. */
export function levelOf({ evaluationLevel, evaluationLevelDesc }: QuarterEvaluation) {
  const level = evaluationLevels.find(
    ({ value, text }) => text === evaluationLevelDesc || value === Number(evaluationLevel),
  )
  return { text: evaluationLevelDesc || level?.text, tone: level?.tone ?? ('plain' as const) }
}
