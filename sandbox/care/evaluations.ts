import dayjs from 'dayjs'
import type { EffectEvaluateRecord } from '@/features/care/records'
import { createRandom } from '../machinery/random'
import { defineRecords, type World } from '../machinery/world'
import { personOf } from './persons'
import { applications } from './turns'

const evaluations = defineRecords('evaluations', () => new Map<string, EffectEvaluateRecord[]>())

/** The ratings of a person's help, month by month. Those of the last two months are still to be made. */
export function evaluationsOf(world: World, id: string) {
  const known = evaluations(world).get(id)
  if (known) return known
  const random = createRandom(`evaluations of ${id}`)
  const entered = personOf(world, id).createdDate.slice(0, 7)
  const made = [6, 5, 4, 3, 2]
    .map((months) => dayjs(world.now()).startOf('month').subtract(months, 'month').format('YYYY-MM'))
    .filter((ym) => ym >= entered)
    .map((ym): EffectEvaluateRecord => ({
      ym,
      evaluationCode: random.pick(['GOOD', 'GOOD', 'GOOD', 'MEDIUM', 'POOR']),
    }))
  evaluations(world).set(id, made)
  return made
}

/** When a person's class was changed last. */
const lastTurnOf = (world: World, id: string) =>
  applications(world)
    .filter(({ bizId, status }) => bizId === id && status === 0)
    .map(({ lastTurnTime }) => lastTurnTime)
    .sort()
    .at(-1) ?? ''

export const evaluationsSince = (world: World, id: string) =>
  evaluationsOf(world, id).filter(({ ym }) => ym >= lastTurnOf(world, id).slice(0, 7))
