import type { SystemUser } from '@/backend/records'
import { systemUserApi } from '@/backend/userApi'
import type { TargetUser } from '../records'

/** Roles whose holders get a step by name. */
export const TOWN_SECRETARY = 'xiangjizongzhizhongxin_01'
export const TOWN_DEPUTY = 'xiangjizongzhizhongxin_03'
export const TOWN_LEADER = 'xiangjizongzhizhongxin_05'
export const COUNTY_SECRETARY = 'xianshizongzhizhongxin_01'
export const COUNTY_DEPUTY = 'xianshizongzhizhongxin_02'

export const targetOf = ({ id, name, organization }: SystemUser): TargetUser => ({
  targetUserId: id,
  targetUserName: name,
  targetOrgId: organization.id,
  targetOrgName: organization.shortName,
})

/** Who holds a role where the user works. */
export async function peopleWith(roleId: string) {
  const { data } = await systemUserApi.getCurrentUserListByOrgId({ roleId })
  return (data ?? []).map(targetOf)
}
