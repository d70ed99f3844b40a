/*
 * Makes the part that assessments of grids and of pushed persons have in common: who judged, for
 * which organisation and when. `directorOf` finds the assessor for the records made up at the
 * start.
 */
import type { VerifyRecord } from '@/features/grid-levels/records'
import { timeText, type World } from '../machinery/world'
import { organisations } from '../prefecture/organisations'
import { colleagues, type User } from '../prefecture/users'

export interface Assessment extends VerifyRecord {
  verifyUserId: string
}

/** Who assesses at the centre of a region's township. */
export const directorOf = (world: World, regionCode: string) =>
  colleagues(world, `org-${regionCode.slice(0, 9)}000`).find(
    ({ current }) => current.roleId === 'xiangjizongzhizhongxin_06',
  )!

/**
 * Status and content are defaults; callers spread this first and override them.
 */
export const assessment = (world: World, user: User, id: string): Assessment => ({
  id,
  verifyUserId: user.id,
  verifyUserName: user.name,
  verifyOrgName: organisations(world).get(user.current.orgId)!.name,
  verifyDate: timeText(world.now()),
  verifyStatus: 'YES',
  verifyContent: '',
})
