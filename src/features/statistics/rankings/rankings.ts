import { defineComponent, h } from 'vue'
import type { ReplyEnvelope } from '@/backend/envelope'
import { dataQueryApi } from '../api'
import { openDisputes, openDisputeType, openEvents, openEventType } from '../lists'
import { asRanked } from '../records'
import { rankTownships } from '../townships'

export interface Ranked {
  name: string
  value: number | string
  /** Of a region or an organisation. */
  code?: string
  note?: string
}
export interface RankingKind {
  title: string
  unit: string
  /** Counties are ranked apart as well. */
  byCounty?: true
  load: (regionCode: string) => Promise<ReplyEnvelope<Ranked[] | undefined>>
  open?: (row: Ranked) => unknown
}

const inRegion =
  (open: (conditions: Record<string, string>) => unknown) =>
  ({ code = '', name }: Ranked) =>
    open({ regionCode: code, region: name })

type KindName = 'mdjfReport' | 'mdjfType' | 'asjReport' | 'asjType'
const kinds: Record<KindName, RankingKind> = {
  mdjfReport: {
    title: '乡镇报送情况',
    unit: '件',
    byCounty: true,
    load: rankTownships(dataQueryApi.getDisputesAreaRank),
    open: inRegion(openDisputes),
  },
  mdjfType: {
    title: '纠纷类别数据',
    unit: '件',
    async load(regionCode) {
      const reply = await dataQueryApi.getDisputesAreaType({ regionCode })
      return { ...reply, data: reply.data && asRanked(reply.data.finsh) }
    },
    open: openDisputeType,
  },
  asjReport: {
    title: '乡镇报送情况',
    unit: '件',
    byCounty: true,
    load: rankTownships(dataQueryApi.queryEventReportAreaRank),
    open: inRegion(openEvents),
  },
  asjType: {
    title: '案事件类型数据',
    unit: '件',
    async load(regionCode) {
      const reply = await dataQueryApi.getEventReportAreaType({ regionCode })
      return { ...reply, data: reply.data && asRanked(reply.data.all) }
    },
    open: openEventType,
  },
}

/** A route's page with some of the rankings; callers choose one in `showType` or `statisticType`, else it is the first. */
export const rankingPage =
  (...names: [KindName, ...KindName[]]) =>
  async () => {
    const { default: RankingPage } = await import('./RankingPage.vue')
    const page = defineComponent({
      props: { regionCode: String, showType: String, statisticType: String },
      setup: ({ regionCode, showType, statisticType }) => {
        const asked = showType ?? statisticType
        const kind = kinds[names.find((name) => name === asked) ?? names[0]]
        return () => h(RankingPage, { kind, given: regionCode })
      },
    })
    return { default: page }
  }
