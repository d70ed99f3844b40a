import { dataOf } from '@/backend/envelope'
import { workReportApi } from './api'

/** When the newest work report was written. */
export async function newestReport() {
  const found = await dataOf(workReportApi.getWorkList({ page: 1, limit: 3, sorts: '-createdDate' }))
  return found?.content?.[0]?.reporterDate
}

export const NEWS_TAB = 2
