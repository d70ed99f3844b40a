import { defineRecords } from '../machinery/world'
import { fillDemo } from './demo'
import { createMessaging } from './state'

/** The messaging server of a world. */
export const messaging = defineRecords('messaging', (world, random) => {
  const im = createMessaging(world)
  fillDemo(im, world, random)
  return im
})
