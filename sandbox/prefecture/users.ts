/*
 * Builds the accounts of a world and finds people among them by sign-in number, by role or by
 * organisation. The records are filled in three rounds through one helper: first a demo account
 * for each role, then ordinary staff for the organisations, then the special accounts. That order
 * settles the ids, and it settles whom userByRole meets first. An account's posts tie it to
 * organisations and roles, and its first post supplies the role it starts in. Beside the records,
 * colleagues keeps an index by organisation that it builds on demand.
 */
import type { UserRole } from '@/backend/records'
import type { Random } from '../machinery/random'
import { defineRecords, type World } from '../machinery/world'
import { checkDigit } from '@/ui/idCard'
import { organisations, OUTREACH_UNIT } from './organisations'

/**
 * Whoever is built here has at least one post with at least one role, because the first of them
 * becomes `current`.
 */
export interface User {
  id: string
  name: string
  /** The mobile number he signs in with. */
  account: string
  password: string
  /**
   * Eighteen characters, the last a check digit. The register of residents uses this number as its
   * key.
   */
  idCard: string
  /** Where he works, and as what. */
  posts: { orgId: string; roleIds: string[] }[]
  /** The post he acts in now. */
  current: { orgId: string; roleId: string }
  /** Roles on the worker and border-defence backends, by code. */
  workerRoles?: string[]
  /**
   * isBorderOnly looks for the role of `current` among these. A code may stand here without being
   * a business role: town_admin has no entry in `roles`, staff_01 has one.
   */
  borderRoles?: string[]
  /** He has proved who he is since the sandbox began. */
  isSignedIn?: boolean
  /** Why the account may not sign in. */
  refused?: string
  /** The address of his picture. */
  face?: string
  /** What a demo account shows, for the list of demo accounts. */
  demo?: string
}

/**
 * Every account built here gets this one, as no entry below brings its own. It has a digit, a
 * letter and another sign, so isSafe accepts it.
 */
export const DEMO_PASSWORD = 'Lanjiang@2026'

/** Digits, letters and other signs together. */
export const isSafe = (password: string) => [/\d/, /[a-z]/i, /[^\da-z]/i].every((kind) => kind.test(password))

/**
 * Numbers the names from 1 behind a fixed zero: the third name of `wg` would be wg_03. The order
 * of a list is therefore part of the ids, and a name put in the middle renames the roles after it.
 * The pattern holds for up to nine names.
 */
const centre = (prefix: string, names: string[]) =>
  names.map((name, index) => [`${prefix}_0${index + 1}`, name] as const)

/** Business roles by id. */
export const roles: ReadonlyMap<string, string> = new Map([
  ...centre('zhoujizongzhizhongxin', [
    '州委政法委书记',
    '州委政法委副书记',
    '州综治中心工作人员',
    '州综治中心副主任',
    '州综治中心主任',
  ]),
  ...centre('xianshizongzhizhongxin', [
    '县委政法委书记',
    '县委政法委副书记',
    '县综治中心工作人员',
    '县综治中心副主任',
    '县综治中心主任',
  ]),
  ...centre('xiangjizongzhizhongxin', [
    '党委书记',
    '乡镇长',
    '政法副书记',
    '分管领导',
    '班子成员',
    '综治中心主任',
  ]),
  ...[
    '党组织书记',
    '村（居）委会主任',
    '副书记',
    '副主任',
    '治保主任',
    '调解主任',
    '妇联主席',
    '网格长',
    '综治专干',
    '驻村工作队员',
    '村务监督员',
    '村民小组长',
  ].map((name, index) => [`cun_role${index + 1}`, name] as const),
  ...centre('wg', ['网格长', '网格员']),
  ...centre('chengyuandanwei', ['单位负责人', '单位分管领导', '单位经办人']),
  ['pfqj_gzz_zz', '普法强基工作组组长'],
  ['pfqj_gzz_fzz', '普法强基工作组副组长'],
  ['pfqj_gzz_zy', '普法强基工作组组员'],
  ['pfqj_gzz_lly', '普法强基工作组联络员'],
  ['dckpzx_head', '督查考评中心主任'],
  ['dckpzx_user', '督查考评中心工作人员'],
  ['zongzhizhongxin_01', '综治中心主任'],
  ['zongzhizhongxin_03', '综治中心副主任'],
  ['zongzhizhongxin_06', '综治中心工作人员'],
  ['case_role1', '三类案件管理员'],
  ['staff_01', '强边固防工作人员'],
  ['county_admin', '强边固防县级管理员'],
])

/**
 * An id without an entry in `roles` serves as its own name, so a role can be shown even if it is
 * unknown here.
 */
export const roleOf = (id: string): UserRole => ({ id, name: roles.get(id) ?? id, code: id })

const families = '王李张刘陈杨赵黄周吴徐孙马朱胡郭何林罗高'
const given = [
  '明华',
  '建国',
  '小兰',
  '志远',
  '丽',
  '静',
  '伟',
  '秀英',
  '军',
  '海燕',
  '强',
  '玉梅',
  '磊',
  '桂芳',
  '勇',
  '雪',
  '文斌',
  '春花',
  '俊',
  '晓东',
]

/**
 * The family names are one string, spread into single characters before one is picked. Given names
 * have one or two characters, so a full name has two or three.
 */
export const personName = (random: Random) => random.pick([...families]) + random.pick(given)

/** One account for each role, in the first organisation of its level; sets of roles share one person. */
const demoRoles: Record<number, string[]> = {
  1: [
    'zhoujizongzhizhongxin_01',
    'zhoujizongzhizhongxin_02',
    'zhoujizongzhizhongxin_03',
    'zhoujizongzhizhongxin_04',
    'zhoujizongzhizhongxin_05',
  ],
  2: [
    'xianshizongzhizhongxin_01',
    'xianshizongzhizhongxin_02',
    'xianshizongzhizhongxin_03',
    'xianshizongzhizhongxin_04',
    'xianshizongzhizhongxin_05',
  ],
  3: [
    'xiangjizongzhizhongxin_01',
    'xiangjizongzhizhongxin_02',
    'xiangjizongzhizhongxin_03',
    'xiangjizongzhizhongxin_04',
    'xiangjizongzhizhongxin_05',
    'xiangjizongzhizhongxin_06',
  ],
  4: Array.from({ length: 12 }, (_, index) => `cun_role${index + 1}`),
  5: ['wg_01', 'wg_02'],
  6: [
    'chengyuandanwei_01',
    'chengyuandanwei_02',
    'chengyuandanwei_03',
    'pfqj_gzz_zz',
    'pfqj_gzz_fzz',
    'pfqj_gzz_zy',
    'pfqj_gzz_lly',
    'dckpzx_head',
    'dckpzx_user',
  ],
}
/**
 * Keyed by the same levels as demoRoles. An entry of demoUnits for a single role goes before the
 * one for its level.
 */
const demoOrganisations: Record<number, string> = {
  1: 'org-990800000000',
  2: 'org-990821000000',
  3: 'org-990821100000',
  4: 'org-990821100001',
  5: 'grid-990821100001-1',
  6: 'unit-990821000000-1',
}
/** The supervision centre belongs to the prefecture's tobacco bureau. */
const demoUnits: Record<string, string> = {
  dckpzx_head: 'unit-990800000000-3',
  dckpzx_user: 'unit-990800000000-3',
}

/**
 * The order of the roles matters: the first role of an account's first post is the one it starts
 * in.
 */
const post = (orgId: string, ...roleIds: string[]) => ({ orgId, roleIds })
const town = (...roleIds: string[]) => post('org-990821100000', ...roleIds)
const village = (...roleIds: string[]) => post('org-990821100001', ...roleIds)
const police = (...roleIds: string[]) => post('unit-990821000000-1', ...roleIds)
const justice = (...roleIds: string[]) => post('unit-990821000000-2', ...roleIds)
const tobacco = (...roleIds: string[]) => post('unit-990821000000-3', ...roleIds)
/**
 * This unit belongs to the township 990821100000, while the three above belong to the county
 * 990821000000.
 */
const policeStation = (...roleIds: string[]) => post('unit-990821100000-1', ...roleIds)

/** Accounts that differ from the others in more than their role: what they show, their posts, and the rest. */
const specials: Record<string, [string, User['posts'], Partial<User>?]> = {
  13800070001: ['云溪乡综治中心 综治中心主任', [town('zongzhizhongxin_01')]],
  13800070002: ['云溪乡综治中心 综治中心副主任', [town('zongzhizhongxin_03')]],
  13800070003: ['云溪乡综治中心 综治中心工作人员', [town('zongzhizhongxin_06')]],
  13800070004: ['松岭县公安局 三类案件管理员', [police('case_role1')]],
  13800070005: [
    '两个单位，各有两个角色',
    [town('xiangjizongzhizhongxin_05', 'xiangjizongzhizhongxin_02'), village('cun_role1', 'cun_role8')],
  ],
  13800070006: ['松岭县烟草专卖局 业务人员', [tobacco('chengyuandanwei_03')]],
  13800070007: ['岚江州烟草专卖局 负责人', [post('unit-990800000000-3', 'chengyuandanwei_01')]],
  13800070008: ['松岭县烟草专卖局 分管领导，兼普法强基', [tobacco('chengyuandanwei_02', 'pfqj_gzz_zy')]],
  13800070009: ['松岭县司法局 律师', [justice('chengyuandanwei_03')], { workerRoles: ['legal-advice'] }],
  13800070010: [
    '云溪乡派出所 经办人，兼强边固防',
    [policeStation('chengyuandanwei_03')],
    { borderRoles: ['staff_01', 'town_admin'] },
  ],
  13800070011: ['松岭县烟草专卖局 单位负责人', [tobacco('chengyuandanwei_01')]],
  13800070012: [
    '松岭县司法局 另一位律师',
    [justice('chengyuandanwei_03')],
    { workerRoles: ['legal-advice'] },
  ],
  13800070013: ['松岭县普法强基工作组 组长', [post(OUTREACH_UNIT, 'pfqj_gzz_zz')]],
  13800070014: ['松岭县普法强基工作组 联络员', [post(OUTREACH_UNIT, 'pfqj_gzz_lly')]],
  13800080001: ['强边固防 填报人员', [policeStation('staff_01')], { borderRoles: ['staff_01'] }],
  13800080002: ['强边固防 管理员', [police('county_admin')], { borderRoles: ['county_admin'] }],
  13800090001: ['停用的账号', [village('cun_role9')], { refused: '账号已停用，' }],
}

/** Who works in an organisation besides the demo accounts. */
const staff: Record<number, string[]> = {
  1: ['zhoujizongzhizhongxin_03'],
  2: [1, 2, 3, 5].map((number) => `xianshizongzhizhongxin_0${number}`),
  3: [1, 3, 5, 6].map((number) => `xiangjizongzhizhongxin_0${number}`),
  4: ['cun_role1', 'cun_role2'],
  5: ['wg_02'],
  6: ['chengyuandanwei_01', 'chengyuandanwei_03'],
}

export const users = defineRecords('users', (world, random) => {
  const all = new Map<string, User>()
  const orgs = organisations(world)

  // Fills in whatever the caller leaves out. The organisation of the first post must exist, since
  // the identity number starts with its region.
  function add(user: Pick<User, 'account' | 'posts'> & Partial<User>) {
    // Counted from the accounts already there, so the first is user-1. This gives distinct ids as
    // long as nobody is taken out while the records are built.
    const id = `user-${all.size + 1}`
    // Days stop at 28, which makes the date valid in every month, February included.
    const birth = `${random.int(1966, 2000)}${String(random.int(1, 12)).padStart(2, '0')}${String(random.int(1, 28)).padStart(2, '0')}`
    // For 13800070005, who has two posts with two roles each, this picks the township and
    // xiangjizongzhizhongxin_05.
    const { orgId, roleIds } = user.posts[0]!
    const name = personName(random)
    // Six digits of region, eight of birth and three drawn make seventeen, and the check digit is
    // the eighteenth. Region 990821100001, birth 19700305 and 123 give 99082119700305123 before
    // the check digit.
    const digits = `${orgs.get(orgId)!.regionCode.slice(0, 6)}${birth}${random.int(100, 999)}`
    // The caller's fields are spread last, so they win over the defaults.
    all.set(id, {
      id,
      name,
      password: DEMO_PASSWORD,
      idCard: digits + checkDigit(digits),
      current: { orgId, roleId: roleIds[0]! },
      ...user,
    })
  }

  for (const [level, ids] of Object.entries(demoRoles)) {
    ids.forEach((roleId, index) => {
      // The role's own unit comes first, then the organisation of the level: dckpzx_head lands in
      // the prefecture's unit, the other roles of level 6 in the county's.
      const org = orgs.get(demoUnits[roleId] ?? demoOrganisations[Number(level)]!)!
      // Level and place make the number: the second role of level 3 signs in with 13800030002, the
      // twelfth of level 4 with 13800040012.
      const account = `138000${level}00${String(index + 1).padStart(2, '0')}`
      add({ account, posts: [post(org.id, roleId)], demo: `${org.name} ${roles.get(roleId)}` })
    })
  }
  // Runs on through all organisations instead of starting anew in each, which keeps the accounts
  // distinct: 13900000001, 13900000002 and so on.
  let number = 0
  for (const org of orgs.values()) {
    // Its people are two of the special accounts, so it gets no ordinary staff.
    if (org.id === OUTREACH_UNIT) continue
    // Each level that occurs among the organisations needs a list in `staff`; without one this
    // loop throws.
    for (const roleId of staff[org.properties]!)
      add({ account: `139${String(++number).padStart(8, '0')}`, posts: [post(org.id, roleId)] })
  }
  // Most entries have no third part; spreading undefined adds nothing.
  for (const [account, [demo, posts, more]] of Object.entries(specials))
    add({ account, demo, posts, ...more })
  return all
})

/** Whether the border defence is all that somebody may use. */
export const isBorderOnly = ({ borderRoles, current }: User) => Boolean(borderRoles?.includes(current.roleId))

/**
 * The records are keyed by id, so this goes through them one by one. An unknown number gives
 * undefined.
 */
export const userByAccount = (world: World, account: string) =>
  [...users(world).values()].find((user) => user.account === account)

/** The first user who acts in a role. */
export function userByRole(world: World, roleId: string) {
  // Only the role somebody acts in now counts, not the others in his posts. Demo accounts were
  // added first, so they are met before staff with the same role.
  const found = [...users(world).values()].find((user) => user.current.roleId === roleId)
  // Fails here with the name of the role, so callers need not deal with undefined.
  if (!found) throw new Error(`nobody holds the role ${roleId}`)
  return found
}

/**
 * Keyed by the records themselves, so an index can go together with the world it was built for.
 */
const staffLists = new WeakMap<Map<string, User>, { size: number; byOrg: Map<string, User[]> }>()

/** Who has a post in an organisation. */
export function colleagues(world: World, orgId: string) {
  const all = users(world)
  let known = staffLists.get(all)
  // Without an index the left side is undefined and differs as well, so the first call and a call
  // after a user was added both build it.
  if (known?.size !== all.size) {
    known = { size: all.size, byOrg: new Map() }
    for (const user of all.values())
      for (const post of user.posts) {
        // Somebody with posts in two organisations stands in both lists, as the same object.
        const staff = known.byOrg.get(post.orgId) ?? []
        known.byOrg.set(post.orgId, staff)
        staff.push(user)
      }
    staffLists.set(all, known)
  }
  // This is the list of the index itself, not a copy: sorting or changing it would alter what
  // later callers get.
  return known.byOrg.get(orgId) ?? []
}
