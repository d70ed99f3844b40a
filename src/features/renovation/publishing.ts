import type { SelectedUser } from '@/backend/records'
import type { ResponsiblePerson } from '@/features/responsible/records'
import { missingIn, type StepRow } from '@/ui/steps'

/** What both kinds of tasks for a grid ask for. */
interface TaskForm {
  start: string
  end: string
  address: string
  content: string
  /** The boxes of responsible persons, and everybody else. */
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
  words: { address: string; content: string; needsContent?: boolean },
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

/** The box of a responsible person, who gets another id whenever his list is stored. */
export const boxOf = ({ targetUserSort, targetUserId }: ResponsiblePerson) =>
  `${targetUserSort} ${targetUserId}`

/** Who gets a task: each of them once, also whoever holds two slots or was picked besides. */
export function receiversOf(form: TaskForm, persons: ResponsiblePerson[]) {
  const ticked = persons.filter((person) => form.ticked.includes(boxOf(person)))
  const ids = ticked.map(({ targetUserId }) => targetUserId)
  return {
    responsible: ticked.filter(({ targetUserId }, index) => ids.indexOf(targetUserId) === index),
    others: form.others.filter(({ id }) => !ids.includes(id)),
  }
}

export const checkTask = (rows: StepRow<TaskForm>[], form: TaskForm, persons: ResponsiblePerson[]) => ({
  ...missingIn(rows, form),
  ...(form.end && form.end < form.start && { end: '截止时间不能早于起始时间' }),
  receivers:
    !persons.some((person) => form.ticked.includes(boxOf(person))) && !form.others.length && '请选择发布对象',
})
