import { defineLifecycle } from '@/kit/lifecycle'
import { restart } from '@/kit/pages'
import { onWrittenElsewhere } from '@/kit/storage'

/** Whoever signs in or out does so in all windows of the app: each of the others starts afresh. */
const followOtherWindows = () =>
  onWrittenElsewhere('tokenexp', (before, after) => Boolean(before) !== Boolean(after) && restart())

export default defineLifecycle({ launch: [followOtherWindows] })
