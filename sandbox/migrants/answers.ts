import { commonToolApi, migrantsApi, rentalHouseApi } from '@/features/migrants/api'
import { evaluationIn, quarterOf, yearsOf } from '../grids/industry'
import { paged, play, refuse, type Who } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { inAreaOf } from '../prefecture/area'
import { organisations } from '../prefecture/organisations'
import { liesIn } from '../prefecture/regions'
import { country } from './areas'
import { categories, houseReports, houses, yesNo, type HouseRecord } from './houses'
import { migrants, reports, stateNames, stationOf, type MigrantRecord } from './migrants'

/**
 * Looks in the whole world without regard to the caller, so handlers that change something go
 * through myMigrant() instead.
 */
const migrantOf = (world: World, id: string) =>
  migrants(world).find((migrant) => migrant.id === id) ?? refuse('外来人员不存在')
const houseOf = (world: World, id: string) =>
  houses(world).find((house) => house.id === id) ?? refuse('出租房不存在')

/** Only his grid decides on a migrant. */
function myMigrant({ world, org }: Who, id: string) {
  const migrant = migrantOf(world, id)
  return migrant.gridId === org.id ? migrant : refuse('只有所属网格可以办理')
}
/**
 * The id is wrapped in a list of one, so that the same rule decides here as in the lists. This is
 * about the area of the caller, where myMigrant() asks for the very same grid.
 */
const looksAfter = ({ world, org }: Who, gridId: string) =>
  inAreaOf(world, org, [{ gridId }], 'gridId').length > 0 || refuse('该网格不在您的辖区')
function myHouse(who: Who, id: string) {
  const house = houseOf(who.world, id)
  looksAfter(who, house.gridId)
  return house
}

/**
 * One shape for checks, changes and evaluations: when, by which organisation and by whom.
 */
const entry = ({ world, org, user }: Who) => ({
  createdDate: timeText(world.now()),
  entryOrgName: org.name,
  entryUserName: user.name,
})
/** What the app sees of a record. */
const seen = ({ checks: _, changes: __, ...migrant }: MigrantRecord) => migrant
/**
 * Evaluations are left out here and have a query of their own. The copy is shallow: the list of
 * tenants is still the stored one.
 */
const seenHouse = ({ evaluations: _, ...house }: HouseRecord) => house

/**
 * Searches name, mobile and identity number as one text, so part of any of them is enough. An
 * empty filter or state leaves nobody out; a state of '1' is turned into the number 1 to compare.
 */
function find({ world, org }: Who, filter = '', state = '') {
  return inAreaOf(world, org, migrants(world), 'gridId').filter(
    ({ name, mobile, idCard, confirmStatus }) =>
      `${name} ${mobile} ${idCard}`.includes(filter) && (!state || confirmStatus === Number(state)),
  )
}

export default [
  ...play(commonToolApi, { getAreaCounty: () => country }),
  ...play(migrantsApi, {
    queryGridMigrants({ filter, confirmStatus, regionCode, gridId, ...page }, who) {
      // A grid, if given, takes the place of the region and is not combined with it. Either way
      // find() has already narrowed the migrants to the caller's area.
      const found = find(who, filter, confirmStatus).filter((migrant) =>
        gridId ? migrant.gridId === gridId : liesIn(migrant.gridRegionCode, regionCode),
      )
      return paged(found.map(seen), page)
    },
    queryGridMigrantsConfirmList: ({ filter, confirmStatus, ...page }, who) =>
      paged(find(who, filter, confirmStatus).map(seen), page),
    gridMigrantsDetail: ({ id }, { world }) => seen(migrantOf(world, id)),
    addGridMigrants({ fellowTravelerList, ...migrant }, who) {
      const { world, user } = who
      looksAfter(who, migrant.gridId)
      // The form is spread first, so that the fields set below win over fields of the same name in
      // it. The id counts on from the length of the list, which works as long as no record is
      // taken out.
      migrants(world).push({
        ...migrant,
        id: `migrant-${migrants(world).length + 1}`,
        fellowTravelers: fellowTravelerList?.join('、') || 'null',
        confirmStatus: 1,
        confirmStatusDesc: stateNames[1]!,
        sendFlag: 'NO',
        sourceTypeDesc: '网格员排查',
        entryUserId: user.id,
        createdDate: timeText(world.now()),
        checks: [],
        changes: [],
      })
      return null
    },
    editGridMigrants({ id, fellowTravelerList, ...form }, who) {
      const migrant = myMigrant(who, id)
      // What others decide is not for a form to bring back.
      const { confirmStatus, confirmStatusDesc, sendFlag, entryUserId, createdDate } = migrant
      // Object.assign goes from left to right, so the five values read before come last and
      // overwrite whatever the form brought for them.
      Object.assign(migrant, form, { confirmStatus, confirmStatusDesc, sendFlag, entryUserId, createdDate })
      // ['甲', '乙'] becomes '甲、乙'; a missing or empty list becomes the text 'null', just as when
      // adding.
      migrant.fellowTravelers = fellowTravelerList?.join('、') || 'null'
      // The newest change stands first.
      migrant.changes.unshift(entry(who))
      return null
    },

    confirmGridMigrants({ mainId, confirmStatus, outFlowDate }, who) {
      const migrant = myMigrant(who, mainId)
      // Status 1 is the one a migrant gets when added. Once another has been confirmed, a second
      // confirmation is refused.
      if (migrant.confirmStatus !== 1) refuse('该人员已离格')
      // An unknown state is refused before anything is assigned, so the number and its description
      // change together or not at all.
      const confirmStatusDesc = stateNames[confirmStatus] ?? refuse('请选择离格状态')
      Object.assign(migrant, { confirmStatus, confirmStatusDesc, outFlowDate })
      return null
    },
    addReviewLog({ mainId }, who) {
      myMigrant(who, mainId).checks.unshift(entry(who))
      return null
    },
    queryReviewLog: ({ id }, { world }) => migrantOf(world, id).checks,
    queryUpdateLog: ({ id }, { world }) => migrantOf(world, id).changes,

    queryPCSOrgList({ id }, { world }) {
      // The id is that of a grid; its region leads to the station, which is returned as a list of
      // one.
      const grid = organisations(world).get(id) ?? refuse('网格不存在')
      const station = stationOf(world, grid.regionCode)
      return [{ id: station.id, name: station.name, shortName: station.name }]
    },
    addSengLog({ mainId, orgIdList }, who) {
      const { world, org, user } = who
      const migrant = myMigrant(who, mainId)
      const station = stationOf(world, migrant.gridRegionCode)
      // Joining makes this a check of the whole list: just the one station passes, while two ids
      // give 'x,y' and match no single id.
      if (orgIdList.join() !== station.id) refuse('请选择辖区派出所')
      if (migrant.sendFlag === 'YES') refuse('该人员已报备')
      migrant.sendFlag = 'YES'
      reports(world).push({
        id: `migrant-report-${reports(world).length + 1}`,
        mainId,
        orgId: station.id,
        sendOrgName: org.name,
        sendUserName: user.name,
        sendDate: timeText(world.now()),
        seen: false,
      })
      return null
    },
    querySendLogByOrg({ page, limit }, { world, org }) {
      const found = reports(world)
        .filter(({ orgId }) => orgId === org.id)
        .map(({ seen, orgId: _, ...report }) => {
          // Personal data is read from the migrant at each query and not stored in the report, so
          // later edits show here too.
          const { name, mobile, idCard, entryUserId } = migrantOf(world, report.mainId)
          return { ...report, name, mobile, idCard, entryUserId, receiveFlag: seen ? 'YES' : 'NO' }
        })
      return paged(found, { page, limit, sorts: '-sendDate' })
    },
    viewSendLog({ id }, { world, org }) {
      // A report for another organisation is refused in the same words as one that does not exist.
      const report = reports(world).find((one) => one.id === id && one.orgId === org.id)
      if (!report) return refuse('报备信息不存在')
      report.seen = true
      return null
    },
  }),

  ...play(rentalHouseApi, {
    // The status is taken out so that it does not reach paged() with the rest; it has no effect on
    // the result.
    queryRentalHouseList({ regionCode, filter = '', status: _, ...page }, { world, org }) {
      const found = inAreaOf(world, org, houses(world), 'gridId').filter(
        (house) =>
          liesIn(house.regionCode, regionCode) &&
          `${house.name} ${house.houseOwnerName} ${house.houseOwnerMobile} ${house.address}`.includes(filter),
      )
      return paged(found.map(seenHouse), page)
    },
    addOwnerAndHouse({ rentalHouseVO: house }, who) {
      const { world, user } = who
      looksAfter(who, house.gridId)
      // Region and its name come from the grid's organisation, not from the form.
      const { regionCode, region } = organisations(world).get(house.gridId)!
      const { houseOwnerMobile, houseOwnerIdCard, houseOwnerIdCardImageId } = house
      const id = `house-${houses(world).length + 1}`
      const station = stationOf(world, regionCode).id
      // Stations are told only when izReport is 1; otherwise the list is empty and the check below
      // passes without a look at what was sent.
      const told = house.izReport === 1 ? house.sendLogVO.orgIdList : []
      if (told.some((orgId) => orgId !== station)) refuse('请选择该网格的派出所')
      const createdDate = timeText(world.now())
      // The record is built in full before push() runs, so an unknown category is refused without
      // leaving half a house behind.
      houses(world).push({
        ...house,
        id,
        categoryName: categories[house.categoryCode] ?? refuse('房屋类型不正确'),
        houseOwner: { houseOwnerMobile, houseOwnerIdCard, houseOwnerIdCardImageId },
        izReportDesc: yesNo[house.izReport]!,
        files: house.fileIdList.map((file) => ({ id: file, name: '报备材料.jpg' })),
        regionCode,
        regionName: region,
        registrationMethodDesc: '网格员登记',
        createdById: user.id,
        createdDate,
        houseRecordList: [],
        evaluations: [],
      })
      // The reports come after the house, as they point to it by its new id.
      for (const orgId of told)
        houseReports(world).push({
          id: `house-report-${houseReports(world).length + 1}`,
          mainId: id,
          orgId,
          sendUserName: user.name,
          createdDate,
          seen: false,
        })
      return null
    },
    gridRentalHouseDetail: ({ id }, { world }) => seenHouse(houseOf(world, id)),
    getGridRentalHouseEvaluationList: ({ id }, { world }) =>
      yearsOf(houseOf(world, id), quarterOf(world.now())),
    addRentalHouseEvaluation({ mainId, year, quarter, evaluationLevel }, who) {
      const house = myHouse(who, mainId)
      // A house has one evaluation a quarter, so the pair of year and quarter serves as its key.
      if (evaluationIn(house, { year, quarter })) refuse('该季度已完成评估')
      house.evaluations.push({
        ...entry(who),
        mainId,
        year,
        quarter,
        evaluationLevel: Number(evaluationLevel),
        evaluationBaseOn: '',
        suggestContent: '',
      })
      return null
    },
    saveHouseRecord({ houseId, rentalTenantVO, rentalDateStart, rentalDateEnd }, who) {
      const { houseRecordList } = myHouse(who, houseId)
      const { name, mobile, idCard } = rentalTenantVO
      // The id is worked out before the insertion: with two entries in the list, the new one ends
      // in -rental-3 and goes to the top.
      houseRecordList.unshift({
        id: `${houseId}-rental-${houseRecordList.length + 1}`,
        tenant: { name, mobile, idCard },
        rentalDateStart,
        rentalDateEnd,
      })
      return null
    },
    pcsHandleInfo({ sendId }, { world, org }) {
      const report = houseReports(world).find((one) => one.id === sendId && one.orgId === org.id)
      if (!report) return refuse('推送信息不存在')
      report.seen = true
      return { rentalHouse: seenHouse(houseOf(world, report.mainId)), sendUserName: report.sendUserName }
    },
  }),
]
