/*
 * Turns tables of functions into lists of tiles. A table holds icon, tone, address and count under
 * the title of each function; `menusFrom` takes the table first and returns a function that takes
 * the wanted titles and answers with tiles in just that order. A finished tile may stand among the
 * titles and goes through unchanged, which is how a result of `tileTo` gets into a menu. The table
 * is checked with `satisfies`, so its titles stay known to the compiler and a misspelt one does
 * not compile.
 */
import type { PageAddress } from '@/kit/pages'
import type { CountName } from './toDoCounters'

/** One tile of a menu: a page with the count of what waits there, or a number to call. */
export interface FunctionTile {
  /**
   * Doubles as the key in the function table and as the text that `isOffered` compares exactly, so
   * renaming a function means changing its key and every place that asks for it. It need not equal
   * the `pageTitle` in the address: 事权不在县市矛盾纠纷上报审核 opens its page with 矛盾纠纷上报审核.
   */
  title: string
  /**
   * Any string is accepted, so the compiler does not notice a misspelt icon name.
   */
  icon: string
  /**
   * A closed set: a new tone has to be added here before a table can use it, and whatever draws
   * the tiles has to know it too.
   */
  tone: 'brand' | 'blue' | 'orange' | 'green' | 'purple' | 'rose' | 'amber' | 'teal' | 'good'
  /**
   * May carry a query, and functions often differ in that alone: 矛盾纠纷转办审核 and 矛盾纠纷研判分流 both open
   * `handleWaitList`, the first with a `pageTitle` and the second without. A number to call can
   * only come from a table or a finished tile, since `tileTo` accepts page addresses alone.
   */
  path: PageAddress | `tel:${string}`
  /**
   * Names the stored count, not its value. `disWaitCount` is a storage key by itself, while
   * `homepageOtherToDo.taskSub` means the field `taskSub` of the record under `homepageOtherToDo`.
   * Tiles may share a name and then show the same number, as the five with `caseNewWaitCount` do.
   * Left out, the tile has no count; a name whose value is not stored yet reads as 0 through
   * `countOf`.
   */
  todo?: CountName
}

/** Titled groups of tiles. */
export type Menus = Record<string, FunctionTile[]>

/** Functions by title. */
export type FunctionTable = Record<string, Omit<FunctionTile, 'title'>>

/** Makes menus from a table, tile by tile. */
export const menusFrom =
  <Table extends FunctionTable>(table: Table) =>
  (...wanted: ((keyof Table & string) | FunctionTile)[]): FunctionTile[] =>
    wanted.map((tile) => (typeof tile === 'object' ? tile : { title: tile, ...table[tile]! }))

/**
 * The functions of governance that home tabs offer, and the apps tab too. They come with the first screen: what the apps
 * tab alone offers stands in `apps/functions.ts`, which comes later.
 */
export const functions = {
  任务发布: {
    icon: 'i-ph-paper-plane-tilt-fill',
    tone: 'blue',
    path: '/grassrootsGovernance/superiorTask/publishTask',
  },
  汇编文件: { icon: 'i-ph-books-fill', tone: 'blue', path: '/application/assemblyFile/index' },
  案事件催督办: {
    icon: 'i-ph-bell-ringing-fill',
    tone: 'orange',
    path: '/grassrootsGovernance/eventReport/notify/toNotifyList',
  },
  矛盾纠纷催督办: {
    icon: 'i-ph-bell-simple-ringing-fill',
    tone: 'orange',
    path: '/disputesResolvePlatform/notify/toNotifyList',
  },
  案事件上报审核: {
    icon: 'i-ph-seal-check-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/eventhandle/index?pageTitle=案事件上报审核',
    todo: 'caseNewWaitCount',
  },
  案事件转办审核: {
    icon: 'i-ph-arrows-left-right-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/eventhandle/index?pageTitle=案事件转办审核',
    todo: 'caseNewWaitCount',
  },
  案事件转办督办: {
    icon: 'i-ph-arrows-clockwise-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/eventhandle/index?pageTitle=案事件转办督办',
    todo: 'caseNewWaitCount',
  },
  案事件研判分流: {
    icon: 'i-ph-tree-structure-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/eventhandle/index?pageTitle=案事件研判分流',
    todo: 'caseNewWaitCount',
  },
  案事件研判分流上报: {
    icon: 'i-ph-tree-structure-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/eventhandle/index?pageTitle=案事件研判分流上报',
    todo: 'caseNewWaitCount',
  },
  案事件信息上报: {
    icon: 'i-ph-siren-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/report/Index',
  },
  案事件信息处置上报: {
    icon: 'i-ph-siren-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/report/Index?pageTitle=案事件信息处置上报',
  },
  '案事件信息、处置上报': {
    icon: 'i-ph-siren-fill',
    tone: 'green',
    path: '/grassrootsGovernance/eventReport/report/Index?pageTitle=案事件信息、处置上报',
  },
  事权不在县市矛盾纠纷上报审核: {
    icon: 'i-ph-scales-fill',
    tone: 'purple',
    path: '/disputesResolvePlatform/handleList/handleWaitList?pageTitle=矛盾纠纷上报审核',
    todo: 'disWaitCount',
  },
  事权不在乡镇矛盾纠纷上报审核: {
    icon: 'i-ph-scales-fill',
    tone: 'purple',
    path: '/disputesResolvePlatform/handleList/handleWaitList?pageTitle=矛盾纠纷上报审核',
    todo: 'disWaitCount',
  },
  矛盾纠纷转办审核: {
    icon: 'i-ph-arrows-left-right-fill',
    tone: 'purple',
    path: '/disputesResolvePlatform/handleList/handleWaitList?pageTitle=矛盾纠纷转办审核',
    todo: 'disWaitCount',
  },
  矛盾纠纷转办督办反馈: {
    icon: 'i-ph-arrows-clockwise-fill',
    tone: 'purple',
    path: '/disputesResolvePlatform/handleList/handleWaitList?pageTitle=矛盾纠纷转办督办反馈',
    todo: 'disWaitCount',
  },
  矛盾纠纷审批: {
    icon: 'i-ph-seal-check-fill',
    tone: 'purple',
    path: '/disputesResolvePlatform/submittedApproval/submitList',
    todo: 'disWaitSpCount',
  },
  矛盾纠纷研判分流: {
    icon: 'i-ph-tree-structure-fill',
    tone: 'purple',
    path: '/disputesResolvePlatform/handleList/handleWaitList',
    todo: 'disWaitCount',
  },
  矛盾纠纷排查化解上报: {
    icon: 'i-ph-handshake-fill',
    tone: 'purple',
    path: '/disputesResolvePlatform/resolveReport/index',
  },
  帮扶对象分类管理审核: {
    icon: 'i-ph-user-list-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/needHelpPersonnel/firstEnter/todoList',
    todo: 'specRgCount',
  },
  帮扶对象上报: {
    icon: 'i-ph-user-plus-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/needHelpPersonnel/firstEnter/add',
  },
  挂钩帮扶对象开展帮扶: {
    icon: 'i-ph-hand-heart-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/needHelpPersonnel/hookUp/index?pageTitle=挂钩帮扶对象开展帮扶',
  },
  挂钩帮扶对象动态调整: {
    icon: 'i-ph-user-switch-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/needHelpPersonnel/hookUp/index?pageTitle=挂钩帮扶对象动态调整',
  },
  挂钩帮扶对象预警: {
    icon: 'i-ph-warning-fill',
    tone: 'amber',
    path: '/grassrootsGovernance/needHelpPersonnel/hookUp/index?pageTitle=挂钩帮扶对象预警',
  },
  离开辖区帮扶对象预警: {
    icon: 'i-ph-warning-fill',
    tone: 'amber',
    path: '/grassrootsGovernance/needHelpPersonnel/earlyWarning/personnelList',
  },
  网格分级管理审核: {
    icon: 'i-ph-stack-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/gridGrading/confirmedApplyList?pageTitle=网格分级管理审核',
    todo: 'wangGeFJGLSHCount',
  },
  网格区域社会治安研判分级管理: {
    icon: 'i-ph-shield-check-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/index?pageTitle=网格区域社会治安研判分级管理',
  },
  挂钩重点网格整治服务管理: {
    icon: 'i-ph-map-trifold-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/guagouGrid/actionIndex?pageTitle=挂钩重点网格整治服务管理&gridType=2',
  },
  网格出租房服务管理: {
    icon: 'i-ph-house-line-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/rentalHouseManagement/rentalHouse/index?pageTitle=网格出租房服务管理',
  },
  网格外来人员服务管理: {
    icon: 'i-ph-suitcase-rolling-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/alienPersonnel/personListAndAdd?pageTitle=网格外来人员服务管理',
    todo: 'wlPersonCount',
  },
  行业场所服务管理: {
    icon: 'i-ph-storefront-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/gridEnterprise/add',
  },
  行业场所排查评估治理: {
    icon: 'i-ph-storefront-fill',
    tone: 'teal',
    path: '/grassrootsGovernance/gridManagement/gridEnterprise/add?pageTitle=行业场所排查评估治理',
  },
  开展群防共治工作: {
    icon: 'i-ph-megaphone-fill',
    tone: 'blue',
    path: '/grassrootsGovernance/qfgzManage/publishTak/addModel?pageTitle=开展群防共治工作',
  },
  群防共治任务管理: {
    icon: 'i-ph-users-three-fill',
    tone: 'blue',
    path: '/grassrootsGovernance/qfgzManage/receiveTask/index?pageTitle=群防共治任务管理',
    todo: 'qfqzWaitCount',
  },
} satisfies FunctionTable

/** A function under another address than usual. */
export const tileTo = (title: keyof typeof functions, path: PageAddress): FunctionTile => ({
  title,
  ...functions[title],
  path,
})

/**
 * Picks from the table above: `tiles('汇编文件', '任务发布')` gives two tiles in that order, whatever
 * their order in the table, and a call without arguments gives an empty list. Each title yields a
 * new object, but a finished tile is handed on as the same object, so changing it later would
 * change it in the menu too.
 */
export const tiles = menusFrom(functions)
