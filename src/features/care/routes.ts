import { defineRoutes } from '@/kit/pages'
import helping from './helping/routes'

const routes = defineRoutes({
  // The ledger of persons needing help, as its different users look at it.
  '/grassrootsGovernance/wenkong/needHelPersonnel/index': {
    title: '帮扶对象管理',
    titleButton: 'add',
    watermark: true,
    page: () => import('./ledger/LedgerList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/allList': {
    title: '帮扶对象查询',
    watermark: true,
    page: () => import('./ledger/RegionList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/indexPfqj': {
    title: '帮扶对象管理',
    watermark: true,
    page: () => import('./ledger/WorkGroupList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/keyPerson': {
    title: '重点人员',
    watermark: true,
    page: () => import('./ledger/KeyPersonList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/needHelPersonnelList': {
    title: '帮扶对象',
    watermark: true,
    page: () => import('./ledger/KeptList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/toGridIndex': {
    title: '帮扶对象入格管理',
    watermark: true,
    page: () => import('./ledger/GridEntryList.vue'),
  },

  // One person.
  '/grassrootsGovernance/wenkong/needHelPersonnel/systemAddNeedHelPersonnel': {
    title: '添加帮扶对象',
    page: () => import('./ledger/AddPerson.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/updateNeedHelPersonnel': {
    title: '信息更新',
    watermark: true,
    page: () => import('./ledger/CorrectPerson.vue'),
  },

  ...helping,
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    care: typeof routes
  }
}
