import { computed, reactive } from 'vue'
import { dataOf, type ReplyEnvelope } from '@/backend/envelope'
import type { RecordKind } from '@/features/cases/records'
import { openPage } from '@/kit/pages'
import type { FactRow } from '@/ui/facts'
import { helpRecordApi, levelApi } from '../api'

/** How much is linked to a person: what he is involved in, the help he got, the adjustments of his class. */
export function useLinked({ id, idCard }: { id: string; idCard: string }) {
  type Kind = 'events' | 'disputes' | 'cases' | 'help' | 'adjustments' | 'warnings'
  /** What has not been read is missing: the records themselves say more about that. */
  const counts = reactive<Partial<Record<Kind, number>>>({})
  const read = <Data>(reply: Promise<ReplyEnvelope<Data>>, count: (data: Data) => typeof counts) =>
    dataOf(reply).then((data) => data && Object.assign(counts, count(data)))
  const one = { page: 1, limit: 1 }
  void read(levelApi.queryAllPersonCase({ idCard }), ({ eventReports, disputesInfos, caseInfs }) => ({
    events: eventReports?.length ?? 0,
    disputes: disputesInfos?.length ?? 0,
    cases: caseInfs?.length ?? 0,
  }))
  void read(helpRecordApi.queryHelpList({ stableObjectsId: id, ...one }), ({ totalElements }) => ({
    help: totalElements,
  }))
  void read(levelApi.adjustApplyList({ bizId: id, ...one }), ({ totalElements }) => ({
    adjustments: totalElements,
  }))
  void read(levelApi.earlyWarningList({ bizId: id, ...one }), ({ totalElements }) => ({
    warnings: totalElements,
  }))

  const row = (label: string, count: number | undefined, unit: string, tap: () => unknown): FactRow => ({
    label,
    value: `${count ?? '–'} ${unit}`,
    icon: 'i-ph-caret-right',
    ...(count !== 0 && { tap }),
  })
  const involved = (kind: RecordKind, count: number | undefined) =>
    row(kind, count, '起', () =>
      openPage('/grassrootsGovernance/personInvolvedCase/involvedCaseIndex', { idCard, kind }),
    )
  return computed(() => ({
    关联事件: [
      involved('案事件', counts.events),
      involved('矛盾纠纷', counts.disputes),
      involved('三类案件', counts.cases),
    ],
    帮扶记录: [
      row('帮扶次数', counts.help, '次', () =>
        openPage('/grassrootsGovernance/worker/needHelPersonnel/bizIdhelpList', { stableObjectsId: id }),
      ),
    ],
    动态调整记录: [
      row('调整次数', counts.adjustments, '次', () =>
        openPage('/grassrootsGovernance/wenkong/needHelPersonnel/adjustmentApplyList', { bizId: id }),
      ),
    ],
    预警记录: [
      row('预警次数', counts.warnings, '次', () =>
        openPage('/grassrootsGovernance/needHelpPersonnel/earlyWarning/earlyWarningList', { bizId: id }),
      ),
    ],
  }))
}
