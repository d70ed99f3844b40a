/*
 * Opens a to-do of kind `BFDX_YJ` on the warning's detail page, handing its id over as `taskId`.
 */
import { defineTodos } from '@/backend/todos'

export default defineTodos({
  BFDX_YJ: {
    name: '帮扶对象预警',
    type: '帮扶对象',
    open: ({ id, withBizId }: { id: string; withBizId: string }) => [
      '/grassrootsGovernance/needHelpPersonnel/earlyWarning/detail',
      { taskId: id, type: 'refresh', withBizId },
    ],
  },
})
