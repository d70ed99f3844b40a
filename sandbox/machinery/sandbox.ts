import { createAnswering, type Played } from './play'
import { createWorld, type World } from './world'

/** Every domain's answers, gathered from its folder. */
const domains = import.meta.glob<Played[]>('../*/answers.ts', { eager: true, import: 'default' })

/** All backends of the prefecture over one world. */
export function createSandbox(world: World = createWorld()) {
  return { world, answer: createAnswering(world, Object.values(domains).flat()) }
}
