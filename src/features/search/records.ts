import type { DisputesInfo } from '@/features/disputes/records'
import type { EventReport } from '@/features/events/records'
import type { NeedHelpResident } from '@/features/care/records'

export interface SearchQuery {
  page: number
  limit: number
  keyWord: string
  regionCode: string | undefined
  /** Only a grid's users search within their own organisation. */
  orgId?: string | undefined
}

/** One result of the search backend. */
export interface SearchHit<Found = unknown> {
  type: 'user' | 'eventReport' | 'disputes' | 'needHelpResident'
  module: string | null
  /** How many of this type there are in all. */
  totalElements: number
  data: Found
}

export interface FoundUser {
  id: string
  name: string
  mobile: string
  roleOrgDTOList: { orgId: string; orgName: string }[] | null
}

export interface FoundEvent extends Pick<
  EventReport,
  'id' | 'title' | 'eventType' | 'eventLevelCode' | 'sourceOrgName'
> {
  /** Milliseconds. */
  reportTimeLong: number | string
}

export interface FoundDispute extends Pick<
  DisputesInfo,
  'id' | 'registNo' | 'status' | 'registDate' | 'orgName'
> {
  type: string
}

export type FoundPerson = Pick<NeedHelpResident, 'id' | 'name' | 'mobile' | 'levelName' | 'reGridName'>
