import { registerLogApi, type UsageRecord } from '@/backend/logApi'
import { systemInfo, type SystemInfo } from '@/kit/device'
import { storage } from '@/kit/storage'
import { defineLifecycle } from '@/kit/lifecycle'

declare module '@/kit/storage' {
  interface StorageKeys {
    deviceInfo: SystemInfo
  }
}

const wholeSecond = () => Math.floor(Date.now() / 1000) * 1000
const pageEnterTime = wholeSecond()

/** The usage record runs from the start of the app to each time it is hidden. */
function logData(): UsageRecord {
  const { statusBarHeight: _, ...device } = systemInfo()
  const name = '退出、隐藏APP'
  return {
    ...device,
    bizName: 'JCZL',
    categoryName: name,
    pageAlias: name,
    pageName: name,
    pageUrl: 'app',
    pageEnterTime,
    pageLeaveTime: wholeSecond(),
  }
}

export default defineLifecycle({
  show: [() => storage.set('deviceInfo', systemInfo())],
  hide: [() => registerLogApi.dataBuryingPoint(logData())],
})
