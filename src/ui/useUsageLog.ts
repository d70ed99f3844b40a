import { onScopeDispose } from 'vue'
import { reportStay } from '@/backend/usage'
import { onHide, onShow } from '@/kit/pages'

interface Visited {
  pageName: string
  pageUrl: string
  /** What else is worth knowing, asked for as the user goes. */
  ext?: () => object
  /** A stay ends with every hide, or only when the page is left for good. */
  until?: 'hide' | 'leave'
}

/** Counts how long a user stays on a page. */
export function useUsageLog({ pageName, pageUrl, ext, until = 'leave' }: Visited) {
  let pageEnterTime = Date.now()
  onShow(() => (pageEnterTime = Date.now()))
  const report = () =>
    reportStay({ pageName, pageUrl, pageEnterTime, ...(ext && { extJson: JSON.stringify(ext()) }) })
  if (until === 'hide') onHide(report)
  else onScopeDispose(report)
}
