/*
 * Maps the addresses of the grid pages to their titles, display settings and components, and makes
 * the table known to the typed addresses of the page kit. Most components are imported on demand,
 * while the two forms for responsible persons are built at once by `responsibleForm` and differ
 * only in their slots.
 */
import { defineRoutes } from '@/kit/pages'
import { responsibleForm } from '@/features/responsible'
import { gridSlots, responsibleSlots } from '@/features/responsible/records'

/**
 * The keys are what other code opens pages by, so they must match it letter for letter, odd
 * spellings included. `openProblems`, for one, names its addresses as plain text.
 */
const routes = defineRoutes({
  '/grassrootsGovernance/gridManagement/grid/index': {
    title: '网格管理',
    watermark: true,
    // Imported inside a function, so the component is loaded when it is needed and not along with
    // this table.
    page: () => import('./GridList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/gridList': {
    title: '网格选择',
    // Answers its caller with a `Grid`; `PickerAnswers` in records.ts declares that under this
    // same address.
    page: () => import('./GridPicker.vue'),
  },

  '/grassrootsGovernance/gridManagement/grid/responsibleList': {
    title: '网格责任人',
    watermark: true,
    page: () => import('./ResponsibleList.vue'),
  },
  '/grassrootsGovernance/gridManagement/grid/addResponsibleGrid': {
    title: '添加责任人',
    page: responsibleForm({ slots: gridSlots, bizCode: '10001' }),
  },
  '/grassrootsGovernance/gridManagement/grid/addResponsible': {
    title: '添加责任人',
    page: responsibleForm({ slots: responsibleSlots, bizCode: '10001' }),
  },

  '/grassrootsGovernance/gridManagement/gridQuery/gridQuerySearch': {
    title: '网格全貌查询',
    watermark: true,
    page: () => import('./GridQueryForm.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridQuery/preciseQueryList': {
    title: '网格全貌查询',
    titleButton: 'query',
    watermark: true,
    page: () => import('./GridOverview.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridQuery/preciseQueryDetail': {
    title: '网格全貌查询',
    watermark: true,
    page: () => import('./GridFigures.vue'),
  },

  '/grassrootsGovernance/gridManagement/gridManager/gridManagerList': {
    title: '网格员',
    watermark: true,
    page: () => import('./MemberList.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridResident/gridResidentList': {
    title: '网格居民',
    watermark: true,
    // With `id` and `region` in the address it starts with the residents of that one grid, until
    // another region is chosen.
    page: () => import('./ResidentList.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridResident/gridResidentQuery': {
    title: '网格居民查询',
    watermark: true,
    page: () => import('./ResidentQuery.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridResidentQuery/gridResidentSearch': {
    title: '网格居民查询',
    watermark: true,
    page: () => import('./ResidentQueryForm.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridResidentQuery/gridResidentList': {
    title: '网格居民查询',
    titleButton: 'query',
    watermark: true,
    // Easily confused with the list above, whose address ends alike; this one takes its conditions
    // packed in `queryData`.
    page: () => import('./ResidentOverview.vue'),
  },

  // Industry places: recorded, listed and evaluated …
  '/grassrootsGovernance/gridManagement/gridEnterprise/add': {
    title: '行业场所服务管理',
    titleButton: 'records',
    watermark: true,
    // Shares the table's title with the list and the record below, so the title doesn't tell the
    // three apart.
    page: () => import('./industry/ServiceForm.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridEnterprise/index': {
    title: '行业场所服务管理',
    titleButton: 'add',
    watermark: true,
    page: () => import('./industry/ServiceList.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridEnterprise/detail': {
    title: '行业场所服务管理',
    watermark: true,
    // Expects the place's `id` in the address; here quarters are evaluated.
    page: () => import('./industry/ServiceDetail.vue'),
  },
  // … and, from the data overview, kept up to date.
  '/grassrootsGovernance/gridManagement/gridEnterprise/gridEnterpriseList': {
    title: '行业场所',
    watermark: true,
    page: () => import('./industry/RegisterList.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridEnterprise/gridEnterpriseDetail': {
    title: '行业场所',
    // Also opened with `id`, but a separate page from the record above: both let a village remove
    // the place.
    page: () => import('./industry/RegisterDetail.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridEnterprise/systemAddGridEnt': {
    title: '添加行业场所',
    page: () => import('./industry/RegisterForm.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridEnterprise/updateAddGridEnt': {
    title: '更新行业场所',
    // Changes the stored place whose `id` is in the address; what the form doesn't show is kept.
    page: () => import('./industry/RegisterChange.vue'),
  },
})
export default routes

/**
 * Merges into the kit's interface for type checking only and adds nothing at run time.
 */
declare module '@/kit/pages/address' {
  // The key must be unique among the tables merged here, as two declarations of one property with
  // different types don't compile.
  interface PageTables {
    grids: typeof routes
  }
}
