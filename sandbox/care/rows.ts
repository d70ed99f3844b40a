/*
 * Describes the ledger to the shared row machinery: which fields give grid, time and type, what a
 * search looks through and shows, and which figures are counted.
 */
import { PETITIONER } from '@/features/care/records'
import { defineRows } from '../machinery/rows'
import { needHelpPersons } from './records'

export default defineRows(needHelpPersons, {
  grid: 'reGridId',
  time: 'createdDate',
  type: ({ levelId }) => levelId,
  // A person belongs to each unit that stands among his responsible persons.
  isOf: ({ responsiblePeopleList }, unitId) =>
    responsiblePeopleList.some(({ targetOrgId }) => targetOrgId === unitId),
  search: {
    type: 'needHelpResident',
    words: ({ name, mobile }) => [name, mobile],
    found: ({ id, name, mobile, levelName, reGridName }) => ({ id, name, mobile, levelName, reGridName }),
  },
  // An empty firstHelpTime counts as not helped yet.
  figures: (here) => ({
    need_help_resident: here.total,
    need_help_resident_month_add: here.current('month').total,
    need_help_resident_type_2: here.where(({ detailSet }) => detailSet.some(({ id }) => id === PETITIONER))
      .total,
    no_help_resident: here.where(({ firstHelpTime }) => !firstHelpTime).total,
  }),
  overview: (here) => ({ helpAll: here.total }),
})
