/*
 * Sets up the documents of the outreach and the reading matter on the law, together with the lists
 * of types, categories and columns they are sorted by. Documents and reading items draw their
 * region from the county organisations, which the tallies by region depend on. Both lists are
 * built newest first, with a fixed number of hours between entries. The answers look records up
 * here and change the documents in place.
 */
import type { BriefReport, PopularizeLaw } from '@/features/law-outreach/records'
import { defineRecords, HOUR, timeText } from '../machinery/world'
import { organisations } from '../prefecture/organisations'

export const types = [
  { value: 100, name: '新闻稿' },
  { value: 200, name: '通知文件' },
]
/**
 * type refers to a value in types, and value is what documents store as categoryCode. A category
 * with an unknown type would never be found by a search for a type.
 */
export const categories = [
  { value: 1, name: '工作新闻', type: 100, thumbnailId: 'picture-3' },
  { value: 2, name: '工作通知', type: 200, thumbnailId: 'picture-11' },
  { value: 3, name: '工作简报', type: 200, thumbnailId: 'picture-24' },
]

export interface StoredBrief extends BriefReport {
  regionCode: string
  categoryCode: number
  /**
   * The ids of the users who liked it, from which the zanNum sent out is counted.
   */
  likes: Set<string>
}

const subjects = [
  '普法宣讲走进村寨',
  '普法强基阶段工作情况',
  '“法律明白人”培训开班',
  '关于报送普法工作台账的通知',
]

/** Documents of the special action, written in the counties. */
export const briefs = defineRecords('briefs', (world, random) => {
  // properties 2 picks the counties. random.pick needs at least one of them, as org is read
  // without a check.
  const counties = [...organisations(world).values()].filter(
    ({ id, properties }) => properties === 2 && id.startsWith('org-'),
  )
  return Array.from({ length: 64 }, (_, index): StoredBrief => {
    const org = random.pick(counties)
    const category = random.pick(categories)
    // The documents lie 11 hours apart, so the oldest, at index 63, is 693 hours or almost 29 days
    // old.
    const time = timeText(world.now() - index * 11 * HOUR)
    // The newest document gets period 64 and the oldest 1. Indexes divisible by 9, from 0 to 63,
    // are unpublished: eight of the 64.
    return {
      id: `brief-${index + 1}`,
      title: random.pick(subjects),
      content: '各工作组深入村组，用身边事讲法，现将有关情况通报如下。',
      categoryCode: category.value,
      categoryName: category.name,
      thumbnailId: category.thumbnailId,
      reportPeriods: String(64 - index),
      reportOrgName: org.name,
      reporDate: time.slice(0, 10),
      fileList: [{ id: 'document-notice', name: '附件.pdf' }],
      createdByOrgName: org.name,
      createdByRegionName: org.region,
      regionCode: org.regionCode,
      publishTime: time,
      status: index % 9 ? 1 : 0,
      likes: new Set(),
      zanNum: 0,
      viewNum: random.int(3, 90),
    }
  })
})

const lawTypes = { '01': '案例库', '02': '法律资源库', '03': '简报动态' }
/**
 * The keys have a leading zero, so they keep the order in which they are written; keys like '1'
 * would be sorted as numbers.
 */
export const lawColumns = Object.entries(lawTypes).map(([type, name]) => ({ type, name }))

/** What there is to read about the law, by columns. */
export const lawItems = defineRecords('law-items', (world, random) => {
  // Every key of lawTypes needs a list here, because titles are picked without a check for a
  // missing one.
  const titles: Record<string, string[]> = {
    '01': ['高空抛物伤人，谁来赔？', '民间借贷没有借条怎么办', '彩礼返还纠纷案'],
    '02': ['《民法典》婚姻家庭编要点', '《治安管理处罚法》解读', '《反家庭暴力法》问答'],
    '03': ['普法小剧场：刷单骗局', '普法强基简报第 12 期'],
  }
  const counties = [...organisations(world).values()].filter(
    ({ id, properties }) => properties === 2 && id.startsWith('org-'),
  )
  return Array.from({ length: 45 }, (_, index): PopularizeLaw & { type: string; regionCode: string } => {
    // The columns take turns, which gives each of the three 15 of the 45 items. Column '03' falls
    // on indexes 2, 5, 8 and so on, and the odd ones among them, such as 5 and 11, carry a film
    // link.
    const type = lawColumns[index % 3]!.type
    const title = random.pick(titles[type]!)
    return {
      id: `law-${index + 1}`,
      type,
      title,
      content: `<p>${title}</p><p>遇到这类问题，先保留证据，再向村（社区）法律顾问或公共法律服务站咨询。</p>`,
      createdDate: timeText(world.now() - index * 17 * HOUR),
      image: `picture-${random.int(1, 60)}`,
      weixinmpUrl: type === '03' && index % 2 ? 'https://law.example.org/film' : '',
      regionCode: random.pick(counties).regionCode,
    }
  })
})
