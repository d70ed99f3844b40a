import { todoCounts, type UniTodoCounts } from '@/backend/todos'
import { uniTodoApi, homeFocusDataApi, toDoReminderApi } from '@/features/home/api'
import type { FocusFigures } from '@/features/home/records'
import { todoKinds } from '@/features/home/todoKinds'
import { pendingActivities } from '../volunteers/answers'
import { openConsultations } from '../law-outreach/answers'
import { mailroom } from '../office/mailroom'
import { play, type Who } from '../machinery/play'
import { domains } from '../machinery/domains'
import { todosOf } from './todos'

const waiting = (who: Who, code: string) => todosOf(who).filter(({ bizCode }) => bizCode === code).length

/** Counted from the records of the area, so that each figure is as long as the list it opens. */
const focusFigures = ({ world, org }: Who) =>
  Object.assign({}, ...domains.map((domain) => domain.figures(world, org))) as FocusFigures
/**
 * The role endpoints below share this function, so their answers differ only through who. The
 * merge is flat: if two domains return the same key, the later one in domains wins.
 */
const figures = (_: unknown, who: Who) => focusFigures(who)

export default [
  ...play(uniTodoApi, {
    handleGetUniTodoList: (_, who) => todosOf(who).filter(({ bizCode }) => bizCode in todoKinds),
    QueryUniTodoIconNumCount: (_, who) =>
      Object.fromEntries(
        Object.keys(todoCounts).map((code) => [code, waiting(who, code)]),
      ) as unknown as UniTodoCounts,
  }),
  ...play(toDoReminderApi, {
    homepageOtherToDoNo: (_, who) => ({
      mail: mailroom(who.world)
        .received(who)
        .filter(({ signedStatus }) => signedStatus).length,
      taskSub: waiting(who, 'SHANGJI_JIAOBAN'),
      adviceRecordCount: openConsultations(who).length,
    }),
    otherPageToDoNo: (_, who) => ({
      gridDynamicTurn: waiting(who, 'WG_DTTZ'),
      needHelpDynamicTurn: waiting(who, 'BFDX_DTTZ'),
      activities: pendingActivities(who).length,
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
