/*
 * Maps the address of each dispute page to its title, its display options and a `page` value that
 * leads to the component. Entries with `() => import(...)` request the component's module only
 * when that function is called. The decision pages and the organisation pickers come from
 * `decisionPage` and `targetOrgPicker` instead, which run while the table is built and tell the
 * pages apart by their argument. The two declarations at the end merge the table and the answers
 * of its pickers into interfaces of the page kit. Addresses are plain strings, repeated in the
 * to-dos, the intake and the tests, so a renamed one has to change there too.
 */
import type { Party } from '@/backend/records'
import { targetOrgPicker } from '@/features/directory'
import { defineRoutes } from '@/kit/pages'
import type { Chosen } from '@/ui/steps'
import { decisionPage } from './handling/decisionPage'

/**
 * A key stands once in this object, but a component may stand under several keys:
 * `ReminderList.vue` serves both the sent and the received reminders. What such a component has to
 * do differently must come from the address or the query, because the entries hand it nothing
 * else.
 */
const routes = defineRoutes({
  '/disputesResolvePlatform/resolveReport/index': {
    title: '矛盾纠纷排查化解上报',
    titleButton: 'records',
    watermark: true,
    // `useIntake` also comes here after a mediation, with the `id` of the dispute just stored, and
    // hands the draft of the old form down to the new page. So this address serves disputes that
    // the backend knows already.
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
    // The same component as `viewDetail` above, under a second address and title; a change to
    // `DisputeDetailPage.vue` shows at both.
    page: () => import('./DisputeDetailPage.vue'),
  },

  '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant': {
    title: '添加当事人',
    page: () => import('./AddApplicant.vue'),
  },
  '/grassrootsGovernance/eventReport/common/addParties': {
    title: '添加当事人',
    // Lies outside the `/disputesResolvePlatform` prefix that its neighbours share, yet belongs to
    // this table and answers with `Party[]` like the applicant and respondent pages.
    page: () => import('./AddParty.vue'),
  },
  '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addRespondent': {
    title: '添加当事人',
    page: () => import('./AddRespondent.vue'),
  },

  '/disputesResolvePlatform/handleList/handleWaitList': {
    title: '矛盾纠纷研判分流',
    titleButton: 'records',
    watermark: true,
    page: () => import('./handling/WaitingList.vue'),
  },
  '/disputesResolvePlatform/handleList/handleYblList': {
    title: '矛盾纠纷已研判分流',
    watermark: true,
    page: () => import('./handling/HandledList.vue'),
  },
  '/disputesResolvePlatform/handleList/disputeList': {
    title: '矛盾纠纷',
    watermark: true,
    page: () => import('./handling/DisputeList.vue'),
  },
  '/disputesResolvePlatform/handleDetail/handleDetailOne': {
    title: '矛盾纠纷流转办理',
    watermark: true,
    page: () => import('./handling/HandleDetail.vue'),
  },
  '/disputesResolvePlatform/handleDetail/handleDetailTwo': {
    title: '矛盾纠纷研判分流',
    watermark: true,
    // The special case of `handlingOf`: a user of a township centre whose dispute has the
    // `reportStatusCategory` 10003 comes here, with a `pageTitle` besides the usual query.
    page: () => import('./handling/PublicDetail.vue'),
  },
  '/disputesResolvePlatform/submittedApproval/submitList': {
    title: '矛盾纠纷审批',
    watermark: true,
    page: () => import('./handling/ApprovalList.vue'),
  },
  '/disputesResolvePlatform/submittedApproval/approval': {
    title: '审批',
    watermark: true,
    // The approval to-do opens this with `id` and `nodeId`. The handling pages get the same step
    // as `nodeid`, in small letters, so the two queries can't be swapped.
    page: () => import('./handling/Approval.vue'),
  },

  '/disputesResolvePlatform/handleDetail/componentsPage/townZRIndex': {
    title: '矛盾纠纷分析研判',
    watermark: true,
    page: decisionPage('townZRIndex'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/townFSJIndex': {
    title: '矛盾纠纷转办审核',
    watermark: true,
    page: decisionPage('townFSJIndex'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/townBzcyIndex': {
    title: '矛盾纠纷转办督办反馈',
    watermark: true,
    page: decisionPage('townBzcyIndex'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/townDwsjIndex': {
    title: '矛盾纠纷上报审核',
    watermark: true,
    page: decisionPage('townDwsjIndex'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/cityZRIndex': {
    title: '矛盾纠纷分析研判',
    watermark: true,
    page: decisionPage('cityZRIndex'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/cityFSJIndex': {
    title: '矛盾纠纷转办审核',
    watermark: true,
    page: decisionPage('cityFSJIndex'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/cityZfSJIndex': {
    title: '矛盾纠纷上报审核',
    watermark: true,
    page: decisionPage('cityZfSJIndex'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/stateZRIndex': {
    title: '矛盾纠纷分析研判',
    watermark: true,
    page: decisionPage('stateZRIndex'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/mediateFinish': {
    title: '矛盾纠纷调解成功',
    watermark: true,
    page: decisionPage('mediateFinish'),
  },
  '/disputesResolvePlatform/handleDetail/componentsPage/mediateFailed': {
    title: '矛盾纠纷调解失败',
    watermark: true,
    page: decisionPage('mediateFailed'),
  },

  '/disputesResolvePlatform/selectOrg/selectOrg': {
    title: '选择机构',
    page: targetOrgPicker({ main: 'all', choice: 'several' }),
  },
  '/disputesResolvePlatform/selectOrg/selectCydwOrg': {
    title: '选择成员单位',
    page: targetOrgPicker({ main: 'units', choice: 'several' }),
  },
  '/disputesResolvePlatform/selectOrg/selectZzzxOrg': {
    title: '选择下级综治中心',
    page: targetOrgPicker({ main: 'centres', choice: 'one' }),
  },
  '/disputesResolvePlatform/selectOrg/selectCydwOrgOne': {
    title: '选择成员单位',
    page: targetOrgPicker({ main: 'units', choice: 'one' }),
  },
  '/disputesResolvePlatform/selectOrg/selectZzzxOrgOne': {
    title: '选择下级综治中心',
    page: targetOrgPicker({ main: 'centres', choice: 'one' }),
  },

  '/disputesResolvePlatform/notify/toNotifyList': {
    title: '矛盾纠纷催督办',
    titleButton: 'records',
    watermark: true,
    page: () => import('./supervision/OverdueList.vue'),
  },
  '/disputesResolvePlatform/notify/detail': {
    title: '催办督办',
    watermark: true,
    page: () => import('./supervision/OverdueDetail.vue'),
  },
  '/disputesResolvePlatform/notify/handleIndex': {
    title: '矛盾纠纷催办',
    watermark: true,
    // Takes the kind of reminder as `type` and the held step as `disInfo`, packed into one value.
    // The step's `nodeId` is part of it, which keeps the drafts for two steps of one dispute
    // apart.
    page: () => import('./supervision/SendReminder.vue'),
  },
  '/disputesResolvePlatform/notify/sendNotifyList': {
    title: '矛盾纠纷催督办记录',
    watermark: true,
    page: () => import('./supervision/ReminderList.vue'),
  },
  '/disputesResolvePlatform/notify/sendDetail': {
    title: '矛盾纠纷催办督办',
    watermark: true,
    page: () => import('./supervision/ReminderDetail.vue'),
  },
  '/disputesResolvePlatform/notify/receiveNotifyList': {
    title: '收到催督办纠纷',
    watermark: true,
    page: () => import('./supervision/ReminderList.vue'),
  },
  '/disputesResolvePlatform/notify/receiveDetail': {
    title: '矛盾纠纷催办督办',
    watermark: true,
    // Opened from the reminder to-do, where `remindId` is the reminder and `id` the dispute. It
    // shares its component with `sendDetail`, so sender and receiver see the same page under two
    // addresses.
    page: () => import('./supervision/ReminderDetail.vue'),
  },

  '/disputesResolvePlatform/disputesQueryList/disSearch': {
    title: '矛盾纠纷查询',
    watermark: true,
    page: () => import('./queries/QueryForm.vue'),
  },
  '/disputesResolvePlatform/disputesQueryList/preciseQueryList': {
    title: '矛盾纠纷查询',
    titleButton: 'query',
    watermark: true,
    page: () => import('./queries/Overview.vue'),
  },
  '/disputesResolvePlatform/disputesQueryList/preciseQueryDetail': {
    title: '矛盾纠纷类别',
    watermark: true,
    page: () => import('./queries/Types.vue'),
  },
  '/disputesResolvePlatform/disputesQueryList/disputesQueryList': {
    title: '矛盾纠纷查询',
    watermark: true,
    page: () => import('./queries/DisputeList.vue'),
  },

  '/application/pfqj/zxwtlz/toMDJF': {
    title: '转矛盾纠纷',
    // Another address with a foreign prefix: an appeal is turned into a dispute here, so the page
    // stands with the disputes.
    page: () => import('./AppealPage.vue'),
  },
})
export default routes

/**
 * Because this file has imports, `declare module` extends the existing module rather than
 * declaring a new one. The added types reach whatever is compiled together with this file.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    /**
     * Taken from the table itself, so a new or renamed route needs no edit here.
     */
    disputes: typeof routes
  }
}
declare module '@/kit/pages/pick' {
  // Kept by hand, unlike `PageTables`: a new picker needs its own line, with the address spelled
  // as in the table. Pickers with `choice: 'one'` are declared as `Chosen[]` too, so their callers
  // read a single choice out of an array.
  interface PickerAnswers {
    '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant': Party[]
    '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addRespondent': Party[]
    '/grassrootsGovernance/eventReport/common/addParties': Party[]
    '/disputesResolvePlatform/selectOrg/selectOrg': Chosen[]
    '/disputesResolvePlatform/selectOrg/selectCydwOrg': Chosen[]
    '/disputesResolvePlatform/selectOrg/selectZzzxOrg': Chosen[]
    '/disputesResolvePlatform/selectOrg/selectCydwOrgOne': Chosen[]
    '/disputesResolvePlatform/selectOrg/selectZzzxOrgOne': Chosen[]
  }
}
