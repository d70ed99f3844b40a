import { defineLifecycle } from '@/kit/lifecycle'
import { setRedDot } from '@/kit/badges'
import { storage } from '@/kit/storage'
import { workReportApi } from './api'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** `reporterDate` of the newest work report that the user has seen. */
    workRecordReporterDate: string
    /** The cached lists of the four news columns. */
    zfdt: object[]
    gzdt: object[]
    zcgg: object[]
    zxgz: object[]
  }
}

const NEWS_TAB = 2

/** A work report newer than the last one seen marks the news tab. */
async function workReportDot() {
  if (!storage.get('token')) return
  const seen = storage.get('workRecordReporterDate')
  const { code, data } = await workReportApi.getWorkList({ page: 1, limit: 3, sorts: '-createdDate' })
  const newest = data?.content?.[0]?.reporterDate
  if (code !== 0 || !newest) return
  // Not every phone can read these texts as dates, but they sort like them.
  setRedDot(NEWS_TAB, Boolean(seen) && newest > seen!)
}

export default defineLifecycle({
  show: [workReportDot],
  hide: [
    function forgetNews() {
      for (const column of ['zfdt', 'gzdt', 'zcgg', 'zxgz'] as const) storage.set(column, [])
    },
  ],
})
