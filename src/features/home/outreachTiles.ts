import { functions, menusFrom } from './tiles'

/** The law-popularisation action, for the home tab and the apps tab. */
export const outreachTiles = menusFrom({
  工作动态: {
    icon: 'i-ph-newspaper-fill',
    tone: 'blue',
    path: '/pages/workInformation/infoList?type=普法强基',
  },
  专项文件: {
    icon: 'i-ph-folder-open-fill',
    tone: 'amber',
    path: '/application/pfqj/zxwj/zxwjList',
  },
  任务清单: {
    icon: 'i-ph-list-checks-fill',
    tone: 'green',
    path: '/grassrootsGovernance/superiorTask/pfqjTaskIndex',
    todo: 'homepageOtherToDo.taskSub',
  },
  帮扶对象管理: {
    icon: 'i-ph-hand-heart-fill',
    tone: 'rose',
    path: '/grassrootsGovernance/wenkong/needHelPersonnel/indexPfqj',
  },
  数据统计分析: {
    icon: 'i-ph-chart-bar-fill',
    tone: 'teal',
    path: '/application/pfqj/sjtjfx/index',
  },
  案例库: {
    icon: 'i-ph-gavel-fill',
    tone: 'purple',
    path: '/application/legalServices/lawPublicity/lawColumnKdsList',
  },
  法律资源库: {
    icon: 'i-ph-scales-fill',
    tone: 'purple',
    path: '/application/legalServices/lawPublicity/lawColumnZykList',
  },
  '简报动态、宣传视频库': {
    icon: 'i-ph-video-fill',
    tone: 'orange',
    path: '/application/legalServices/lawPublicity/lawColumnList',
  },
  法律服务咨询: {
    icon: 'i-ph-chats-circle-fill',
    tone: 'teal',
    path: '/application/pfqj/flzx/consulList',
    todo: 'homepageOtherToDo.adviceRecordCount',
  },
  汇编文件: functions.汇编文件,
})
