import {
  borderDictApi,
  borderOcrApi,
  borderStatApi,
  checkPointReportApi,
  dailyWorkReportApi,
  damageReportApi,
  seizedPersonApi,
} from '@/features/border/api'
import type { DailyWorkSummary, DailyWorkSums, NamedCount } from '@/features/border/records'
import { IdCard } from '@/ui/idCard'
import { paged, play, refuse, type Who } from '../machinery/play'
import { DAY, timeText } from '../machinery/world'
import { allRegions, liesIn } from '../prefecture/regions'
import { holderOf } from '../recognition/cards'
import {
  borderDictionaries,
  borderRegionOf,
  cityName,
  householdRegions,
  type BorderDictionary,
} from './dictionaries'
import { border, checkPoints, reportedBy, type DailyWork, type Seized } from './records'

interface Asked {
  userId?: string | undefined
  regionCode?: string | undefined
  startTime?: string | undefined
  endTime?: string | undefined
  filter?: string | undefined
}

/** Somebody's reports, and those of a region, which is the caller's unless he names one of the two. */
function chosen<Row extends { userId: string; regionCode: string; reporterDate: string }>(
  rows: Row[],
  { userId, regionCode, startTime, endTime, filter }: Asked,
  { org }: Who,
  words: (row: Row) => string[] = () => [],
) {
  const [from, to] = [startTime?.slice(0, 10) || '0', endTime?.slice(0, 10) || '9']
  return rows.filter((row) => {
    const day = row.reporterDate.slice(0, 10)
    return (
      (!userId || row.userId === userId) &&
      ((userId && !regionCode) || liesIn(row.regionCode, regionCode || org.regionCode)) &&
      day >= from &&
      day <= to &&
      (!filter || words(row).some((word) => word.includes(filter)))
    )
  })
}

const byId = <Row extends { id: string }>(rows: Row[], id: string) =>
  rows.find((row) => row.id === id) ?? refuse('记录不存在')

/** What a new report says about who sends it; only reporters may. */
function newReport({ world, user, org }: Who) {
  if (!user.borderRoles?.some((role) => ['director_01', 'staff_01'].includes(role))) refuse('没有填报权限')
  return reportedBy(user, org, world.now())
}

const sum = <Field extends string>(rows: Record<Field, number>[], field: Field) =>
  rows.reduce((total, row) => total + row[field], 0)

/** How often each text stands in the rows, most often first. */
function countBy<Row>(rows: Row[], textOf: (row: Row) => string): NamedCount[] {
  const counts = new Map<string, number>()
  for (const row of rows) counts.set(textOf(row), (counts.get(textOf(row)) ?? 0) + 1)
  return [...counts].map(([name, ct]) => ({ name, ct })).sort((a, b) => b.ct - a.ct)
}
const countByEntry = <Row>(rows: Row[], dictionary: BorderDictionary, codeOf: (row: Row) => string) =>
  borderDictionaries[dictionary].map(({ dictLabel: name, dictValue: code }) => ({
    code,
    name,
    ct: rows.filter((row) => codeOf(row) === code).length,
  }))

const totalsOf = (rows: { userId: string }[]) => ({
  total: rows.length,
  personTotal: new Set(rows.map(({ userId }) => userId)).size,
})

const sumsOf = (works: DailyWork[]): DailyWorkSums => ({
  patrolSum: sum(works, 'patrolCount'),
  screeningSum: sum(works, 'screeningCount'),
  visitsSum: sum(works, 'visitsCount'),
  disputesFoundSum: sum(works, 'disputesFoundCount'),
  disputesResolvedSum: sum(works, 'disputesResolvedCount'),
  foundProblemSum: works.reduce((total, { foundProblemList }) => total + foundProblemList!.length, 0),
  needHelpProblemSum: works.reduce(
    (total, { needHelpProblemList }) => total + needHelpProblemList!.length,
    0,
  ),
})

/** One day of a region: which units have reported, and what they did. */
function dayOf(day: string, regionCode: string | undefined, who: Who) {
  const works = chosen(border(who.world).works, { regionCode, startTime: day, endTime: day }, who)
  const due = checkPoints(who.world).filter((unit) =>
    liesIn(unit.regionCode, regionCode || who.org.regionCode),
  )
  const reported = new Map(works.map(({ orgId, reporterOrg }) => [orgId, reporterOrg]))
  const silent = due.filter(({ id }) => !reported.has(id))
  const summary: DailyWorkSummary = {
    settleDate: day.replaceAll('-', ''),
    createdDate: `${day} 00:00:00`,
    hasOrgCount: reported.size,
    hasNotOrgCount: silent.length,
    ...sumsOf(works),
  }
  return { summary, reported, silent }
}
const dayText = (settleDate: string) => settleDate.replace(/(\d{4})(\d\d)(\d\d)/, '$1-$2-$3')

function days({ slrqq, slrqz, lxdzXZ, regionCode, ...page }: Record<string, string | undefined>, who: Who) {
  const first = border(who.world).works.reduce(
    (earliest, { createdDate }) => (createdDate < earliest ? createdDate : earliest),
    timeText(who.world.now()),
  )
  const found: { day: string }[] = []
  for (let time = who.world.now(); timeText(time) >= first.slice(0, 10); time -= DAY) {
    const day = timeText(time).slice(0, 10)
    if (day >= (slrqq || '0') && day <= (slrqz || '9')) found.push({ day })
  }
  const { content, ...totals } = paged(found, page)
  return { ...totals, content: content.map(({ day }) => dayOf(day, lxdzXZ || regionCode, who).summary) }
}

const ages = [
  ['18岁以下', 0, 17],
  ['18-30岁', 18, 30],
  ['31-45岁', 31, 45],
  ['46-60岁', 46, 60],
  ['60岁以上', 61, 200],
] as const

function ageGroupOf({ ryIdCard }: Seized) {
  const age = IdCard(ryIdCard, 3)
  return ages.find(([, from, to]) => age >= from && age <= to)?.[0]
}

const seizedIn = (query: Asked, who: Who) => chosen(border(who.world).seized, query, who)
const damagesIn = (query: Asked, who: Who) => chosen(border(who.world).damages, query, who)
/** "0" for a report with problems, as the lists are asked for. */
const flagOf = (problems: unknown[] | null) => (problems?.length ? '0' : '1')
/** Whether a region of the country lies in another: pairs of zeros at its end stand for all below it. */
const isWithin = (code: string, region: string) => code.startsWith(region.replace(/(00)+$/, ''))

export default [
  ...play(damageReportApi, {
    queryDamageReportList: ({ categoryCode, damageDegreeCode, page, limit, sorts, ...query }, who) =>
      paged(
        chosen(border(who.world).damages, query, who, ({ reporter, reporterOrg, content }) => [
          reporter,
          reporterOrg,
          content,
        ]).filter(
          (row) =>
            (!categoryCode || row.categoryCode === categoryCode) &&
            (!damageDegreeCode || row.damageDegreeCode === damageDegreeCode),
        ),
        { page, limit, sorts },
      ),
    addDamageReport({ imageFilesList, videoFilesList, ...damage }, who) {
      const report = newReport(who)
      const { damages } = border(who.world)
      const read = ({ id: fileId, name }: { id: string; name: string }) => ({ fileId, name })
      damages.push({
        ...report,
        ...damage,
        id: `damage-${damages.length + 1}`,
        regionCode: damage.fromRegionCode || report.regionCode,
        imageFilesList: imageFilesList.map(read),
        videoFilesList: videoFilesList.map(read),
      })
    },
    viewDamageReportDetail: ({ id }, { world }) => byId(border(world).damages, id),
    queryTotal: (query, who) => totalsOf(damagesIn(query, who)),
    queryGroupDamageDegree: (query, who) =>
      countBy(damagesIn(query, who), ({ damageDegreeName }) => damageDegreeName),
    queryGroupDamageCategory: (query, who) =>
      countByEntry(
        damagesIn(query, who),
        'd9419310-6844-4c01-8f7f-6dfac024d25d',
        ({ categoryCode }) => categoryCode,
      ),
    queryOrgHasReport: (query, who) =>
      countBy(damagesIn(query, who), ({ reporterOrg }) => reporterOrg).slice(0, 5),
    queryPersonHasReport(query, who) {
      const rows = damagesIn(query, who)
      return countBy(rows, ({ userId }) => userId)
        .slice(0, 5)
        .map(({ name: userId, ct }) => {
          const { reporter: userName, reporterOrg: orgName } = rows.find((row) => row.userId === userId)!
          return { userId, userName, orgName, ct }
        })
    },
  }),

  ...play(dailyWorkReportApi, {
    queryDailyWorkReportList: ({ izFound, izNeedHelp, page, limit, sorts, ...query }, who) =>
      paged(
        chosen(border(who.world).works, query, who, ({ reporter, reporterOrg }) => [
          reporter,
          reporterOrg,
        ]).filter(
          (row) =>
            (!izFound || flagOf(row.foundProblemList) === izFound) &&
            (!izNeedHelp || flagOf(row.needHelpProblemList) === izNeedHelp),
        ),
        { page, limit, sorts },
      ),
    addDailyWorkReport(work, who) {
      const { works } = border(who.world)
      works.push({ ...work, ...newReport(who), id: `work-${works.length + 1}` })
    },
    viewDailyWorkReportDetail: ({ id }, { world }) => byId(border(world).works, id),
    queryTotal(query, who) {
      const works = chosen(border(who.world).works, query, who)
      return { ...totalsOf(works), ...sumsOf(works) }
    },
    queryDailyPage: days,
    queryDailyDetail: ({ settleDate, regionCode }, who) =>
      dayOf(dayText(settleDate), regionCode, who).summary,
    queryIzHasOrgPage({ izUpThis, settleDate, regionCode, page, limit }, who) {
      const { reported, silent } = dayOf(dayText(settleDate), regionCode, who)
      const units =
        izUpThis === '0'
          ? [...reported].map(([id, orgName]) => ({ id, orgName }))
          : silent.map(({ id, name }) => ({ id, name }))
      return paged<{ id: string; name?: string; orgName?: string }>(units, { page, limit })
    },
  }),

  ...play(checkPointReportApi, {
    queryPointReportList: ({ page, limit, sorts, ...query }, who) =>
      paged(
        chosen(border(who.world).points, query, who, ({ reporter, reporterOrg }) => [reporter, reporterOrg]),
        { page, limit, sorts },
      ),
    addPointReport({ checkPointReportFileIds, ...point }, who) {
      const { reporterDate: _, ...report } = newReport(who)
      const { points } = border(who.world)
      const files = checkPointReportFileIds.map((id) => ({ id }))
      points.push({ ...point, ...report, files, id: `point-${points.length + 1}` })
    },
    viewPointReportDetail: ({ id }, { world }) => byId(border(world).points, id),
    queryTotal(query, who) {
      const points = chosen(border(who.world).points, query, who)
      return {
        chuQinCount: sum(points, 'chuQinCount'),
        minJingCount: sum(points, 'minJingCount'),
        minBingCount: sum(points, 'minBingCount'),
        zhengFuJggbCount: sum(points, 'zhengFuJggbCount'),
        otherCount: sum(points, 'otherCount'),
        heChaGWRYCount: sum(points, 'heChaGWRYCount'),
        heChaGWCLCount: sum(points, 'heChaGWCLCount'),
        quanFanRYCount: sum(points, 'quanFanRYCount'),
        zhuaHuoYTDRYCount: sum(points, 'zhuaHuoYTDRYCount'),
      }
    },
    queryDailyPage: days,
  }),

  ...play(seizedPersonApi, {
    queryVerifyPersonList(
      { page, limit, sorts, hjRegionCode, ryxz, ysfs, fangXiang, ageGroup, ...query },
      who,
    ) {
      const { seized } = border(who.world)
      const isKnownSearch = Boolean(query.filter && !page)
      const found = isKnownSearch
        ? seized.filter(({ ryIdCard }) => ryIdCard === query.filter)
        : chosen(seized, query, who, ({ name, ryIdCard, ryMobile }) => [name, ryIdCard, ryMobile])
      return paged(
        found
          .filter(
            (row) =>
              (!hjRegionCode || isWithin(row.hjRegionCode, hjRegionCode)) &&
              (!ryxz || row.ryxz === ryxz) &&
              (!ysfs || row.ysfs === ysfs) &&
              (!fangXiang || String(row.fangXiang) === fangXiang) &&
              (!ageGroup || ageGroupOf(row) === ageGroup),
          )
          .map((row) => ({ ...row, ryxzDesc: row.ryxzName })),
        { page, limit, sorts },
      )
    },
    addVerifyPerson(person, who) {
      const report = newReport(who)
      const { seized } = border(who.world)
      if (seized.some(({ ryIdCard }) => ryIdCard === person.ryIdCard)) refuse('系统中已有该人员信息')
      const title = `${report.reporterOrg}查获${person.name}`
      seized.push({ ...person, ...report, title, id: `seized-${seized.length + 1}` })
    },
    viewVerifyPersonDetail({ id }, { world }) {
      const { ryIdCard: idCard, cjryFileIds, ...row } = byId(border(world).seized, id)
      return {
        ...row,
        idCard,
        age: IdCard(idCard, 3),
        genderDesc: row.gender === 1 ? '男' : '女',
        ryxzDesc: row.ryxzName,
        ysfsDesc: row.ysfsName,
        reporterTime: row.createdDate,
        files: cjryFileIds.map((id) => ({ id })),
      }
    },
    queryTotal: (query, who) => ({ personTotal: seizedIn(query, who).length }),
    queryCjryInfoRYXZ: (query, who) => countByEntry(seizedIn(query, who), 'cjry_xz', ({ ryxz }) => ryxz),
    queryCjryInfoYSFS: (query, who) => countByEntry(seizedIn(query, who), 'cjry_ysfs', ({ ysfs }) => ysfs),
    queryCjryInfoYRFX(query, who) {
      const rows = seizedIn(query, who)
      return ['上行', '下行'].map((name, index) => ({
        code: String(index + 1),
        name,
        ct: rows.filter(({ fangXiang }) => fangXiang === index + 1).length,
      }))
    },
    queryCjryInfoYRHJ(query, who) {
      const rows = seizedIn(query, who)
      // By city, as the numbers of identity cards tell it; what lies below one counts there.
      return countBy(rows, ({ hjRegionCode }) => hjRegionCode.slice(0, 4)).map(({ name: city, ct }) => ({
        code: city.padEnd(12, '0'),
        name: cityName(who.world, city) ?? rows.find((row) => row.hjRegionCode.startsWith(city))!.hjRegion,
        ct,
      }))
    },
    queryCjryInfoAGE(query, who) {
      const rows = seizedIn(query, who).map(ageGroupOf)
      return ages.map(([name]) => ({ code: name, name, ct: rows.filter((group) => group === name).length }))
    },
  }),

  ...play(borderDictApi, {
    getChildList: ({ parentId }) => borderDictionaries[parentId as BorderDictionary] ?? [],
    getChildListByFatherValue: ({ fatherValue }) => borderDictionaries[fatherValue as BorderDictionary] ?? [],
    // Reports name townships, never villages.
    getAreaList: ({ pid }, { world }) =>
      allRegions(world)
        .get(pid)
        ?.children.filter(({ level }) => level < 4)
        .map((region) => borderRegionOf(region, 3)) ?? [],
    getAreaListByRegionName: ({ regionCode }, { world }) =>
      householdRegions(world)
        .flatMap((region) => [region, ...(region.children ?? [])])
        .filter(({ id }) => regionCode && id === regionCode.padEnd(12, '0'))
        .map(({ id, shortName }) => ({ id, shortName })),
    getAreaListOutside: (_, { world }) => householdRegions(world),
  }),

  ...play(borderOcrApi, {
    baiDuOCRByRXM({ fileId }, who) {
      const { name, idCard } = holderOf(fileId, who)
      const hj = '岚江自治州'
      return {
        name,
        idCard,
        gender: IdCard(idCard, 2) === '男' ? 1 : 2,
        nation: '01',
        nationValue: '汉族',
        hj,
        hjRegion: hj,
        hjRegionCode: '990800000000',
      }
    },
  }),

  ...play(borderStatApi, {
    queryCategoryGroup: ({ regionCode }, { world }) => [
      { id: 6, ct: checkPoints(world).filter((unit) => liesIn(unit.regionCode, regionCode)).length },
    ],
  }),
]
