import { defineRoutes } from '@/kit/pages'
import type { ResponsiblePerson } from '../records'

/** How persons needing help are taken in, visited, and moved between classes. */
export default defineRoutes({
  '/grassrootsGovernance/needHelpPersonnel/components/addResponsible': {
    title: '添加帮扶责任人',
    watermark: true,
    page: () => import('./SlotForm.vue'),
  },

  // Taken in: reported, decided by the township's centre and its deputy secretary.
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/add': {
    title: '帮扶对象上报',
    titleButton: 'records',
    watermark: true,
    page: () => import('./entry/ReportForm.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/list': {
    title: '已上报帮扶对象',
    titleButton: 'add',
    watermark: true,
    page: () => import('./entry/EntryReported.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/todoList': {
    title: '帮扶对象分类管理审核',
    titleButton: 'records',
    watermark: true,
    page: () => import('./entry/EntryTodos.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/doneList': {
    title: '帮扶对象分类管理审核',
    watermark: true,
    page: () => import('./entry/EntryDone.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/handle': {
    title: '帮扶对象分类管理审核',
    watermark: true,
    page: () => import('./entry/CentreDecision.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/approval': {
    title: '帮扶对象分类管理审核',
    watermark: true,
    page: () => import('./entry/DeputyDecision.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/detail': {
    title: '帮扶对象分类管理',
    watermark: true,
    page: () => import('./entry/EntryDetail.vue'),
  },
})

declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/grassrootsGovernance/needHelpPersonnel/components/addResponsible': ResponsiblePerson
  }
}
