import type { FactRow } from '@/ui/facts'
import type { GroupDefenseTask } from '../records'

/** How many take part. */
export const peopleOf = ({ signState }: GroupDefenseTask) => signState?.split('/')[1] ?? ''

/** What both sides read of a task; `between` stands before its content. */
export const factsOf = (task: GroupDefenseTask, between: FactRow[] = []): FactRow[] => [
  { label: '参与任务人数', value: peopleOf(task) },
  { label: '任务时间', value: [task.startDate, task.endDate].filter(Boolean).join('~') },
  { label: '工作开展地点', value: task.address },
  ...between,
  { label: '工作内容', value: task.jobItemName },
  { label: '工作内容描述', value: task.jobContent },
]
