/*
 * Describes the live figures of one region as data: where they are asked for, how each answer is
 * renamed to figure fields, and which boxes show those fields. Every source pairs a request with a
 * function that picks its fields, so a field named in a box has to come out of one of the sources.
 * The memory keeps the last figures in a table on the phone, one row per user and organisation.
 * Region and user are read from `me` at the time of each request, not when the module loads.
 */
import dayjs from 'dayjs'
import { me } from '@/backend/me'
import { table } from '@/kit/tables'
import { workReportApi } from '../news/api'
import { homeOverviewApi } from './api'
import { totalBox, type Statistics } from './dashboard'
import { source, type FigureMemory, type Figures } from './figures'

/**
 * One row per user and organisation, so a new reading replaces the former one rather than building
 * a history.
 */
interface StaticRow {
  /** The user with his organisation. */
  userId: string
  /** When the figures were read. */
  localTime: string
  figures: Figures
}
/**
 * `userId` is the key of the table, and it must hold the combined text that `userId()` makes, not
 * the bare worker id.
 */
const rows = table<StaticRow>('home_page_static', 'userId')
/**
 * Joins worker and organisation with a space: worker 7 in organisation 12 gets the key "7 12", and
 * the same worker in organisation 13 gets a row of his own.
 */
const userId = () => `${me.workerId} ${me.org?.id}`

/** The last figures of each user of the phone, in each of his organisations. */
const memory: FigureMemory = {
  async read() {
    const row = await rows.get(userId())
    // Without a row the missing value itself is returned, so a caller must expect no figures at
    // the first visit.
    return row && { figures: row.figures, time: row.localTime }
  },
  write: (figures, time) => rows.put({ userId: userId(), localTime: time, figures }),
}

const regionCode = () => me.regionCode
/**
 * Without a period the spread adds nothing and the request covers all time. Only `totalElements`
 * of the answer is used below, so the limit of 10 does not cap the figure.
 */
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
      () => homeOverviewApi.queryAppOverview({ regionCode: regionCode() }),
      (data) => ({
        distNo: data.disputesAll,
        distNoDay: data.disputesDay,
        eventNo: data.eventAll,
        eventNoDay: data.eventDay,
        caseInfNo: data.caseAll,
        caseInfNoDay: data.caseDay,
        speciPersonNo: data.helpAll,
        speciPersonNoDay: data.helpRecordDay,
        gridNo: data.gridAll,
        gridRenovateNo: data.taskMainAll,
      }),
    ),
    source(workReports, ({ totalElements }) => ({ workReportNo: totalElements })),
    source(
      () => {
        // Worked out inside the request, so that an app left open past midnight asks for the new
        // day. It is the day by the phone's clock.
        const today = dayjs().format('YYYY-MM-DD')
        return workReports({ startTime: `${today} 00:00:00`, endTime: `${today} 23:59:59` })
      },
      ({ totalElements }) => ({ workReportNoDay: totalElements }),
    ),
  ],
  boxes: [
    totalBox('矛盾纠纷', '/grassrootsGovernance/statistical/disStatistic', ['distNo', 'distNoDay'], {
      label: '今日',
      path: '/disputesResolvePlatform/disputesQueryList/disputesQueryList?pageTitle=矛盾纠纷当日新增',
      within: ['day', 'reportTimeS', 'reportTimeE'],
    }),
    totalBox('案事件', '/grassrootsGovernance/statistical/eventStatistic', ['eventNo', 'eventNoDay'], {
      label: '今日',
      path: '/grassrootsGovernance/eventReport/reportingList/index?pageTitle=案事件当日新增',
      within: ['day', 'reportTimeS', 'reportTimeE'],
    }),
    totalBox(
      '三类案件',
      '/grassrootsGovernance/statistical/thirdCaseStatistic',
      ['caseInfNo', 'caseInfNoDay'],
      {
        label: '今日',
        path: '/grassrootsGovernance/worker/focusCase/casekList?pageTitle=三类案件当日新增',
        within: ['day', 'createTimeS', 'createTimeE'],
      },
    ),
    {
      title: '帮扶对象',
      path: '/grassrootsGovernance/statistical/needHelpPersonStatistic',
      cells: [
        { label: '帮扶对象', field: 'speciPersonNo' },
        {
          label: '帮扶记录',
          field: 'speciPersonNoDay',
          day: true,
          path: '/grassrootsGovernance/worker/needHelPersonnel/bizIdhelpList?today=true',
        },
      ],
    },
    totalBox(
      '工作动态',
      '/grassrootsGovernance/statistical/workReportStatistic',
      ['workReportNo', 'workReportNoDay'],
      {
        label: '今日',
        path: '/pages/workInformation/infoList?pageTitle=当日新增',
        ownRegion: true,
        within: ['day', 'startTime', 'endTime'],
      },
    ),
    {
      title: '网格整治',
      cells: [
        {
          label: '关注网格\n重点网格',
          field: 'gridNo',
          path: '/grassrootsGovernance/statistical/gridRenovate',
        },
        {
          label: '开展整治',
          field: 'gridRenovateNo',
          path: '/grassrootsGovernance/gridManagement/guagouGrid/taskAllList',
        },
      ],
    },
  ],
}
