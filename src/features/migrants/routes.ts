import { defineRoutes } from '@/kit/pages'

const list = () => import('./MigrantList.vue')

const routes = defineRoutes({
  '/grassrootsGovernance/gridManagement/alienPersonnel/personList': {
    title: '网格外来人员服务管理',
    watermark: true,
    page: list,
  },
  '/grassrootsGovernance/gridManagement/alienPersonnel/personListAndAdd': {
    title: '网格外来人员服务管理',
    titleButton: 'add',
    watermark: true,
    page: list,
  },
  '/grassrootsGovernance/gridManagement/alienPersonnel/addAlienPersonnel': {
    title: '网格外来人员服务管理',
    titleButton: 'records',
    page: () => import('./AddMigrant.vue'),
  },
  '/grassrootsGovernance/gridManagement/alienPersonnel/updateModel': {
    title: '补齐外来人员信息',
    page: () => import('./CompleteMigrant.vue'),
  },
  '/grassrootsGovernance/gridManagement/alienPersonnel/personDetail': {
    title: '网格外来人员服务管理',
    watermark: true,
    page: () => import('./MigrantDetail.vue'),
  },
  '/grassrootsGovernance/gridManagement/alienPersonnel/outFlowList': {
    title: '网格外来人员服务管理',
    watermark: true,
    page: () => import('./OutFlowList.vue'),
  },
  '/grassrootsGovernance/gridManagement/alienPersonnel/outFlowConFirm': {
    title: '网格外来人员服务管理',
    watermark: true,
    page: () => import('./OutFlowConfirm.vue'),
  },
  '/grassrootsGovernance/gridManagement/alienPersonnel/personSendList': {
    title: '网格外来人员信息报备',
    watermark: true,
    page: () => import('./ReportList.vue'),
  },
  '/grassrootsGovernance/gridManagement/alienPersonnel/personSendConfirm': {
    title: '网格外来人员信息报备复核',
    watermark: true,
    page: () => import('./ReportDetail.vue'),
  },

  '/grassrootsGovernance/rentalHouseManagement/rentalHouse/index': {
    title: '网格出租房服务管理',
    titleButton: 'add',
    watermark: true,
    page: () => import('./houses/HouseList.vue'),
  },
  '/grassrootsGovernance/rentalHouseManagement/rentalHouse/addRentalHouse': {
    title: '网格出租房服务管理',
    watermark: true,
    page: () => import('./houses/AddHouse.vue'),
  },
  '/grassrootsGovernance/rentalHouseManagement/rentalHouse/rentalHouseDetail': {
    title: '网格出租房服务管理',
    watermark: true,
    page: () => import('./houses/HouseDetail.vue'),
  },
  '/grassrootsGovernance/rentalHouseManagement/rentalHouse/pcsHandle': {
    title: '出租房推送信息',
    watermark: true,
    page: () => import('./houses/ReportedHouse.vue'),
  },
  '/grassrootsGovernance/rentalHouseManagement/rentalHouse/saveTenantRecord': {
    title: '网格出租房添加租户',
    watermark: true,
    page: () => import('./houses/AddTenant.vue'),
  },
  '/grassrootsGovernance/rentalHouseManagement/rentalHouse/saveEvaluation': {
    title: '出租房评估',
    watermark: true,
    page: () => import('./houses/EvaluateHouse.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    migrants: typeof routes
  }
}
