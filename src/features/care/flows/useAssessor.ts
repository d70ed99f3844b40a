/*
 * Puts the grid member of an organisation into slot 31 of a form's responsible persons. The
 * returned function remembers who held the slot, asks for the users, and writes after the reply if
 * nothing has overtaken it.
 */
import { systemUserApi } from '@/backend/userApi'
import { playsRole } from '@/backend/me'
import { usePage } from '@/kit/pages'
import { newestOnly } from '@/kit/turns'
import type { ResponsiblePerson } from '../records'
import { inSlots, responsibleUser } from './slots'

const ASSESSOR = { value: 31, text: '帮扶成效评估员' }

/** Proposes the member of a grid as the one who rates the help. Whoever was picked by hand meanwhile stays. */
export function useAssessor(form: { responsible: ResponsiblePerson[] }) {
  const { toast } = usePage()
  const takeTurn = newestOnly()
  const current = () => inSlots(form.responsible, [ASSESSOR])[0]

  return async function proposeAssessor(orgId: string) {
    const isNewest = takeTurn()
    const before = current()
    const reply = await systemUserApi.getCurrentUserListByOrgId({ orgId }).catch(() => undefined)
    // A rejected request counts as no reply. The holder is compared by identity, so even the same
    // person picked again as a new object stops the proposal.
    if (reply?.code !== 0 || !isNewest() || current() !== before) return
    const member = reply.data
      ?.flatMap(({ currentOrgRoles }) => currentOrgRoles?.[0] ?? [])
      .find(({ roleId }) => playsRole(roleId, 'gridMember'))
    if (!member) return toast('当前网格无网格员，请自行选择帮扶成效评估员', 3000)
    const assessor = {
      targetUserSort: ASSESSOR.value,
      targetUserSortDesc: ASSESSOR.text,
      requirement: '',
      ...responsibleUser({ ...member, id: member.userId, name: member.userName }),
    }
    // Without a former holder the filter drops nobody, and the assessor is simply appended.
    form.responsible = [...form.responsible.filter((person) => person !== before), assessor]
  }
}
