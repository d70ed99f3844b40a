/*
 * Invents the work reports of a world and defines how their authors are shown. For each report a
 * random user is picked, authorOf gives his name, organisation and region, and the region then
 * decides the point on the map and the address. Texts come from told by category, likes and
 * comments from one shared draw of readers. The news answers use authorOf as well when somebody
 * adds a report, so invented and added ones carry the same author fields.
 */
import type { ReportComment, ReportLike, WorkReport } from '@/features/news/records'
import { defineRecords, HOUR, timeText, type World } from '../machinery/world'
import { pointOf } from '../map/places'
import { organisations, type Organisation } from '../prefecture/organisations'
import { allRegions } from '../prefecture/regions'
import { users, type User } from '../prefecture/users'

/**
 * Likes and comments are required here, so handlers can search and extend them without checking
 * that they exist.
 */
export interface StoredReport extends WorkReport {
  createdDate: string
  jcOrgId: string
  regionCode: string
  zans: ReportLike[]
  comments: ReportComment[]
}

export const workForms = ['集中宣讲', '入户宣传', '法律咨询', '以案释法', '发放资料'].map((name, index) => ({
  name,
  value: index + 1,
}))

/**
 * Keyed by category code. Each code that workReports can draw needs an entry, since the lookup
 * there does not expect a gap.
 */
const told: Record<number, [title: string, content: string][]> = {
  0: [
    [
      '入户走访独居老人',
      '今天走访独居老人6户，逐户查看了用电用火安全，帮两户更换了老化插座，并登记了子女的联系电话。',
    ],
    [
      '沿河隐患点巡查',
      '雨后对辖区沿河住户和滑坡隐患点巡查一遍，暂未发现险情，已提醒群众夜间不要在河道边停留。',
    ],
    ['邻里纠纷回访', '对上周调解成功的宅基地纠纷进行回访，双方都已按协议移开了堆放的石料，关系缓和。'],
    ['校园周边巡逻', '上下学时段在小学门口维持秩序，劝离占道摊贩3处，和校方约定了雨天的接送路线。'],
  ],
  1: [
    [
      '普法进村寨：讲《民法典》',
      '利用赶集日在村委会门口摆放展板，现场解答土地承包、婚姻家庭、民间借贷等方面的问题。',
    ],
    ['反诈宣传到田间', '趁群众在地头休息，用身边的案例讲了刷单返利和冒充公检法两类骗局，发放宣传册。'],
  ],
  2: [['抵边巡查', '沿界河步行巡查8公里，检查拦阻设施完好，向沿线住户讲解了举报奖励办法。']],
}
const answers = ['辛苦了！', '做得细，值得学习。', '注意安全。', '这个办法好，我们村也试一下。']

/** How somebody stands beside what he wrote. */
export function authorOf(
  world: World,
  user: User,
  org: Organisation = organisations(world).get(user.current.orgId)!,
) {
  return {
    reporter: user.name,
    reporterId: user.id,
    avatarUrl: user.face ?? '',
    jcOrgId: org.id,
    jcOrgName: org.name,
    fromDeptName: org.name,
    regionCode: org.regionCode,
  }
}

export const workReports = defineRecords('work-reports', (world, random) => {
  // Leaves out users whose current organisation is unknown, because authorOf takes it for granted
  // that its default organisation exists.
  const all = [...users(world).values()].filter(({ current }) => organisations(world).has(current.orgId))
  return Array.from({ length: 240 }, (_, index): StoredReport => {
    const user = random.pick(all)
    const author = authorOf(world, user)
    // The second draw applies to the 40 percent left over: about 60 percent get category 0, 28
    // percent category 1 and 12 percent category 2.
    const categoryCode = random.chance(0.6) ? 0 : random.chance(0.7) ? 1 : 2
    const [title, content] = random.pick(told[categoryCode]!)
    // Steps of 3 hours with 1 or 2 added keep the list newest first: index 10 is 31 or 32 hours
    // old, index 11 is 34 or 35.
    const time = timeText(world.now() - (index * 3 + random.int(1, 2)) * HOUR)
    const readers = Array.from({ length: random.int(0, 3) }, () => random.pick(all))
    // The same user can be drawn twice, and the Set drops the repeat, as both draws give the same
    // object. That keeps one like per user, which the switching of likes depends on.
    const zans = [...new Set(readers)].map(({ id, name }) => ({ fromUid: id, fromUname: name }))
    // The first reader just likes, so three readers give at most two comments. Somebody drawn
    // twice may comment twice.
    const comments = readers.slice(1).map(({ id, name }, at) => ({
      id: `comment-${index + 1}-${at + 1}`,
      fromUid: id,
      fromUname: name,
      toUname: '',
      content: random.pick(answers),
    }))
    const { lng, lat } = pointOf(world, author.regionCode)
    return {
      id: `report-${index + 1}`,
      title,
      content,
      categoryCode,
      ...author,
      address: allRegions(world).get(author.regionCode)?.name ?? '',
      geometryWktX: lng,
      geometryWktY: lat,
      filesList: Array.from({ length: random.int(0, 3) }, (_, at) => ({
        fileId: `picture-${random.int(1, 60)}`,
        fileName: `照片${at + 1}.jpg`,
      })),
      videoFilesList: [],
      zans,
      zansNum: zans.length,
      comments,
      commentsNum: comments.length,
      viewNum: random.int(readers.length, 60),
      reporterDate: time,
      createdDate: time,
      ...(categoryCode === 1 && {
        audienceCount: random.int(8, 120),
        workFormDesc: random.pick(workForms).name,
        workReportKeyPersonList: [{ categoryName: '重点青少年', personCount: random.int(0, 6) }],
      }),
    }
  })
})
