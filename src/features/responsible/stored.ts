import { modal } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { Part } from '@/ui/submission'
import { useSubmit } from '@/ui/useSubmit'
import { responsibleApi } from './api'
import type { ResponsibleList, ResponsiblePerson } from './records'

/** Who answers for somebody or something; a backend may send nothing where nobody does. */
export async function storedPersons(id: string) {
  const reply = await responsibleApi.queryListBizId({ id })
  return { ...reply, data: reply.data ?? [] }
}

const NOBODY = '责任人不能为零'

/**
 * Changes the stored responsible persons. A save replaces the whole list, so it starts from the one that is stored at
 * that moment, and nothing is saved when that cannot be read, or
 * nobody would be left. Lists show them as they are stored: by their slots.
 */
export async function changeResponsible(
  bizCode: ResponsibleList['bizCode'],
  bizId: string,
  change: (stored: ResponsiblePerson[]) => ResponsiblePerson[],
  part: Part,
) {
  const stored = await storedPersons(bizId)
  if (stored.code !== 0) return { ...stored, data: null }
  const responsiblePersonVOS = [...change(stored.data)].sort(
    (one, other) => Number(one.targetUserSort) - Number(other.targetUserSort),
  )
  if (!responsiblePersonVOS.length) return { code: 1, desc: NOBODY, data: null }
  // Two removals may leave the same list.
  const stay = new Set(responsiblePersonVOS.map(({ targetUserId }) => targetUserId))
  const gone = stored.data.filter(({ targetUserId }) => !stay.has(targetUserId))
  return part(
    () => responsibleApi.addResponsible({ bizCode, bizId, responsiblePersonVOS }),
    JSON.stringify([responsiblePersonVOS, gone]),
  )
}

/** Takes somebody off the stored list, after a question. Who holds two slots leaves both, and somebody always stays. */
export function useRemoval({
  bizCode,
  id,
  question,
  shown,
  then,
}: {
  bizCode: ResponsibleList['bizCode']
  id: string
  question: string
  shown: () => ResponsiblePerson[]
  then: () => unknown
}) {
  const { toast } = usePage()
  let leaving = ''
  const { submit } = useSubmit({
    send: (part) =>
      changeResponsible(
        bizCode,
        id,
        (stored) => stored.filter(({ targetUserId }) => targetUserId !== leaving),
        part,
      ),
    success: { modal: '责任人移除成功', confirm: '知道了' },
    then,
  })
  return async function remove({ targetUserId }: ResponsiblePerson) {
    if (shown().every((person) => person.targetUserId === targetUserId)) return toast(NOBODY)
    if (!(await modal({ content: question, confirm: '确认', danger: true }))) return
    leaving = targetUserId
    await submit()
  }
}
