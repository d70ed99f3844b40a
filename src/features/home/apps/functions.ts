import type { PagePath } from '@/kit/pages'
import { functions, menusFrom, type FunctionTable } from '../tiles'

/**
 * Shared by the query tiles whose subject has no icon of its own here. 网格居民查询 and 网格全貌查询 show
 * their subject's icon instead, the same one that their report tiles use, so changing this
 * constant leaves those two as they are.
 */
const QUERY = 'i-ph-list-magnifying-glass-fill'
const report = (icon: string, path: PagePath) => ({ icon, tone: 'brand' as const, path })

/** The functions that only the apps tab offers. */
const own = {
  矛盾纠纷办理: {
    icon: 'i-ph-clipboard-text-fill',
    tone: 'purple',
    path: '/disputesResolvePlatform/handleList/handleWaitList?pageTitle=矛盾纠纷办理',
    todo: 'disWaitCount',
  },
  收到纠纷催督办: {
    icon: 'i-ph-megaphone-simple-fill',
    tone: 'orange',
    path: '/disputesResolvePlatform/notify/receiveNotifyList',
    todo: 'disWaitCdbCount',
  },
  矛盾纠纷查询: {
    icon: QUERY,
    tone: 'purple',
    path: '/disputesResolvePlatform/disputesQueryList/disSearch',
  },
  案事件办理: {
    icon: 'i-ph-clipboard-text-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/eventhandle/index',
    todo: 'caseNewWaitCount',
  },
  收到催督办事件: {
    icon: 'i-ph-megaphone-simple-fill',
    tone: 'orange',
    path: '/grassrootsGovernance/eventReport/notify/receiveNotifyList',
    todo: 'eventNortifyCount',
  },
  案事件查询: {
    icon: QUERY,
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/eventReportQuery/eventSearch',
  },
  三类案件管理: {
    icon: 'i-ph-folder-open-fill',
    tone: 'amber',
    path: '/grassrootsGovernance/worker/focusCase/casekList',
  },
  三类案件查询: {
    icon: QUERY,
    tone: 'amber',
    path: '/grassrootsGovernance/worker/focusCaseQuery/focusCaseQuerySearch',
  },
  帮扶对象动态调整审批: {
    icon: 'i-ph-seal-check-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/todoList',
    todo: 'otherPageToDo.needHelpDynamicTurn',
  },
  帮扶对象管理: {
    icon: 'i-ph-identification-card-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/wenkong/needHelPersonnel/indexPfqj',
  },
  帮扶对象台账: {
    icon: 'i-ph-identification-card-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/wenkong/needHelPersonnel/index',
  },
  帮扶管理: {
    icon: 'i-ph-hand-heart-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/worker/needHelPersonnel/helpList',
  },
  帮扶对象预警管理: {
    icon: 'i-ph-warning-fill',
    tone: 'amber',
    path: '/grassrootsGovernance/needHelpPersonnel/earlyWarning/toDoList',
    todo: 'specWarningCount',
  },
  矛盾纠纷当事人流转审批: {
    icon: 'i-ph-arrows-left-right-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/wenkong/needHelpResident/confirmList',
  },
  推送人员研判: {
    icon: 'i-ph-tree-structure-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/dataAnalysisApplication/analysisKeyPersonnel/index',
  },
  帮扶对象查询: {
    icon: QUERY,
    tone: 'rose',
    path: '/grassrootsGovernance/wenkong/needHelPersonnelQuery/needHelPersonnelSearch',
  },
  网格动态调整审批: {
    icon: 'i-ph-seal-check-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridExamine/adjustExamineList',
    todo: 'otherPageToDo.gridDynamicTurn',
  },
  挂钩重点网格查询: {
    icon: QUERY,
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/guagouGrid/index?pageTitle=挂钩重点网格查询&gridType=2',
  },
  外来人员: {
    icon: 'i-ph-suitcase-rolling-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/alienPersonnel/personList?pageTitle=外来人员',
    todo: 'wlPersonCount',
  },
  网格外来人员信息报备: {
    icon: 'i-ph-shield-check-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/alienPersonnel/personSendList',
  },
  网格居民查询: {
    icon: 'i-ph-users-three-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/gridResidentQuery/gridResidentSearch',
  },
  网格全貌查询: {
    icon: 'i-ph-squares-four-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/gridQuery/gridQuerySearch',
  },
  发布整治任务: {
    icon: 'i-ph-paper-plane-tilt-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/guagouGrid/index?action=fbzzrw&pageTitle=发布整治任务',
  },
  评估整治任务: {
    icon: 'i-ph-seal-check-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/guagouGrid/taskList?action=pgzzrw&pageTitle=评估整治任务',
  },
  任务清单: {
    icon: 'i-ph-list-checks-fill',
    tone: 'blue',
    path: '/grassrootsGovernance/superiorTask/handleTask',
    todo: 'sjjbWaitCount',
  },
  群防共治查询: {
    icon: QUERY,
    tone: 'blue',
    path: '/grassrootsGovernance/qfgzManage/receiveTask/disposeIndex',
  },
  群众诉求研判: {
    icon: 'i-ph-chat-centered-text-fill',
    tone: 'purple',
    path: '/application/pfqj/zxwtlz/flowList',
  },
  志愿者管理: {
    icon: 'i-ph-user-list-fill',
    tone: 'good',
    path: '/grassrootsGovernance/volunteersManage/volunteers/index',
  },
  活动管理: {
    icon: 'i-ph-clipboard-text-fill',
    tone: 'good',
    path: '/grassrootsGovernance/volunteersManage/activityManage/index',
  },
  活动审批: {
    icon: 'i-ph-seal-check-fill',
    tone: 'good',
    path: '/grassrootsGovernance/volunteersManage/activityExamine/index',
    todo: 'otherPageToDo.activities',
  },
  志愿者活动: {
    icon: 'i-ph-hand-waving-fill',
    tone: 'good',
    path: '/grassrootsGovernance/volunteersManage/activity/index',
  },
  我的活动: {
    icon: 'i-ph-user-fill',
    tone: 'good',
    path: '/grassrootsGovernance/volunteersManage/activity/myIndex',
  },
  矛盾纠纷: report('i-ph-scales-fill', '/OnlyView/disIndex'),
  案事件: report('i-ph-siren-fill', '/OnlyView/evenetReportIndex'),
  帮扶对象: report('i-ph-hand-heart-fill', '/OnlyView/specialIndex'),
  三类案件: report('i-ph-folder-open-fill', '/OnlyView/thirdCaseIndex'),
  网格全貌: report('i-ph-squares-four-fill', '/OnlyView/gridStaticIndex'),
  网格居民: report('i-ph-users-three-fill', '/OnlyView/gridUserIndex'),
  单位建设: report('i-ph-house-line-fill', '/OnlyView/orgIndex'),
} satisfies FunctionTable

/** Every function of governance. */
export const appFunctions = { ...functions, ...own }
/**
 * Takes titles and gives their tiles, which lets governance.ts decide on names alone and fetch the
 * tiles last. Renaming a key of the table means renaming it in the sections and in the leaders'
 * menus there too. If a title stood in both tables, the entry of own would replace the shared one,
 * since it is spread last.
 */
export const appTiles = menusFrom(appFunctions)
