import type { TobaccoEventReport } from '@/features/tobacco/records'
import { regionTree } from '../prefecture/regions'
import { defineRecords, timeText } from '../machinery/world'

const categories = [
  ['01', '咨询', ['新办烟草证需要哪些材料', '许可证到期如何延续', '经营地址变更怎么办理']],
  ['02', '投诉', ['网上订货系统经常无法登录，影响店里正常进货', '送货员态度恶劣', '订单缺货不告知']],
  ['03', '举报', ['学校门口便利店向未成年人售卖香烟', '有人无证销售卷烟', '集市上有疑似假烟']],
  ['04', '建议', ['建议增加乡镇送货频次', '建议开通微信订货']],
] as const

/** What the public has reported to the tobacco bureaus over the past weeks. */
export const tobaccoReports = defineRecords('tobacco-reports', (world, random) => {
  const counties = regionTree(world).children
  return Array.from({ length: 90 }, (_, index): TobaccoEventReport => {
    const [bizCategoryCode, bizCategoryName, contents] = random.pick(categories)
    const done = random.chance(index / 60)
    return {
      id: `tobacco-${index + 1}`,
      bizCategoryCode,
      bizCategoryName,
      content: random.pick(contents),
      regionCode: random.pick(counties).id,
      createdDate: timeText(world.now() - (index * 8 + random.int(1, 7)) * 3_600_000),
      delStatus: done ? 3 : random.chance(0.5) ? 1 : 0,
      flowStatus: done ? 0 : bizCategoryCode === '03' ? 21 : 31,
      flowStatusDesc: done ? '已办结' : bizCategoryCode === '03' ? '待初核' : '待甄别',
    }
  })
})

export const permits = defineRecords('permits', (world, random) =>
  Array.from({ length: 14 }, (_, index) => ({
    id: `permit-${index + 1}`,
    regionCode: random.pick(regionTree(world).children).id,
  })),
)

export const tobaccoNews = defineRecords('tobacco-news', (world, random) =>
  Array.from({ length: 46 }, (_, index) => ({
    id: `tobacco-news-${index + 1}`,
    column: random.pick(['zcfg', 'yczx'] as const),
    createdDate: timeText(world.now() - index * 30 * 3_600_000),
  })),
)
