import type { Party } from '@/backend/records'
import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/disputesResolvePlatform/resolveReport/index': {
    title: '矛盾纠纷排查化解上报',
    titleButton: 'records',
    watermark: true,
    page: () => import('./Intake.vue'),
  },
  '/disputesResolvePlatform/resolveReport/disputeRecord': {
    title: '矛盾纠纷排查化解上报',
    titleButton: 'add',
    watermark: true,
    page: () => import('./DisputeRecord.vue'),
  },
  '/disputesResolvePlatform/resolveReport/saveRecord': {
    title: '矛盾纠纷调解',
    page: () => import('./SaveRecord.vue'),
  },
  '/disputesResolvePlatform/resolveReport/finishFiles': {
    title: '矛盾纠纷办结归档',
    page: () => import('./FinishFiles.vue'),
  },
  '/disputesResolvePlatform/resolveReport/reportCenter': {
    title: '矛盾纠纷上报',
    page: () => import('./ReportCenter.vue'),
  },
  '/disputesResolvePlatform/resolveReport/updateInfo': {
    title: '补充纠纷信息',
    watermark: true,
    page: () => import('./UpdateInfo.vue'),
  },
  '/disputesResolvePlatform/viewDetail/viewDetail': {
    title: '矛盾纠纷详情',
    watermark: true,
    page: () => import('./DisputeDetailPage.vue'),
  },
  '/disputesResolvePlatform/resolveReport/disputesView': {
    title: '矛盾纠纷排查化解上报',
    watermark: true,
    page: () => import('./DisputeDetailPage.vue'),
  },

  '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant': {
    title: '添加当事人',
    page: () => import('./AddApplicant.vue'),
  },
  // Events have the same parties.
  '/grassrootsGovernance/eventReport/common/addParties': {
    title: '添加当事人',
    page: () => import('./AddApplicant.vue'),
  },
  '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addRespondent': {
    title: '添加当事人',
    page: () => import('./AddRespondent.vue'),
  },

  '/disputesResolvePlatform/handleDetail/componentsPage/townZRIndex': {
    title: '矛盾纠纷分析研判',
    watermark: true,
    page: () => import('./handling/TownTriage.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    disputes: typeof routes
  }
}
declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant': Party[]
    '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addRespondent': Party[]
    '/grassrootsGovernance/eventReport/common/addParties': Party[]
  }
}
