import type { Coordinate } from '@/ui/usePlace'

interface FileId {
  id: string
}

/** What volunteers are asked to do together. Moments are "YYYY-MM-DD HH:mm:ss". */
export interface VolunteerActivity {
  id: string
  title: string
  serverType?: { text: string } | null
  content: string
  covers?: FileId[] | null
  /** Whom to ask. */
  name: string
  mobile: string
  peopleCount: number
  region: string
  address: string
  registrationTimeEnd: string
  checkInTimeStart: string
  checkInTimeEnd: string
  activityTimeStart: string
  activityTimeEnd: string
  /** 0 waits for its approval, 1 is approved, 2 refused. */
  confirmStatus: 0 | 1 | 2
  confirmStatusDesc: string
  /** 0 nobody signs up yet, 1 open, 2 ended. */
  activitiesStatus: 0 | 1 | 2
  activitiesStatusDescDesc: string
  summary?: string | null
  files?: FileId[] | null
}

/** Where it takes place: the address alone may be that of the desk where it was planned. */
export const placeOf = ({ region, address }: VolunteerActivity) =>
  address?.includes(region) ? address : [region, address].filter(Boolean).join(' ')

/** An activity as its form sends it. */
export interface NewActivity {
  title: string
  serverType: string
  serverTypeName: string
  content: string
  coverFiles: string[]
  name: string
  mobile: string
  peopleCount: string
  region: string
  regionCode: string
  regionName: string
  address: string
  coordinateVO: Coordinate
  registrationTimeStart: ''
  registrationTimeEnd: string
  checkInTimeStart: string
  checkInTimeEnd: string
  activityTimeStart: string
  activityTimeEnd: string
}

/** Somebody who has signed up, and what he wrote of it afterwards. */
export interface ActivityParticipant {
  id: string
  volunteerName: string
  /** His identity number. */
  volunteerId: string
  volunteerMobile: string
  content?: string | null
  createdDate: string
}

export interface Volunteer {
  /** His identity number. */
  id: string
  name: string
  mobile: string
  gender: string
  serverTypeSet?: { text: string }[] | null
  activeAreaSet?: { text: string }[] | null
}
export const textsOf = (items: Volunteer['serverTypeSet']) => (items ?? []).map(({ text }) => text).join('、')
