import { defineRows } from '../machinery/rows'
import { cases, homicides } from './records'

const watched = defineRows(cases, {
  grid: 'happenGridId',
  time: 'createdDate',
  figures: (rows) => ({ case_inf: rows.length }),
  overview: (rows, today) => ({ caseAll: rows.length, caseDay: today.length }),
})

const killings = defineRows(homicides, {
  grid: 'happenGridId',
  time: 'createdDate',
  figures(rows) {
    const ofType = (type: number) => rows.filter(({ gridType }) => gridType === type).length
    return {
      homicide: rows.length,
      grid_type_0_homicide: ofType(0),
      grid_type_1_homicide: ofType(1),
      grid_type_2_homicide: ofType(2),
    }
  },
})

export default [watched, killings]
