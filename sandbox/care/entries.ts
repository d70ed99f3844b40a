/*
 * Keeps the reports of people proposed for the ledger and leads them through two decisions to the
 * end. The first reports are derived from persons already in the ledger and from residents of
 * their grids. The flow writes its step back into each report as status and text, so the two stay
 * in line. Other code should read the list through reports, and add to it through reportPerson.
 */
import type {
  FirstEntryReport,
  NeedHelpConfirmed,
  NeedHelpResident,
  SentPerson,
} from '@/features/care/records'
import type { ResponsiblePerson } from '@/features/responsible/records'
import { defineFlow } from '../machinery/flow'
import type { Who } from '../machinery/play'
import { residents } from '../prefecture/residents'
import { defineRecords, HOUR, timeText, type World } from '../machinery/world'
import { needHelpPersons, shareOf } from './records'

/** Somebody reported for the ledger, with what was decided on him last. */
export interface Report extends NeedHelpConfirmed {
  entryOrgId: string
  person?: SentPerson
  responsible: ResponsiblePerson[]
}

/** Where reports come from, by the level of who makes them. */
export const sources: Record<number, string> = { 4: '村社区上报', 5: '网格上报', 6: '成员单位上报' }
const reasons = [
  '近期失业，家中老人患病，情绪低落，建议纳入帮扶。',
  '独居，行动不便，子女长期在外，需要定期探望。',
  '与邻居多次争吵，言语过激，担心矛盾激化。',
  '刑满释放返乡，暂无收入来源，需要就业帮助。',
  '因征地补偿多次到乡政府反映，思想工作难做。',
]

/** Neighbours of those in the ledger are reported now; some who are in it came this way. */
const stored = defineRecords('reports', (world, random): Report[] => {
  const known = new Set(needHelpPersons(world).map(({ idCard }) => idCard))
  // A later resident of the same grid replaces an earlier one, so one candidate remains for each
  // grid. The next line drops him if he is in the ledger already.
  const unknown = new Map([...residents(world).values()].map((resident) => [resident.gridId, resident]))
  for (const [gridId, { idCard }] of unknown) if (known.has(idCard)) unknown.delete(gridId)

  // The first person handled in a grid takes its candidate, who becomes an open report. The
  // candidate is then removed, so the next person of that grid is reported himself, as a finished
  // case.
  function report(neighbour: NeedHelpResident, index: number): Report {
    const { levelId, levelName, detailSet, region, regionCode, reGridId, reGridName } = neighbour
    // Needs at least one class on the person, as the first one is taken without a check.
    const { id: detailId, name: detailName } = detailSet[0]!
    const reported = unknown.get(reGridId)
    unknown.delete(reGridId)
    const { name, idCard, mobile } = reported ?? neighbour
    const remark = random.pick(reasons)
    const person = {
      name,
      idCard,
      mobile,
      remark,
      certificateType: '1',
      levelId,
      levelName,
      detailId,
      detailName,
      region,
      regionCode,
      reGridId,
      reGridName,
    }
    // Open reports wait at the first step twice as often as at the second. Persons already in the
    // ledger are at the end.
    const flowStatus = reported ? random.pick([0, 0, 1]) : 2
    // Among the open reports, those at index 3, 10, 17 and so on count as pushed.
    const isPushed = Boolean(reported) && index % 7 === 3
    // Open reports are hours old, at most three days, and finished ones go back as far as 90 days.
    const since = reported ? random.int(5, 72) * HOUR : random.int(5, 90) * 24 * HOUR
    // Source and organisation follow the same parity: an even index gives the village and its
    // region, an odd one the grid. Only decided reports carry a reason, the person sent and those
    // responsible.
    return {
      ...person,
      id: `report-${index + 1}`,
      flowStatus,
      flowStatusDesc: '',
      certificateTypeDesc: '居民身份证',
      formSource: isPushed ? '三类案件推送' : sources[4 + (index % 2)]!,
      formSourceCode: isPushed ? 1 : 2,
      createdDate: timeText(world.now() - since),
      entryOrgId: index % 2 ? reGridId : `org-${regionCode}`,
      ...(flowStatus
        ? { izHelp: 0, izHelpDesc: '是', helpReason: `经走访核实，${remark}` }
        : { izHelpDesc: '待确认', helpReason: '' }),
      helpReasonFileList: flowStatus ? [{ id: `picture-${random.int(1, 60)}`, name: '' }] : [],
      ...(flowStatus && { person: { ...person, detailList: [detailId] } }),
      responsible: flowStatus ? neighbour.responsiblePeopleList : [],
    }
  }
  // The five responsible people are required because a decided report takes them over. The index
  // given to report counts only the persons left by this filter.
  return needHelpPersons(world)
    .filter(
      ({ reGridId, regionCode, responsiblePeopleList }) =>
        reGridId && responsiblePeopleList.length === 5 && random.chance(shareOf(regionCode)),
    )
    .map(report)
})

/**
 * The numbers are also positions in the list of steps in seed, so both must keep the same order.
 */
const states = {
  centre: [0, '待综治中心研判'],
  deputy: [1, '待政法副书记审批'],
  end: [2, '已办结'],
} as const

/** The way into the ledger. What each of the two decides stands in the report. */
export const entryFlow = defineFlow(stored, {
  name: 'entry',
  first: 'centre',
  steps: {
    centre: {
      name: '综治中心主任研判',
      at: 'township',
      roles: ['townCentre'],
      todo: 'BFDX_RG',
      days: 3,
      moves: { decide: 'deputy' },
    },
    deputy: {
      name: '政法副书记审批',
      at: 'township',
      roles: ['townDeputy'],
      todo: 'BFDX_RG',
      days: 3,
      moves: { decide: 'end' },
    },
  },
  title: ({ name }) => name,
  regionCode: ({ regionCode }) => regionCode,
  start: ({ createdDate }) => createdDate,
  // The person sent and those responsible are kept out of what the flow hands on.
  payload: ({ record: { person: _, responsible: __, ...report } }) => report,
  reached: (report, step) => ([report.flowStatus, report.flowStatusDesc] = states[step]),
  seed(world, random, bring) {
    for (const report of stored(world)) {
      const reported = new Date(report.createdDate).getTime()
      // A moment between the report and now: reported ten hours ago with a draw of 0.3 gives seven
      // hours ago. It is used only for reports past the first step.
      const decided = reported + random.next() * (world.now() - reported)
      bring(
        report,
        (['centre', 'deputy', 'end'] as const)[report.flowStatus]!,
        report.flowStatus ? decided : reported,
      )
    }
  },
})

/** All reports, each where its way has brought it. */
export function reports(world: World) {
  // The result is dropped. The call comes first so that the flow has dealt with the stored reports
  // before they are handed out.
  entryFlow.reminders(world)
  return stored(world)
}

/** Somebody begins his way into the ledger. */
export function reportPerson(
  who: Who,
  person: Omit<FirstEntryReport, 'responsiblePersonObjVO' | 'detailList'>,
  source: Pick<Report, 'formSource' | 'formSourceCode'>,
) {
  const { world, org } = who
  // The number of reports in the id keeps two apart that are made in the same millisecond. The
  // status text stays empty here because reached sets it together with the number.
  const report: Report = {
    ...person,
    ...source,
    id: `report-${world.now()}-${reports(world).length}`,
    entryOrgId: org.id,
    certificateType: '1',
    certificateTypeDesc: '居民身份证',
    createdDate: timeText(world.now()),
    flowStatus: 0,
    flowStatusDesc: '',
    izHelpDesc: '待确认',
    helpReason: '',
    helpReasonFileList: [],
    responsible: [],
  }
  entryFlow.start(who, report)
  reports(world).push(report)
}
