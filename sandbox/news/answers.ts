/*
 * Answers the requests for work reports, news, manuals and releases from the records of the world.
 * Report lists run through isAsked and then paged, while statistics build a Counter with count and
 * narrow it by region in tallyOf. Writing handlers change the stored arrays and objects in place,
 * so later lists and tallies see the result. The numbers kept beside likes and comments have to
 * change together with their arrays. A request that cannot be met ends in refuse, before anything
 * is changed.
 */
import { authorityReleaseApi, helpManualApi, newsApi, REPORTS_PDF, workReportApi } from '@/features/news/api'
import { categoryOf, reportCategories, type WorkReportQuery } from '@/features/news/records'
import { pdf } from '../files/documents'
import { Counter } from '../machinery/counter'
import { paged, play, playPath, refuse, type Who } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { allRegions, liesIn } from '../prefecture/regions'
import { articles, assemblyFiles, manuals, type Article } from './articles'
import { authorOf, workForms, workReports, type StoredReport } from './reports'

/**
 * Gives back the stored report itself, not a copy, which is what lets the handlers below count
 * views or add comments on it. A missing id ends in refuse, so they need no check of their own.
 */
const findReport = (world: World, id: string) =>
  workReports(world).find((report) => report.id === id) ?? refuse('该工作动态已删除')

/**
 * Query fields arrive as text whatever their type in WorkReportQuery, hence the Number around
 * categoryCode below.
 */
type Texts = { [Field in keyof WorkReportQuery]?: string }
/**
 * Builds the test for one request; a condition left empty lets every report through. Category 0
 * can still be asked for, because the text '0' is not empty. Times are compared as text, which
 * works as they run from year to minute: without an end, '9' stands in and sorts after any year
 * that starts with 1 or 2. An izQueryMe of '0' limits the list to the caller's own reports.
 */
const isAsked =
  (
    { regionCode, categoryCode, startTime = '', endTime, filter = '', izQueryMe }: Texts,
    { user }: Pick<Who, 'user'>,
  ) =>
  (report: StoredReport) =>
    (!regionCode || liesIn(report.regionCode, regionCode)) &&
    (!categoryCode || report.categoryCode === Number(categoryCode)) &&
    (izQueryMe !== '0' || report.reporterId === user.id) &&
    report.reporterDate >= startTime &&
    report.reporterDate <= (endTime || '9') &&
    [report.title, report.content, report.reporter].some((text) => text.includes(filter))

/**
 * A fresh Counter is built for each request, so reports added or deleted since the last one are
 * taken into account.
 */
const count = (world: World, reports = workReports(world)) =>
  new Counter(world, reports, {
    time: 'reporterDate',
    type: ({ categoryCode }) => categoryCode,
    // Reports outside category 1 may have no form of work; they get the empty state, which matches
    // no name in workForms.
    state: ({ workFormDesc }) => workFormDesc ?? '',
  })
/**
 * Category 1 is the one whose invented reports carry an audience and a form of work.
 */
const outreach = (world: World) => count(world).ofType(1)

/** How many reports a region has, all and today, and how many people they reached. */
function tallyOf(id: string, found: Counter<StoredReport>) {
  // A missing or null audience adds 0, so reports without one do not spoil the sum.
  const reached = ({ rows }: typeof found) =>
    rows.reduce((sum, { audienceCount }) => sum + Number(audienceCount ?? 0), 0)
  // Narrowed to the region once; every figure below is taken from this part.
  const here = found.in(id)
  return {
    id,
    name: allRegions(found.world).get(id)?.name ?? refuse('区划不存在'),
    ...here.totalAndToday,
    audienceCount: reached(here),
    audienceCountToday: reached(here.current('day')),
    workForms: workForms.map(({ name }) => ({ name, ct: here.inState(name).total })),
    categoryList: reportCategories.map((name, code) => ({ name, ct: here.ofType(code).total })),
  }
}
/**
 * One tally for each region directly below the given one, which itself gets none. A region without
 * children gives an empty list.
 */
const tallies = (id: string, found: Counter<StoredReport>) =>
  (allRegions(found.world).get(id) ?? refuse('区划不存在')).children.map((below) => tallyOf(below.id, found))

const reportAnswers = play(workReportApi, {
  // Paging and sorting are split off first, so that what remains in asked holds just the
  // conditions for isAsked.
  getWorkList: ({ page, limit, sorts, ...asked }, who) =>
    paged(workReports(who.world).filter(isAsked(asked, who)), { page, limit, sorts }),
  getWorkListByPfqj: ({ page, limit, sorts, ...asked }, who) =>
    paged(outreach(who.world).rows.filter(isAsked(asked, who)), { page, limit, sorts }),
  // Opening a report counts as a view, so asking twice raises viewNum by 2. The answer already
  // includes the current view.
  getWorkView({ id }, { world }) {
    const report = findReport(world, id)
    report.viewNum = (report.viewNum ?? 0) + 1
    return report
  },
  addWorkReport(form, { world, user, org }) {
    // Text made of nothing but spaces is refused like an empty one.
    if (!form.title.trim() || !form.content.trim()) refuse('标题和工作内容不能为空')
    const time = timeText(world.now())
    const { lat, lng } = form.coordinate
    // Put at the front because the list is kept newest first. The avatar from the form stands
    // after authorOf and so replaces the one of the user. An audience of '', '0' or something that
    // is not a number becomes null, which the tallies count as 0.
    workReports(world).unshift({
      id: `report-${world.now()}-${workReports(world).length}`,
      title: form.title,
      content: form.content,
      categoryCode: form.categoryCode,
      ...authorOf(world, user, org),
      avatarUrl: form.avatarUrl,
      address: form.address,
      geometryWktX: lng,
      geometryWktY: lat,
      filesList: form.filesList.map(({ id, name }) => ({ fileId: id, fileName: name })),
      videoFilesList: [],
      zans: [],
      zansNum: 0,
      comments: [],
      commentsNum: 0,
      viewNum: 0,
      reporterDate: time,
      createdDate: time,
      audienceCount: Number(form.audienceCount) || null,
      workFormDesc: workForms.find(({ value }) => value === Number(form.workForm))?.name ?? '',
      workReportKeyPersonList: form.keyPersonList.map(({ categoryName, personCount }) => ({
        categoryName,
        personCount: Number(personCount),
      })),
    })
    return null
  },
  deleteWorkReport({ id }, { world, user }) {
    const report = findReport(world, id)
    if (report.reporterId !== user.id) refuse('只能删除自己的工作动态')
    // indexOf finds the place because findReport returned the very object in the list.
    workReports(world).splice(workReports(world).indexOf(report), 1)
    return null
  },
  addComment({ commentType, commentsId, content, wrId }, { world, user }) {
    const report = findReport(world, wrId)
    const answered = report.comments.find(({ id }) => id === commentsId)
    // Type 1 answers another comment, so that comment must still exist. For other types an unknown
    // commentsId is fine and leaves toUname empty.
    if (Number(commentType) === 1 && !answered) refuse('该评论已删除')
    const comment = {
      id: `comment-${world.now()}-${report.comments.length}`,
      fromUid: user.id,
      fromUname: user.name,
      toUname: answered?.fromUname ?? '',
      content,
    }
    report.comments.push(comment)
    report.commentsNum++
    return comment
  },
  // The request names just the comment, so its report has to be searched for first. A comment that
  // is already gone gives null without a refusal, and deleting twice does no harm.
  delectComment({ id }, { world, user }) {
    const report = workReports(world).find(({ comments }) => comments.some((comment) => comment.id === id))
    const at = report?.comments.findIndex((comment) => comment.id === id) ?? -1
    if (!report || at < 0) return null
    if (report.comments[at]!.fromUid !== user.id) refuse('只能删除自己的评论')
    report.comments.splice(at, 1)
    report.commentsNum--
    return null
  },
  // Works as a switch: the first call adds the caller's like and returns it, the next one takes it
  // back and returns null. This relies on at most one like per user in zans.
  likeNice({ wrId }, { world, user, org }) {
    const report = findReport(world, wrId)
    const liked = report.zans.findIndex(({ fromUid }) => fromUid === user.id)
    const like = { fromUid: user.id, fromUname: user.name, fromOrgId: org.id }
    if (liked < 0) report.zans.push(like)
    else report.zans.splice(liked, 1)
    report.zansNum = report.zans.length
    return liked < 0 ? like : null
  },
  // The position in the list is the category code, so the order of reportCategories matters.
  queryCategoryList: () => reportCategories.map((name, value) => ({ name, value })),
  getQueryWorkForm: () => workForms,

  // The two queryStatic answers count category 1 alone, the two queryWorkReport answers count all
  // categories.
  queryStaticByRegion: ({ regionCode }, { world }) => tallyOf(regionCode, outreach(world)),
  queryStaticByParent: ({ regionCode }, { world }) => tallies(regionCode, outreach(world)),
  queryWorkReportByRegion: ({ regionCode }, { world }) => tallyOf(regionCode, count(world)),
  queryWorkReportByParent: ({ regionCode }, { world }) => tallies(regionCode, count(world)),
})

/** The reports that somebody has written, as a document. */
function ownReports({ world, user }: Who) {
  // Each report becomes a heading, its content in pieces of at most 34 characters, and a blank
  // line. A content of 80 characters gives pieces of 34, 34 and 12. The pattern also takes in line
  // breaks, so no character is lost in the cutting.
  const lines = workReports(world)
    .filter(({ reporterId }) => reporterId === user.id)
    .flatMap(({ title, content, reporterDate, categoryCode }) => [
      `${reporterDate.slice(0, 16)}　${categoryOf(categoryCode)}　${title}`,
      ...(content.match(/[\s\S]{1,34}/g) ?? []),
      '',
    ])
  return new Response(pdf(`${user.name}的工作动态`, lines), {
    headers: { 'Content-Type': 'application/pdf' },
  })
}

/** An article as a list shows it. */
const rowOf = ({ id, title, summary, publishTime, suoLueTu, weixinmpUrl }: Article) => ({
  id,
  title,
  summary,
  publishTime,
  suoLueTu,
  weixinmpUrl,
})

function columns(
  world: World,
  { fenLeis, fenLei, title = '' }: { fenLeis?: string; fenLei?: string; title?: string },
) {
  // Several columns may come separated by commas, and fenLeis wins over fenLei. With neither, the
  // list holds one empty name, which no column has, so nothing is found.
  const wanted = (fenLeis || fenLei || '').split(',')
  return articles(world)
    .filter((article) => wanted.includes(article.fenLei) && article.title.includes(title))
    .map(rowOf)
}
/**
 * Raises the view count on the stored article, so it is meant for opening one, not for lists.
 */
function read(world: World, id: string) {
  const article = articles(world).find((one) => one.id === id) ?? refuse('该文章已撤回')
  article.viewNum++
  return article
}

export default [
  ...reportAnswers,
  playPath('worker', 'GET', REPORTS_PDF, (_, __, who) => ownReports(who)),
  ...play(newsApi, {
    getListNoContent: ({ page, limit, ...asked }, { world }) => paged(columns(world, asked), { page, limit }),
    getXYListNoContent: ({ page, limit, ...asked }, { world }) =>
      paged(columns(world, asked), { page, limit }),
    viewDetail: ({ id }, { world }) => read(world, id),
    viewXYDetail: ({ id }, { world }) => read(world, id),
    getAssemblyFileList: ({ page, limit }, { world }) =>
      paged(
        assemblyFiles(world).map(({ id, title, createdDate }) => ({ id, title, createdDate })),
        { page, limit },
      ),
    viewAssemblyFileDetail: ({ id }, { world }) =>
      assemblyFiles(world).find((file) => file.id === id) ?? refuse('该文件已撤回'),
  }),
  ...play(helpManualApi, {
    // The title of each manual is renamed to name because title already holds the search word
    // here.
    queryListNoContent: ({ page, limit, title = '' }, { world }) =>
      paged(
        manuals(world)
          .filter((manual) => manual.title.includes(title))
          .map(({ id, title: name, publishTime }) => ({ id, title: name, publishTime })),
        { page, limit },
      ),
    viewDetail({ id }, { world }) {
      const manual = manuals(world).find((one) => one.id === id) ?? refuse('该文章已撤回')
      manual.viewNum++
      return manual
    },
  }),
  ...play(authorityReleaseApi, { viewDetail: ({ id }, { world }) => read(world, id) }),
]
