import { features, OPEN } from '@/backend/flowNode'
import type { WarnNode } from './records'

/** What can be done in a step, each with the form that the task page shows for it; the others need no page. */
export const forms = {
  发布任务: 'publish',
  上报: 'report',
  工作要求: 'demand',
  办理任务: 'subtask',
} as const
type WarnAction = keyof typeof forms | '收阅' | '结束任务'

const stages: Record<string, WarnAction[]> = {
  '10011': ['发布任务'],
  '10021': ['发布任务', '上报'],
  '10024': ['发布任务', '上报'],
  '10031': ['发布任务', '上报'],
  '10037': ['发布任务', '上报'],
  '10034': ['工作要求'],
}

type Asked = Pick<WarnNode, 'status' | 'bizCode' | 'bizName'> &
  Partial<Pick<WarnNode, 'nodeFeature' | 'nodeFeatureDesc' | 'nodeCategory'>>

/** What a step offers its holder, and nobody who only looks at the warning. */
export function warnActions(node: Asked, viewMode = false): WarnAction[] {
  const { status, bizCode, bizName, nodeFeature, nodeFeatureDesc, nodeCategory } = node
  if (viewMode || status !== OPEN) return []
  if (nodeFeature === features.stage) return stages[bizCode] ?? []
  if (nodeFeature === features.task && nodeCategory === 3) return ['办理任务']
  if (nodeFeature === features.finish) return ['结束任务']
  // The secretary's notice is read by the backend itself.
  const isRead =
    nodeFeature !== features.notice || nodeFeatureDesc !== '告知' || bizName === '乡镇党委书记收阅'
  return isRead ? [] : ['收阅']
}
