/*
 * Invents what the public has reported to the tobacco bureaus and offers the operations that
 * create, rate and urge such reports. `inventReports` builds each report with `take`, then `goOn`
 * plays its handling through `act` under a clock set in the past. `cases` keeps reports and
 * urgings in one record, because `urge` writes into the timeline of the report it concerns.
 * `take`, `rate` and `urge` take the time from the world they are given, so the same code serves
 * backdated and present actions.
 */
import type {
  NewTobaccoReport,
  SentFile,
  TobaccoDudaoRecord,
  TobaccoEventReport,
} from '@/features/tobacco/records'
import type { Random } from '../machinery/random'
import { defineRecords, HOUR, timeText, type World } from '../machinery/world'
import { somePictures } from '../files/store'
import { organisations } from '../prefecture/organisations'
import { allRegions } from '../prefecture/regions'
import { colleagues, users, type User } from '../prefecture/users'
import { act, asRead, bureauOf, dueIn, firstStep, PREFECTURE_BUREAU, tell, type Handled } from './handling'

/**
 * Code, name and sample texts. '03' needs no texts, since `fitting` uses the wording of the
 * offence for it.
 */
const categories = [
  ['01', '咨询', ['新办烟草证需要哪些材料', '许可证到期如何延续', '经营地址变更怎么办理']],
  ['02', '投诉', ['网上订货系统经常无法登录，影响店里正常进货', '送货员态度恶劣', '订单缺货不告知']],
  ['03', '举报', []],
  ['04', '建议', ['建议增加乡镇送货频次', '建议开通微信订货']],
] as const
/** Offences by kind; the last is one of a county's own bureau. */
const offences = [
  ['无证经营', '学校门口的便利店没有烟草证也在卖烟'],
  ['销售假烟', '集市上有人卖疑似假烟'],
  ['销售走私烟', '小卖部卖没有中文标识的外烟'],
  ['非法运输烟草', '夜里有面包车往村里运成箱的卷烟'],
  ['针对县(市)局的举报', '县局工作人员检查时收了商户的烟'],
] as const

/** A new report, as its backend completes it. */
export function take(world: World, user: User, id: string, sent: NewTobaccoReport): Handled {
  // Only the pictures are kept, with `id` and `name` renamed to `fileId` and `fileName`; the other
  // three file lists are left out of the report.
  const { videoFileList: _, audioFileList: __, otherFileList: ___, imageFileList, ...told } = sent
  const report: Handled = {
    ...told,
    imageFileList: imageFileList.map(({ id: fileId, name: fileName }) => ({ fileId, fileName })),
    id,
    name: user.name,
    mobile: user.account,
    createdDate: timeText(world.now()),
    delStatus: 0,
    delStatusDesc: '待受理',
    flowStatus: firstStep(sent),
    flowStatusDesc: '',
    reporterId: user.id,
    handlers: [],
    timeline: [],
  }
  // Can only be filled in now, because `dueIn` works on the finished report with its first
  // `flowStatus`.
  report.flowStatusDesc = dueIn(report)!.waits
  const org = organisations(world).get(user.current.orgId)!
  report.timeline.push({
    opTime: report.createdDate,
    step: '填报',
    opOrg: org.name,
    op: user.name,
    content: sent.content,
    timelineFileList: null,
  })
  return report
}

/** Takes a report some steps further, one or two a day, until now or until somebody lets it lie. */
function goOn(world: World, random: Random, report: Handled) {
  // Handling starts from the moment of filing, and `time` only moves forward, so the steps come in
  // order.
  let time = new Date(report.createdDate).getTime()
  const staff = colleagues(world, bureauOf(report))
  // Each round goes on with a chance of 85 percent; the rest of the reports are left lying at
  // their present step.
  while (random.chance(0.85)) {
    const due = dueIn(report)
    time += random.int(9, 40) * HOUR
    // Stops when no step is due or the next one would lie in the future. `dueIn` is asked afresh
    // each round because `act` moves the report on.
    if (!due || time > world.now()) break
    // Option 1 is taken in about one of eight steps, but not at '审核'.
    act({ ...world, now: () => time }, random.pick(staff), report, {
      option: due.step !== '审核' && random.chance(0.12) ? 1 : 0,
      content: due.usual,
      huifuContent: report.replyContent || due.usual,
    })
  }
  // Only reports with `delStatus` 3 in categories '02' and '03' get a rating, and of those about
  // half.
  if (report.delStatus !== 3 || !['02', '03'].includes(report.bizCategoryCode) || random.chance(0.5)) return
  rate({ ...world, now: () => time + HOUR }, report, random.pick(['满意', '基本满意']), '处理及时，感谢！')
}

/**
 * Replaces the handling state by 9 and stamps the rating. It doesn't check whether the report may
 * be rated; that is up to the caller.
 */
export function rate(world: World, report: TobaccoEventReport, result: string, content: string) {
  Object.assign(report, {
    delStatus: 9,
    delStatusDesc: '已评价',
    pingJiaTime: timeText(world.now()),
    pingJiaResult: result,
    pingJiaContent: content,
  })
}

/**
 * The region code is carried along with the record, taken from the report.
 */
type Urging = TobaccoDudaoRecord & { regionCode: string }

/** The supervision centre urges a bureau to go on with a report. */
export function urge(
  world: World,
  user: User,
  report: Handled,
  { content, files = [], id }: { content: string; files?: SentFile[]; id: string },
): Urging {
  const bureau = organisations(world).get(bureauOf(report))!
  // Changes the report itself by adding to its timeline. The urging is only returned, so the
  // caller has to store it.
  tell(world, user, report, { step: '督导', content, files: asRead(files) })
  // The state, names and recipients are fixed at the moment of urging; `typeDesc` doesn't follow
  // later progress of the report.
  return {
    id,
    tobaccoEventReportId: report.id,
    regionCode: report.regionCode,
    bizCategoryCode: report.bizCategoryCode,
    bizCategoryName: report.bizCategoryName,
    typeDesc: report.delStatus === 0 ? '未受理' : dueIn(report) ? '未办结' : '已办结',
    dudaoUserName: user.name,
    dudaoTime: timeText(world.now()),
    content,
    targetRecordList: colleagues(world, bureau.id).map((one) => ({
      targetUserId: one.id,
      targetOrgName: bureau.name,
      targetUserName: one.name,
    })),
  }
}

const cases = defineRecords('tobacco-cases', (world, random) => {
  const reports = inventReports(world, random)
  const staff = colleagues(world, PREFECTURE_BUREAU)
  const supervisor =
    staff.find(({ posts }) => posts.some(({ roleIds }) => roleIds.includes('dckpzx_head'))) ?? staff[0]!
  // Late means that a step is still due after more than 9 days, 216 hours. Report index 35 is at
  // most 215 hours old and index 36 at least 217, so candidates start at `tobacco-37`.
  const late = reports.filter(
    (report) => dueIn(report) && world.now() - new Date(report.createdDate).getTime() > 9 * 24 * HOUR,
  )
  // At most six are urged, 5 hours ago for the first and 105 hours ago for the sixth, which gives
  // the order newest first.
  const urgings = late.slice(0, 6).map((report, index) =>
    urge({ ...world, now: () => world.now() - (index * 20 + 5) * HOUR }, supervisor, report, {
      id: `urging-${index + 1}`,
      content: '该件已超期，请尽快办理并回复群众。',
    }),
  )
  return { reports, urgings }
})
/** What the public has reported to the tobacco bureaus over the past weeks, the newest first. */
export const tobaccoReports = (world: World) => cases(world).reports
/** What the supervision centre has urged, the newest first. */
export const urgings = (world: World) => cases(world).urgings

function inventReports(world: World, random: Random) {
  const townships = [...allRegions(world).values()].filter(({ level }) => level === 3)
  // Reporters come from organisations and grids; people whose current post is in a unit are left
  // out.
  const people = [...users(world).values()].filter(({ current }) => /^(org|grid)-/.test(current.orgId))
  const demo = people.find(({ current }) => current.roleId === 'wg_02')!
  return Array.from({ length: 110 }, (_, index): Handled => {
    const [bizCategoryCode, bizCategoryName, contents] = random.pick(categories)
    // Indexes 0, 9, 18 and so on belong to the demo grid member, so that this account has reports
    // of its own.
    const user = index % 9 ? random.pick(people) : demo
    // The organisation of the reporter, stored as `orgId`; the region fields come from the village
    // the report is about.
    const home = organisations(world).get(user.current.orgId)!
    // Every third report is about the demo county.
    const township = index % 3 ? random.pick(townships) : townships.find(({ id }) => id.startsWith('990821'))!
    const village = random.pick(township.children)
    // Codes are compared as text, which leaves '02' and '03'. A quarter of those are directed
    // against the bureau itself.
    const isAgainstBureau = bizCategoryCode > '01' && bizCategoryCode < '04' && random.chance(0.25)
    // Index 4 is the offence by a county's own bureau, so the ordinary draw stops at 3.
    const kind = isAgainstBureau ? 4 : random.int(0, 3)
    const [offence, told] = offences[kind]!
    /** Offences, and what is said about a bureau, have words of their own. */
    const fitting = (usual: string) =>
      bizCategoryCode === '03' ? told : isAgainstBureau ? '县局窗口办证拖了一个月没有答复' : usual
    // Slots of 6 hours with 1 to 5 hours of scatter never overlap, so `tobacco-1` is the newest
    // and the list needs no sorting.
    const time = world.now() - (index * 6 + random.int(1, 5)) * HOUR
    const report = take({ ...world, now: () => time }, user, `tobacco-${index + 1}`, {
      title: `${user.name}涉烟信息填报`,
      bizCategoryCode,
      bizCategoryName,
      reportTypeCode: bizCategoryCode === '03' ? `0${kind + 1}` : '',
      reportTypeName: bizCategoryCode === '03' ? offence : '',
      isXsJbts: isAgainstBureau ? 0 : 1,
      content: fitting(random.pick(contents)),
      region: village.name,
      regionCode: village.id,
      address: `${allRegions(world).get(township.pid)!.name}${township.name}${village.name}`,
      coordinate: { lat: '', lng: '' },
      mapType: 2,
      anonymousStatus: 1,
      orgId: home.id,
      orgName: home.name,
      imageFileList: random.chance(0.5) ? somePictures(random).map((id) => ({ id, name: `${id}.png` })) : [],
      videoFileList: [],
      audioFileList: [],
      otherFileList: [],
    })
    // Changes the report in place, so it must run before the report is returned.
    goOn(world, random, report)
    return report
  })
}
