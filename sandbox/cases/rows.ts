/*
 * Tells the counting machinery which grid, time and type each case or homicide has, and which
 * figures come of the counts.
 */
import { defineRows } from '../machinery/rows'
import { cases, homicides } from './records'

export const watched = defineRows(cases, {
  grid: 'happenGridId',
  time: 'createdDate',
  type: ({ caseTypeValue }) => caseTypeValue,
  figures: (here) => ({ case_inf: here.total }),
  overview: (here) => ({ caseAll: here.total, caseDay: here.current('day').total }),
})

export const killings = defineRows(homicides, {
  grid: 'happenGridId',
  time: 'createdDate',
  // Must be a number, as the figures below ask for 0, 1 and 2.
  type: ({ gridType }) => gridType,
  figures: (here) => ({
    homicide: here.total,
    grid_type_0_homicide: here.ofType(0).total,
    grid_type_1_homicide: here.ofType(1).total,
    grid_type_2_homicide: here.ofType(2).total,
  }),
})

export default [watched, killings]
