import { PieChart } from 'echarts/charts'
import { init, use } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'

use([PieChart, LabelLayout, SVGRenderer])

const colours = ['#0050B3', '#12A3C7', '#18B566', '#F1A532', '#E45656']

/** A pie in a box; this file brings the chart library and is loaded when one is drawn. */
export function createPie(box: HTMLElement) {
  // On a tab that is not shown yet the box has no size of its own.
  const chart = init(box, undefined, { width: box.clientWidth || 300, height: box.clientHeight || 200 })
  const fit = new ResizeObserver(() => box.clientWidth && chart.resize({ width: 'auto', height: 'auto' }))
  fit.observe(box)
  return {
    draw(slices: { name: string; value: number; color?: string }[]) {
      chart.setOption({
        animation: false,
        color: colours,
        series: {
          type: 'pie',
          radius: ['38%', '64%'],
          startAngle: 90,
          stillShowZeroSum: false,
          silent: true,
          itemStyle: { borderColor: '#fff', borderWidth: 1 },
          label: {
            formatter: '{b} {c}',
            color: '#1B2733',
            fontSize: 13,
            alignTo: 'edge',
            edgeDistance: 0,
            overflow: 'break',
          },
          labelLine: { length: 8, length2: 8 },
          data: slices
            .filter(({ value }) => value > 0)
            .map(({ name, value, color }) => ({ name, value, ...(color && { itemStyle: { color } }) })),
        },
      })
    },
    close() {
      fit.disconnect()
      chart.dispose()
    },
  }
}
export type Pie = ReturnType<typeof createPie>
