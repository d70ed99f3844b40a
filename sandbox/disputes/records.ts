/*
 * Keeps the disputes with their parties, details and mediations, and makes up the ones that exist
 * at the start. A row is built first; its details and mediations are told when first asked for and
 * then kept. What ties them together is storyOf, which finds the same people and the same quarrel
 * for a dispute each time, so that name, parties and story agree. Disputes entered by users come
 * in through addDispute with details of their own.
 */
import type { Party, StoredFile } from '@/backend/records'
import type { DisputeDetail, DisputesInfo, MediateRecord } from '@/features/disputes/records'
import { IdCard } from '@/ui/idCard'
import { dictionaries } from '../directory/dictionaries'
import { documents } from '../files/documents'
import { filesOf, somePictures } from '../files/store'
import { pointOf } from '../map/places'
import { organisations, type Organisation } from '../prefecture/organisations'
import { createRandom, type Random } from '../machinery/random'
import { liesIn } from '../prefecture/regions'
import { reporterOf } from '../prefecture/reporters'
import { residents, type Resident } from '../prefecture/residents'
import { spread } from '../prefecture/spread'
import { colleagues, users, type User } from '../prefecture/users'
import { DAY, defineRecords, MINUTE, timeText, type World } from '../machinery/world'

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

/** How disputes are marked that came in through the public channel. */
export const FROM_PUBLIC = '10003'

const risks: Record<number, string> = { 1: '高风险', 2: '中风险', 3: '低风险' }
/**
 * Status 0 has no word of its own, so statusDesc falls back to the outcome: status 0 with
 * flowStatus 2 reads 调解成功.
 */
const states: Record<number, string> = { [-1]: '暂存', 1: '待分流', 2: '调解中' }
const outcomes: Record<number, string> = { 0: '不予受理', 1: '调解中', 2: '调解成功', 3: '调解失败' }
export const disputeTypes = dictionaries.mediate_type!

/** A dispute with whoever has taken it in; its texts follow from its codes. */
export interface Dispute extends DisputesInfo {
  userId: string
}
/**
 * The three texts are getters, so a changed code changes its text at once. A spread copy of a
 * dispute holds them as fixed values instead.
 */
export const describe = (
  given: Omit<Dispute, 'riskLevelDesc' | 'statusDesc' | 'flowStatusDesc'>,
): Dispute => ({
  ...given,
  get riskLevelDesc() {
    return risks[this.riskLevel] ?? ''
  },
  get statusDesc() {
    return states[this.status] ?? this.flowStatusDesc
  },
  get flowStatusDesc() {
    return outcomes[this.flowStatus] ?? ''
  },
})

/** Parties are stored before the record that they belong to. */
export const parties = defineRecords('parties', () => new Map<string, Party>())
/**
 * Numbers the copy by the size of the map, which gives unique ids as long as no party is removed.
 * The party passed in is left unchanged.
 */
export function storeParty(all: Map<string, Party>, party: Party) {
  const stored = { ...party, id: `party-${all.size + 1}` }
  all.set(stored.id, stored)
  return stored
}
/**
 * The id stays empty until storeParty gives one. The seventeenth digit of the identity number
 * tells the sex: odd gives genderId 1, even gives 2.
 */
const asParty = ({ name, mobile, idCard }: Resident, address: string): Party => ({
  id: '',
  partiesType: 0,
  partiesTypeName: '自然人',
  certificateType: 1,
  certificateTypeName: '身份证',
  certificateCode: idCard,
  name,
  mobile,
  address,
  genderId: Number(idCard[16]) % 2 ? '1' : '2',
  gender: IdCard(idCard, 2),
  birthday: IdCard(idCard, 1),
  nation: '汉族',
  nationId: '01',
  occupation: '务农',
  responsiblePerson: '',
  files: [],
})

/**
 * The number is filled up to four digits: 12 becomes 0012, while 12345 keeps all five.
 */
export const registNoOf = (date: string, number: number) =>
  `JF${date.slice(0, 10).replaceAll('-', '')}${String(number).padStart(4, '0')}`

/** Who lives in a village, by its region. */
export const villagers = defineRecords('villagers', (world) => {
  const all = new Map<string, Resident[]>()
  for (const resident of residents(world).values()) {
    const { regionCode } = organisations(world).get(resident.gridId ?? '') ?? {}
    // Residents without a grid, or with one that is not found, belong to no village here.
    if (!regionCode) continue
    const neighbours = all.get(regionCode) ?? []
    neighbours.push(resident)
    all.set(regionCode, neighbours)
  }
  return all
})

/** Who quarrels about what; it is always the same for a dispute. */
function storyOf(world: World, { id, happenRegionCode }: Pick<Dispute, 'id' | 'happenRegionCode'>) {
  // The generator starts from the id, so each call replays the same draws. It is handed back with
  // people and quarrel already drawn, and callers go on from there; a further draw added here
  // would shift what they get.
  const random = createRandom(id)
  const neighbours = villagers(world).get(happenRegionCode)!
  const first = random.int(0, neighbours.length - 1)
  // Moving on by at least one and by less than the length never lands on the first person again:
  // of five neighbours, 3 plus 3 gives 6, and 6 % 5 is 1. This needs a village of two or more
  // residents.
  const second = (first + random.int(1, neighbours.length - 1)) % neighbours.length
  return { random, people: [neighbours[first]!, neighbours[second]!], quarrel: random.pick(quarrels) }
}

export const disputes = defineRecords('disputes', (world, random): Dispute[] => {
  function quarrel(grid: Organisation, number: number, by: User, status: number) {
    // Disputes with status 0 go back up to 300 days, all others up to 25; a draft's -1 counts as
    // true here too.
    const registDate = timeText(world.now() - random.int(1, (status ? 25 : 300) * 24 * 60) * MINUTE)
    const place = { id: `dispute-${number}`, happenRegionCode: grid.regionCode }
    const { people, quarrel } = storyOf(world, place)
    // Among the open ones, those whose number divides by five come from the public: the township's
    // centre has them and the first party is the contact. Drafts and concluded ones are never
    // public.
    const fromPublic = status > 0 && number % 5 === 0
    const org = fromPublic ? `org-${grid.regionCode.slice(0, 9)}000` : by.current.orgId
    // Any status but 0 is given the outcome under mediation. Status 0 has succeeded, or failed
    // where the number divides by six: 12 fails, 13 succeeds.
    return describe({
      ...place,
      registNo: registNoOf(registDate, number),
      name: `${people[0]!.name}与${people[1]!.name}${quarrel[1]}纠纷`,
      type: disputeTypes.find(({ text }) => text === quarrel[0])!,
      riskLevel: random.pick([1, 2, 3, 3]),
      status,
      flowStatus: status ? 1 : number % 6 ? 2 : 3,
      registDate,
      orgName: organisations(world).get(org)!.name,
      linkman: fromPublic ? people[0]!.name : by.name,
      userName: by.name,
      userId: by.id,
      happenGridId: grid.id,
      currFlowStageDesc: '',
      reportStatusCategory: fromPublic ? FROM_PUBLIC : '',
    })
  }

  const all = spread(world, random, 3, (grid, number) => {
    const [by] = colleagues(world, reporterOf(world, grid, number, grid).id)
    return quarrel(grid, number, by!, random.pick([0, 0, 2]))
  })
  // Whoever tries the app finds disputes of his own: one to go on with, and in villages also one that went on.
  const grids = [...organisations(world).values()].filter(({ properties }) => properties === 5)
  // These come after the spread ones, each numbered by the length of the list plus one. Where the
  // user's organisation has properties 4 or 5 he gets a draft and one more, concluded or under
  // mediation; elsewhere just the draft.
  for (const user of users(world).values()) {
    if (!user.demo) continue
    const { properties, regionCode } = organisations(world).get(user.current.orgId)!
    const near = grids.filter((grid) => liesIn(grid.regionCode, regionCode))
    for (const status of properties === 4 || properties === 5 ? [-1, random.pick([0, 2])] : [-1])
      all.push(quarrel(random.pick(near), all.length + 1, user, status))
  }
  return all
})

/** What is known of a dispute beyond its row; it is told when somebody first asks. */
type Details = Omit<DisputeDetail, keyof DisputesInfo | 'ownerShipBelong'>
const details = defineRecords('dispute-details', () => new Map<string, Details>())

/**
 * Details are kept once told, because telling them stores the parties: a second telling would
 * store both people again under new ids and lose files added since.
 */
export function detailsOf(world: World, dispute: Dispute) {
  const known = details(world).get(dispute.id) ?? tellDetails(world, dispute)
  details(world).set(dispute.id, known)
  return known
}

/** A dispute that somebody has just taken in. */
export function addDispute(world: World, dispute: Dispute, told: Details) {
  // Details and an empty list of mediations are set at once, so that detailsOf and mediationsOf
  // find them and make nothing up for this dispute.
  disputes(world).push(dispute)
  details(world).set(dispute.id, told)
  mediations(world).set(dispute.id, [])
}

function tellDetails(world: World, dispute: Dispute): Details {
  const { random, people, quarrel } = storyOf(world, dispute)
  const { name: gridName, region } = organisations(world).get(dispute.happenGridId)!
  const { lat, lng } = pointOf(world, dispute.happenRegionCode)
  const fromPublic = dispute.reportStatusCategory === FROM_PUBLIC
  // A cause of failure is told where mediation is open or has failed, public disputes aside. A
  // draft has status -1 and flowStatus 1 and so gets none.
  const isUnsettled = !fromPublic && (dispute.status > 0 || dispute.flowStatus === 3)
  const notice = { id: 'document-minutes', name: documents['document-minutes']!.fileName }
  // X takes the longitude and Y the latitude. The fields draw from one generator in the order they
  // are written, so moving them changes the pictures and causes.
  return {
    address: `岚江州${region}村委会旁`,
    geometryWktX: lng,
    geometryWktY: lat,
    happenGridName: gridName,
    happenRegionName: region,
    mobile: users(world).get(dispute.userId)!.account,
    sourceType: fromPublic ? 2 : 1,
    sourceTypeDesc: fromPublic ? '一码通' : '网格排查',
    applyContent: quarrel[2],
    applicantPartiesList: people.map((person) => storeParty(parties(world), asParty(person, region))),
    files: [...picturesOf(random), ...(random.chance(0.3) ? [notice] : [])].map(asDisputeFile),
    failureResolveCause: isUnsettled ? random.pick(causes) : '',
    failureResolveCauseImageList: isUnsettled ? picturesOf(random) : [],
    failureResolveCauseVideoList: [],
    failureResolveCauseAudioList: [],
    ...(fromPublic
      ? { publicName: people[0]!.name, publicMobile: people[0]!.mobile }
      : { publicName: '', publicMobile: '' }),
  }
}
const picturesOf = (random: Random) =>
  [...new Set(somePictures(random))].map((id) => ({ id, name: `${id}.svg` }))
export const asDisputeFile = (file: StoredFile) => ({ ...file, recordName: file.name })

/** The mediations of disputes by their ids, the newest first. */
const mediations = defineRecords('mediations', () => new Map<string, MediateRecord[]>())

/**
 * The empty list must be in place before anything is invented: recordMediation calls back into
 * mediationsOf, which would otherwise start inventing again without end. Disputes from the public
 * channel begin with no mediations.
 */
export function mediationsOf(world: World, dispute: Dispute) {
  const all = mediations(world)
  if (!all.has(dispute.id)) {
    all.set(dispute.id, [])
    if (dispute.reportStatusCategory !== FROM_PUBLIC) inventMediations(world, dispute)
  }
  return all.get(dispute.id)!
}

/** What somebody tells of a mediation stays with the dispute, and so do its photos. */
export function recordMediation(
  world: World,
  dispute: Dispute,
  {
    mediateDate,
    address,
    recorder,
    result,
    files = [],
  }: Pick<MediateRecord, 'mediateDate' | 'address' | 'recorder' | 'result'> & { files?: string[] },
  settled = false,
) {
  if (files.length) detailsOf(world, dispute).files.push(...filesOf(world, files).map(asDisputeFile))
  // Asking for the list first brings in the invented mediations, so a new one lands above them.
  // Its id counts the list before insertion: with two present it ends in 3.
  const records = mediationsOf(world, dispute)
  records.unshift({
    mediateDate,
    address,
    recorder,
    result,
    id: `${dispute.id}-mediation-${records.length + 1}`,
    mediateStatus: settled ? 1 : 0,
    mediateStatusDesc: settled ? '达成协议' : '未达成协议',
  })
}

function inventMediations(world: World, dispute: Dispute) {
  const { random } = storyOf(world, dispute)
  // A day still to come is cut to today: for a dispute registered yesterday, three days after
  // gives today.
  const dayAfter = (days: number) =>
    timeText(Math.min(new Date(dispute.registDate).getTime() + days * DAY, world.now())).slice(0, 10)
  const met = (days: number) => ({
    mediateDate: dayAfter(days),
    address: `${organisations(world).get(dispute.happenGridId)!.region}村委会调解室`,
    recorder: dispute.userName,
  })
  recordMediation(world, dispute, { ...met(0), result: random.pick(talks) })
  if (dispute.flowStatus === 2)
    recordMediation(world, dispute, { ...met(3), result: '双方签订调解协议书，当场握手言和。' }, true)
}
