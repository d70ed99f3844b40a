/*
 * Defines the business roles and invents the people who hold them. `users` first creates the demo
 * accounts, one for each role in `demoRoles`, and then the ordinary staff of every organisation.
 * Because the map keeps this order, `userByRole` meets a demo account before ordinary staff with
 * the same role. Accounts are built by fixed patterns, so they can be predicted from level and
 * position.
 */
import type { UserRole } from '@/backend/records'
import { organisations, type Organisation } from './organisations'
import type { Random } from './random'
import { defineRecords, type World } from './world'

export interface User {
  id: string
  name: string
  /** The mobile number he signs in with. */
  account: string
  /**
   * Kept as plain text; `add` gives every invented account the same one.
   */
  password: string
  idCard: string
  /** Where he works, and as what. */
  posts: { orgId: string; roleIds: string[] }[]
  /** The post he acts in now. */
  current: { orgId: string; roleId: string }
  /** What a demo account shows, for the list of demo accounts. */
  demo?: string
}

export const DEMO_PASSWORD = 'Lanjiang@2026'

/**
 * Numbers the names from `_01` in the order given, so inserting a name in the middle shifts the
 * ids after it. The fixed zero suits lists of up to nine names.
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
])

/**
 * An unknown id serves as its own name instead of failing.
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
 * Spreading the string yields single characters, each a family name. With 20 family and 20 given
 * names there are 400 combinations, so namesakes occur and a name can't identify a user.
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
 * Has to have the same keys as `demoRoles`, since each level looks up its organisation here.
 */
const demoOrganisations: Record<number, string> = {
  1: 'org-990800000000',
  2: 'org-990821000000',
  3: 'org-990821100000',
  4: 'org-990821100001',
  5: 'grid-990821100001-1',
  6: 'unit-990821000000-1',
}
/** Who works in an organisation besides the demo accounts. */
const staff: Record<number, string[]> = {
  1: ['zhoujizongzhizhongxin_03'],
  2: ['xianshizongzhizhongxin_03', 'xianshizongzhizhongxin_05'],
  3: ['xiangjizongzhizhongxin_01', 'xiangjizongzhizhongxin_03', 'xiangjizongzhizhongxin_06'],
  4: ['cun_role1', 'cun_role2'],
  5: ['wg_02'],
  6: ['chengyuandanwei_01', 'chengyuandanwei_03'],
}

/**
 * Keyed by user id, while signing in goes by `account`, which `userByAccount` has to search for.
 */
export const users = defineRecords('users', (world, random) => {
  const all = new Map<string, User>()
  function add(org: Organisation, roleId: string, account: string, demo?: string) {
    // Numbered by the size of the map before the insertion, from `user-1` on.
    const id = `user-${all.size + 1}`
    // Eight digits, year, month and day. The day stops at 28 so that the date exists in every
    // month.
    const birth = `${random.int(1966, 2000)}${String(random.int(1, 12)).padStart(2, '0')}${String(random.int(1, 28)).padStart(2, '0')}`
    // The `idCard` has 18 digits: 6 of the region, 8 of the birth date and 4 random ones. The only
    // post is also the current one.
    all.set(id, {
      id,
      name: personName(random),
      account,
      password: DEMO_PASSWORD,
      idCard: `${org.regionCode.slice(0, 6)}${birth}${random.int(1000, 9999)}`,
      posts: [{ orgId: org.id, roleIds: [roleId] }],
      current: { orgId: org.id, roleId },
      ...(demo && { demo }),
    })
  }
  const orgs = organisations(world)
  // `Object.entries` turns the keys into strings, hence `Number` for the lookup. Level 5 with
  // index 0 gives the account 13800050001, and index 1 gives 13800050002.
  for (const [level, ids] of Object.entries(demoRoles)) {
    const org = orgs.get(demoOrganisations[Number(level)]!)!
    ids.forEach((roleId, index) =>
      add(
        org,
        roleId,
        `138000${level}00${String(index + 1).padStart(2, '0')}`,
        `${org.name} ${roles.get(roleId)}`,
      ),
    )
  }
  // Runs on across all organisations, so accounts don't repeat: the first is 13900000001. The
  // prefix 139 keeps them apart from the demo accounts with 138.
  let number = 0
  for (const org of orgs.values()) {
    // `properties` is the level of the organisation and must have an entry in `staff`; two roles
    // there make two separate people.
    for (const roleId of staff[org.properties]!) add(org, roleId, `139${String(++number).padStart(8, '0')}`)
  }
  return all
})

export const userByAccount = (world: World, account: string) =>
  [...users(world).values()].find((user) => user.account === account)

/** The first user who acts in a role. */
export function userByRole(world: World, roleId: string) {
  // Looks only at the role of the current post, not at other posts. Nobody found is an error here,
  // whereas `userByAccount` returns undefined.
  const found = [...users(world).values()].find((user) => user.current.roleId === roleId)
  if (!found) throw new Error(`nobody holds the role ${roleId}`)
  return found
}
