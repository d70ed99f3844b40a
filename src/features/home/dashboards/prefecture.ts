/*
 * Defines a dashboard of regional statistics and daily work whose menu follows the user's role.
 */
import { me } from '@/backend/me'
import { dailyWork, defineDashboard } from '../dashboard'
import { regionStatistics } from '../regionStatistics'
import { tiles, tileTo, type Menus } from '../tiles'

/**
 * Keyed by role id; a role missing here falls back to the staff menu below.
 */
const leaders: Menus = {
  zhoujizongzhizhongxin_01: tiles('任务发布', '汇编文件'),
  zhoujizongzhizhongxin_02: tiles('任务发布', '矛盾纠纷催督办', '案事件催督办', '汇编文件'),
}
const staff = tiles(
  '矛盾纠纷研判分流',
  tileTo('案事件研判分流', '/grassrootsGovernance/eventReport/eventhandle/index'),
  '矛盾纠纷催督办',
  '案事件催督办',
  '汇编文件',
)

/** The prefecture. */
export default defineDashboard(() => ({
  statistics: regionStatistics,
  todo: dailyWork,
  menus: { 常用功能: leaders[me.roleId] ?? staff },
}))
