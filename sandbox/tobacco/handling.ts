import type {
  CaseStepBody,
  ReadFile,
  SentFile,
  TobaccoEventReport,
  TobaccoTimelineEntry,
} from '@/features/tobacco/records'
import { refuse } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { organisations } from '../prefecture/organisations'
import type { User } from '../prefecture/users'

/** A report with what its backend keeps to itself. */
export interface Handled extends TobaccoEventReport {
  reporterId: string
  /** Who has done a step of it. */
  handlers: string[]
  /** The newest first. */
  timeline: TobaccoTimelineEntry[]
}

export const PREFECTURE_BUREAU = 'unit-990800000000-3'
/** The county's bureau, or the prefecture's where the county's own is meant. */
export const bureauOf = ({ isXsJbts, regionCode }: Pick<TobaccoEventReport, 'isXsJbts' | 'regionCode'>) =>
  isXsJbts === 0 ? PREFECTURE_BUREAU : `unit-${regionCode.slice(0, 6)}000000-3`

interface Due {
  flow: 'zxjy' | 'xs' | 'wfwg'
  step: string
  waits: string
  /** Where it leads; 0 is the end. */
  yes: number
  no?: number
  /** How the choice between the two is called. */
  says?: [yes: string, no: string]
  usual: string
}

/** Complaints and offences take the same steps in two flows. */
function investigated(flow: Due['flow'], tens: number): Record<number, Due> {
  const again = -tens / 10
  const search = {
    flow,
    step: '调查',
    waits: '待调查',
    yes: tens + 3,
    usual: '已到现场核实，情况属实，责令整改。',
  }
  const check = { flow, step: '初核', waits: '待初核', usual: '已核对反映的内容。' }
  const approval = { flow, step: '审批', waits: '待审批', usual: '同意调查结论。' }
  return {
    [tens + 1]: { ...check, yes: tens + 2, no: tens + 4, says: ['受理', '不受理'] },
    [tens + 2]: search,
    [again]: { ...search, waits: '退回' },
    [tens + 3]: { ...approval, yes: tens + 4, no: again, says: ['批准', '不予批准'] },
    [tens + 4]: { flow, step: '回复', waits: '待回复', yes: 0, usual: '您反映的情况已处理完毕，感谢监督。' },
  }
}
const question = { flow: 'zxjy' } as const
const screening: Due = {
  ...question,
  step: '甄别',
  waits: '待甄别',
  yes: 32,
  no: 32,
  says: ['受理', '不受理'],
  usual: '请携带身份证、营业执照到县局服务窗口办理。',
}
const review = { ...question, step: '审核', waits: '待审核', usual: '同意回复。' }
const steps: Record<number, Due> = {
  30: { ...question, step: '分流', waits: '待分流', yes: 31, usual: '请专卖科办理。' },
  31: screening,
  [-3]: { ...screening, waits: '退回' },
  32: { ...review, yes: 0, no: -3, says: ['通过', '不通过'] },
  ...investigated('xs', 10),
  ...investigated('wfwg', 20),
}

export const dueIn = ({ flowStatus }: Pick<TobaccoEventReport, 'flowStatus'>): Due | undefined =>
  steps[flowStatus]
export function firstStep({
  bizCategoryCode,
  isXsJbts,
}: Pick<TobaccoEventReport, 'bizCategoryCode' | 'isXsJbts'>) {
  if (bizCategoryCode === '01' || bizCategoryCode === '04') return 30
  return isXsJbts === 0 ? 11 : 21
}

export const asRead = (files: SentFile[] = []): ReadFile[] =>
  files.map(({ id, name }) => ({ fileId: id, fileName: name }))

export function tell(
  world: World,
  user: User,
  report: Handled,
  { step, content, files = [] }: { step: string; content: string; files?: ReadFile[] },
) {
  report.timeline.unshift({
    opTime: timeText(world.now()),
    step,
    opOrg: organisations(world).get(user.current.orgId)!.name,
    op: user.name,
    content,
    timelineFileList: files.length ? files : null,
  })
}

/** Does the step that is due. */
export function act(world: World, user: User, report: Handled, body: Omit<CaseStepBody, 'reportId'>) {
  const due = dueIn(report) ?? refuse('该信息已办结')
  const { option, content, handleOrgName, huifuContent } = body
  const no = Number(option) === 1 && due.no !== undefined
  const time = timeText(world.now())
  if (due.step === '甄别' || due.step === '初核')
    Object.assign(report, {
      delStatus: no ? 1 : 2,
      delStatusDesc: no ? '不予受理' : '已受理',
      acceptTime: time,
      // What is proposed as the answer to a question is told only after its review.
      acceptContent: due.step === '初核' ? content : '',
    })
  // What is proposed now is answered once it has been reviewed.
  if (due.step === '甄别') report.replyContent = content
  const next = no ? due.no! : due.yes
  if (!next)
    Object.assign(report, {
      delStatus: 3,
      delStatusDesc: '已答复',
      replyTime: time,
      replyContent: huifuContent || content,
    })
  const files = Object.entries(body).find(([name]) => name.endsWith('FileList'))?.[1] as
    SentFile[] | undefined
  tell(world, user, report, {
    step: due.step + (due.says ? `：${due.says[no ? 1 : 0]}` : ''),
    content: handleOrgName ? `流转至${handleOrgName}：${content}` : content,
    files: asRead(files),
  })
  report.handlers.push(user.id)
  report.flowStatus = next
  report.flowStatusDesc = dueIn(report)?.waits ?? '已办结'
}
