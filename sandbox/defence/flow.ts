/*
 * Leads each part of a joint defence from claim to work to end. Each step falls to the part's own
 * receiver, and the flow writes its progress back into the part's flags.
 */
import { defineFlow } from '../machinery/flow'
import { users } from '../prefecture/users'
import { defenceParts, type Part } from './records'

export const holder = ({ receiver: { orgId, userId } }: Part) => ({ to: { orgId, userId } })

/** Whoever is called to a joint defence claims his part first and reports it then. */
export default defineFlow(defenceParts, {
  name: 'defence',
  first: 'claim',
  steps: {
    claim: {
      name: '任务签收',
      at: 'township',
      todo: 'QFQZ_GZKZ',
      anywhere: true,
      moves: { claim: 'work' },
      // The part names its own holder, so the step needs no roles.
      usual: (_, part) => holder(part),
    },
    work: {
      name: '任务办理',
      at: 'township',
      todo: 'QFQZ_GZKZ',
      anywhere: true,
      moves: { finish: 'end' },
      usual: (_, part) => holder(part),
    },
  },
  title: ({ taskMain }) => `${taskMain.gridName}${taskMain.jobItemName}`,
  regionCode: () => '',
  start: ({ taskMain }) => taskMain.createdDate,
  reporter: (world, { receiver }) => users(world).get(receiver.userId)!,
  payload: ({ record: { id, receiveOrgId } }) => ({ id, receiveOrgId }),
  // Claiming sets signFlag to YES, finishing sets handleFlag too; the main record derives its
  // state from both.
  reached(part, step) {
    part.signFlag = step === 'claim' ? 'NO' : 'YES'
    part.handleFlag = step === 'end' ? 'YES' : 'NO'
  },
  seed(world, _, bring) {
    // Finished parts and those of ended tasks get no step. Signed ones resume at work, the others
    // at claim.
    for (const part of defenceParts(world))
      if (part.mainTaskStatus === 1 && part.handleFlag === 'NO')
        bring(part, part.signFlag === 'YES' ? 'work' : 'claim', new Date(part.taskMain.createdDate).getTime())
  },
})
