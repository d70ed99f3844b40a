/*
 * Plays the backend for licence applications, from filing through the reviews to a grant or a
 * refusal. `file` creates an application and picks its first step; from then on `review` stores an
 * opinion, logs it and moves `flowStatus` along the `reviews` table. The seeding loop and the
 * `step` handlers both go through `review`, so invented and played applications follow the same
 * transitions. `review` checks no rights itself; `step` does that before calling it. Reads go
 * through `readable`, and applications leave through `shown`, which strips the bookkeeping fields.
 */
import { tobaccoPermitApi } from '@/features/tobacco/api'
import { permitItems } from '@/features/tobacco/permits/permits'
import type {
  CertApprove,
  NewPermit,
  PermitStepBody,
  PermitTimelineEntry,
  SentFile,
} from '@/features/tobacco/records'
import { paged, play, refuse, type Who } from '../machinery/play'
import { defineRecords, HOUR, timeText, type World } from '../machinery/world'
import { organisations } from '../prefecture/organisations'
import { regionTree } from '../prefecture/regions'
import { colleagues, personName, type User } from '../prefecture/users'
import { asRead } from './handling'

interface Permit extends CertApprove {
  orgId: string
  /**
   * User ids, one pushed by `tell` for each timeline entry, so an id can occur more than once. The
   * deal history is filtered by this list.
   */
  handlers: string[]
  /** The newest first. */
  timeline: PermitTimelineEntry[]
}

const HEAD = 'chengyuandanwei_01'
const LEADER = 'chengyuandanwei_02'
const CLERK = 'chengyuandanwei_03'

interface Review {
  name: string
  waits: string
  role: string
  /**
   * The field of the application that receives the text of this step's opinion.
   */
  opinion: keyof Permit
  next: (permit: Permit) => number
  usual: string
}
/**
 * Keyed by `flowStatus`. The end states 0 (granted) and 9 (refused) have no entry, and `state`,
 * `holds` and the seeding loop recognise an ended application by exactly that.
 */
const reviews: Record<number, Review> = {
  2: {
    name: '实地核查',
    waits: '实地核查',
    role: CLERK,
    opinion: 'sdhcOpinion',
    next: () => 3,
    usual: '经营场所与申请一致，符合布局规划。',
  },
  3: {
    name: '专卖部门审核',
    waits: '专卖审核',
    role: CLERK,
    opinion: 'zmbmOpinion',
    // With `izFzHc` at 0 the legal review (4) comes next; any other value goes straight to the
    // head (5).
    next: ({ izFzHc }) => (izFzHc === 0 ? 4 : 5),
    usual: '核查属实，同意上报。',
  },
  4: {
    name: '法制审核',
    waits: '法制审核',
    role: LEADER,
    opinion: 'fzshOpinion',
    next: () => 5,
    usual: '程序合法，材料齐全。',
  },
  5: {
    name: '单位负责人审核',
    waits: '负责人审核',
    role: HEAD,
    opinion: 'dwfzrOpinion',
    next: () => 0,
    usual: '同意发证。',
  },
}

/** In a bureau without a second leader its head does his part too. */
function roleFor(world: World, { orgId, flowStatus }: Permit) {
  // For an ended application `role` is undefined, nobody matches and HEAD is returned, so callers
  // have to check the status as well.
  const role = reviews[flowStatus]?.role
  const staff = colleagues(world, orgId)
  return staff.some(({ posts }) => posts.some(({ roleIds }) => roleIds.includes(role ?? ''))) ? role : HEAD
}

function tell(
  world: World,
  user: User,
  permit: Permit,
  step: string,
  content: string,
  files: SentFile[] = [],
) {
  permit.timeline.unshift({
    opTime: timeText(world.now()),
    step,
    opOrg: organisations(world).get(permit.orgId)!.name,
    op: user.name,
    content,
    certApproveFileList: files.length ? asRead(files) : null,
  })
  permit.handlers.push(user.id)
}

/**
 * Sets the status and its text together, so that they can't drift apart. A status without a review
 * gets the text of an end state.
 */
function state(permit: Permit, flowStatus: number) {
  const ended = flowStatus === 0 ? '审批成功' : '审批完成（未通过）'
  Object.assign(permit, { flowStatus, flowStatusDesc: reviews[flowStatus]?.waits ?? ended })
}

function file(world: World, user: User, orgId: string, id: string, sent: NewPermit) {
  // The opinion is stored as `smscOpinion`, the files go into the timeline entry, and `izPass` is
  // dropped because filing has no refusal.
  const { opContent, applyFileList, izPass: _, ...told } = sent
  const permit: Permit = {
    ...told,
    id,
    orgId,
    permitItemDesc: permitItems[sent.permitItem - 1] ?? sent.permitItemName,
    createdDate: timeText(world.now()),
    acceptUserName: user.name,
    smscOpinion: opContent,
    flowStatus: 0,
    flowStatusDesc: '',
    handlers: [],
    timeline: [],
  }
  tell(world, user, permit, '书面审查', opContent, applyFileList)
  // In the iz fields 0 is the yes. `izSdHc` 0 starts at the site inspection (2); `izSdHc` 1 with
  // `izFzHc` 0 starts at the legal review (4); 1 and 1 start at the head (5).
  state(permit, sent.izSdHc === 0 ? 2 : sent.izFzHc === 0 ? 4 : 5)
  return permit
}

/** Does the review that is due; a refusal ends the application's way. */
function review(world: World, user: User, permit: Permit, { certApproveId: _, ...body }: PermitStepBody) {
  // The status must have an entry in `reviews`. Its values are taken out here because `state`
  // changes the status further down.
  const { name, opinion, next } = reviews[permit.flowStatus]!
  const { izPass, opContent, ...rest } = body
  // Files belong to the timeline entry, while the other fields are merged into the application
  // itself.
  const lists = Object.entries(rest).filter(([field]) => field.endsWith('FileList'))
  const signed = Object.entries(rest).filter(([field]) => !field.endsWith('FileList'))
  // This has to come before `next(permit)`, which reads `izFzHc` from the application: a value
  // sent with this step already decides the next one.
  Object.assign(permit, Object.fromEntries(signed), { [opinion]: opContent })
  // 1 means refused here; `Number` lets the text '1' count as well.
  const no = Number(izPass) === 1
  // Without a file list the last argument is undefined, so the default empty list of `tell`
  // applies.
  tell(world, user, permit, name, no ? `不通过：${opContent}` : opContent, lists[0]?.[1] as SentFile[])
  state(permit, no ? 9 : next(permit))
}

/**
 * Signatures each step requires, by `flowStatus`; it needs the same keys as `reviews`. The site
 * inspection takes two.
 */
const signatureFields: Record<number, string[]> = {
  2: ['sdhcSignFileId', 'sdhcSignFileId2'],
  3: ['zmbmSignFileId'],
  4: ['fzshSignFileId'],
  5: ['dwfzrSignFileId'],
}

/** Applications for licences, the newest first. */
const permits = defineRecords('permits', (world, random) => {
  const bureaus = regionTree(world).children.map(({ id }) => `unit-${id}-3`)
  return Array.from({ length: 24 }, (_, index) => {
    // Every second one is filed in the demo county.
    const orgId = index % 2 ? random.pick(bureaus) : 'unit-990821000000-3'
    const staff = colleagues(world, orgId)
    // The demo accounts come last.
    const by = (role: string) =>
      staff.findLast(({ posts }) => posts.some(({ roleIds }) => roleIds.includes(role))) ?? staff[0]!
    // Slots of 30 hours with 2 to 20 hours of scatter keep the list strictly newest first: index 0
    // is at most 20 hours old, index 1 at least 32.
    let time = world.now() - (index * 30 + random.int(2, 20)) * HOUR
    const permitItem = random.int(1, 7)
    const izSdHc = permitItem === 1 || permitItem === 7 || random.chance(0.5) ? 0 : 1
    const clerk = by(CLERK)
    // The clock is replaced by one that reads `time`, so the entry is dated in the past. The
    // highest number goes to the newest application.
    const permit = file({ ...world, now: () => time }, clerk, orgId, `permit-${24 - index}`, {
      permitNo: `${new Date(world.now()).getFullYear()}年${24 - index}号`,
      permitItem,
      permitItemName: permitItems[permitItem - 1]!,
      applicant: personName(random),
      acceptDate: timeText(time).slice(0, 10),
      remark: '',
      applyFileList: [{ id: 'document-notice', name: '申请材料.pdf' }],
      izSdHc,
      izZmbSh: izSdHc,
      izFzHc: 0,
      izPass: 0,
      opContent: '书面审查通过；申请事项属于我局职权范围，申请材料齐全，符合法定形式，予以受理。',
      smscSignFileId: `signature-${clerk.name}`,
    })
    // Ends by itself once the status is 0 or 9; otherwise a quarter of the applications stop at
    // each step and stay open.
    while (reviews[permit.flowStatus] && random.chance(0.75)) {
      time += random.int(5, 40) * HOUR
      // Leaves before reviewing, so that no timeline entry lies in the future.
      if (time > world.now()) break
      const user = by(roleFor(world, permit)!)
      const signatures = signatureFields[permit.flowStatus]!.map((field, index) => [
        field,
        `signature-${(index ? staff[0]! : user).name}`,
      ])
      const izPass = random.chance(0.06) ? 1 : 0
      review({ ...world, now: () => time }, user, permit, {
        certApproveId: permit.id,
        izPass,
        opContent: izPass ? '经营场所距学校不足五十米。' : reviews[permit.flowStatus]!.usual,
        ...Object.fromEntries(signatures),
        ...(permit.flowStatus === 2 && { jianChaZH: '530801', jianChaZH2: '530802' }),
      })
    }
    return permit
  })
})

const shown = ({ handlers: _, timeline: __, orgId: ___, ...permit }: Permit): CertApprove => permit
/** A bureau keeps its own applications; the prefecture's reads them all. */
const readable = ({ world, org }: Who) =>
  permits(world).filter(({ orgId }) => orgId === org.id || org.regionCode.startsWith('990800'))
const readableOne = (id: string, who: Who) =>
  readable(who).find((permit) => permit.id === id) ?? refuse('该许可申请不存在')
/**
 * The status check is needed because `roleFor` names the head for ended applications, too.
 */
const holds = ({ world, org, roleId }: Who, permit: Permit) =>
  permit.orgId === org.id && roleFor(world, permit) === roleId && permit.flowStatus in reviews

/**
 * An empty `flowStatus` means no filter. It is compared with '' and not tested for truth, so that
 * 0, the granted ones, can be asked for.
 */
const found = (
  rows: Permit[],
  { content = '', flowStatus = '', bizCategoryCode: _, ...page }: Record<string, unknown>,
) =>
  paged(
    rows
      .filter(
        (row) =>
          (flowStatus === '' || row.flowStatus === Number(flowStatus)) &&
          [row.applicant, row.permitNo, row.permitItemDesc].some((text) => text.includes(String(content))),
      )
      .map(shown),
    page as { page: number; limit: number; sorts?: string },
  )

const step = (flowStatus: number) => (body: PermitStepBody, who: Who) => {
  const permit = readableOne(body.certApproveId, who)
  // Checked before the rights, so that somebody who comes too late learns the present state
  // instead of being told he has no permission.
  if (permit.flowStatus !== flowStatus) refuse(`该申请已由他人办理，现为${permit.flowStatusDesc}`)
  if (!holds(who, permit)) refuse('您没有办理该申请的权限')
  const signed = signatureFields[flowStatus]!.every((field) => body[field as 'sdhcSignFileId'])
  if (!body.opContent || !signed) refuse('请填写意见并签名')
  review(who.world, who.user, permit, body)
  return null
}

export default play(tobaccoPermitApi, {
  queryPermissonList: (_, who) => paged(readable(who).map(shown), { sorts: '-createdDate' }),
  queryHandleList: (query, who) =>
    found(
      readable(who).filter((permit) => holds(who, permit)),
      { ...query },
    ),
  queryDealHistoryList: (query, who) =>
    found(
      readable(who).filter(({ handlers }) => handlers.includes(who.user.id)),
      { ...query },
    ),
  viewPermissonDetail: ({ id }, who) => shown(readableOne(id, who)),
  getHandleTimelines: ({ id }, who) => readableOne(id, who).timeline,
  handleXKSQ(sent, who) {
    const { world, user, org, roleId } = who
    if (roleId !== CLERK || org.regionCode.startsWith('990800')) refuse('您没有填报许可申请的权限')
    if (!sent.permitNo || !sent.applicant || !sent.smscSignFileId) refuse('请填写必填内容')
    if (readable(who).some(({ permitNo }) => permitNo === sent.permitNo)) refuse('申请编号已被使用')
    // The id is built before the insertion: with the 24 seeded applications the first new one
    // becomes `permit-25`. This stays unique as long as nothing is removed from the list.
    permits(world).unshift(file(world, user, org.id, `permit-${permits(world).length + 1}`, sent))
    return null
  },
  handleSDSH: step(2),
  handleZMSH: step(3),
  handleFZSH: step(4),
  handleDWFZRSH: step(5),
})
