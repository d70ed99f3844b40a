/*
 * Composes the home tab for counties from me.roleId, which is looked up in leaders twice: once to
 * choose between statistics and the focus panel, and once for the menu. A dashboard thus has one
 * of the two panels, never both, and the daily work is the same for everybody.
 */
import { me } from '@/backend/me'
import { homeFocusDataApi } from '../api'
import { dailyWork, defineDashboard, type FocusPanel } from '../dashboard'
import { disputes, disputesOfMonth, persons, renovations, solvedThisMonth, unsolved } from '../focusFigures'
import { regionStatistics } from '../regionStatistics'
import { tiles, tileTo, type Menus } from '../tiles'

const focus: FocusPanel = {
  load: homeFocusDataApi.cityDirector,
  more: true,
  rows: [
    [
      { ...disputes, path: '/grassrootsGovernance/statistical/disStatistic' },
      unsolved,
      disputesOfMonth('当月纠纷'),
      solvedThisMonth,
    ],
    [
      persons('帮扶对象', '/grassrootsGovernance/statistical/needHelpPersonStatistic'),
      persons('非正常上访'),
      renovations,
      { name: '命案数', field: 'homicide', unit: '起' },
    ],
  ],
}

/**
 * Adding a role here changes more than its tiles: it also swaps the focus panel for the regional
 * statistics.
 */
const leaders: Menus = {
  xianshizongzhizhongxin_01: tiles(
    '任务发布',
    '案事件上报审核',
    '事权不在县市矛盾纠纷上报审核',
    '案事件催督办',
    '矛盾纠纷催督办',
    '汇编文件',
  ),
  xianshizongzhizhongxin_02: tiles(
    '任务发布',
    '矛盾纠纷转办审核',
    '案事件转办审核',
    '矛盾纠纷催督办',
    '案事件催督办',
    '汇编文件',
  ),
}
const staff = tiles(
  tileTo('矛盾纠纷研判分流', '/disputesResolvePlatform/handleList/handleWaitList?pageTitle=矛盾纠纷研判分流'),
  '案事件研判分流',
  '矛盾纠纷催督办',
  '案事件催督办',
  '汇编文件',
)

/** Counties and cities; their two leaders see the live figures of the region. */
export default defineDashboard(() => ({
  ...(leaders[me.roleId] ? { statistics: regionStatistics } : { focus }),
  todo: dailyWork,
  menus: { 常用功能: leaders[me.roleId] ?? staff },
}))
