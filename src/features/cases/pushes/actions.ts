import { focusCase } from '../api'

/**
 * Whether a step waits for the user no more: somebody else has taken it, or the push has ended. Only a list that is whole
 * tells that.
 */
export async function isOver(node: string) {
  const { code, data } = await focusCase.queryCaseInfWarningDaiBanList({ page: 1, limit: 1000 })
  return (
    code === 0 && data.totalElements <= data.content.length && !data.content.some(({ id }) => id === node)
  )
}

/** What can be done with a push in words alone. */
export const notes = {
  上报: { title: '案件风险评估推送上报', label: '上报内容', send: focusCase.warningShangBao },
  办结: { title: '案件风险评估推送办结', label: '办结说明', send: focusCase.warningBanJie },
  任务办理: { title: '案件风险评估推送任务办理', label: '办理内容', send: focusCase.dealWarningTask },
  任务结束: { title: '案件风险评估推送任务办结', label: '办结说明', send: focusCase.finishWarningTask },
}
export type NoteAction = keyof typeof notes

/** What needs a page of its own. */
export const pages = {
  发布任务: '/grassrootsGovernance/worker/focusCaseWarning/taskPublish',
  转帮扶: '/grassrootsGovernance/worker/focusCaseWarning/needPerson',
} as const
type PageAction = keyof typeof pages

const steps: Record<string, (NoteAction | PageAction)[]> = {
  10011: ['发布任务', '转帮扶', '上报', '办结'],
  10021: ['发布任务', '上报', '办结'],
  10031: ['发布任务', '办结'],
}
const taskSteps = ['10012', '10022', '10032']
const parts: Record<number, NoteAction[]> = { 1202: ['任务办理'], 1201: ['任务结束'] }

/** What a step allows. */
export const actionsOf = ({ bizCode, nodeFeature = 0 }: { bizCode: string; nodeFeature?: number }) =>
  (taskSteps.includes(bizCode) ? parts[nodeFeature] : steps[bizCode]) ?? []
