import { reportStay } from '@/backend/usage'
import { statusBarHeight, systemInfo, type SystemInfo } from '@/kit/device'
import { idle } from '@/kit/idle'
import { defineLifecycle } from '@/kit/lifecycle'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    deviceInfo: SystemInfo & { statusBarHeight: number }
  }
}

async function keepDevice() {
  await idle()
  storage.set('deviceInfo', { ...systemInfo(), statusBarHeight: statusBarHeight() })
}

const wholeSecond = () => Math.floor(Date.now() / 1000) * 1000
const pageEnterTime = wholeSecond()

export default defineLifecycle({
  show: [keepDevice],
  // The usage record runs from the start of the app to each time it is hidden.
  hide: [() => reportStay({ pageName: '退出、隐藏APP', pageUrl: 'app', pageEnterTime }, wholeSecond())],
})
