import 'virtual:uno.css'
import '@/ui/theme.css'
import { createApp } from 'vue'
import { livePages, startPages } from '@/kit/pages'
import { closeSplash } from '@/kit/splash'
import App from './App.vue'
import { startDemoSession } from './demoSession'
import { startApp } from './lifecycle'
import './routes'

await startDemoSession()
startPages()
createApp(App).mount('#app')
startApp()

// The Messages tab closes the splash screen once it is ready.
if (!livePages.value.some(({ route }) => route?.madeAtStart)) closeSplash()

if (import.meta.env.PROD) void navigator.serviceWorker?.register('/sw.js')
