import type { JCUserInfo } from '@/backend/records'

/** What the worker backend answers to a sign-in. */
export interface TokenGrant {
  access_token: string
  /** Seconds. */
  expires_in: number
  regionCode: string
  expand: {
    id: string
    name: string
    account: string
    organizationId: string
    organizationName: string
    roles: { id: string }[]
    avatarUrl: string
    /** The device last bound to the user. */
    deviceId: string
  }
}

/** Result codes of a worker sign-in besides 0. */
export const REFUSED = 60000005
/** `desc` lists the organisations as JSON; the sign-in is repeated for one of them. */
export const SEVERAL_ORGANISATIONS = 60000009
export const BORDER_ACCOUNT = 60000001

/** The governance backend's sign-on, with the whole identity of the user. */
export interface GovernanceGrant {
  access_token: string
  expand: JCUserInfo
}

export interface BorderGrant {
  token: string
  /** Seconds. */
  expiresTime: number
  expand: { id: string; name: string; mobile: string }
}

export interface BorderUser {
  currentOrg: { id: string; name: string; regionCode: string; regionName: string }
  roles: { code: string }[]
}

export interface TobaccoUser {
  roleCodeList: string[]
  currentOrg: { name: string; regionCode?: string }
}
