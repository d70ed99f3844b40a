/*
 * Filters a fixed table of tiles by the role codes that the user holds in storage and returns them
 * as one menu section under 强边固防. The result feeds domains.ts, which offers this domain only when
 * qbgfUesrId is stored; the filter here does not look at that id.
 */
import { computed } from 'vue'
import { storage } from '@/kit/storage'
import type { FunctionTile, Menus } from '../tiles'

const reporters = ['director_01', 'staff_01']
/**
 * Codes are compared as whole strings, so a new role stays without tiles until its exact code
 * stands in one of these two lists.
 */
const administrators = ['super_admin', 'dev_admin', 'state_admin', 'county_admin', 'town_admin']

const functions: (FunctionTile & { roles: string[] })[] = [
  {
    title: '损坏上报',
    icon: 'i-ph-warning-fill',
    tone: 'orange',
    path: '/strongBoderProtection/damageReport/report',
    roles: reporters,
  },
  {
    title: '工作动态',
    icon: 'i-ph-newspaper-fill',
    tone: 'blue',
    path: '/pages/workInformation/infoList?type=强边固防',
    roles: reporters,
  },
  {
    title: '上报记录',
    icon: 'i-ph-file-text-fill',
    tone: 'orange',
    path: '/strongBoderProtection/damageReport/reportList',
    roles: administrators,
  },
  {
    title: '上报统计',
    icon: 'i-ph-chart-bar-fill',
    tone: 'orange',
    path: '/strongBoderProtection/damageReport/statistics',
    roles: administrators,
  },
  {
    title: '查缉点日报',
    icon: 'i-ph-clipboard-text-fill',
    tone: 'teal',
    path: '/strongBoderProtection/pointDailyReport/report/index',
    roles: reporters,
  },
  {
    title: '日报统计',
    icon: 'i-ph-chart-bar-fill',
    tone: 'teal',
    path: '/strongBoderProtection/pointDailyReport/statistic/reportTotal',
    roles: administrators,
  },
  {
    title: '查获人员录入',
    icon: 'i-ph-user-plus-fill',
    tone: 'rose',
    path: '/strongBoderProtection/verifyPerson/submit/index',
    roles: reporters,
  },
  {
    title: '查获人员统计',
    icon: 'i-ph-chart-bar-fill',
    tone: 'rose',
    path: '/strongBoderProtection/verifyPerson/statistic/verifyPersonTotal',
    roles: administrators,
  },
]

/** Border staff reports, administrators read along; some do both. */
export const borderMenus = computed((): Menus => {
  // Without stored roles the section stays but is empty. Holding staff_01 and town_admin yields
  // all eight tiles, each once and in table order, because the filter runs over tiles and not over
  // roles.
  const held = storage.get('qbgfRoles') ?? []
  return { 强边固防: functions.filter(({ roles }) => held.some(({ code }) => roles.includes(code))) }
})
