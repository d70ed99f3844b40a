/** What `<Chart>` draws, as data. Numbers may come as texts, and a missing one is 0. */
export interface Slice {
  name: string
  value: number | string
  color?: string
}
export interface Series {
  name: string
  values: (number | string)[]
  color?: string
  /** A line with an axis of its own at the right; above columns it is a rate in percent. */
  right?: { unit?: string }
}
export type ChartData =
  | {
      kind: 'pie'
      slices: Slice[]
      unit?: string
      /** Slices tell their part of the whole in percent, not their number. */
      shares?: true
    }
  | {
      /** Columns stand on one another, with their sum on top; bars lie, the first one above. */
      kind: 'columns' | 'bars' | 'lines' | 'area'
      labels: string[]
      series: Series[]
      /** A line with all its labels, and its value at every point. */
      full?: true
    }

type Axes = Exclude<ChartData, { kind: 'pie' }>
/** What stands on top of the columns, and at the end of the bars: lines have no part in it. */
export const sumsOf = ({ labels, series }: Axes) =>
  labels.map((_, at) =>
    series.reduce((sum, { values, right }) => sum + (right ? 0 : Number(values[at]) || 0), 0),
  )
/** The room that one of them needs beside the next, in pixels at the usual size of texts. */
export const sumWidth = (chart: Axes) =>
  Math.max(25, ...sumsOf(chart).map((sum) => 10 * String(sum).length - 5))

/** Whether there is something to draw. Years without a case are a line at 0. */
export const hasValues = (chart: ChartData) => {
  if (chart.kind === 'pie') return chart.slices.some(({ value }) => Number(value) > 0)
  const isCourse = chart.kind === 'lines' || chart.kind === 'area'
  return chart.series.some(({ values }) => values.some((value) => isCourse || Number(value)))
}

/** The chart in words, for whoever can't see it. */
export const inWords = (chart: ChartData) =>
  chart.kind === 'pie'
    ? chart.slices.map(({ name = '', value }) => `${name}${Number(value) || 0}`).join('，')
    : chart.labels
        .map((label = '', at) => {
          // What is still to come has no value yet.
          const known = chart.series.filter(({ values }) => at < values.length)
          return `${label} ${known.map(({ name, values }) => `${name}${values[at] ?? 0}`).join('、')}`
        })
        .join('，')
