import { workReportApi } from '@/features/news/api'
import { Counter } from '../machinery/counter'
import { paged, play } from '../machinery/play'
import { allRegions, liesIn } from '../prefecture/regions'
import { defineRecords, timeText } from '../machinery/world'

const workReports = defineRecords('work-reports', (world, random) => {
  const regions = [...allRegions(world).keys()]
  return Array.from({ length: 240 }, (_, index) => {
    const time = timeText(world.now() - (index * 3 + random.int(1, 2)) * 3_600_000)
    return {
      id: `report-${index + 1}`,
      regionCode: random.pick(regions),
      reporterDate: time,
      createdDate: time,
    }
  })
})

export default play(workReportApi, {
  getWorkList: ({ regionCode, startTime = '', endTime = '9', ...page }, { world }) =>
    paged(
      workReports(world).filter(
        (report) =>
          (!regionCode || liesIn(report.regionCode, regionCode)) &&
          report.reporterDate >= startTime &&
          report.reporterDate <= endTime,
      ),
      page,
    ),
  queryStaticByRegion: ({ regionCode }, { world }) =>
    new Counter(world, workReports(world), { time: 'reporterDate' }).in(regionCode).totalAndToday,
})
