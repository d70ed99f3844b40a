import { PETITIONER } from '@/features/care/records'
import { defineRows } from '../machinery/rows'
import { needHelpPersons } from './records'

export default defineRows(needHelpPersons, {
  grid: 'reGridId',
  time: 'createdDate',
  isOf: ({ responsiblePeopleList }, unitId) =>
    responsiblePeopleList.some(({ targetOrgId }) => targetOrgId === unitId),
  search: {
    type: 'needHelpResident',
    words: ({ name, mobile }) => [name, mobile],
    found: ({ id, name, mobile, levelName, reGridName }) => ({ id, name, mobile, levelName, reGridName }),
  },
  figures: (rows, thisMonth) => ({
    need_help_resident: rows.length,
    need_help_resident_month_add: thisMonth.length,
    need_help_resident_type_2: rows.filter(({ detailSet }) => detailSet.some(({ id }) => id === PETITIONER))
      .length,
    no_help_resident: rows.filter(({ firstHelpTime }) => !firstHelpTime).length,
  }),
  overview: (rows) => ({ helpAll: rows.length }),
})
