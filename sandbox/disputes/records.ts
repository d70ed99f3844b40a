import type { Party } from '@/backend/records'
import type { DisputeDetail, MediateRecord } from '@/features/disputes/records'
import { dictionaries } from '../directory/dictionaries'
import { documents } from '../files/documents'
import { somePictures } from '../files/store'
import { pointOf } from '../map/places'
import { organisations, type Organisation } from '../organisations'
import type { Random } from '../random'
import { liesIn } from '../regions'
import { residents, type Resident } from '../residents'
import { spread } from '../spread'
import { colleagues, users, type User } from '../users'
import { defineRecords, timeText, type World } from '../world'

/** What people quarrel about in a village: its type, a word for it, and what was told at the first visit. */
const quarrels = [
  ['邻里纠纷', '宅基地边界', '双方因砌围墙占用共用巷道发生争吵，均称地界在自家一侧，界桩已被挪动。'],
  ['邻里纠纷', '房屋漏水', '楼上卫生间渗水，楼下房间吊顶发霉脱落，双方对维修费用由谁承担意见不一。'],
  ['婚姻家庭纠纷', '离婚后子女探视', '离婚后一方多次拒绝对方探视孩子，春节前两家在村口发生推搡。'],
  ['婚姻家庭纠纷', '老人赡养', '老人由长子照料三年，其余子女未按约定给付赡养费，老人要求村委会出面协调。'],
  ['山林土地纠纷', '林地权属', '林权证四至描述不清，一方砍伐交界处杉树二十余棵，另一方要求赔偿。'],
  ['劳动争议纠纷', '拖欠工资', '修建入户道路的工钱拖欠四个月，包工头称工程款未到账。'],
  ['损害赔偿纠纷', '牲畜毁坏庄稼', '散养的黄牛夜间进入玉米地，毁坏约一亩二分，双方对赔偿金额差距较大。'],
  ['合同纠纷', '土地流转租金', '流转合同约定每年十月付租金，承租方以收成不好为由只付了一半。'],
] as const
const causes = [
  '双方对赔偿金额分歧较大，三次调解均未达成一致。',
  '一方外出务工拒绝到场，电话沟通后仍不同意调解方案。',
  '权属资料不全，需要上级部门实地测量后才能认定。',
]
const talks = [
  '分别听取双方意见并查看现场，双方同意先停止争执，约定三日后再谈。',
  '邀请村民小组长和双方亲属到场，就主要分歧交换了意见，未签协议。',
  '向双方讲解了相关法律规定，双方态度有所缓和。',
]

const risks: Record<number, string> = { 1: '高风险', 2: '中风险', 3: '低风险' }
const states: Record<number, string> = { [-1]: '暂存', 0: '已办结', 1: '待分流', 2: '调解中' }
const outcomes: Record<number, string> = { 1: '调解中', 2: '调解成功', 3: '调解失败' }
export const disputeTypes = dictionaries.mediate_type!

/** A dispute with whoever has taken it in; its texts follow from its codes. */
export interface Dispute extends DisputeDetail {
  userId: string
}
type Given = Omit<Dispute, 'riskLevelDesc' | 'statusDesc' | 'flowStatusDesc'>
export const describe = (given: Given): Dispute =>
  Object.defineProperties(given, {
    riskLevelDesc: { enumerable: true, get: () => risks[given.riskLevel] ?? '' },
    statusDesc: { enumerable: true, get: () => states[given.status] ?? '' },
    flowStatusDesc: { enumerable: true, get: () => outcomes[given.flowStatus] ?? '' },
  }) as Dispute

/** Parties are stored before the record that they belong to. */
export const parties = defineRecords('parties', () => new Map<string, Party>())
export function storeParty(all: Map<string, Party>, party: Party) {
  const stored = { ...party, id: `party-${all.size + 1}` }
  all.set(stored.id, stored)
  return stored
}
const asParty = ({ name, mobile, idCard }: Resident, address: string): Party => ({
  ...{ id: '', partiesType: 0, partiesTypeName: '自然人', certificateType: 1, certificateTypeName: '身份证' },
  ...{ certificateCode: idCard, name, mobile, address },
  ...{ genderId: Number(idCard[16]) % 2 ? '1' : '2', gender: Number(idCard[16]) % 2 ? '男' : '女' },
  birthday: `${idCard.slice(6, 10)}-${idCard.slice(10, 12)}-${idCard.slice(12, 14)}`,
  ...{ nation: '汉族', nationId: '01', occupation: '务农', responsiblePerson: '', files: [] },
})

/** The mediations of disputes, by their ids. */
export const mediations = defineRecords('mediations', () => new Map<string, MediateRecord[]>())
export function recordMediation(
  world: World,
  disputeId: string,
  told: Pick<MediateRecord, 'mediateDate' | 'address' | 'recorder' | 'result'>,
  settled = false,
) {
  const records = mediations(world).get(disputeId) ?? []
  mediations(world).set(disputeId, [
    {
      ...told,
      id: `${disputeId}-mediation-${records.length + 1}`,
      ...{ mediateStatus: settled ? '1' : '0', mediateStatusDesc: settled ? '达成协议' : '未达成协议' },
    },
    ...records,
  ])
}

export const registNoOf = (date: string, number: number) =>
  `JF${date.slice(0, 10).replaceAll('-', '')}${String(number).padStart(4, '0')}`

export const disputes = defineRecords('disputes', (world, random): Dispute[] => {
  const villagers = new Map<string, Resident[]>()
  for (const resident of residents(world).values()) {
    const { regionCode = '' } = organisations(world).get(resident.gridId ?? '') ?? {}
    villagers.set(regionCode, [...(villagers.get(regionCode) ?? []), resident])
  }

  function quarrel(grid: Organisation, number: number, by: User, status: number) {
    const [text, about, applyContent] = random.pick(quarrels)
    const time = world.now() - random.int(1, (status < 0 ? 20 : 300) * 24 * 60) * 60_000
    const registDate = timeText(time)
    const neighbours = villagers.get(grid.regionCode)!
    const first = random.int(0, neighbours.length - 1)
    const people = [first, (first + random.int(1, neighbours.length - 1)) % neighbours.length].map(
      (index) => neighbours[index]!,
    )
    const { lat, lng } = pointOf(world, grid.regionCode)
    const flowStatus = status ? 1 : number % 6 ? 2 : 3
    const reportedUp = status > 0 || flowStatus === 3
    const fromPublic = status > 0 && number % 5 === 0
    const dispute = describe({
      ...{ id: `dispute-${number}`, registNo: registNoOf(registDate, number), registDate },
      name: `${people.map(({ name }) => name).join('与')}${about}纠纷`,
      type: disputeTypes.find((type) => type.text === text)!,
      riskLevel: random.pick([1, 2, 3, 3]),
      ...{ status, flowStatus, currFlowStageDesc: '', ownerShipBelong: '' },
      ...{ userId: by.id, userName: by.name, linkman: by.name, mobile: by.account },
      orgName: organisations(world).get(by.current.orgId)!.name,
      ...{ happenRegionCode: grid.regionCode, happenRegionName: grid.region },
      ...{ happenGridId: grid.id, happenGridName: grid.name },
      ...{ address: `岚江州${grid.region}村委会旁`, geometryWktX: lng, geometryWktY: lat },
      ...{ sourceType: fromPublic ? '2' : '1', sourceTypeDesc: fromPublic ? '一码通' : '网格排查' },
      reportStatusCategory: fromPublic ? '10003' : '',
      publicName: fromPublic ? people[0]!.name : '',
      publicMobile: fromPublic ? people[0]!.mobile : '',
      applyContent,
      applicantPartiesList: people.map((person) => storeParty(parties(world), asParty(person, grid.region))),
      files: filesOf(random),
      failureResolveCause: reportedUp && !fromPublic ? random.pick(causes) : '',
      failureResolveCauseImageList: reportedUp && !fromPublic ? picturesOf(random) : [],
      ...{ failureResolveCauseVideoList: [], failureResolveCauseAudioList: [] },
    })
    if (fromPublic) return dispute
    const mediated = (days: number) => ({
      ...{ mediateDate: timeText(Math.min(time + days * 86_400_000, world.now())).slice(0, 10) },
      ...{ address: `${grid.region}村委会调解室`, recorder: by.name },
    })
    recordMediation(world, dispute.id, { ...mediated(0), result: random.pick(talks) })
    if (flowStatus === 2)
      recordMediation(
        world,
        dispute.id,
        { ...mediated(3), result: '双方签订调解协议书，当场握手言和。' },
        true,
      )
    return dispute
  }

  const all = spread(world, random, 3, (grid, number) => {
    const [by] = colleagues(world, grid.id)
    return quarrel(grid, number, by!, random.pick([0, 0, 2]))
  })
  // Whoever tries the app finds disputes of his own: one to go on with, and in villages also some that went on.
  const grids = [...organisations(world).values()].filter(({ properties }) => properties === 5)
  for (const user of users(world).values()) {
    if (!user.demo) continue
    const { properties, regionCode } = organisations(world).get(user.current.orgId)!
    const near = grids.filter((grid) => liesIn(grid.regionCode, regionCode)).slice(0, 8)
    for (const status of properties === 4 || properties === 5 ? [-1, 2, 0] : [-1])
      all.push(quarrel(random.pick(near), all.length + 1, user, status))
  }
  return all
})

const picturesOf = (random: Random) =>
  [...new Set(somePictures(random))].map((id) => ({ id, name: `${id}.svg` }))
function filesOf(random: Random) {
  const notice = documents['document-minutes']!
  const files = picturesOf(random)
  if (random.chance(0.3)) files.push({ id: 'document-minutes', name: notice.fileName })
  return files.map((file) => ({ ...file, recordName: file.name }))
}
