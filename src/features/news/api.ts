import { defineApi, get } from '@/backend/api'
import type { PagedReply, PageQuery } from '@/backend/envelope'

export interface WorkReport {
  id: string
  reporterDate: string
}

export const workReportApi = defineApi('worker', {
  getWorkList: get<PageQuery, PagedReply<WorkReport>>('/back-stage-server/api/work-report/v1/query'),
})
