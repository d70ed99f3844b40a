import type { EventQuery } from '@/features/events/api'
import { secretaryDataApi } from '@/features/statistics/api'
import { inAreaOf } from '../prefecture/area'
import { dictionaries } from '../directory/dictionaries'
import { industryOf } from '../prefecture/industries'
import { organisations } from '../prefecture/organisations'
import { play, type Who } from '../machinery/play'
import { regionFigures, typeFigures } from '../machinery/regionFigures'
import { events, type StoredEvent } from './records'

type Conditions = { [Field in keyof EventQuery]?: string | undefined }

export const mentions = ({ title, content }: StoredEvent, keyWord = '') => (title + content).includes(keyWord)

/** The events of a region that fit; a grid's users see their grid. */
export function found(query: Conditions, { world, org }: Who) {
  const code = query.regionCode || org.regionCode
  const area = org.properties === 5 ? org : { id: '', properties: 1 as const, regionCode: code }
  const isOwn = ({ sourceOrgId }: StoredEvent) => {
    const { regionCode, properties } = organisations(world).get(sourceOrgId)!
    return regionCode === code && properties !== 5
  }
  const is = (asked: string | undefined, value: string | number) => !asked || asked === String(value)
  const { keyWord, partyKeySearch, reportTimeS, reportTimeE } = query
  return inAreaOf(world, area, events(world), 'happenGridId').filter(
    (event) =>
      mentions(event, keyWord) &&
      (query.izOwnLevel !== '0' || isOwn(event)) &&
      is(query.status, event.status) &&
      is(query.eventTypeCode, event.eventTypeCode) &&
      is(query.eventLevelCode, event.eventLevelCode) &&
      is(query.eventUrgentCode, event.eventUrgentCode) &&
      is(query.happenGridId, event.happenGridId) &&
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

const having = (rows: StoredEvent[], state: number) => rows.filter(({ status }) => status === state).length

export default play(secretaryDataApi, {
  secretaryEventAll: (query, who) =>
    regionFigures(
      query,
      who,
      (asked) => found(asked, who),
      (rows) => ({
        allCount: rows.length,
        doingCount: having(rows, 2),
        finish: having(rows, 0),
        fileDone: having(rows, 3),
      }),
    ),
  secretaryEventType: (query, who) =>
    typeFigures(
      query,
      dictionaries.event_report_type!,
      (asked) => found(asked, who),
      ({ eventTypeCode }) => eventTypeCode,
    ),
})
