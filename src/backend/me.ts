import { storage } from '@/kit/storage'
import type { CurrentOrg, OrgLevel } from './records'

/** The levels of organisations by name. */
const levels = {
  prefecture: 1,
  county: 2,
  township: 3,
  village: 4,
  grid: 5,
  unit: 6,
} as const satisfies Record<string, OrgLevel>
type Level = keyof typeof levels
export const levelOf = ({ properties }: Pick<CurrentOrg, 'properties'>) =>
  (Object.keys(levels) as Level[]).find((level) => levels[level] === properties)!

/** Business roles by what their holders do; each name stands for all ids that do it. */
const roles = {
  prefectureSecretary: ['zhoujizongzhizhongxin_01'],
  prefectureDeputy: ['zhoujizongzhizhongxin_02'],
  /** Who sorts what arrives at a centre. */
  prefectureCentre: ['zhoujizongzhizhongxin_03', 'zhoujizongzhizhongxin_04', 'zhoujizongzhizhongxin_05'],
  countySecretary: ['xianshizongzhizhongxin_01'],
  countyDeputy: ['xianshizongzhizhongxin_02'],
  countyCentre: ['xianshizongzhizhongxin_03', 'xianshizongzhizhongxin_04', 'xianshizongzhizhongxin_05'],
  townSecretary: ['xiangjizongzhizhongxin_01'],
  townDeputy: ['xiangjizongzhizhongxin_03'],
  townCentre: ['xiangjizongzhizhongxin_06', 'zongzhizhongxin_01', 'zongzhizhongxin_03'],
  /** Leaders in charge, who give work to units. */
  townLeader: ['xiangjizongzhizhongxin_02', 'xiangjizongzhizhongxin_04', 'xiangjizongzhizhongxin_05'],
  gridMember: ['wg_02'],
} as const satisfies Record<string, readonly string[]>
export type Role = keyof typeof roles
/** Whose holders get work by name. */
export const roleIdOf = (role: Role) => roles[role].at(-1)!
export const playsRole = (roleId: string, ...wanted: Role[]) =>
  wanted.some((role) => (roles[role] as readonly string[]).includes(roleId))

/** Whose centre a region belongs to. Member units have the code of the region they work for. */
export type Tier = 'prefecture' | 'county' | 'township'
export const tierOf = (regionCode: string): Tier =>
  regionCode.endsWith('00000000') ? 'prefecture' : regionCode.endsWith('000000') ? 'county' : 'township'

/** Who uses the app: the person, and the organisation and role he acts in now. */
export const me = {
  get id() {
    return storage.get('JCUserInfo')?.id ?? ''
  },
  /** His id on the worker backend. */
  get workerId() {
    return storage.get('userid') ?? ''
  },
  /** The mobile number he signs in with. */
  get account() {
    return storage.get('account') ?? ''
  },
  get name() {
    return storage.get('JCUserInfo')?.name ?? storage.get('username') ?? ''
  },
  /** Nothing until the governance backend has told who signed in. */
  get org() {
    return storage.get('orgJCZL')
  },
  /** All organisations he may act in. */
  get orgs() {
    return storage.get('orgJCZLSet') ?? []
  },
  /** Where a user of a grid or a member unit starts to look for other organisations. */
  get parentOrgId() {
    return storage.get('JCUserInfo')?.parentOrgId ?? ''
  },
  get level() {
    return me.org && levelOf(me.org)
  },
  get regionCode() {
    return me.org?.regionCode ?? ''
  },
  get tier() {
    return tierOf(me.regionCode)
  },
  /** The grid of somebody who works for one. */
  get grid() {
    return me.level === 'grid' ? me.org : undefined
  },
  /** Tobacco bureaus have a backend of their own. */
  get isInTobaccoBureau() {
    return me.level === 'unit' && me.org!.name.includes('烟草')
  },
  /** Whose records and figures the user sees: those of his grid, or of his organisation's region. */
  get area() {
    return me.grid?.name ?? me.org?.region ?? ''
  },
  get roleId() {
    return storage.get('JCZLBusinessRoleId') ?? ''
  },
  get roleName() {
    return storage.get('JCZLBusinessRoleName') ?? ''
  },
  is: (...wanted: Role[]) => playsRole(me.roleId, ...wanted),
  /** All roles he may act in here. */
  get roles() {
    return storage.get('orgJCZLRoles') ?? []
  },
  /** Whether one of these is his here, also while he acts in another one. */
  holds: (...roleIds: string[]) => me.roles.some(({ id }) => roleIds.includes(id)),
  /** A member of the law-popularisation work group. */
  get isInOutreachGroup() {
    return me.roles.some(({ id }) => id.startsWith('pfqj_gzz_'))
  },
  get isLawyer() {
    return Boolean(storage.get('roles')?.some(({ id }) => id === 'legal-advice'))
  },
}

/**
 * Work that somebody got by name follows him into all his organisations. Finds the one in which he has to do it, where
 * he acts in another one now.
 */
export const otherOrg = ({ receiveOrgId }: { receiveOrgId?: string }) =>
  receiveOrgId === me.org?.id ? undefined : me.orgs.find(({ id }) => id === receiveOrgId)
