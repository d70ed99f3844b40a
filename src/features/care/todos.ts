import { adjustmentPages, defineTodos } from '@/backend/todos'
import { packed } from '@/kit/pages'

/** The steps of a first entry. */
const entryPages = [
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/handle',
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/approval',
] as const

export default defineTodos({
  BFDX_DTTZ: {
    name: '帮扶对象动态调整',
    type: '帮扶对象',
    open: adjustmentPages(
      '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/handle',
      '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/approval',
    ),
  },
  BFDX_RG: {
    name: '帮扶对象入格',
    type: '帮扶对象',
    open(person: { flowStatus?: number }) {
      const page = entryPages[person.flowStatus ?? 0]
      return page && [page, { personInfo: packed(person) }]
    },
  },
})
