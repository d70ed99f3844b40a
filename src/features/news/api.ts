import { defineApi, get } from '@/backend/api'
import type { PagedReply, PageQuery } from '@/backend/envelope'

export interface WorkReport {
  id: string
  reporterDate: string
}

interface WorkReportQuery extends PageQuery {
  regionCode?: string
  /** "YYYY-MM-DD HH:mm:ss" */
  startTime?: string
  endTime?: string
}

export const workReportApi = defineApi('worker', {
  getWorkList: get<WorkReportQuery, PagedReply<WorkReport>>('/back-stage-server/api/work-report/v1/query'),
  queryStaticByRegion: get<{ regionCode: string }, { total: number; today: number }>(
    '/back-stage-server/api/work-report/v1/stat/query-by-region/:regionCode',
  ),
})
