import type { SelectedUser } from '@/backend/records'
import { usePage } from '@/kit/pages'
import { newestOnly } from '@/kit/turns'
import { fillIn } from '@/ui/drafts'
import { lookUp } from '@/ui/lookUps'
import type { ResponsiblePerson, Slot } from './records'
import { inSlots, responsibleUser, slotOf } from './slots'

/**
 * Proposes somebody who serves a grid for the slot that rates the work. Whoever was picked by hand meanwhile stays.
 * `find` answers null where nobody serves the grid.
 */
export function useAssessor(
  form: { responsible: ResponsiblePerson[] },
  slot: Slot,
  find: (
    gridId: string,
  ) => Promise<(Omit<SelectedUser, 'account'> & { requirement?: string }) | null | undefined>,
) {
  const { page, toast } = usePage()
  const takeTurn = newestOnly()
  const current = () => inSlots(form.responsible, [slot])[0]

  async function propose(gridId: string) {
    const isNewest = takeTurn()
    // A form may begin without a grid.
    if (!gridId) return
    const before = current()
    const user = await find(gridId).catch(() => undefined)
    if (!isNewest() || current() !== before) return
    // Whoever stood there before still does.
    if (user === undefined) return before && toast(`未能查到当前网格的网格员，请核对${slot.text}`, 3000)
    if (!user) return toast(`当前网格无网格员，请自行选择${slot.text}`, 3000)
    const assessor = { ...slotOf(slot), requirement: user.requirement ?? '', ...responsibleUser(user) }
    fillIn(page, () => {
      form.responsible = [...form.responsible.filter((person) => person !== before), assessor]
    })
  }
  return (gridId: string) => lookUp(page, () => propose(gridId))
}
