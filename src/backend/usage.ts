import { systemInfo } from '@/kit/device'
import { registerLogApi, type UsageRecord } from './logApi'

type Stay = Pick<UsageRecord, 'pageName' | 'pageUrl' | 'pageEnterTime' | 'extJson'>

/** Tells the backend how long somebody stayed somewhere. Nobody waits for that. */
export function reportStay(stay: Stay, pageLeaveTime = Date.now()) {
  const { pageName } = stay
  return registerLogApi
    .dataBuryingPoint({
      ...systemInfo(),
      ...stay,
      bizName: 'JCZL',
      categoryName: pageName,
      pageAlias: pageName,
      pageLeaveTime,
    })
    .catch(() => undefined)
}
