import { idle } from '@/kit/idle'
import { defineLifecycle } from '@/kit/lifecycle'

/** A chat opens at a tap, also the first one of the day. */
export default defineLifecycle({
  launch: [async () => (await idle(), import('./ChatPage.vue'))],
})
