import { defineLifecycle } from '@/kit/lifecycle'
import { storage } from '@/kit/storage'

export default defineLifecycle({
  launch: { duty: () => storage.get('onlineState') && import('./duty') },
})
