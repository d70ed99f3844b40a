import { defineRecords, MINUTE, type World } from '../machinery/world'

interface Screen {
  system: keyof typeof systems
  end: number
  /** Who has signed in there. */
  user?: string
}

/** Screens elsewhere that show a code and wait for a phone, by the code's id. */
export const screens = defineRecords('screens', () => new Map<string, Screen>())

export const systems = {
  worker: { title: '澄川', prefix: '' },
  desktop: { title: '基层治理平台', prefix: 'jczlUuid?' },
  mall: { title: '积分商城', prefix: 'jfsc?' },
}

/** Opens a screen and answers the text of its code. */
export function openScreen(world: World, system: Screen['system']) {
  const id = crypto.randomUUID()
  screens(world).set(id, { system, end: world.now() + 5 * MINUTE })
  return systems[system].prefix + id
}
