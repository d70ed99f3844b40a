/*
 * Ties three kinds of to-do to their pages: the first opens one task, passing its id as `mainId`,
 * the others open lists.
 */
import { defineTodos } from '@/backend/todos'

export default defineTodos({
  SHANGJI_JIAOBAN: {
    name: '上级交办任务',
    type: '任务清单',
    open: ({ id }: { id: string }) => ['/grassrootsGovernance/superiorTask/dealModel', { mainId: id }],
  },
  RWQD_BL: {
    name: '任务清单办理',
    type: '任务清单',
    open: () => ['/grassrootsGovernance/superiorTask/handleTask'],
  },
  QFQZ_GZKZ: {
    name: '群防共治任务',
    type: '群防共治',
    open: () => ['/grassrootsGovernance/qfgzManage/receiveTask/index'],
  },
})
