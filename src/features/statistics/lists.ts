import { dictionary, type DictSubject } from '@/backend/dictionaries'
import { openPage } from '@/kit/pages'

type Conditions = Record<string, string>

/** The disputes, and the events, behind a figure. */
export const openDisputes = (conditions: Conditions = {}) =>
  void openPage('/disputesResolvePlatform/disputesQueryList/disputesQueryList', conditions)
export const openEvents = (conditions: Conditions = {}) =>
  void openPage('/grassrootsGovernance/eventReport/reportingList/index', conditions)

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

export const openCases = (conditions: Conditions = {}) =>
  void openPage('/grassrootsGovernance/worker/focusCase/casekList', conditions)
export const openCasesOfStation = ({ code = '', name = '' }: { code?: string; name?: string }) =>
  openCases({ orgId: code, pageTitle: `${name}三类案件` })
export const openPersons = (conditions: Conditions = {}) =>
  void openPage('/grassrootsGovernance/wenkong/needHelPersonnel/allList', conditions)
export const openGrids = (conditions: Conditions = {}) =>
  void openPage('/grassrootsGovernance/gridManagement/grid/index', conditions)
export const openResidents = (conditions: Conditions = {}) =>
  void openPage('/grassrootsGovernance/gridManagement/gridResident/gridResidentList', conditions)
