/*
 * Defines a dashboard whose focus panel and menu are both chosen by the user's role id, in two
 * separate lookups. Each lookup has a fallback of its own, so a role may have a special menu and
 * still see the default panel.
 */
import { me } from '@/backend/me'
import { homeFocusDataApi } from '../api'
import { dailyWork, defineDashboard, type FocusPanel } from '../dashboard'
import {
  cases,
  disputes,
  disputesOfMonth,
  keyGrids,
  persons,
  renovations,
  solvedThisMonth,
  unsolved,
  watchedGrids,
} from '../focusFigures'
import { tiles } from '../tiles'

/** The party secretary and the deputy secretary. */
const deputy: FocusPanel = {
  load: homeFocusDataApi.townshipDeputy,
  rows: [
    [disputesOfMonth('当月矛盾纠纷'), solvedThisMonth, persons('帮扶对象'), persons('新增帮扶')],
    [cases, persons('失管漏控'), persons('非正常上访'), renovations],
  ],
}
/**
 * The second row names its figures in place; they have no path, hence no page behind them.
 */
const director: FocusPanel = {
  load: homeFocusDataApi.townshipDirector,
  rows: [
    [persons('帮扶对象'), persons('非正常上访'), keyGrids, watchedGrids],
    [
      { name: '重点网格发生命案', field: 'grid_type_2_homicide', unit: '人' },
      { name: '关注网格发生命案', field: 'grid_type_1_homicide', unit: '人' },
      { name: '常态网格发生命案', field: 'grid_type_0_homicide', unit: '人' },
    ],
  ],
}
/**
 * The panel for roles that panels does not list. Two spreads keep the name, field and path that
 * persons() gives and replace only its unit 人.
 */
const team: FocusPanel = {
  load: homeFocusDataApi.townshipTeam,
  rows: [
    [disputes, unsolved, disputesOfMonth('当月矛盾纠纷'), solvedThisMonth],
    [
      persons('帮扶对象'),
      { ...persons('新增帮扶'), unit: '起' },
      { ...persons('失管漏控'), unit: '名' },
      persons('非正常上访'),
    ],
  ],
}
/**
 * Both role 01 and role 03 share one panel object.
 */
const panels: Record<string, FocusPanel> = {
  xiangjizongzhizhongxin_01: deputy,
  xiangjizongzhizhongxin_03: deputy,
  xiangjizongzhizhongxin_06: director,
}

/**
 * Shared by the default menus and those of xiangjizongzhizhongxin_03, so a change here reaches
 * both.
 */
const linked = tiles('挂钩帮扶对象开展帮扶', '挂钩帮扶对象预警', '挂钩重点网格整治服务管理')
/**
 * Serves three roles in the table below.
 */
const centre = {
  常用功能: tiles(
    '矛盾纠纷研判分流',
    '网格区域社会治安研判分级管理',
    '帮扶对象分类管理审核',
    '案事件研判分流上报',
    '汇编文件',
  ),
  专属功能: tiles('离开辖区帮扶对象预警'),
}
const others = {
  常用功能: tiles('案事件转办督办', '矛盾纠纷转办督办反馈', '矛盾纠纷审批', '开展群防共治工作', '汇编文件'),
  专属功能: linked,
}
/**
 * Wider than panels: zongzhizhongxin_01 finds its menu here but no panel there, so it gets centre
 * together with team.
 */
const menus: Record<string, typeof others> = {
  xiangjizongzhizhongxin_01: {
    常用功能: tiles(
      '任务发布',
      '案事件催督办',
      '矛盾纠纷催督办',
      '案事件上报审核',
      '事权不在乡镇矛盾纠纷上报审核',
      '汇编文件',
    ),
    专属功能: tiles('挂钩帮扶对象开展帮扶', '挂钩帮扶对象预警'),
  },
  xiangjizongzhizhongxin_03: {
    常用功能: tiles(
      '矛盾纠纷转办审核',
      '案事件转办审核',
      '网格分级管理审核',
      '帮扶对象分类管理审核',
      '开展群防共治工作',
      '汇编文件',
    ),
    专属功能: linked,
  },
  xiangjizongzhizhongxin_06: centre,
  zongzhizhongxin_01: centre,
  zongzhizhongxin_03: centre,
}

/** Townships. */
export default defineDashboard(() => ({
  focus: { ...(panels[me.roleId] ?? team), more: true },
  todo: dailyWork,
  menus: menus[me.roleId] ?? others,
}))
