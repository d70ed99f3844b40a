import { responsibleSlots, type ResponsiblePerson } from '@/features/responsible/records'
import { organisations } from '../prefecture/organisations'
import { roles, users, type User } from '../prefecture/users'
import { defineRecords } from '../machinery/world'
import { grids } from './records'

/** Responsible persons by the id of the grid or person that they answer for. */
export const responsible = defineRecords('responsible', (world, random) => {
  const orgs = organisations(world)
  const staff = new Map<string, User>()
  for (const user of users(world).values()) staff.set(user.current.orgId, user)

  return new Map(
    grids(world).map(({ id, regionCode }): [string, ResponsiblePerson[]] => {
      const village = orgs.get(`org-${regionCode}`)!
      const chosen = [village.parentId, village.id, id].slice(0, random.chance(0.1) ? 0 : random.int(2, 3))
      return [
        id,
        chosen.map((orgId, index) => {
          const { id: targetUserId, name, account, current } = staff.get(orgId)!
          return {
            id: `${id}-responsible-${index + 1}`,
            targetUserSort: index + 1,
            targetUserSortDesc: responsibleSlots[index]!.text,
            targetUserId,
            targetUserName: name,
            targetUserMobile: account,
            targetOrgId: orgId,
            targetOrgName: orgs.get(orgId)!.name,
            targetRoleId: current.roleId,
            targetRoleName: roles.get(current.roleId)!,
            requirement: index
              ? '每月入户走访不少于两次，及时掌握网格动态'
              : '统筹网格治理，协调解决重点问题',
          }
        }),
      ]
    }),
  )
})
