import { computed } from 'vue'
import { me } from '@/backend/me'
import { outreachTiles } from '../outreachTiles'
import { menusFrom, type Menus } from '../tiles'

const tiles = menusFrom({
  社区法律服务站: {
    icon: 'i-ph-house-line-fill',
    tone: 'blue',
    path: '/application/legalServices/serviceStation/stationList',
  },
  咨询进度: {
    icon: 'i-ph-clock-countdown-fill',
    tone: 'teal',
    path: '/application/legalServices/consultation/consulRecords',
  },
  服务管理: {
    icon: 'i-ph-chats-circle-fill',
    tone: 'green',
    path: '/application/legalServices/lawyer/consulList',
  },
  积分管理: { icon: 'i-ph-star-fill', tone: 'amber', path: '/application/legalServices/lawyer/integral' },
  个人信息: {
    icon: 'i-ph-identification-card-fill',
    tone: 'purple',
    path: '/application/legalServices/lawyer/information',
  },
})

/** The tasks of the action are among those that governance counts. */
const work = [...outreachTiles('工作动态', '专项文件'), { ...outreachTiles('任务清单')[0]!, todo: undefined }]

/** The law-popularisation action and legal services, for everybody; some tiles belong to its work group or to lawyers. */
export const outreachMenus = computed((): Menus => ({
  专项工作: me.isInOutreachGroup ? [...work, ...outreachTiles('法律服务咨询')] : work,
  数据统计分析: outreachTiles('数据统计分析'),
  普法资源库: outreachTiles('案例库', '法律资源库', '简报动态、宣传视频库'),
  法律服务: me.isLawyer
    ? tiles('社区法律服务站', '咨询进度', '服务管理', '积分管理', '个人信息')
    : tiles('社区法律服务站', '咨询进度'),
}))
