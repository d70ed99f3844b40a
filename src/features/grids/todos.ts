import { adjustmentPages, defineTodos } from '@/backend/todos'

export default defineTodos({
  WG_DTTZ: {
    name: '网格动态调整',
    type: '网格',
    open: adjustmentPages(
      '/grassrootsGovernance/gridExamine/applyDetailOne',
      '/grassrootsGovernance/gridExamine/applyDetailTwo',
    ),
  },
  WG_ZZ: {
    name: '网格整治',
    type: '网格',
    open: ({ id }: { id: string }) => ['/grassrootsGovernance/gridManagement/guagouGrid/handleTask', { id }],
  },
  WG_FJGLSH: {
    name: '网格分级管理审核',
    type: '网格',
    open: (_, { id }) => ['/grassrootsGovernance/gridManagement/gridGrading/confirmedApplyDetail', { id }],
  },
})
