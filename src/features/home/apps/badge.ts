import { watchEffect } from 'vue'
import { setTabBadge } from '@/kit/badges'
import { waiting } from './domains'

const APPS_TAB = 3

// The badge tells on every tab what waits behind the tiles; whoever imports this file starts it.
watchEffect(() => setTabBadge(APPS_TAB, waiting.value))
