import type { EventReport } from '@/features/events/records'
import { spread } from '../spread'
import { defineRecords, timeText } from '../world'

/** What happens in a village, by type of event. */
const happenings = [
  ['治安隐患', '村口电杆倾斜存在安全隐患', '电杆受雨水冲刷向道路一侧倾斜，过往学生较多。'],
  ['治安隐患', '废弃厂房夜间有陌生人员聚集', '附近村民反映连续数晚听到吵闹声。'],
  ['消防隐患', '自建房楼道堆放杂物堵塞通道', '租户在楼道停放电动车并私拉电线充电。'],
  ['交通安全', '进村路段护栏被撞损坏', '护栏缺口约三米，外侧是河沟，夜间没有照明。'],
  ['盗窃', '农户家中三轮车被盗', '车辆停在院坝内，清晨发现丢失，已通知派出所。'],
  ['自然灾害', '连日降雨引发小型滑坡', '滑坡土石约二十方，堵住通组公路，无人员受伤。'],
  ['环境污染', '河道内倾倒建筑垃圾', '倾倒点在取水口上游，现场已拍照留存。'],
  ['打架斗殴', '集市摊主因占道发生打斗', '双方各有轻微擦伤，已劝离现场。'],
] as const
const levels = ['04', '04', '04', '04', '03', '03', '02', '01']

export const events = defineRecords('events', (world, random): EventReport[] =>
  spread(world, random, 2, (grid, number) => {
    const [eventType, title, content] = random.pick(happenings)
    return {
      id: `event-${number}`,
      title: grid.region + title,
      content,
      eventType,
      eventLevelCode: random.pick(levels),
      status: random.pick([0, 2, 2, 3]),
      reportTime: timeText(world.now() - random.int(1, 300 * 24 * 60) * 60_000),
      sourceOrgName: grid.name,
      regionCode: grid.regionCode,
      happenGridId: grid.id,
    }
  }),
)
