import { defineRoutes } from '@/kit/pages'

export default defineRoutes({
  '/grassrootsGovernance/gridManagement/grid/index': {
    title: '网格管理',
    watermark: true,
    page: () => import('./GridList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/gridList': {
    title: '网格选择',
    page: () => import('./GridPicker.vue'),
  },

  '/grassrootsGovernance/gridManagement/grid/responsibleList': {
    title: '网格责任人',
    watermark: true,
    page: () => import('./ResponsibleList.vue'),
  },
  '/grassrootsGovernance/gridManagement/grid/addResponsibleGrid': {
    title: '添加责任人',
    page: () => import('./ResponsibleForm.vue'),
  },
  '/grassrootsGovernance/gridManagement/grid/addResponsible': {
    title: '添加责任人',
    page: () => import('./ResponsibleFormAll.vue'),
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
    page: () => import('./ResidentOverview.vue'),
  },
})
