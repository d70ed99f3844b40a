import { defineRoutes } from '@/kit/pages'
import { responsibleForm } from '@/features/responsible'
import { responsibleSlots } from '@/features/responsible/records'
import flows from './flows/routes'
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
  '/grassrootsGovernance/wenkong/needHelPersonnel/needHelPersonnelDetail': {
    title: '详情',
    watermark: true,
    page: () => import('./person/PersonDetail.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/responsibleList': {
    title: '帮扶责任人',
    watermark: true,
    page: () => import('./person/ResponsibleList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/addResponsible': {
    title: '添加帮扶责任人',
    page: responsibleForm({ slots: responsibleSlots, bizCode: '10002' }),
  },

  // Parties of disputes who may need help.
  '/grassrootsGovernance/wenkong/needHelpResident/confirmList': {
    title: '当事人转帮扶对象审核',
    watermark: true,
    page: () => import('./parties/PartyList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelpResident/confirmDetail': {
    title: '当事人转帮扶对象审核',
    page: () => import('./parties/PartyDecision.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelpResident/confirmNeedHelPersonnel': {
    title: '当事人转帮扶对象',
    page: () => import('./parties/EnterParty.vue'),
  },

  // A precise query: its form, its figures, and the persons behind them.
  '/grassrootsGovernance/wenkong/needHelPersonnelQuery/needHelPersonnelSearch': {
    title: '帮扶对象查询',
    page: () => import('./query/QueryForm.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnelQuery/preciseQueryList': {
    title: '帮扶对象查询',
    titleButton: 'query',
    watermark: true,
    page: () => import('./query/Overview.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnelQuery/preciseQueryDetail': {
    title: '帮扶对象类别',
    page: () => import('./query/Kinds.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnelQuery/preciseQueryListNew': {
    title: '帮扶对象查询',
    watermark: true,
    page: () => import('./query/MaskedList.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/components/securityProtocols': {
    title: '协议全文',
    page: () => import('./protocol/SecurityProtocols.vue'),
  },

  ...helping,
  ...flows,
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    care: typeof routes
  }
}
