/*
 * Ties each address of the event pages to its title, its optional title button and watermark, and
 * the page to show. Pages given as functions import their component when called, so its code
 * needn't be loaded with this table. The two organisation pickers are built by targetOrgPicker as
 * soon as the module runs. The declarations at the end add the addresses and the pickers' answers
 * to the kit's types.
 */
import { targetOrgPicker } from '@/features/directory'
import { defineRoutes } from '@/kit/pages'
import type { Chosen } from '@/ui/steps'

/**
 * The type is left to inference, because PageTables below takes it over; a wide annotation such as
 * a record of strings would lose the single addresses.
 */
const routes = defineRoutes({
  '/grassrootsGovernance/eventReport/report/Index': {
    title: '案事件信息上报',
    titleButton: 'records',
    watermark: true,
    page: () => import('./ReportForm.vue'),
  },
  '/grassrootsGovernance/eventReport/reportingList/index': {
    title: '事件报送列表',
    watermark: true,
    page: () => import('./ReportingList.vue'),
  },
  '/grassrootsGovernance/eventReport/report/reportList': {
    title: '案事件',
    titleButton: 'add',
    watermark: true,
    // The same component as for the address above; the entries differ in title and button, and
    // neither hands the component anything to tell them apart.
    page: () => import('./ReportingList.vue'),
  },

  '/grassrootsGovernance/eventReport/eventhandle/index': {
    title: '案事件办理',
    titleButton: 'records',
    watermark: true,
    page: () => import('./handling/TodoList.vue'),
  },
  '/grassrootsGovernance/eventReport/eventhandle/handleList': {
    title: '已办理记录',
    watermark: true,
    page: () => import('./handling/HandledList.vue'),
  },
  '/grassrootsGovernance/eventReport/eventhandle/detail/detail': {
    title: '案事件流转办理',
    page: () => import('./handling/EventDetail.vue'),
  },
  '/grassrootsGovernance/eventReport/eventhandle/view/view': {
    title: '案件基本信息',
    watermark: true,
    page: () => import('./EventView.vue'),
  },
  '/grassrootsGovernance/eventReport/eventhandle/detail/handleFlowModel': {
    title: '案事件流转办理',
    page: () => import('./handling/HandleFlow.vue'),
  },
  '/grassrootsGovernance/eventReport/eventhandle/detail/handleSB': {
    title: '上报上级综治中心',
    page: () => import('./handling/ReportUp.vue'),
  },
  '/grassrootsGovernance/eventReport/eventhandle/detail/handleBanLi': {
    title: '案事件办理',
    page: () => import('./handling/HandleUnit.vue'),
  },
  '/grassrootsGovernance/eventReport/eventhandle/detail/handleBanJie': {
    title: '案事件办结',
    page: () => import('./handling/CloseUnit.vue'),
  },

  '/grassrootsGovernance/eventReport/eventhandle/selectOrg/selectCydwOrg': {
    title: '选择成员单位',
    page: targetOrgPicker({ main: 'units' }),
  },
  '/grassrootsGovernance/eventReport/eventhandle/selectOrg/selectZzzxOrg': {
    title: '选择下级综治中心',
    page: targetOrgPicker({ main: 'centres' }),
  },

  '/grassrootsGovernance/eventReport/notify/toNotifyList': {
    title: '案事件催督办',
    titleButton: 'records',
    watermark: true,
    page: () => import('./supervision/OverdueList.vue'),
  },
  '/grassrootsGovernance/eventReport/notify/detail': {
    title: '催办督办',
    watermark: true,
    page: () => import('./supervision/OverdueDetail.vue'),
  },
  '/grassrootsGovernance/eventReport/notify/sendRemindModel': {
    title: '发起提醒',
    page: () => import('./supervision/SendReminder.vue'),
  },
  '/grassrootsGovernance/eventReport/notify/sendNotifyList': {
    title: '案事件催督办记录',
    watermark: true,
    page: () => import('./supervision/ReminderList.vue'),
  },
  '/grassrootsGovernance/eventReport/notify/sendDetail': {
    title: '催督办详情',
    watermark: true,
    page: () => import('./supervision/SentReminder.vue'),
  },
  '/grassrootsGovernance/eventReport/notify/receiveNotifyList': {
    title: '收到催督办事件',
    titleButton: 'records',
    watermark: true,
    // ReminderList serves three addresses, for sent, received and handled reminders, so a change
    // to it touches all of them.
    page: () => import('./supervision/ReminderList.vue'),
  },
  '/grassrootsGovernance/eventReport/notify/receiveAllList': {
    title: '已处理催督办事件',
    watermark: true,
    page: () => import('./supervision/ReminderList.vue'),
  },
  '/grassrootsGovernance/eventReport/notify/receiveDetail': {
    title: '催督办详情',
    watermark: true,
    page: () => import('./supervision/ReceivedReminder.vue'),
  },

  '/grassrootsGovernance/eventReport/eventReportQuery/eventSearch': {
    title: '案事件查询',
    watermark: true,
    page: () => import('./queries/QueryForm.vue'),
  },
  '/grassrootsGovernance/eventReport/eventReportQuery/preciseQueryList': {
    title: '案事件查询',
    titleButton: 'query',
    watermark: true,
    // The query comes packed in the address as queryData. Figures and records are tabs of this one
    // page, so the list has no address of its own.
    page: () => import('./queries/Overview.vue'),
  },
  '/grassrootsGovernance/eventReport/eventReportQuery/preciseQueryDetail': {
    title: '案事件类别',
    watermark: true,
    page: () => import('./queries/Types.vue'),
  },
})
export default routes

/**
 * TypeScript merges this member into the kit's interface, with no effect at run time. Since the
 * type comes from the table itself, a new path above needs no second entry here.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    events: typeof routes
  }
}
/**
 * What each picker answers with, keyed by its address. These keys are written out by hand and have
 * to be changed along with the paths above. The answer is a list, even if a single organisation
 * was chosen.
 */
declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/grassrootsGovernance/eventReport/eventhandle/selectOrg/selectCydwOrg': Chosen[]
    '/grassrootsGovernance/eventReport/eventhandle/selectOrg/selectZzzxOrg': Chosen[]
  }
}
