import { me, type Role, type Tier } from '@/backend/me'
import { eventFlowV2Api as api } from './api'

interface Desk {
  /** What is done there: the step in lists and timelines, and the title of the page that does it. */
  name: string
  at: Tier
  /** Who sits there; without roles it is a member unit. */
  roles?: Role[]
  units?: true
  /** What waits there. */
  todos: typeof api.getTownZZZXZRDBList
  /** The title of the page that shows an event to him, and its button where that is not called like the step. */
  title?: string
  button?: string
  /** Closes an event, or files it. */
  end?: typeof api.townDWSJEnd
  /** Hands an event to the centre above. */
  up?: typeof api.townDWSJSubmit
}

const desk = (
  at: Tier,
  name: string,
  role: Role | undefined,
  todos: Desk['todos'],
  more: Partial<Desk> = {},
): Desk => ({ at, name, todos, ...(role ? { roles: [role] } : { units: true }), ...more })

const triage = { title: '案事件研判分流上报' }
const review = { title: '案事件转办审核' }

/** The desks that an event can lie on, each with who sits there and how he reaches it. */
export const desks = {
  townTriage: desk('township', '乡镇综治中心主任研判', 'townCentre', api.getTownZZZXZRDBList, triage),
  townReview: desk('township', '乡镇政法副书记审核', 'townDeputy', api.getTownZFFSJDBList, review),
  townLeader: desk('township', '案事件分流交办', 'townLeader', api.getTownLDBZDBList, { button: '分流交办' }),
  townSecretary: desk('township', '乡镇党委书记审核', 'townSecretary', api.getTownDWSJDBList, {
    ...review,
    up: api.townDWSJSubmit,
    end: api.townDWSJEnd,
  }),
  townUnit: desk('township', '成员单位办理', undefined, api.getTownCYDWDBList, { end: api.townCYDWBJ }),

  countyTriage: desk('county', '县市综治中心主任研判', 'countyCentre', api.getCountryZZZXZRDBList, triage),
  countyReview: desk('county', '县市政法委副书记审核', 'countyDeputy', api.getCountryZFFSJDBList, review),
  countySecretary: desk('county', '县市政法委书记审核', 'countySecretary', api.getCountryZFWSJDBList, {
    ...review,
    up: api.countryZFWSJSubmit,
    end: api.countryZFWSJEnd,
  }),
  countyUnit: desk('county', '成员单位办理', undefined, api.getCountryCYDWDBList, {
    end: api.countryCYDWSubmit,
  }),

  prefectureTriage: desk(
    'prefecture',
    '州综治中心主任研判',
    'prefectureCentre',
    api.getCityZZZXZRDBList,
    triage,
  ),
  prefectureReview: desk('prefecture', '州政法委副书记审核', 'prefectureDeputy', api.getCityZFSHJDBList, {
    ...review,
    end: api.cityZFFSJEnd,
  }),
  prefectureUnit: desk('prefecture', '成员单位办理', undefined, api.getCityCYDWDBList, {
    end: api.cityCYDWSubmit,
  }),
}
export type DeskName = keyof typeof desks

/** Villages and grids handle events like the units of their township. */
const handlers = ['unit', 'village', 'grid']
const isMine = ({ roles, at }: Desk) =>
  roles ? me.is(...roles) : me.tier === at && handlers.includes(me.level ?? '')

/** Where the user sits; others only look at events. */
export const myDesk = () => (Object.keys(desks) as DeskName[]).find((name) => isMine(desks[name]))
