import { setRedDot } from '@/kit/badges'
import { defineLifecycle } from '@/kit/lifecycle'
import { storage } from '@/kit/storage'
import { NEWS_TAB, newestReport } from './newest'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** `reporterDate` of the newest work report that the user has seen. */
    workRecordReporterDate: string
  }
}

/** A work report newer than the last one seen marks the news tab. */
async function workReportDot() {
  if (!storage.get('token')) return
  const seen = storage.get('workRecordReporterDate')
  const newest = await newestReport()
  // Not every phone can read these texts as dates, but they sort like them.
  if (newest) setRedDot(NEWS_TAB, Boolean(seen) && newest > seen!)
}

export default defineLifecycle({ show: [workReportDot] })
