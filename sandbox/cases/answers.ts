/*
 * Answers the calls of three APIs (cases, events and the secretary's statistics) from the record
 * lists of a simulated world. Each handler gets the request and, where it needs one, the caller,
 * then reads or changes those shared lists. Case lists and statistics both filter through
 * casesFound, so they agree on what a condition means. A new case raises a push in the flow; later
 * calls move that push on through act, or list its steps through nodes.
 */
import { focusCase } from '@/features/cases/api'
import type { CaseRegionRank } from '@/features/cases/records'
import { eventworkout } from '@/features/events/api'
import { secretaryDataApi } from '@/features/statistics/api'
import { inAreaOf } from '../prefecture/area'
import { reportPerson } from '../care/entries'
import { refuseHelped } from '../care/persons'
import { grids } from '../grids/records'
import { events } from '../events/records'
import type { Counter } from '../machinery/counter'
import type { TakenStep } from '../machinery/flow'
import { regionFigures } from '../machinery/regionFigures'
import { newest } from '../machinery/newest'
import { paged, play, refuse, type Who } from '../machinery/play'
import { allRegions, liesIn } from '../prefecture/regions'
import { timeText, type World } from '../machinery/world'
import flow, { raise } from './flow'
import { casesFound } from './query'
import { alerts, cases, caseTypes, pushes, type CaseRecord, type Push } from './records'
import { watched } from './rows'

/** How many persons are involved in cases. */
const peopleIn = ({ rows }: Counter<CaseRecord>) =>
  rows.reduce((sum, { caseInfPartyList }) => sum + caseInfPartyList.length, 0)

/**
 * Fits where the request carries the id of the push itself; the moves below carry a sourceId,
 * which act hands to the flow as the id of a step.
 */
const pushOf = (world: World, id: string) =>
  pushes(world).find((push) => push.id === id) ?? refuse('该推送不存在')

/**
 * The same text is stored as content and as note. The move must be one that the flow knows for the
 * step, so names such as 上报 and 办结 have to change here and in the flow together.
 */
function act(who: Who, id: string, move: string, content: string) {
  flow.take(who, id, move, { content, note: content })
  return null
}

/** Steps as lists show them, the newest first. */
function nodes(taken: TakenStep<Push>[], { filter = '', page, limit }: Record<string, string>) {
  // A step that is still open has no time of completion, so it is sorted by its creation instead.
  const timeOf = ({ done, createdDate }: TakenStep<Push>) => done?.time ?? createdDate
  // Searches the whole push as JSON, so a name among the parties of the nested case counts as well
  // as the warning text. An empty filter keeps every step, since any string includes the empty
  // one.
  const found = taken.filter(({ record }) => JSON.stringify(record).includes(filter))
  return paged(newest(found, timeOf).map(flow.node), { page, limit })
}

export default [
  ...play(focusCase, {
    queryCaseList: (asked, who) =>
      paged(casesFound(who, asked).rows, { sorts: '-createdDate', page: asked.page, limit: asked.limit }),
    viewCaseDetail: ({ id }, { world }) =>
      cases(world).find((found) => found.id === id) ?? refuse('该案件不存在'),
    // The checks stand before the first change: a refused request leaves grid, pushes and cases as
    // they were.
    addCase(given, who) {
      const { world, user, org } = who
      // One suitable role at any of the user's posts is enough.
      if (!user.posts.some(({ roleIds }) => roleIds.includes('case_role1'))) refuse('您没有录入案件的权限')
      const type = caseTypes.find(({ innerId }) => innerId === given.caseTypeId) ?? refuse('请选择案件类别')
      if (!allRegions(world).has(given.happenRegionCode)) refuse('请选择案发地')
      const { happenTime, happenRegion, happenGridId, happenGridName, happenAddress, caseInfo } = given
      // The id joins the time and the number of cases, so two cases entered in the same
      // millisecond still differ: with 120 cases the first ends in -120, the next in -121. Parties
      // and files are copied field by field, which keeps other fields of the request out of the
      // record.
      const added = {
        id: `case-${world.now()}-${cases(world).length}`,
        createdDate: timeText(world.now()),
        caseTypeValue: type.innerId,
        caseTypeText: type.text,
        caseType: type.innerId,
        happenTime,
        happenRegion,
        happenGridId,
        happenGridName,
        happenAddress,
        caseInfo,
        regionCode: given.happenRegionCode,
        orgId: org.id,
        orgName: org.name,
        userName: user.name,
        caseInfPartyList: given.caseInfPartyVOList.map(({ name, certificateCode, mobile, address }) => ({
          name,
          certificateCode,
          mobile,
          address,
        })),
        caseInfFileList: given.caseInfFileList.map(({ id, name }) => ({ fileId: id, fileName: name })),
      }
      // Keeps the grid's count in step with its cases; a case without a grid changes no count.
      // Cases are drawn from this count, so they must be drawn before it rises. The id above has
      // already asked for them; otherwise the new case would be counted once more by the drawing.
      const grid = grids(world).find(({ id }) => id === happenGridId)
      if (grid) grid.caseNo = (grid.caseNo ?? 0) + 1
      // Its push comes first: pushes that nobody has asked for yet are drawn from the cases that there are.
      raise(who, added)
      cases(world).push(added)
      return null
    },

    queryRankByXz: ({ code, limit }, who) =>
      watched
        .count(who.world)
        .townships(code)
        .slice(0, limit)
        .map(({ code: regionCode, name: region, found }): CaseRegionRank => {
          // Rests on the order of caseTypes: the first kind fills the Zaxxzs figures, the second
          // Djdo, the third Gysh. Another order in the dictionary would swap the figures without
          // any error.
          const [zaxxzs, djdo, gysh] = caseTypes.map(({ innerId }) => found.ofType(innerId))
          return {
            region,
            regionCode,
            ajzs: found.total,
            ajzsZaxxzs: zaxxzs!.total,
            ajzsDjdo: djdo!.total,
            ajzsGysh: gysh!.total,
            sarsZaxxzs: peopleIn(zaxxzs!),
            sarsDjdo: peopleIn(djdo!),
            sarsGysh: peopleIn(gysh!),
          }
        }),

    // Leaves out the nested case, and sets the limit to the number found so that one page holds
    // them all.
    queryCaseInfWarningList: ({ bizId }, { world }) => {
      const found = pushes(world).filter((push) => push.bizId === bizId)
      return paged(
        found.map(({ caseInf: _, ...push }) => push),
        { limit: found.length },
      )
    },
    queryCaseInfWarningDaiBanList: (asked, who) => nodes(flow.waiting(who), asked),
    queryCaseInfWarningYiBanList: (asked, who) => nodes(flow.handled(who), asked),
    queryCaseInfDealTimeLine: ({ id }, { world }) => flow.timeline(world, pushOf(world, id)),

    // Where 上报 leads depends on the step: from 10011 to 10021, from 10021 to 10031. Step 10031 has
    // no such move.
    warningShangBao: ({ sourceId, note: content }, who) => act(who, sourceId, '上报', content),
    warningBanJie: ({ sourceId, note: content }, who) => act(who, sourceId, '办结', content),
    dealWarningTask: ({ sourceId, note: content }, who) => act(who, sourceId, '任务办理', content),
    finishWarningTask: ({ sourceId, note: content }, who) => act(who, sourceId, '任务结束', content),
    publishWarningTask(given, who) {
      flow.giveTask(who, '发布任务', given)
      return null
    },
    // Every person is checked before anything moves, so one refusal leaves the push where it is
    // and nobody is reported.
    warningTurnNeedHelp({ sourceId, note, helpResidents }, who) {
      for (const { idCard } of helpResidents) refuseHelped(who.world, who.org.regionCode, idCard)
      // Moves the push before the reports, so a failing move reports nobody. The names go on a
      // line of their own below the note: for 甲 and 乙 it reads 转帮扶对象：甲、乙.
      act(who, sourceId, '转帮扶', `${note}\n转帮扶对象：${helpResidents.map(({ name }) => name).join('、')}`)
      for (const person of helpResidents)
        reportPerson(who, { ...person, remark: note }, { formSource: '三类案件推送', formSourceCode: 1 })
      return null
    },

    // An empty regionCode falls back to the caller's own region. The filter needs to match just
    // one of address, reason and handling, so an alert with empty handleInfo can still be found.
    queryPoliceCaseInfList: ({ regionCode, happenGridId, filter = '', page, limit }, { world, org }) =>
      paged(
        alerts(world).filter(
          (alert) =>
            liesIn(alert.regionCode, regionCode || org.regionCode) &&
            (!happenGridId || alert.happenGridId === happenGridId) &&
            [alert.policeSituationAddress, alert.policeSituationReason, alert.handleInfo].some((text) =>
              text.includes(filter),
            ),
        ),
        { page, limit, sorts: '-createdDate' },
      ),
    viewPoliceCaseInfDetail: ({ id }, { world }) =>
      alerts(world).find((alert) => alert.id === id) ?? refuse('该警情不存在'),
  }),

  ...play(eventworkout, {
    getEventListCurrentOrg: ({ happenGridId, ...page }, { world, org }) =>
      paged(
        inAreaOf(world, org, events(world), 'happenGridId').filter(
          (event) => !happenGridId || event.happenGridId === happenGridId,
        ),
        { sorts: '-reportTime', page: page.page, limit: page.limit },
      ),
  }),

  ...play(secretaryDataApi, {
    // Drops the request's happenRegionCode and region, and puts the one chosen region in their
    // place. The cases found and the region given to regionFigures then agree.
    secretaryCaseInfAll({ regionCode, happenRegionCode: _, region: __, ...asked }, who) {
      const region = regionCode || who.org.regionCode
      return regionFigures(region, who, casesFound(who, { ...asked, happenRegionCode: region }), (found) => {
        // Takes the kinds in the same order as queryRankByXz. The people figures add up the
        // parties of each case, so someone involved in two cases counts twice.
        const [zaxxzs, djdo, gysh] = caseTypes.map(({ innerId }) => found.ofType(innerId))
        return {
          allCaseCount: found.total,
          allPeopleCount: peopleIn(found),
          zaxxzsCaseCount: zaxxzs!.total,
          zaxxzsPeopleCount: peopleIn(zaxxzs!),
          djdoCaseCount: djdo!.total,
          djdoPeopleCount: peopleIn(djdo!),
          gyshCaseCount: gysh!.total,
          gyshPeopleCount: peopleIn(gysh!),
        }
      })
    },
  }),
]
