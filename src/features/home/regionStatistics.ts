import dayjs from 'dayjs'
import { storage } from '@/kit/storage'
import { table } from '@/kit/tables'
import { workReportApi } from '../news/api'
import { homeLiveDataApi } from '../statistics/api'
import type { Statistics } from './dashboard'
import { source, type FigureMemory, type Figures } from './figures'

interface StaticRow {
  userId: string
  figures: Figures
  /** When they were read. */
  localTime: string
}
const rows = table<StaticRow>('home_page_static', 'userId')
const userId = () => storage.get('userid') ?? ''

/** The last figures of each user of the phone. */
const memory: FigureMemory = {
  async read() {
    const row = await rows.get(userId())
    return row && { figures: row.figures, time: row.localTime }
  },
  write: (figures) =>
    rows.put({ userId: userId(), figures, localTime: dayjs().format('YYYY-MM-DD HH:mm:ss') }),
}

const regionCode = () => storage.get('orgJCZL')?.regionCode ?? ''
const workReports = (period?: { startTime: string; endTime: string }) =>
  workReportApi.getWorkList({ page: 1, limit: 10, regionCode: regionCode(), ...period })

/** Live figures of the region, for the prefecture and the leaders of a county. */
export const regionStatistics: Statistics = {
  title: '实时数据',
  more: '/grassrootsGovernance/dataCenter/index',
  memory,
  costly: true,
  sources: [
    source(
      () => homeLiveDataApi.queryAppOverview({ regionCode: regionCode() }),
      (overview) => ({ ...overview }),
    ),
    source(workReports, ({ totalElements }) => ({ workReportNo: totalElements })),
    source(
      () => {
        const today = dayjs().format('YYYY-MM-DD')
        return workReports({ startTime: `${today} 00:00:00`, endTime: `${today} 23:59:59` })
      },
      ({ totalElements }) => ({ workReportNoDay: totalElements }),
    ),
  ],
  boxes: [
    {
      title: '矛盾纠纷',
      path: '/grassrootsGovernance/statistical/disStatistic',
      cells: [
        { label: '总数', field: 'disputesAll' },
        {
          label: '今日',
          field: 'disputesDay',
          day: true,
          path: '/disputesResolvePlatform/disputesQueryList/disputesQueryList?pageTitle=矛盾纠纷当日新增',
          within: ['day', 'reportTimeS', 'reportTimeE'],
        },
      ],
    },
    {
      title: '案事件',
      path: '/grassrootsGovernance/statistical/eventStatistic',
      cells: [
        { label: '总数', field: 'eventAll' },
        {
          label: '今日',
          field: 'eventDay',
          day: true,
          path: '/grassrootsGovernance/eventReport/reportingList/index?pageTitle=案事件当日新增',
          within: ['day', 'reportTimeS', 'reportTimeE'],
        },
      ],
    },
    {
      title: '三类案件',
      path: '/grassrootsGovernance/statistical/thirdCaseStatistic',
      cells: [
        { label: '总数', field: 'caseAll' },
        {
          label: '今日',
          field: 'caseDay',
          day: true,
          path: '/grassrootsGovernance/worker/focusCase/casekList?pageTitle=三类案件当日新增',
          within: ['day', 'createTimeS', 'createTimeE'],
        },
      ],
    },
    {
      title: '帮扶对象',
      path: '/grassrootsGovernance/statistical/needHelpPersonStatistic',
      cells: [
        { label: '帮扶对象', field: 'helpAll' },
        {
          label: '帮扶记录',
          field: 'helpRecordDay',
          day: true,
          path: '/grassrootsGovernance/worker/needHelPersonnel/bizIdhelpList?today=true',
        },
      ],
    },
    {
      title: '工作动态',
      path: '/grassrootsGovernance/statistical/workReportStatistic',
      cells: [
        { label: '总数', field: 'workReportNo' },
        {
          label: '今日',
          field: 'workReportNoDay',
          day: true,
          path: '/pages/workInformation/infoList?pageTitle=当日新增',
          within: ['day', 'startTime', 'endTime'],
        },
      ],
    },
    {
      title: '网格整治',
      cells: [
        {
          label: '关注网格\n重点网格',
          field: 'gridAll',
          path: '/grassrootsGovernance/statistical/gridRenovate',
        },
        {
          label: '开展整治',
          field: 'taskMainAll',
          path: '/grassrootsGovernance/gridManagement/guagouGrid/taskAllList',
        },
      ],
    },
  ],
}
