import { storage } from '@/kit/storage'
import { pfqjApi } from '../../law-outreach/api'
import { workReportApi } from '../../news/api'
import { dailyWork, defineDashboard, totalBox } from '../dashboard'
import { source } from '../figures'
import type { FunctionTile } from '../tiles'

const region = () => ({ regionCode: storage.get('orgJCZL')?.regionCode ?? '' })

const menu: FunctionTile[] = [
  {
    title: '工作动态',
    icon: 'i-ph-newspaper-fill',
    tone: 'blue',
    path: '/pages/workInformation/infoList?type=普法强基',
  },
  {
    title: '专项文件',
    icon: 'i-ph-folder-open-fill',
    tone: 'amber',
    path: '/application/pfqj/zxwj/zxwjList',
  },
  {
    title: '任务清单',
    icon: 'i-ph-list-checks-fill',
    tone: 'green',
    path: '/grassrootsGovernance/superiorTask/pfqjTaskIndex',
    todo: 'homepageOtherToDo.taskSub',
  },
  {
    title: '帮扶对象管理',
    icon: 'i-ph-hand-heart-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/wenkong/needHelPersonnel/indexPfqj',
  },
  {
    title: '数据统计分析',
    icon: 'i-ph-chart-bar-fill',
    tone: 'teal',
    path: '/application/pfqj/sjtjfx/index',
  },
  {
    title: '案例库',
    icon: 'i-ph-gavel-fill',
    tone: 'purple',
    path: '/application/legalServices/lawPublicity/lawColumnKdsList',
  },
  {
    title: '法律资源库',
    icon: 'i-ph-scales-fill',
    tone: 'purple',
    path: '/application/legalServices/lawPublicity/lawColumnZykList',
  },
  {
    title: '简报动态、宣传视频库',
    icon: 'i-ph-video-fill',
    tone: 'orange',
    path: '/application/legalServices/lawPublicity/lawColumnList',
  },
  {
    title: '法律服务咨询',
    icon: 'i-ph-chats-circle-fill',
    tone: 'teal',
    path: '/application/pfqj/flzx/consulList',
    todo: 'homepageOtherToDo.adviceRecordCount',
  },
  { title: '汇编文件', icon: 'i-ph-books-fill', tone: 'blue', path: '/application/assemblyFile/index' },
]

/** The law-popularisation work group. */
export default defineDashboard(() => ({
  statistics: {
    title: '普法强基专项',
    more: '/application/pfqj/sjtjfx/index',
    sources: [
      source(
        () => pfqjApi.getBriefReportListByRegion(region()),
        ({ total, today }) => ({ workCount: total, workNew: today }),
      ),
      source(
        () => workReportApi.queryStaticByRegion(region()),
        ({ total, today }) => ({ reportCount: total, reportNew: today }),
      ),
      source(
        () => pfqjApi.queryPFDWByRegion(region()),
        ({ total }) => ({ staffCount: total, staffNew: 0 }),
      ),
    ],
    boxes: [
      totalBox('专项工作', '/application/pfqj/sjtjfx/zxwj', ['workCount', 'workNew']),
      totalBox('工作动态', '/application/pfqj/sjtjfx/gzdt', ['reportCount', 'reportNew']),
      totalBox('普法队伍', '/application/pfqj/sjtjfx/pfdw', ['staffCount', 'staffNew']),
    ],
  },
  todo: dailyWork,
  menus: { 常用功能: menu },
}))
