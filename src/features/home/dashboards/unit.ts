import { me } from '@/backend/me'
import { homeFocusDataApi } from '../api'
import { dailyWork, defineDashboard } from '../dashboard'
import { disputes, disputesOfMonth, ownPersons, solvedThisMonth, unsolved } from '../focusFigures'
import { tiles, type Menus } from '../tiles'

/** Units of a county or the prefecture have no persons and grids of their own to care for. */
const countyMenus: Menus = { 常用功能: tiles('矛盾纠纷排查化解上报', '案事件信息处置上报', '汇编文件') }
const townMenus: Menus = {
  常用功能: tiles(
    '矛盾纠纷排查化解上报',
    '案事件信息处置上报',
    '帮扶对象上报',
    '行业场所排查评估治理',
    '汇编文件',
  ),
  专属功能: tiles('挂钩帮扶对象开展帮扶', '挂钩帮扶对象预警', '挂钩重点网格整治服务管理'),
}

/** Member units. */
export default defineDashboard(() => ({
  focus: {
    load: homeFocusDataApi.townshipMember,
    rows: [
      [disputes, unsolved, disputesOfMonth('当月矛盾纠纷', '当月纠纷'), solvedThisMonth],
      [ownPersons('帮扶对象'), ownPersons('新增帮扶'), ownPersons('非正常上访'), ownPersons('失管漏控')],
    ],
  },
  todo: dailyWork,
  menus: me.tier === 'township' ? townMenus : countyMenus,
}))
