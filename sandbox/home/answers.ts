import { PETITIONER } from '@/features/care/records'
import { commandCentreApi, homeFocusDataApi, toDoReminderApi } from '@/features/home/api'
import type { FocusFigures, UniTodoCounts } from '@/features/home/records'
import { todoKinds } from '@/features/home/todoKinds'
import { inAreaOf } from '../area'
import { needHelpPersons } from '../care/records'
import { cases, homicides } from '../cases/records'
import { disputes } from '../disputes/records'
import { events } from '../events/records'
import { grids } from '../grids/records'
import { play, type Who } from '../play'
import { renovationTasks } from '../renovation/records'
import { timeText } from '../world'
import { todosOf } from './todos'

const waiting = (who: Who, code: string) => todosOf(who).filter(({ bizCode }) => bizCode === code).length

/** Counted from the records of the area, so that each figure is as long as the list it opens. */
function focusFigures({ world, org }: Who): FocusFigures {
  const month = timeText(world.now()).slice(0, 7)
  const thisMonth = <Row>(rows: Row[], time: keyof Row) =>
    rows.filter((row) => String(row[time]).startsWith(month))
  const found = inAreaOf(world, org, disputes(world), 'happenGridId')
  const newlyFound = thisMonth(found, 'registDate')
  const cared = inAreaOf(world, org, needHelpPersons(world), 'reGridId')
  const killed = inAreaOf(world, org, homicides(world), 'happenGridId')
  const ofType = <Row extends { gridType: unknown }>(rows: Row[], type: number) =>
    rows.filter(({ gridType }) => gridType === type).length
  const area = inAreaOf(world, org, grids(world), 'id')

  return {
    disputes_all: found.length,
    disputes_fail: found.filter(({ flowStatus }) => flowStatus === 3).length,
    disputes_month_all: newlyFound.length,
    disputes_month_finish: newlyFound.filter(({ flowStatus }) => flowStatus === 2).length,
    event_all: inAreaOf(world, org, events(world), 'happenGridId').length,
    case_inf: inAreaOf(world, org, cases(world), 'happenGridId').length,
    homicide: killed.length,
    need_help_resident: cared.length,
    need_help_resident_month_add: thisMonth(cared, 'createdDate').length,
    need_help_resident_type_2: cared.filter(({ detailSet }) => detailSet.some(({ id }) => id === PETITIONER))
      .length,
    no_help_resident: cared.filter(({ firstHelpTime }) => !firstHelpTime).length,
    grid_record: inAreaOf(world, org, renovationTasks(world), 'gridId').length,
    grid_type_02: ofType(area, 1),
    grid_type_03: ofType(area, 2),
    grid_type_0_homicide: ofType(killed, 0),
    grid_type_1_homicide: ofType(killed, 1),
    grid_type_2_homicide: ofType(killed, 2),
  }
}
const figures = (_: unknown, who: Who) => focusFigures(who)

export default [
  ...play(commandCentreApi, {
    handleGetUniTodoList: (_, who) => todosOf(who).filter(({ bizCode }) => bizCode in todoKinds),
    QueryUniTodoIconNumCount: (_, who) =>
      Object.fromEntries(
        Object.entries(todoKinds).flatMap(([code, { key }]) => (key ? [[code, waiting(who, code)]] : [])),
      ) as unknown as UniTodoCounts,
  }),
  ...play(toDoReminderApi, {
    homepageOtherToDoNo: (_, who) => ({
      mail: waiting(who, 'mail'),
      taskSub: waiting(who, 'SHANGJI_JIAOBAN'),
      adviceRecordCount: waiting(who, 'adviceRecordCount'),
    }),
    otherPageToDoNo: (_, who) => ({
      gridDynamicTurn: waiting(who, 'WG_DTTZ'),
      needHelpDynamicTurn: waiting(who, 'BFDX_DTTZ'),
      activities: waiting(who, 'activities'),
    }),
  }),
  ...play(homeFocusDataApi, {
    gridManager: figures,
    village: figures,
    townshipDirector: figures,
    townshipDeputy: figures,
    townshipTeam: figures,
    townshipMember: figures,
    cityDeputy: figures,
    cityDirector: figures,
    citySecretary: figures,
  }),
]
