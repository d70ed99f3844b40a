/*
 * Makes up the events of a world, with their reporters and the people involved. For each place
 * that spread hands out, one event is put together from random picks and from the world's grids,
 * organisations, users and residents. Most fields are fixed at that moment, but the parties are
 * looked up among the grid's residents whenever they are read. The reporter fields come from a
 * helper that is exported for use elsewhere too.
 */
import type { EventReport } from '@/features/events/records'
import type { Party } from '@/backend/records'
import { IdCard } from '@/ui/idCard'
import { dictionaries } from '../directory/dictionaries'
import { somePictures } from '../files/store'
import { pointOf } from '../map/places'
import { organisations, type Organisation } from '../prefecture/organisations'
import { allRegions } from '../prefecture/regions'
import { reporterOf } from '../prefecture/reporters'
import { residents, type Resident } from '../prefecture/residents'
import { spread } from '../prefecture/spread'
import { colleagues, type User } from '../prefecture/users'
import { DAY, defineRecords, MINUTE, timeText, type World } from '../machinery/world'

export interface StoredEvent extends EventReport {
  /**
   * Read by its leading digits as well: seeds.ts keeps 9, 6 or 4 of them and pads with zeros to 12
   * to name a unit.
   */
  regionCode: string
  /** Who reported it. */
  sourceOrgId: string
  sourceUserId: string
}

/** What happens in a village, by type of event. */
const happenings = [
  ['治安隐患', '村口电杆倾斜存在安全隐患', '电杆受雨水冲刷向道路一侧倾斜，过往学生较多。'],
  ['治安隐患', '废弃厂房夜间有陌生人员聚集', '附近村民反映连续数晚听到吵闹声。'],
  ['治安隐患', '集市摊主因占道发生打斗', '双方各有轻微擦伤，已劝离现场。'],
  ['治安隐患', '农户家中三轮车被盗', '车辆停在院坝内，清晨发现丢失，已通知派出所。'],
  ['消防隐患', '自建房楼道堆放杂物堵塞通道', '租户在楼道停放电动车并私拉电线充电。'],
  ['交通安全隐患', '进村路段护栏被撞损坏', '护栏缺口约三米，外侧是河沟，夜间没有照明。'],
  ['自然灾害', '连日降雨引发小型滑坡', '滑坡土石约二十方，堵住通组公路，无人员受伤。'],
  ['环境卫生', '河道内倾倒建筑垃圾', '倾倒点在取水口上游，现场已拍照留存。'],
  ['电信网络诈骗', '老人接到冒充公检法电话险被骗', '已协助老人挂断电话，银行暂停了转账。'],
] as const

/** Most events are ordinary ones. */
const levels = [
  ['一般', '04'],
  ['一般', '04'],
  ['一般', '04'],
  ['较大', '03'],
  ['重大', '02'],
  ['特别重大', '01'],
] as const
/**
 * Each status drawn for an event needs a text here, because the lookup takes for granted that
 * there is one.
 */
export const statusTexts: Record<number, string> = { 2: '办理中', 0: '办结', 3: '归档' }

/**
 * Gender and birthday are worked out from the card number, so they agree with the certificate code
 * shown beside them.
 */
const partyOf = ({ name, mobile, idCard }: Resident): Party => ({
  id: `party-${idCard}`,
  name,
  mobile,
  certificateCode: idCard,
  partiesType: 0,
  partiesTypeName: '自然人',
  certificateType: 1,
  certificateTypeName: '身份证',
  gender: IdCard(idCard, 2),
  genderId: IdCard(idCard, 2) === '男' ? '1' : '2',
  birthday: IdCard(idCard, 1),
  address: '',
  nation: '',
  nationId: '',
  occupation: '',
  responsiblePerson: '',
  files: [],
})

/** Prefecture, county, township and village, one after the other. */
function addressOf(world: World, id: string): string {
  // Climbs from parent to parent until an id is not found, which gives an empty text and ends the
  // recursion. Names are joined on the way back, so the outermost region comes first.
  const region = allRegions(world).get(id)
  return region ? addressOf(world, region.pid) + region.name : ''
}

/** Who lives in a grid. */
const neighbours = defineRecords('event-neighbours', (world) => {
  const all = new Map<string, Resident[]>()
  for (const resident of residents(world).values()) {
    // Residents without a grid are gathered under the empty key.
    const { gridId = '' } = resident
    all.set(gridId, [...(all.get(gridId) ?? []), resident])
  }
  return all
})

/** Who reported an event, as lists and the event's page tell it. */
export const reportedBy = (org: Organisation, user: User) => ({
  sourceOrgId: org.id,
  sourceOrgName: org.name,
  sourceUserId: user.id,
  sourceUserName: user.name,
  sourceUserMobile: user.account,
  sourceType: 0,
  sourceTypeDesc: '单位',
  fromClient: 1,
  fromClientDesc: '工作端',
})
/**
 * Laid over a finished event, this replaces four fields only. The organisation and user of the
 * first reporter stay, so the event still counts as theirs by sourceOrgId.
 */
const byThePublic = { sourceType: 1, sourceTypeDesc: '群众', fromClient: 2, fromClientDesc: '群众上报' }

export const events = defineRecords('events', (world, random): StoredEvent[] => {
  // Leads from a type's text to its code, so each type named in the happenings must be in this
  // dictionary with the very same text.
  const types = new Map(dictionaries.event_report_type!.map(({ text, innerId }) => [text, innerId]))
  // Keeps one point for each region code, so all events of a village share their coordinates.
  const points = new Map<string, ReturnType<typeof pointOf>>()

  // All draws come from one generator in this order. Adding, dropping or moving one shifts what
  // the later draws receive.
  return spread(world, random, 2, (grid, number) => {
    const [eventType, title, content] = random.pick(happenings)
    const { id: happenGridId, region, regionCode } = grid
    const [eventLevel, eventLevelCode] = random.pick(levels)
    const isUrgent = random.chance(0.2)
    // The 2 stands twice in the list, so about half of the events are open.
    const status = random.pick([0, 2, 2, 3])
    // Most of what is closed was closed lately.
    const age = status === 2 ? random.int(60, 25 * 24 * 60) * MINUTE : MINUTE + 300 * DAY * random.next() ** 2
    // Open events are between an hour and 25 days old. For the others, squaring pulls the age
    // towards now: a draw of 0.1 gives 3 days and a minute, one of 0.5 gives 75 days and a minute.
    const reportTime = timeText(world.now() - age)
    // Three times in four the grid itself is the starting point for choosing a reporter, otherwise
    // its parent organisation, which has to exist.
    const near = random.chance(0.75) ? grid : organisations(world).get(grid.parentId)!
    const org = reporterOf(world, grid, number, near)
    const point = points.get(regionCode) ?? pointOf(world, regionCode)
    points.set(regionCode, point)
    // Drawn here and not in the getter below, so that reading the parties uses up no random
    // numbers.
    const parties = random.int(0, 2)
    const event: StoredEvent = {
      id: `event-${number}`,
      title: region + title,
      content,
      eventType,
      eventTypeCode: types.get(eventType)!,
      eventLevel,
      eventLevelCode,
      eventUrgent: isUrgent ? '紧急类' : '非紧急类',
      eventUrgentCode: isUrgent ? '02' : '01',
      status,
      statusDesc: statusTexts[status]!,
      reportTime,
      happenTime: reportTime,
      region,
      regionCode,
      happenGridId,
      happenGridName: grid.name,
      address: addressOf(world, regionCode),
      geometryWktX: point.lng,
      geometryWktY: point.lat,
      casualtiesNumber: '',
      propertyNumber: random.chance(0.2) ? String(random.int(1, 9)) : '',
      ...reportedBy(org, colleagues(world, org.id)[0]!),
      imageFiles: somePictures(random, 0, 3).map((id) => ({ id, name: '' })),
      videoFiles: [],
      audioFiles: [],
      handleInfo: status === 3 ? '已到现场处置并恢复正常，向群众作了说明。' : '',
      handleFiles: status === 3 ? somePictures(random, 0, 2).join(',') : '',
      // Gives at most the drawn number of residents, fewer or none if the grid has not so many.
      // Each read builds new party objects, so don't compare them by identity.
      get partiesList() {
        return (neighbours(world).get(happenGridId) ?? []).slice(0, parties).map(partyOf)
      },
      ownerShipBelong: '',
      bigEventFlag: 'NO',
      sendTaskFlag: 'NO',
    }
    // The event is the target of the assignment, which keeps its partiesList getter alive.
    // Spreading it into a new object would run the getter here and freeze its result.
    return random.chance(0.1) ? Object.assign(event, byThePublic) : event
  })
})
