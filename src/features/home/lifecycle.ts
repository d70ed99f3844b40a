/*
 * At launch, loads the `duty` module only if storage holds a truthy `onlineState`.
 */
import { defineLifecycle } from '@/kit/lifecycle'
import { storage } from '@/kit/storage'

export default defineLifecycle({
  launch: [() => storage.get('onlineState') && import('./duty')],
})
