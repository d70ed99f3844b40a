import { focusCase } from '@/features/cases/api'
import type { CaseInf, CaseRegionRank } from '@/features/cases/records'
import { eventworkout } from '@/features/events/api'
import { secretaryDataApi } from '@/features/statistics/api'
import { inAreaOf } from '../prefecture/area'
import { refuseKnown, reportPerson } from '../care/entries'
import { grids } from '../grids/records'
import { events } from '../events/records'
import type { TakenStep } from '../machinery/flow'
import { organisations } from '../prefecture/organisations'
import { paged, play, refuse, type Who } from '../machinery/play'
import { allRegions, liesIn } from '../prefecture/regions'
import { timeText, type World } from '../machinery/world'
import flow, { raise } from './flow'
import { casesFound } from './query'
import { alerts, cases, caseTypes, pushes, type Push } from './records'

/** Cases, or persons involved in them, by kind. */
const casesOf = (found: CaseInf[], type: string) =>
  found.filter(({ caseTypeValue }) => caseTypeValue === type)
const peopleIn = (found: CaseInf[]) =>
  found.reduce((sum, { caseInfPartyList }) => sum + caseInfPartyList.length, 0)

const pushOf = (world: World, id: string) =>
  pushes(world).find((push) => push.id === id) ?? refuse('该推送不存在')

function act(who: Who, id: string, move: string, content: string) {
  flow.take(who, id, move, { content, note: content })
  return null
}

/** Steps as lists show them, the newest first. */
function nodes(taken: TakenStep<Push>[], { filter = '', page, limit }: Record<string, string>) {
  const timeOf = ({ done, createdDate }: TakenStep<Push>) => done?.time ?? createdDate
  const found = taken.filter(({ record }) => JSON.stringify(record).includes(filter))
  return paged(found.sort((a, b) => timeOf(b).localeCompare(timeOf(a))).map(flow.node), { page, limit })
}

export default [
  ...play(focusCase, {
    queryCaseList: (asked, who) =>
      paged(casesFound(who, asked), { sorts: '-createdDate', page: asked.page, limit: asked.limit }),
    viewCaseDetail: ({ id }, { world }) =>
      cases(world).find((found) => found.id === id) ?? refuse('该案件不存在'),
    addCase(given, who) {
      const { world, user, org } = who
      if (!user.posts.some(({ roleIds }) => roleIds.includes('case_role1'))) refuse('您没有录入案件的权限')
      const type = caseTypes.find(({ innerId }) => innerId === given.caseTypeId) ?? refuse('请选择案件类别')
      if (!allRegions(world).has(given.happenRegionCode)) refuse('请选择案发地')
      const { happenTime, happenRegion, happenGridId, happenGridName, happenAddress, caseInfo } = given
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
      cases(world).push(added)
      const grid = grids(world).find(({ id }) => id === happenGridId)
      if (grid) grid.caseNo = (grid.caseNo ?? 0) + 1
      raise(who, added)
      return null
    },

    queryRankByXz: ({ code, limit }, who) =>
      [...allRegions(who.world).values()]
        .filter(({ id, level }) => level === 3 && liesIn(id, code))
        .map(({ id, name }): CaseRegionRank => {
          const found = casesFound(who, { happenRegionCode: id })
          const [zaxxzs, djdo, gysh] = caseTypes.map(({ innerId }) => casesOf(found, innerId))
          return {
            region: name,
            regionCode: id,
            ajzs: found.length,
            ajzsZaxxzs: zaxxzs!.length,
            ajzsDjdo: djdo!.length,
            ajzsGysh: gysh!.length,
            sarsZaxxzs: peopleIn(zaxxzs!),
            sarsDjdo: peopleIn(djdo!),
            sarsGysh: peopleIn(gysh!),
          }
        })
        .sort((a, b) => b.ajzs - a.ajzs)
        .slice(0, limit),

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

    warningShangBao: ({ sourceId, note: content }, who) => act(who, sourceId, '上报', content),
    warningBanJie: ({ sourceId, note: content }, who) => act(who, sourceId, '办结', content),
    dealWarningTask: ({ sourceId, note: content }, who) => act(who, sourceId, '任务办理', content),
    finishWarningTask: ({ sourceId, note: content }, who) => act(who, sourceId, '任务结束', content),
    publishWarningTask(given, who) {
      flow.giveTask(who, '发布任务', given)
      return null
    },
    warningTurnNeedHelp({ sourceId, note, helpResidents }, who) {
      refuseKnown(who.world, helpResidents)
      act(who, sourceId, '转帮扶', `${note}\n转帮扶对象：${helpResidents.map(({ name }) => name).join('、')}`)
      for (const person of helpResidents)
        reportPerson(who, { ...person, remark: note }, { formSource: '三类案件推送', formSourceCode: 1 })
      return null
    },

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
    secretaryCaseInfAll({ regionCode, happenRegionCode: _, region: __, ...asked }, who) {
      const { world, org } = who
      const region = allRegions(world).get(regionCode || org.regionCode) ?? refuse('区划不存在')
      // Below a village lie its grids.
      const grids = [...organisations(world).values()].filter(
        ({ id, properties, regionCode }) =>
          properties === 5 && regionCode === region.id && (!asked.reGrid || asked.reGrid === id),
      )
      const areas = [
        ...[region, ...region.children].map(({ id, name }) => ({ id, name, at: { happenRegionCode: id } })),
        ...grids.map(({ id, name }) => ({ id, name, at: { happenRegionCode: region.id, reGrid: id } })),
      ]
      return areas.map(({ id, name, at }) => {
        const found = casesFound(who, { ...asked, ...at })
        const [zaxxzs, djdo, gysh] = caseTypes.map(({ innerId }) => casesOf(found, innerId))
        return {
          region: id,
          regionName: name,
          levelType: 'lowLevel',
          allCaseCount: found.length,
          allPeopleCount: peopleIn(found),
          zaxxzsCaseCount: zaxxzs!.length,
          zaxxzsPeopleCount: peopleIn(zaxxzs!),
          djdoCaseCount: djdo!.length,
          djdoPeopleCount: peopleIn(djdo!),
          gyshCaseCount: gysh!.length,
          gyshPeopleCount: peopleIn(gysh!),
        }
      })
    },
  }),
]
