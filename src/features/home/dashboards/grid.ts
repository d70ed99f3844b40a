import { homeFocusDataApi } from '../api'
import { dailyWork, defineDashboard } from '../dashboard'
import { disputes, events, persons, unsolved } from '../focusFigures'
import { tiles, tileTo } from '../tiles'

/** Grid members, whatever their role. */
export default defineDashboard(() => ({
  focus: {
    load: homeFocusDataApi.gridManager,
    rows: [
      [disputes, unsolved, events],
      [persons('帮扶对象'), persons('非正常上访'), null],
    ],
  },
  todo: [
    { ...dailyWork[0]!, title: '任务接收', path: '/pages/home/toDoReminder?pageTitle=任务接收' },
    ...dailyWork.slice(1, 3),
  ],
  menus: {
    常用功能: tiles(
      '矛盾纠纷排查化解上报',
      '案事件信息上报',
      tileTo('帮扶对象上报', '/grassrootsGovernance/needHelpPersonnel/firstEnter/add?grid=true'),
      '网格出租房服务管理',
      '网格外来人员服务管理',
      '汇编文件',
    ),
    专属功能: tiles('挂钩帮扶对象开展帮扶', '挂钩帮扶对象预警', '挂钩帮扶对象动态调整'),
  },
}))
