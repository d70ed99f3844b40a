/*
 * Narrows the stored events to those a query asks for, and answers two statistics calls from the
 * result. Place comes first: the caller's world and organisation limit the rows, then each
 * condition given in the query is applied to what is left. Lists take the bare rows, while the
 * statistics hand the same narrowed set on to the shared figure helpers.
 */
import type { EventQuery } from '@/features/events/api'
import { secretaryDataApi } from '@/features/statistics/api'
import { dictionaries } from '../directory/dictionaries'
import { industryOf } from '../prefecture/industries'
import { play, type Who } from '../machinery/play'
import { asListed, regionFigures, typeFigures } from '../machinery/regionFigures'
import type { StoredEvent } from './records'
import rows from './rows'

type Conditions = { [Field in keyof EventQuery]?: string | undefined }

/**
 * An empty keyword fits every event, since any text includes the empty text.
 */
export const mentions = ({ title, content }: StoredEvent, keyWord = '') => (title + content).includes(keyWord)

/** The events of a region that fit; a grid's users see those of their grid, and what they reported from others. */
function count(query: Conditions, { world, org }: Who) {
  const code = query.regionCode || org.regionCode
  // For an organisation with properties 5 the scope is the organisation itself, whatever region
  // the query names.
  const here = rows.count(world).in(org.properties === 5 ? org : code)
  // Conditions arrive as text, so numbers are compared as text: '0' is not empty and does ask for
  // status 0.
  const is = (asked: string | undefined, value: string | number) => !asked || asked === String(value)
  const { keyWord, partyKeySearch, reportTimeS, reportTimeE } = query
  // A grid asking with its own id gets past the grid condition, which keeps in the events it
  // reported from elsewhere. Times are compared as text, with both ends included.
  return (query.izOwnLevel === '0' ? here.own(code) : here).where(
    (event) =>
      mentions(event, keyWord) &&
      is(query.status, event.status) &&
      is(query.eventTypeCode, event.eventTypeCode) &&
      is(query.eventLevelCode, event.eventLevelCode) &&
      is(query.eventUrgentCode, event.eventUrgentCode) &&
      (query.happenGridId === org.id || is(query.happenGridId, event.happenGridId)) &&
      (!query.industryUnit ||
        (event.sourceType === 0 && industryOf(event.sourceOrgName) === query.industryUnit)) &&
      (!reportTimeS || event.reportTime >= reportTimeS) &&
      (!reportTimeE || event.reportTime <= reportTimeE) &&
      (!partyKeySearch ||
        event.partiesList.some(({ name, mobile, certificateCode }) =>
          [name, mobile, certificateCode].some((text) => text.includes(partyKeySearch)),
        )),
  )
}

export const found = (query: Conditions, who: Who) => count(query, who).rows

/**
 * The three states are counted apart, so an event in state 3 adds to fileDone but not to finish.
 */
export default play(secretaryDataApi, {
  secretaryEventAll: (query, who) =>
    regionFigures(query.regionCode, who, count(asListed(query), who), (found) => ({
      allCount: found.total,
      doingCount: found.inState(2).total,
      finish: found.inState(0).total,
      fileDone: found.inState(3).total,
    })),
  secretaryEventType: (query, who) =>
    typeFigures(dictionaries.event_report_type!, count(asListed(query), who)),
})
