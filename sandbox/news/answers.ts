import { workReportApi } from '@/features/news/api'
import { paged, play } from '../play'
import { defineRecords, timeText } from '../world'

const workReports = defineRecords('work-reports', (world, random) =>
  Array.from({ length: 24 }, (_, index) => {
    const time = timeText(world.now() - (index * 9 + random.int(1, 8)) * 3_600_000)
    return { id: `report-${index + 1}`, reporterDate: time, createdDate: time }
  }),
)

export default play(workReportApi, { getWorkList: (page, { world }) => paged(workReports(world), page) })
