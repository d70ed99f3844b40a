/*
 * Turns submitted drafts into stored disputes and starts them on their way. A draft is first read,
 * which resolves its ids and refuses unknown ones, and the result is split into the row that lists
 * show and the details kept apart. New disputes begin as unreported, with status -1, and leave
 * that state by being archived or by entering the flow. Corrections take the same path through
 * read, so they obey the same rules as a first registration.
 */
import { tierOf } from '@/backend/me'
import type { DisputeDraft, IntakeEnvelope } from '@/features/disputes/records'
import { findFile } from '../files/store'
import { organisations } from '../prefecture/organisations'
import { refuse, type Who } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import flow from './flow'
import {
  addDispute,
  asDisputeFile,
  describe,
  detailsOf,
  disputes,
  disputeTypes,
  parties,
  recordMediation,
  registNoOf,
  type Dispute,
} from './records'

/**
 * Hands out the stored object itself, so whoever changes the result changes the world.
 */
export const find = (world: World, id: string) =>
  disputes(world).find((dispute) => dispute.id === id) ?? refuse('该矛盾纠纷不存在')

/** What a form has told, with parties and files in place of their ids. */
function read(world: World, draft: DisputeDraft) {
  // Splitting an empty text at commas gives one empty id, which the filter drops; without it a
  // form with no attachments would be refused.
  const files = (ids: string[]) =>
    ids.filter(Boolean).map((id) => ({ id, name: findFile(world, id)?.name ?? refuse('附件不存在') }))
  // Keeps the order of the draft, which also decides the order of names in a title made up below.
  // Parties 甲 and 乙 with the type 邻里纠纷 and no name given become 甲与乙邻里纠纷.
  const people = draft.applicantIdList.map((id) => parties(world).get(id) ?? refuse('当事人不存在'))
  const type = disputeTypes.find(({ innerId }) => innerId === draft.type) ?? refuse('请选择纠纷类型')
  const grid = organisations(world).get(draft.happenGridId) ?? refuse('请选择所属网格')
  return {
    row: {
      name: draft.name || `${people.map(({ name }) => name).join('与')}${type.text}`,
      type,
      riskLevel: draft.riskLevel,
      linkman: draft.linkman,
      happenGridId: grid.id,
      happenRegionCode: grid.regionCode,
    },
    details: {
      address: draft.address,
      geometryWktX: draft.coordinate.lng,
      geometryWktY: draft.coordinate.lat,
      regionCode: draft.regionCode,
      regionName: draft.regionName,
      happenGridName: grid.name,
      happenRegionName: draft.happenRegionName,
      mobile: draft.mobile,
      applyContent: draft.applyContent,
      applicantPartiesList: people,
      files: files(draft.files).map(asDisputeFile),
      failureResolveCause: draft.failureResolveCause,
      failureResolveCauseImageList: files(draft.failureResolveCauseImages.split(',')),
      failureResolveCauseVideoList: files(draft.failureResolveCauseVideos.split(',')),
      failureResolveCauseAudioList: files(draft.failureResolveCauseAudios.split(',')),
    },
  }
}

export function edit(world: World, dispute: Dispute, draft: DisputeDraft) {
  // Reading comes before both assignments, so a refused draft leaves the dispute as it was.
  // Assigning into the existing objects keeps them the same ones that the steps of the flow refer
  // to.
  const { row, details } = read(world, draft)
  Object.assign(detailsOf(world, dispute), details)
  Object.assign(dispute, row)
}

function add({ world, user, org }: Who, draft: DisputeDraft, source = '网格排查') {
  const { row, details } = read(world, draft)
  // Used for the id and the registration number alike: after 41 disputes the next is dispute-42.
  // This relies on disputes never being taken out of the list.
  const number = disputes(world).length + 1
  const registDate = timeText(world.now())
  const dispute = describe({
    id: `dispute-${number}`,
    registNo: registNoOf(registDate, number),
    registDate,
    ...row,
    status: -1,
    flowStatus: 1,
    currFlowStageDesc: '',
    reportStatusCategory: '',
    orgName: org.name,
    userName: user.name,
    userId: user.id,
  })
  addDispute(world, dispute, {
    ...details,
    sourceType: source === '网格排查' ? 1 : 0,
    sourceTypeDesc: source,
    publicName: '',
    publicMobile: '',
  })
  return dispute
}

/** A complaint of the public becomes a dispute that waits at the centre of the township. */
export function takeOver(who: Who, draft: DisputeDraft) {
  // The source differs from the default of add, so the dispute is stored with source type 0
  // instead of 1.
  const dispute = add(who, { ...draft, id: '' }, '群众诉求')
  // Starts at the township whatever the level of the user who takes the complaint over, unlike a
  // dispute reported up through takeIn.
  flow.start(who, dispute, { note: draft.failureResolveCause }, 'townTriage')
  return dispute.id
}

/** Takes a dispute in: saved with a mediation, archived with its agreement, or reported up. */
export function takeIn(who: Who, { disputesInfoVO: draft, opType, ...told }: IntakeEnvelope) {
  const { world, user, org } = who
  const known = draft.id ? find(world, draft.id) : undefined
  // A dispute can be sent in again only by the user who registered it and only while its status is
  // -1. The check precedes the edit, so a reported dispute is not altered by a late form.
  if (known && (known.userId !== user.id || known.status !== -1)) refuse('该矛盾纠纷已办结或已上报')
  if (known) edit(world, known, draft)
  // The draft is stored whatever the operation; the cases below add to it.
  const dispute = known ?? add(who, draft)
  const { mediateFailVO: mediation, mediateSuccessVO: agreement } = told

  // The status stays -1, so the same dispute can later be edited, archived or reported up.
  if (opType === '3') recordMediation(world, dispute, { ...mediation, recorder: user.name })
  if (opType === '1') {
    recordMediation(world, dispute, agreement, true)
    // The same pair of values that the flow writes when a unit settles, so both kinds of success
    // look alike to the lists. No step is ever started for this one.
    Object.assign(dispute, { status: 0, flowStatus: 2 })
  }
  if (opType === '2') {
    const first = { township: 'townTriage', county: 'countyTriage', prefecture: 'prefectureTriage' } as const
    // The first step follows the tier of the user's own organisation: somebody of the county
    // begins at countyTriage and passes over the township.
    flow.start(who, dispute, { note: draft.failureResolveCause }, first[tierOf(org.regionCode)])
  }
  return { id: dispute.id }
}
