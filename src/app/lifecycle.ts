import { startLifecycle, type Lifecycle } from '@/kit/lifecycle'

/** What the rooms do at launch, show and hide, gathered from their `lifecycle.ts`. */
const rooms = import.meta.glob<Lifecycle>(['../features/*/lifecycle.ts', './lifecycle/*.ts'], {
  eager: true,
  import: 'default',
})

export const startApp = () => startLifecycle(Object.values(rooms))
