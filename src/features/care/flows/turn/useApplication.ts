import { computed } from 'vue'
import { dataOf } from '@/backend/envelope'
import { DONE } from '@/backend/flowNode'
import { storedPersons } from '@/features/responsible'
import { useReading } from '@/ui/useReading'
import { endDrafts } from '@/ui/keptDrafts'
import { dynamicTurnApi, levelApi } from '../../api'

/** Where steps are taken. */
const pages = [
  '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/handle',
  '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/approval',
] as const

/** An application for another class; beside it the steps taken so far, and who answers for the person. */
export function useApplication(id: string) {
  let person = ''
  const persons = useReading(() => storedPersons(person), { on: 'call' })
  const steps = useReading(() => dynamicTurnApi.queryNodeList({ id }), { on: 'call' })
  const done = computed(() => steps.data.value?.filter(({ status }) => status === DONE) ?? [])
  const reading = useReading(async () => {
    const [reply] = await Promise.all([dynamicTurnApi.getDynamicTurnApplyDetail({ id }), steps.reload()])
    for (const step of done.value) for (const page of pages) endDrafts(page, step.id)
    person = reply.data?.needHelpResident?.id ?? ''
    if (person) await persons.reload()
    return reply
  })
  return { reading, steps, done, persons }
}

/** Whether somebody has taken a step of an application. */
export const isNodeDone = async (id: string) =>
  (await dataOf(levelApi.queryNodeOneDetail({ id })))?.status === DONE
