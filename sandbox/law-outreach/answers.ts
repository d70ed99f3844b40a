/*
 * Answers the calls for the legal outreach: documents and their publication, reading matter on the
 * law, staff totals by region, and the requests of residents. Reads filter the shared records,
 * while writes change the stored objects in place, so a later list, tally or home page count sees
 * them at once. Work on a request passes through open, which checks that the caller is responsible
 * and that the record has not been handed over. Publishing and withdrawing share publish, which
 * does the same for documents.
 */
import { pfqjAdviceApi, pfqjApi, type AdviceQuery } from '@/features/law-outreach/api'
import { takeOver } from '../disputes/intake'
import { findFile } from '../files/store'
import { Counter } from '../machinery/counter'
import { paged, play, refuse, type Who } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { organisations } from '../prefecture/organisations'
import { allRegions, liesIn } from '../prefecture/regions'
import { users } from '../prefecture/users'
import { advice, type StoredAdvice } from './advice'
import { briefs, categories, lawColumns, lawItems, types, type StoredBrief } from './briefs'

/**
 * What Counter needs to place a row in a region and in time; tallyOf names the field that holds
 * the time.
 */
type Row = { regionCode: string; createdDate?: string; publishTime?: string | null }

/** A region's total, and how it falls into kinds. */
function tallyOf<Record extends Row>(
  world: World,
  id: string,
  rows: Record[],
  time: keyof Record,
  more: (rows: Record[]) => object = () => ({}),
) {
  // The breakdown made by more runs on the rows found for this region, so its parts belong to the
  // same total.
  const found = new Counter(world, rows, { time }).in(id)
  const name = allRegions(world).get(id)?.name ?? refuse('区划不存在')
  return { id, name, ...found.totalAndToday, ...more(found.rows) }
}
/**
 * Gives the direct children only. The calls ending in ByParent make one tally for each of them.
 */
const below = (world: World, id: string) =>
  (allRegions(world).get(id) ?? refuse('区划不存在')).children.map((region) => region.id)

const published = (world: World) => briefs(world).filter(({ status }) => status === 1)
/**
 * Category codes arrive as text and are stored as numbers. A missing or empty code means no
 * filter.
 */
const ofCategory = (rows: StoredBrief[], asked?: string) =>
  asked ? rows.filter(({ categoryCode }) => categoryCode === Number(asked)) : rows
/**
 * Drafts and withdrawn documents are not counted. The category filter comes before the breakdown,
 * so asking for '2' leaves the other categories listed with ct 0.
 */
const briefTally = (world: World, id: string, category?: string) =>
  tallyOf(world, id, ofCategory(published(world), category), 'publishTime', (rows) => ({
    categoryEnumDtos: categories.map(({ name, value }) => ({
      name,
      ct: rows.filter(({ categoryCode }) => categoryCode === value).length,
    })),
  }))
const lawTally = (world: World, id: string) =>
  tallyOf(world, id, lawItems(world), 'createdDate', (rows) => ({
    categoryStatDtos: lawColumns.map(({ name, type }) => ({
      name,
      ct: rows.filter((row) => row.type === type).length,
    })),
  }))

/** Who works for the special action, once each. */
function staffOf(world: World, id: string) {
  // The role and the region must belong to the same post: a group role in one county and an
  // ordinary post in another do not count for the second. An organisation id that is not on record
  // would throw here.
  const isStaff = ({ orgId, roleIds }: { orgId: string; roleIds: string[] }) =>
    roleIds.some((role) => role.startsWith('pfqj_gzz_')) &&
    liesIn(organisations(world).get(orgId)!.regionCode, id)
  // Users are counted, not posts, so two fitting posts still add one.
  const total = [...users(world).values()].filter(({ posts }) => posts.some(isStaff)).length
  return { id, name: allRegions(world).get(id)?.name ?? '', total }
}

/**
 * Sends the number of likes in place of the set of user ids. zanNum comes after the spread and so
 * replaces the stored value, which is not kept up to date.
 */
const shown = ({ likes, ...brief }: StoredBrief) => ({ ...brief, zanNum: likes.size })
const find = (world: World, id: string) =>
  briefs(world).find((brief) => brief.id === id) ?? refuse('文件不存在')
/**
 * Looks at all posts of the user, not just the one acted in now.
 */
const isInGroup = ({ user }: Who) =>
  user.posts.some(({ roleIds }) => roleIds.some((role) => role.startsWith('pfqj_gzz_')))
/**
 * Each check relies on refuse ending the call, so nothing changes unless all of them pass. A
 * document can be changed from an organisation whose region contains the document's.
 */
function publish(who: Who, id: string, status: 0 | 1) {
  if (!isInGroup(who)) refuse('只有普法强基工作组可以操作')
  const brief = find(who.world, id)
  if (!liesIn(brief.regionCode, who.org.regionCode)) refuse('只能操作本辖区的文件')
  // Keeps a second publish call from moving the publish time of a document that is already out.
  if (brief.status === status) refuse(status ? '该文件已发布' : '该文件已撤销')
  // Status and time change together: withdrawing clears the time, and publishing again sets a new
  // one.
  Object.assign(brief, { status, publishTime: status ? timeText(who.world.now()) : null })
  return null
}
/** A region reads what was published there, and in the regions above it. */
const isRead = ({ regionCode }: StoredBrief, region: string) =>
  liesIn(regionCode, region) || liesIn(region, regionCode)

type Texts = { [Field in keyof AdviceQuery]?: string }
/**
 * Builds the filter that both request lists share. Criteria left out let everything through, and
 * an empty name is contained in every name.
 */
const isAsked = ({ status, bjStatus, mdjfStatus, myselfStatus, name = '' }: Texts, { user }: Who) => {
  // The wanted state is text, so '0' is truthy and really selects state 0; only a missing or empty
  // value skips the test.
  const is = (wanted: string | undefined, state: unknown) => !wanted || Number(wanted) === state
  return (row: StoredAdvice) =>
    is(status, row.status) &&
    is(bjStatus, row.bjStatus) &&
    is(mdjfStatus, row.mdjfStatus) &&
    row.name.includes(name) &&
    (myselfStatus !== 'DONE' || row.replyRecordList!.some(({ userName }) => userName === user.name))
}
const record = (world: World, id: string) =>
  advice(world).find((row) => row.id === id) ?? refuse('该记录不存在')
/** Centres deal with the complaints of their region, the work group with questions. */
function open(who: Who, id: string) {
  // Used before replying, closing and handing over. It does not look at bjStatus, so workerBanJie
  // tests that for itself.
  const { world, org } = who
  const row = record(world, id)
  // For complaints, organisations with properties of 4 or more are turned away even inside the
  // region. For questions the region plays no part, only membership of the work group.
  const isTheirs = row.isAppeal
    ? org.properties < 4 && liesIn(row.jcRegionCode, org.regionCode)
    : isInGroup(who)
  if (!isTheirs) refuse('您没有办理该记录的权限')
  // mdjfStatus 0 marks a request that went to dispute handling. From then on it can be neither
  // answered, closed nor handed over again here.
  return row.mdjfStatus === 0 ? refuse('该诉求已转矛盾纠纷') : row
}

/** Legal questions that still wait for the work group. */
export const openConsultations = (who: Who) =>
  isInGroup(who) ? advice(who.world).filter(({ isAppeal, bjStatus }) => !isAppeal && bjStatus === 1) : []

export default [
  ...play(pfqjApi, {
    getTypeList: () => types,
    getCategoryList: () => categories,
    // The list for managing includes unpublished documents, unlike getBriefReportList, and needs
    // exactly one category: without a code the comparison is with NaN and matches nothing.
    getManageBriefReportList: ({ page, limit, regionCode, categoryCodes }, { world }) =>
      paged(
        briefs(world)
          .filter(
            (brief) => liesIn(brief.regionCode, regionCode) && brief.categoryCode === Number(categoryCodes),
          )
          .map(shown),
        { page, limit },
      ),
    addBriefReport({ fileIdList, categoryCode, ...form }, who) {
      const { world, org } = who
      if (!isInGroup(who)) refuse('只有普法强基工作组可以录入')
      // The attachments are looked up while the new object is being built, so an unknown file
      // refuses the call before anything is stored. New documents start with status 0 and become
      // readable to others through publish. The list length in the id tells apart two documents
      // entered in the same millisecond.
      briefs(world).unshift({
        ...form,
        id: `brief-${world.now()}-${briefs(world).length}`,
        categoryCode: Number(categoryCode),
        fileList: fileIdList.map((id) => ({ id, name: findFile(world, id)?.name ?? refuse('附件不存在') })),
        createdByOrgName: org.name,
        createdByRegionName: org.region,
        regionCode: org.regionCode,
        publishTime: null,
        status: 0,
        likes: new Set(),
        viewNum: 0,
      })
      return null
    },
    publishBriefReport: ({ id }, who) => publish(who, id, 1),
    unPublishBriefReport: ({ id }, who) => publish(who, id, 0),
    getBriefReportList({ page, limit, regionCode, typeCode, categoryCode }, { world }) {
      // A type covers several categories: typeCode '200' gives 2 and 3.
      const ofType = categories.filter(({ type }) => type === Number(typeCode)).map(({ value }) => value)
      // With a type, categoryCode is ignored and documents from regions above count as well as
      // those from below. Without one, only documents from inside the region are listed.
      const rows = typeCode
        ? published(world).filter((brief) => isRead(brief, regionCode) && ofType.includes(brief.categoryCode))
        : // Those of one category are told by where they come from.
          ofCategory(published(world), categoryCode).filter((brief) => liesIn(brief.regionCode, regionCode))
      return paged(rows.map(shown), { page, limit, sorts: '-reporDate' })
    },
    viewBriefReportDetail({ id }, who) {
      const brief = find(who.world, id)
      if (brief.status === 0 && !isInGroup(who)) refuse('该文件已撤销')
      // Raised before the answer is made, so the number shown includes this view.
      brief.viewNum = (brief.viewNum ?? 0) + 1
      return shown(brief)
    },
    // A set of user ids makes a second like by the same user change nothing.
    briefReportZan({ id }, { world, user }) {
      find(world, id).likes.add(user.id)
      return null
    },
    getBriefReportListByRegion: ({ regionCode }, { world }) => briefTally(world, regionCode),
    getBriefReportListByParent: ({ regionCode, categoryCode }, { world }) =>
      below(world, regionCode).map((id) => briefTally(world, id, categoryCode)),

    // Lists leave out the content; viewPopularizeLawDetail delivers it for a single item.
    queryNoContentList: ({ page, limit, type }, { world }) =>
      paged(
        lawItems(world)
          .filter((item) => item.type === type)
          .map(({ content: _, ...item }) => item),
        { page, limit },
      ),
    viewPopularizeLawDetail: ({ id }, { world }) =>
      lawItems(world).find((item) => item.id === id) ?? refuse('该内容已撤回'),
    queryFLZYKByRegion: ({ regionCode }, { world }) => lawTally(world, regionCode),
    queryFLZYKByParent: ({ regionCode }, { world }) =>
      below(world, regionCode).map((id) => lawTally(world, id)),
    queryPFDWByRegion: ({ regionCode }, { world }) => staffOf(world, regionCode),
    queryPFDWByParent: ({ regionCode }, { world }) =>
      below(world, regionCode).map((id) => staffOf(world, id)),
  }),
  ...play(pfqjAdviceApi, {
    // Questions are listed wherever they come from, whereas the list of complaints below keeps to
    // the area of the caller's organisation.
    getAdviceRecordList: ({ page, limit, ...asked }, who) =>
      paged(
        advice(who.world).filter((row) => !row.isAppeal && isAsked(asked, who)(row)),
        { page, limit, sorts: '-createdDate' },
      ),
    getAdviceRecordListByzzzx: ({ page, limit, ...asked }, who) =>
      paged(
        advice(who.world).filter(
          (row) => row.isAppeal && liesIn(row.jcRegionCode, who.org.regionCode) && isAsked(asked, who)(row),
        ),
        { page, limit, sorts: '-createdDate' },
      ),
    viewAdviceRecordDetail: ({ id }, { world }) => record(world, id),
    workerReply({ adviceRecordId, content, fileVOList, profile }, who) {
      const { world, user, org } = who
      const row = open(who, adviceRecordId)
      // The id takes the list length before the push, so the second reply ends in -1.
      row.replyRecordList!.push({
        id: `outreach-reply-${world.now()}-${row.replyRecordList!.length}`,
        orgName: org.name,
        userName: user.name,
        createdDate: timeText(world.now()),
        profile,
        content,
        filesList: fileVOList.map((id) => ({ id })),
      })
      // Counted after the push, so that replyMun always equals the number of replies. The record
      // stays open: bjStatus changes only in workerBanJie.
      Object.assign(row, { status: 1, replyMun: row.replyRecordList!.length })
      return null
    },
    workerBanJie({ adviceRecordId, content, handleType }, who) {
      const { world, user, org } = who
      const row = open(who, adviceRecordId)
      if (row.bjStatus === 0) refuse('该记录已办结')
      // Takes a question out of openConsultations, and so lowers the count on the home page by
      // one.
      row.bjStatus = 0
      row.handleHisList!.push({
        handleType,
        content,
        createdDate: timeText(world.now()),
        userName: user.name,
        orgName: org.name,
      })
      return null
    },
    workerToMDJF({ id, ...draft }, who) {
      if (who.org.properties !== 3) refuse('只有乡镇可以转矛盾纠纷')
      const row = open(who, id)
      // The dispute is taken over before the request is marked. If takeOver throws, mdjfStatus
      // stays 1 and the call can be repeated.
      takeOver(who, { ...draft, id: '' })
      row.mdjfStatus = 0
      return null
    },
  }),
]
