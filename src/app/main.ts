import '@/kit/chinaTime'
import 'virtual:uno.css'
import '@/ui/theme.css'
import { createApp } from 'vue'
import { isLoginExpired, renewTokensBy } from '@/backend/session'
import { renewals } from '@/features/accounts'
import { isInOtherApp, isSecure } from '@/kit/device'
import { showToast } from '@/kit/dialogs'
import { startPages } from '@/kit/pages'
import { begun } from '@/kit/splash'
import { fetchAhead } from './ahead'
import App from './App.vue'
import { outlastClosing } from './leaving'
import { startApp } from './lifecycle'
import './firstRoutes'
import './keyboard'
import './taps'

// The first styles stand below the splash, which doesn't wait for them; those of the pages have to come after them.
document.head.prepend(...document.body.querySelectorAll('style'))

// iPhones would enlarge the page at every tap into a field; two fingers enlarge it there all the same.
if (/iPhone|iPad/.test(navigator.userAgent))
  document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'

function start() {
  renewTokensBy(renewals)
  // Without a session no page has anything to show.
  startPages()
  if (isLoginExpired()) renewals.ended()
  createApp(App).mount('#app')
  void begun.then(begin)
}
if (isInOtherApp()) void outlastClosing().catch(console.warn).then(start)
else start()

function begin() {
  startApp()
  if (matchMedia('(any-pointer: fine)').matches) import('./mouse').catch(console.warn)
  if (import.meta.env.PROD) {
    void navigator.serviceWorker?.register('/sw.js')
    void fetchAhead()
  }
  // Browsers withhold parts of the phone from pages that came over plain http.
  if (!isSecure()) showToast('当前网址不是 HTTPS，定位、拍照、录音和安装到桌面不可用', 4000)
}
