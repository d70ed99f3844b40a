import type { NeedHelpResident } from '@/features/care/records'
import { spread } from '../spread'
import { personName } from '../users'
import { defineRecords } from '../world'

const levels = ['帮扶一类', '帮扶二类', '帮扶二类', '帮扶三类', '帮扶三类', '帮扶三类']

export const needHelpPersons = defineRecords('need-help-persons', (world, random): NeedHelpResident[] =>
  spread(world, random, 4, (grid, number) => {
    const hasGrid = random.chance(0.95)
    return {
      id: `person-${number}`,
      name: personName(random),
      mobile: `137${String(random.int(0, 99_999_999)).padStart(8, '0')}`,
      levelName: random.pick(levels),
      regionCode: grid.regionCode,
      reGridId: hasGrid ? grid.id : '',
      reGridName: hasGrid ? grid.name : '',
    }
  }),
)
