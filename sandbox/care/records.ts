import { PETITIONER, type NeedHelpResident } from '@/features/care/records'
import { spread } from '../spread'
import { personName } from '../users'
import { defineRecords, timeText } from '../world'

const daysAgo = (now: number, days: number) => timeText(now - days * 86_400_000)

const levels = ['帮扶一类', '帮扶二类', '帮扶二类', '帮扶三类', '帮扶三类', '帮扶三类']

export const needHelpPersons = defineRecords('need-help-persons', (world, random): NeedHelpResident[] =>
  spread(world, random, 4, (grid, number) => {
    const hasGrid = random.chance(0.95)
    const petitions = number % 12 === 0
    const added = daysAgo(world.now(), (number * 7) % 500)
    return {
      id: `person-${number}`,
      name: personName(random),
      mobile: `137${String(random.int(0, 99_999_999)).padStart(8, '0')}`,
      levelName: petitions ? '帮扶二类' : random.pick(levels),
      regionCode: grid.regionCode,
      reGridId: hasGrid ? grid.id : '',
      reGridName: hasGrid ? grid.name : '',
      detailSet: petitions ? [{ id: PETITIONER, name: '非正常上访' }] : [],
      createdDate: added,
      firstHelpTime: number % 10 ? added : '',
    }
  }),
)

export const helpRecords = defineRecords('help-records', (world, random) =>
  needHelpPersons(world)
    .filter(({ firstHelpTime }) => firstHelpTime && random.chance(0.5))
    .map(({ id, reGridId }, index) => ({
      id: `help-${index + 1}`,
      personId: id,
      gridId: reGridId,
      createdDate: daysAgo(world.now(), random.int(0, 90)),
    })),
)
