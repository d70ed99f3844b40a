import { dictionary, type DictSubject } from '@/backend/dictionaries'
import { openPage, type PagePath, type QueryArguments } from '@/kit/pages'

/** Opens the list behind a figure, under conditions that the list knows. */
const opens =
  <List extends PagePath>(list: List) =>
  (...conditions: QueryArguments<List>) =>
    void openPage(list, ...conditions)

export const openDisputes = opens('/disputesResolvePlatform/disputesQueryList/disputesQueryList')
export const openEvents = opens('/grassrootsGovernance/eventReport/reportingList/index')

/** Rankings name a type as the dictionary does, which knows its code. */
const openType =
  (subject: DictSubject, open: (typeId: string, name: string) => unknown) =>
  async ({ name }: { name: string }) => {
    const type = (await dictionary(subject))?.find(({ text }) => text === name)
    if (type) open(type.innerId, name)
  }
export const openDisputeType = openType('mediate_type', (typeId, typeName) =>
  openDisputes({ typeId, typeName }),
)
export const openEventType = openType('event_report_type', (eventTypeCode, eventTypeName) =>
  openEvents({ eventTypeCode, eventTypeName }),
)

export const openCases = opens('/grassrootsGovernance/worker/focusCase/casekList')
export const openCasesOfStation = ({ code = '', name = '' }: { code?: string; name?: string }) =>
  openCases({ orgId: code, pageTitle: `${name}三类案件` })
export const openPersons = opens('/grassrootsGovernance/wenkong/needHelPersonnel/allList')
export const openGrids = opens('/grassrootsGovernance/gridManagement/grid/index')
export const openResidents = opens('/grassrootsGovernance/gridManagement/gridResident/gridResidentList')
