import { homeLiveDataApi } from '@/features/statistics/api'
import { inAreaOf, tally } from '../area'
import { helpRecords, needHelpPersons } from '../care/records'
import { cases } from '../cases/records'
import { disputes } from '../disputes/records'
import { events } from '../events/records'
import { grids } from '../grids/records'
import { organisations } from '../organisations'
import { play, refuse } from '../play'
import { renovationTasks } from '../renovation/records'

export default play(homeLiveDataApi, {
  queryAppOverview({ regionCode }, { world }) {
    const centre = organisations(world).get(`org-${regionCode}`) ?? refuse('区划不存在')
    const count = <Row extends object>(rows: Row[], grid: keyof Row, time: keyof Row) =>
      tally(world, inAreaOf(world, centre, rows, grid), time)
    const event = count(events(world), 'happenGridId', 'reportTime')
    const dispute = count(disputes(world), 'happenGridId', 'registDate')
    const focusCase = count(cases(world), 'happenGridId', 'createdDate')
    const watched = grids(world).filter(({ gridType }) => Number(gridType) > 0)
    const grid = count(watched, 'id', 'createdDate')
    return {
      eventAll: event.total,
      eventDay: event.today,
      disputesAll: dispute.total,
      disputesDay: dispute.today,
      caseAll: focusCase.total,
      caseDay: focusCase.today,
      gridAll: grid.total,
      gridDay: grid.today,
      helpAll: count(needHelpPersons(world), 'reGridId', 'createdDate').total,
      helpRecordDay: count(helpRecords(world), 'gridId', 'createdDate').today,
      taskMainAll: count(renovationTasks(world), 'gridId', 'startTime').total,
    }
  },
})
