import type { ReplyEnvelope } from '@/backend/envelope'
import { workReportApi } from '@/features/news/api'
import type { WorkReportTally } from '@/features/news/records'
import { pfqjApi } from '../api'
import type { RegionTally, Share } from '../records'

export type Tally = RegionTally | WorkReportTally
type Ask<Data> = (region: { regionCode: string }) => Promise<ReplyEnvelope<Data>>

export interface FigureKind<Row extends Tally = Tally> {
  title: string
  /** What is counted: reports, or people. */
  unit: string
  region: Ask<Row>
  below: Ask<Row[]>
  /** How the total falls into kinds. */
  shares?: { title: string; of(tally: Row): Share[] | undefined }
}
/** What is read of a record is what its operations answer. */
const figure = <Row extends Tally>(kind: FigureKind<Row>): FigureKind => kind

/** The figures of the special action, by the pages that show one of them alone. */
export const figureKinds = {
  gzdt: figure({
    title: '普法强基工作开展情况',
    unit: '条',
    region: workReportApi.queryStaticByRegion,
    below: workReportApi.queryStaticByParent,
    shares: { title: '普法形式统计', of: ({ workForms }) => workForms },
  }),
  zxwj: figure({
    title: '专项文件录入情况',
    unit: '份',
    region: pfqjApi.getBriefReportListByRegion,
    below: pfqjApi.getBriefReportListByParent,
    shares: { title: '文件分类统计', of: ({ categoryEnumDtos }) => categoryEnumDtos },
  }),
  flzyk: figure({
    title: '普法资源录入',
    unit: '条',
    region: pfqjApi.queryFLZYKByRegion,
    below: pfqjApi.queryFLZYKByParent,
    shares: { title: '资源分类统计', of: ({ categoryStatDtos }) => categoryStatDtos },
  }),
  pfdw: figure({
    title: '普法队伍人员情况',
    unit: '人',
    region: pfqjApi.queryPFDWByRegion,
    below: pfqjApi.queryPFDWByParent,
  }),
}
