import type { EventReport } from './records'

type Classed = Pick<EventReport, 'bigEventFlag' | 'ownerShipBelong'>

export const GENERAL = '一般案事件'
export const MAJOR = '重大案事件'
const classes: Record<string, string> = { 0: GENERAL, 1: '事权不在乡镇案事件', 2: '事权不在县市案事件' }

/** What the last triage found an event to be. */
export const classOf = ({ bigEventFlag, ownerShipBelong }: Classed) =>
  bigEventFlag === 'YES' ? MAJOR : (classes[ownerShipBelong] ?? '')
export const isGeneral = (event: Classed) => classOf(event) === GENERAL

/** How every opinion about an event begins. */
export const OPENING = '依据《岚江州矛盾纠纷和案(事)件分级分类办理流程》之规定，该类案(事)件属'

export const reviewOf = (event: Classed & Pick<EventReport, 'eventType'>) =>
  `${OPENING}${event.eventType ?? ''}案件,按${classOf(event)}处置`

/** What a director writes: the class that he chose, his advice, and whom he proposes. */
export const triageOf = (type: string, found: string, advice: string, proposal = '') =>
  `${OPENING}${type}案件，按${found}处置${proposal ? '，' : ','}${advice && `${advice},`}${proposal || '妥否，请政法委副书记审核。'}`
