import { reportStay } from '@/backend/usage'
import { systemInfo, type SystemInfo } from '@/kit/device'
import { defineLifecycle } from '@/kit/lifecycle'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    deviceInfo: SystemInfo
  }
}

const wholeSecond = () => Math.floor(Date.now() / 1000) * 1000
const pageEnterTime = wholeSecond()

export default defineLifecycle({
  show: [() => storage.set('deviceInfo', systemInfo())],
  // The usage record runs from the start of the app to each time it is hidden.
  hide: [() => reportStay({ pageName: '退出、隐藏APP', pageUrl: 'app', pageEnterTime }, wholeSecond())],
})
