import { me } from '@/backend/me'
import { openPage, packed } from '@/kit/pages'
import type { Grid } from './records'

/** A township's director enters a grid with key problems, others there give it work. */
export const entersProblems = () => me.holds('xiangjizongzhizhongxin_06')

export const openProblems = (grid: Grid) =>
  entersProblems()
    ? openPage('/grassrootsGovernance/gridManagement/gridGrading/addConfirmed', { gridId: grid.id })
    : openPage('/grassrootsGovernance/gridManagement/grid/regulation', { gridInfo: packed(grid) })
