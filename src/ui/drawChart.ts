/*
 * Turns chart data into an ECharts option and draws it as SVG in a given box. `createChart` holds
 * the instance; its `draw` takes `pie` for rings and `axes` for everything else, and remembers the
 * data and the width it drew for. A resize observer compares that width with the box's and draws
 * again when they differ, since labels and legend are laid out by width. `close` ends both the
 * observer and the instance.
 */
import { BarChart, LineChart, PieChart } from 'echarts/charts'
import { GridComponent, LegendComponent, TooltipComponent } from 'echarts/components'
import { init, use, type EChartsCoreOption } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'
import { sumsOf, sumWidth, type ChartData, type Series } from './chart'

// The core of ECharts knows only what is registered here; a new kind of series or component needs
// its entry, or it is not drawn.
use([
  BarChart,
  LineChart,
  PieChart,
  GridComponent,
  LegendComponent,
  TooltipComponent,
  LabelLayout,
  SVGRenderer,
])

const colours = ['#0050B3', '#12A3C7', '#F1A532', '#18B566', '#E45656', '#8A6FD1', '#73C0DE', '#9A6109']
const ink = '#1B2733'
const mist = '#5F6C7B'
const line = '#E9EDF3'

/** Text grows with the phone's own size, as far as a chart has room for it. */
const scaled = (pixels: number) =>
  pixels * Math.min(1.2, parseFloat(getComputedStyle(document.documentElement).fontSize) / 16)

/** The number goes below its name where both have no room beside the ring; other signs are half as wide as Chinese ones. */
function besideRing(text: string, width: number) {
  // Measured in Chinese signs of 13 pixels. At a width of 360 and normal text size this is (232 /
  // 2 - 16) / 13, about 7.7: "治安隐患 12起" counts 6.68 and stays on one line. At 300 there is room
  // for 5.4, and the number goes below.
  const room = ((width - 128) / 2 - 16) / scaled(13)
  const length = [...text].reduce((sum, sign) => sum + (sign > '⺀' ? 1 : 0.56), 0)
  return length > room ? text.replace(' ', '\n') : text
}

/**
 * Slices of zero or less are left out, so they get no label, and without any slice no ring
 * appears.
 */
const pie = ({ slices, unit = '', shares }: Extract<ChartData, { kind: 'pie' }>, width: number) => ({
  series: {
    type: 'pie',
    radius: ['38%', '64%'],
    startAngle: 90,
    stillShowZeroSum: false,
    silent: true,
    itemStyle: { borderColor: '#fff', borderWidth: 1 },
    label: {
      formatter: ({ name, value, percent }: { name: string; value: number; percent: number }) =>
        besideRing(`${name} ${shares ? `${percent.toFixed(2)}%` : `${value}${unit}`}`, width),
      color: ink,
      fontSize: scaled(13),
      alignTo: 'edge',
      edgeDistance: 0,
      overflow: 'break',
    },
    labelLine: { length: 8, length2: 8 },
    data: slices
      .filter(({ value }) => Number(value) > 0)
      .map(({ name, value, color }) => ({
        name,
        value: Number(value),
        ...(color && { itemStyle: { color } }),
      })),
  },
})

function axes(
  chart: Exclude<ChartData, { kind: 'pie' }>,
  width: number,
  scrolls: boolean,
): EChartsCoreOption {
  const { kind, labels, series, full } = chart
  // Lying bars swap the axes: names go to the y axis, which is turned round because ECharts would
  // start it at the bottom.
  const lies = kind === 'bars'
  // Whatever is measured on the right axis is a line, also in a chart of columns; the rest is
  // stacked.
  const isLine = (one: Series) => Boolean(one.right) || kind === 'lines' || kind === 'area'
  const stacked = series.filter((one) => !isLine(one))
  const right = series.find((one) => one.right)?.right
  const sums = sumsOf(chart)
  const names = {
    type: 'category',
    data: labels.map((label = '') => label),
    inverse: lies,
    boundaryGap: stacked.length > 0,
    axisTick: { show: false },
    axisLine: { lineStyle: { color: line } },
    axisLabel: {
      color: mist,
      fontSize: scaled(12),
      ...(lies
        ? { width: scaled(84), overflow: 'truncate' }
        : (stacked.length > 0 || full) && { interval: 0, rotate: full ? 90 : 40 }),
    },
  }
  const values = {
    type: 'value',
    minInterval: 1,
    axisLabel: { show: !lies, color: mist, fontSize: scaled(11) },
    splitLine: { lineStyle: { color: line, type: 'dashed' } },
  }
  // A rate runs above the columns.
  const isAbove = right && stacked.length > 0
  // From -150 to 100 zero lies at 60% of the height, so a rate between 0 and 100 keeps to the
  // upper 40%.
  const rate = {
    ...values,
    ...(isAbove && { min: -150, max: 100, interval: 50 }),
    splitLine: { show: false },
    axisLabel: {
      color: mist,
      fontSize: scaled(11),
      // The part below zero only makes room for the columns, so its labels stay empty.
      formatter: (value: number) => (isAbove && value < 0 ? '' : `${value}${right?.unit ?? ''}`),
    },
  }
  // Columns keep to the lower 46%: a highest sum of 12 gives a limit of 27. The 1 keeps the limit
  // above zero when there are no sums or all are zero.
  const left = isAbove
    ? {
        ...values,
        max: Math.ceil(Math.max(...sums, 1) * 2.2),
        axisLabel: { ...values.axisLabel, showMaxLabel: false },
      }
    : values
  // An estimate of the legend's width, with 30 pixels for each sign and gap. Two names of four
  // signs take 156 pixels, one row at a width of 300; each further row raises the chart's lower
  // edge.
  const legendWidth = series.reduce((sum, { name }) => sum + name.length * scaled(12) + 30, 0)
  return {
    grid: {
      left: 4,
      right: lies ? 11 + sumWidth(chart) : 8,
      top: 24,
      bottom: series.length > 1 ? 12 + scaled(18) * Math.ceil(legendWidth / width) : 4,
      outerBoundsMode: 'same',
      outerBoundsContain: 'axisLabel',
    },
    legend: {
      show: series.length > 1,
      data: series.map(({ name }) => name),
      bottom: 0,
      // A chart that scrolls begins at its left.
      left: scrolls ? 0 : 'center',
      itemWidth: 14,
      itemHeight: 9,
    },
    tooltip: { trigger: 'axis', confine: true, axisPointer: { type: stacked.length ? 'shadow' : 'line' } },
    xAxis: lies ? values : names,
    yAxis: lies ? names : right ? [left, rate] : values,
    series: [
      ...series.map((one) => ({
        name: one.name,
        data: one.values.map((value) => Number(value ?? 0)),
        ...(one.color && { color: one.color }),
        ...(isLine(one)
          ? {
              type: 'line',
              smooth: !stacked.length,
              smoothMonotone: 'x',
              showSymbol: labels.length < 14 || one.values.length < 2,
              yAxisIndex: one.right ? 1 : 0,
              ...(kind === 'area' && { areaStyle: { opacity: 0.2 } }),
              ...(full && { label: { show: true, color: ink, fontSize: scaled(11) } }),
            }
          : { type: 'bar', stack: 'all', barMaxWidth: 18 }),
      })),
      // Nothing that is drawn: it carries the sum of those below it.
      ...(stacked.length
        ? [
            {
              type: 'bar',
              stack: 'all',
              silent: true,
              tooltip: { show: false },
              data: sums.map(() => 0),
              label: {
                show: true,
                position: lies ? 'right' : 'top',
                color: ink,
                // The bar's own value is 0, so the sum is looked up by its position.
                formatter: ({ dataIndex }: { dataIndex: number }) => String(sums[dataIndex]),
              },
            },
          ]
        : []),
    ],
  }
}

/** A chart in a box; this file brings the chart library and is loaded when the first one is drawn. */
export function createChart(box: HTMLElement) {
  // On a tab that is not shown yet the box has no size of its own.
  const chart = init(box, undefined, { width: box.clientWidth || 300, height: box.clientHeight || 200 })
  let shown: ChartData | undefined
  let drawnFor = 0

  function draw(data: ChartData) {
    shown = data
    // On a hidden tab this is 0, so the first real width differs from it and makes `fit` draw
    // again.
    drawnFor = box.clientWidth
    const width = drawnFor || chart.getWidth()
    const scrolls = drawnFor > box.parentElement!.clientWidth
    const option = data.kind === 'pie' ? pie(data, width) : axes(data, width, scrolls)
    const textStyle = { fontFamily: getComputedStyle(box).fontFamily, fontSize: scaled(12) }
    // Without `notMerge`, series and axes of the previous data would stay beside the new ones.
    chart.setOption({ animation: false, color: colours, textStyle, ...option }, { notMerge: true })
  }

  const fit = new ResizeObserver(() => {
    // A hidden box has no width; the drawing is left alone until it is seen again.
    if (!box.clientWidth) return
    chart.resize({ width: 'auto', height: 'auto' })
    // On a turned phone, or a page that was covered, the legend has another place.
    if (shown && box.clientWidth !== drawnFor) draw(shown)
  })
  fit.observe(box)
  return {
    draw,
    close() {
      // The observer goes first, so that it cannot resize a chart that has been disposed of.
      fit.disconnect()
      chart.dispose()
    },
  }
}
export type Drawn = ReturnType<typeof createChart>
