import { me } from '@/backend/me'
import { homeFocusDataApi } from '../api'
import { dailyWork, defineDashboard } from '../dashboard'
import { disputes, events, failed, keyGrids, persons, watchedGrids } from '../focusFigures'
import { tiles } from '../tiles'

/** Villages and communities. */
export default defineDashboard(() => ({
  focus: {
    load: homeFocusDataApi.village,
    rows: [
      [keyGrids, watchedGrids, persons('帮扶对象'), persons('非正常上访')],
      [disputes, failed, events, null],
    ],
  },
  todo: dailyWork.slice(0, 3),
  menus: {
    常用功能: ['cun_role1', 'cun_role8'].includes(me.roleId)
      ? tiles(
          '矛盾纠纷排查化解上报',
          '案事件信息、处置上报',
          '帮扶对象上报',
          '开展群防共治工作',
          '行业场所服务管理',
          '汇编文件',
        )
      : tiles('案事件信息处置上报', '帮扶对象上报', '群防共治任务管理', '矛盾纠纷排查化解上报', '汇编文件'),
    专属功能: tiles('挂钩帮扶对象开展帮扶', '挂钩帮扶对象预警', '挂钩重点网格整治服务管理'),
  },
}))
