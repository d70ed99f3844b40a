/*
 * Works out which governance tiles a user gets from role, level and tier. Rights are small
 * predicates over me, built once when the module loads but asked anew at each evaluation, so the
 * tables hold no user's answer. The two leaders of the prefecture get fixed menus that bypass the
 * rights; everyone else goes through ownMenus, which tests section by section and then function by
 * function. Without an organisation the result is empty, whatever the role.
 */
import { computed } from 'vue'
import { me } from '@/backend/me'
import type { Menus } from '../tiles'
import { appFunctions, appTiles } from './functions'

type Right = () => boolean

/** The numbered roles of a family. */
const family =
  (name: string, digits = 2) =>
  (...numbers: number[]) =>
    numbers.map((number) => name + String(number).padStart(digits, '0'))
/** 1 secretary, 2 deputy secretary; of the centre: 3 staff, 4 deputy director, 5 director. */
const prefecture = family('zhoujizongzhizhongxin_')
/** As in the prefecture. */
const county = family('xianshizongzhizhongxin_')
/** 1 party secretary, 2 mayor, 3 deputy secretary, 4 leader in charge, 5 leading team, 6 director of the centre. */
const town = family('xiangjizongzhizhongxin_')
/** A township's centre: 1 director, 3 deputy director, 6 staff. */
const centre = family('zongzhizhongxin_')
/**
 * 1 party secretary, 2 head of the committee, 3 deputy secretary, 4 deputy head, 5 public security, 6 mediation,
 * 7 women's federation, 8 head of the grids, 9 full-time staff, 10 posted work team, 11 supervisor, 12 head of a group.
 */
const village = family('cun_role', 1)
/** 1 head, 2 member. */
const grids = family('wg_')(1, 2)
/** 1 head, 2 leader in charge, 3 clerk. */
const units = family('chengyuandanwei_')(1, 2, 3)
const caseStaff = ['case_role1']
const outreach = ['pfqj_gzz_zy', 'pfqj_gzz_fzz', 'pfqj_gzz_zz', 'pfqj_gzz_lly']

const everyone: Right = () => true
/**
 * Flattens the role lists into one set and compares whole ids: only(village(1, 8), grids) admits
 * cun_role1, cun_role8, wg_01 and wg_02, but not cun_role10. The set is built once, while
 * me.roleId is read at each call.
 */
const only = (...roles: string[][]): Right => {
  const allowed = new Set(roles.flat())
  return () => allowed.has(me.roleId)
}
/**
 * Looks at the tier, whereas isUnit looks at the level. The two are independent tests, and a unit
 * of a township has to pass both.
 */
const belowCounty: Right = () => me.tier === 'township'
const isUnit: Right = () => me.level === 'unit'
const isTownUnit: Right = () => isUnit() && belowCounty()

const allOfVillage = village(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12)
/**
 * All village roles but 9, the full-time staff.
 */
const leadersOfVillage = village(1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 12)
const allOfTown = town(1, 2, 3, 4, 5, 6)
const allOfCounty = county(1, 2, 3, 4, 5)
/**
 * Roles 1 and 2 are left out because their menus come from leaders and never reach the sections.
 */
const staffOfPrefecture = prefecture(3, 4, 5)

const urging = only(staffOfPrefecture, county(1, 2), town(1, 2, 3, 4, 5))
const reports = only(staffOfPrefecture, allOfCounty, town(1, 3, 6), centre(1, 3))
const gridQueries = only(
  staffOfPrefecture,
  allOfCounty,
  town(1, 3, 6),
  centre(1, 3, 6),
  leadersOfVillage,
  grids,
)
const helping = only(town(3, 5), units, village(1, 8), grids)
/**
 * The grid roles pass at any level; the town and centre roles pass only while the user's level is
 * township.
 */
const keepingPersons: Right = () =>
  only(grids)() || (me.level === 'township' && only(town(3, 6), centre(1, 3, 6))())
const renovating = only(town(2, 4, 5), units)
const organising = only(
  staffOfPrefecture,
  allOfCounty,
  allOfTown,
  centre(1, 3),
  units,
  allOfVillage,
  grids,
  caseStaff,
  outreach,
)
/**
 * An organising role is not enough for a unit: chengyuandanwei_01 passes in a unit of township
 * tier, but fails in a unit of any other tier. Users who are not units need the role only.
 */
const volunteers: Right = () => organising() && (belowCounty() || !isUnit())

/**
 * Names those who do not see the section, so it is used negated.
 */
const withoutCare = only(county(1), village(2, 3, 4, 5, 6, 7, 10, 11, 12))

interface Section {
  title: string
  /** Who sees the section at all. */
  when?: Right
  /**
   * Only titles known to appFunctions compile here. The order of the keys is the order of the
   * tiles, and a title left out is open to nobody in this section.
   */
  functions: { [Title in keyof typeof appFunctions]?: Right }
}

/** Who may use what: the business of governance, section by section. */
const sections: Section[] = [
  {
    title: '矛盾纠纷',
    functions: {
      矛盾纠纷排查化解上报: only(units, village(1, 2, 4, 8, 9, 10, 11, 12), grids, caseStaff, outreach),
      矛盾纠纷研判分流: only(staffOfPrefecture, county(3, 4, 5), town(6), centre(1, 3)),
      群众诉求研判: only(staffOfPrefecture, county(3, 4, 5), town(6), centre(1, 3)),
      事权不在县市矛盾纠纷上报审核: only(county(1)),
      矛盾纠纷办理: only(units),
      矛盾纠纷转办审核: only(county(2), town(3)),
      矛盾纠纷转办督办反馈: only(town(2, 4, 5)),
      矛盾纠纷审批: only(town(1, 2, 4, 5)),
      事权不在乡镇矛盾纠纷上报审核: only(town(1)),
      矛盾纠纷催督办: urging,
      收到纠纷催督办: only(
        prefecture(5),
        county(3, 4, 5),
        town(2, 4, 6),
        centre(1, 3),
        units,
        caseStaff,
        outreach,
      ),
      矛盾纠纷查询: everyone,
    },
  },
  {
    title: '案事件',
    functions: {
      案事件信息上报: only(units, grids, caseStaff, outreach),
      '案事件信息、处置上报': only(village(1, 8)),
      案事件信息处置上报: only(village(2, 3, 4, 5, 6, 7, 9, 10, 11, 12)),
      案事件研判分流上报: only(town(6), centre(1, 3)),
      案事件研判分流: only(staffOfPrefecture, county(3, 4, 5)),
      案事件转办审核: only(county(2), town(3)),
      案事件转办督办: only(town(2, 4, 5)),
      案事件办理: only(units, caseStaff, outreach),
      案事件上报审核: only(county(1), town(1)),
      案事件催督办: urging,
      收到催督办事件: only(prefecture(5), county(3, 4, 5), town(2, 4, 6), centre(1, 3), units, outreach),
      案事件查询: everyone,
    },
  },
  {
    title: '三类案件',
    functions: {
      三类案件管理: only(caseStaff),
      三类案件查询: only(staffOfPrefecture, allOfCounty, allOfTown, centre(1, 3), caseStaff),
    },
  },
  {
    title: '帮扶管理',
    // For units the tier alone decides; withoutCare is asked only of the others. A county(1) user
    // outside a unit fails here and gets the section of the same title below, with its single
    // tile.
    when: () => (isUnit() ? belowCounty() : !withoutCare()),
    functions: {
      帮扶对象分类管理审核: only(town(3, 6)),
      帮扶对象动态调整审批: only(town(3, 6)),
      帮扶对象管理: only(outreach),
      帮扶对象台账: keepingPersons,
      帮扶管理: only(outreach),
      帮扶对象预警管理: only(prefecture(5), county(2, 3, 4), town(1, 2, 3, 4), outreach),
      离开辖区帮扶对象预警: only(town(6)),
      挂钩帮扶对象开展帮扶: helping,
      挂钩帮扶对象预警: helping,
      挂钩帮扶对象动态调整: only(grids.slice(1)),
      矛盾纠纷当事人流转审批: only(town(4)),
      帮扶对象上报: only(units, village(1, 8, 9), caseStaff),
      推送人员研判: only(town(2, 4)),
      帮扶对象查询: everyone,
    },
  },
  // The county's secretary is the last to whom a warning goes.
  { title: '帮扶管理', when: only(county(1)), functions: { 帮扶对象预警管理: everyone } },
  {
    title: '网格管理',
    functions: {
      网格分级管理审核: only(town(3)),
      网格动态调整审批: only(town(3)),
      网格区域社会治安研判分级管理: only(town(6), centre(1, 3)),
      挂钩重点网格整治服务管理: only(town(1, 3), centre(6), leadersOfVillage),
      挂钩重点网格查询: only(town(1)),
      网格外来人员服务管理: only(grids),
      外来人员: only(town(6), centre(1, 3, 6), leadersOfVillage),
      网格外来人员信息报备: isTownUnit,
      // A township unit passes whatever its role; the role list matters only for the rest.
      网格出租房服务管理: () => isTownUnit() || only(town(3, 6), centre(1, 3, 6), leadersOfVillage, grids)(),
      行业场所服务管理: only(town(3, 6), centre(1, 3, 6), leadersOfVillage),
      网格居民查询: gridQueries,
      网格全貌查询: gridQueries,
      发布整治任务: () => belowCounty() && renovating(),
      评估整治任务: () => belowCounty() && renovating(),
    },
  },
  {
    title: '任务管理',
    functions: {
      任务发布: only(
        staffOfPrefecture,
        allOfCounty,
        town(1, 3, 5, 6),
        centre(1, 3),
        units,
        leadersOfVillage,
        caseStaff,
      ),
      任务清单: everyone,
    },
  },
  {
    title: '群防共治',
    when: belowCounty,
    functions: {
      开展群防共治工作: only(town(1, 2, 3, 4, 5), village(1, 8)),
      群防共治任务管理: only(allOfTown, centre(1, 3), units, allOfVillage, grids, caseStaff),
      群防共治查询: only(allOfTown, centre(1, 3, 6), units, allOfVillage, grids, caseStaff),
    },
  },
  {
    title: '平安志愿者',
    functions: {
      志愿者管理: volunteers,
      活动管理: volunteers,
      活动审批: volunteers,
      志愿者活动: everyone,
      我的活动: everyone,
    },
  },
  {
    title: '数据报表',
    functions: {
      矛盾纠纷: reports,
      案事件: reports,
      帮扶对象: reports,
      三类案件: reports,
      网格全貌: reports,
      网格居民: reports,
      单位建设: reports,
    },
  },
  { title: '文件资料', functions: { 汇编文件: everyone } },
]

const queries = appTiles(
  '矛盾纠纷查询',
  '案事件查询',
  '帮扶对象查询',
  '三类案件查询',
  '网格居民查询',
  '网格全貌查询',
)
/**
 * The copy changes the path for the leaders alone and leaves the shared tile as it is.
 */
const publish = {
  ...appTiles('任务发布')[0]!,
  path: '/grassrootsGovernance/superiorTask/publishTask?pageTitle=任务发布' as const,
}
const forLeaders: Menus = {
  数据报表: appTiles('矛盾纠纷', '案事件', '帮扶对象', '三类案件', '网格全貌', '网格居民', '单位建设'),
  平安志愿者: [{ ...appTiles('志愿者管理')[0]!, title: '志愿者' }, ...appTiles('志愿者活动', '我的活动')],
  文件资料: appTiles('汇编文件'),
}
/** The two leaders of the prefecture look on rather than handle; their first tiles need no title. */
const leaders: Record<string, Menus> = {
  zhoujizongzhizhongxin_01: { '': [publish, ...queries], ...forLeaders },
  zhoujizongzhizhongxin_02: {
    '': [...appTiles('矛盾纠纷催督办', '案事件上报审核', '案事件催督办'), publish, ...queries],
    ...forLeaders,
  },
}

/**
 * Sections are tested before their functions, so a closed section hides even what is open to
 * everyone. Should two open sections share a title, the later one replaces the earlier, because
 * titles become object keys; their conditions must therefore keep them apart.
 */
function ownMenus(): Menus {
  const open = sections.filter(({ when = everyone }) => when())
  return Object.fromEntries(
    open.flatMap(({ title, functions }) => {
      const allowed = Object.entries(functions).filter(([, right]) => right())
      const names = allowed.map(([name]) => name as keyof typeof functions)
      // A section without any permitted function vanishes instead of leaving a bare title: for
      // wg_02 no right under 三类案件 holds, so that section is missing. The double brackets survive
      // the flattening as one title and tiles pair.
      return names.length ? [[title, appTiles(...names)]] : []
    }),
  )
}

/** What the user may use of governance. */
export const governanceMenus = computed(() => (me.org ? (leaders[me.roleId] ?? ownMenus()) : {}))
