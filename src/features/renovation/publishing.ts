import type { SelectedUser } from '@/backend/records'
import { missingIn, type StepRow } from '@/ui/steps'

/** What both kinds of tasks for a grid ask for. */
interface TaskForm {
  start: string
  end: string
  address: string
  content: string
  /** Records of responsible persons, and everybody else. */
  ticked: string[]
  others: SelectedUser[]
}
export const emptyTask = (): TaskForm => ({
  start: '',
  end: '',
  address: '',
  content: '',
  ticked: [],
  others: [],
})

export const taskRows = (
  form: TaskForm,
  words: { address: string; content: string; needsContent?: true },
): StepRow<TaskForm>[] => [
  { kind: 'date', field: 'start', label: '起始时间', required: '请选择开始时间' },
  {
    kind: 'date',
    field: 'end',
    label: '截止时间',
    required: '请选择结束时间',
    ...(form.start && { from: form.start }),
  },
  { kind: 'line', field: 'address', label: '地点', placeholder: '请输入地点', required: words.address },
  {
    kind: 'note',
    field: 'content',
    label: words.content,
    placeholder: `请输入${words.content}`,
    ...(words.needsContent && { required: `请输入${words.content}` }),
  },
]

export const checkTask = (rows: StepRow<TaskForm>[], form: TaskForm) => ({
  ...missingIn(rows, form),
  ...(form.end && form.end < form.start && { end: '截止时间不能早于起始时间' }),
  receivers: !form.ticked.length && !form.others.length && '请选择发布对象',
})
