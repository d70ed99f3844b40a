import { responsibleSlots, type ResponsiblePerson } from '@/features/responsible/records'
import { organisations } from '../prefecture/organisations'
import { colleagues, roles } from '../prefecture/users'
import { defineRecords } from '../machinery/world'
import { grids, type GridRecord } from './records'

/** Who answers for a grid: in which organisation, as what, and for what. The township's secretary takes the key grids. */
const guardians = ({ id, regionCode, gridType }: GridRecord) =>
  [
    [
      `org-${regionCode.slice(0, 9)}000`,
      `xiangjizongzhizhongxin_0${gridType === 2 ? 1 : 5}`,
      '统筹网格治理，协调解决重点问题',
    ],
    [`org-${regionCode}`, 'cun_role1', '每月入户走访不少于两次，及时掌握网格动态'],
    [id, 'wg_02', '每周巡查网格，发现问题及时上报'],
  ] as const

/** Responsible persons by the id of the grid or person that they answer for. */
export const responsible = defineRecords(
  'responsible',
  (world, random) =>
    new Map(
      grids(world).map((grid): [string, ResponsiblePerson[]] => {
        // Whoever is tried first finds his work there.
        const isDemo = grid.regionCode === '990821100001'
        const slots = isDemo ? 3 : random.chance(0.1) ? 0 : random.int(2, 3)
        const persons = guardians(grid)
          .slice(0, slots)
          .map(([orgId, roleId, requirement], index) => {
            const user = colleagues(world, orgId).find(({ current }) => current.roleId === roleId)!
            return {
              id: `${grid.id}-responsible-${index + 1}`,
              targetUserSort: index + 1,
              targetUserSortDesc: responsibleSlots[index]!.text,
              targetUserId: user.id,
              targetUserName: user.name,
              targetUserMobile: user.account,
              targetOrgId: orgId,
              targetOrgName: organisations(world).get(orgId)!.name,
              targetRoleId: roleId,
              targetRoleName: roles.get(roleId)!,
              requirement,
            }
          })
        return [grid.id, persons]
      }),
    ),
)
