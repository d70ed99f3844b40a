import { disputesApi } from '@/features/disputes/api'
import type { HandlingEnvelope, HandlingStep, UnitFailure, UnitSuccess } from '@/features/disputes/records'
import type { Handing, TakenStep } from '../machinery/flow'
import { organisations } from '../prefecture/organisations'
import { newest } from '../machinery/newest'
import { paged, play, refuse, type Who } from '../machinery/play'
import type { World } from '../machinery/world'
import flow, { rowOf } from './flow'
import { fits, type Conditions } from './query'
import { detailsOf, FROM_PUBLIC, mediationsOf, recordMediation, type Dispute } from './records'

/** What the last triage found: whose matter a dispute is. */
export const belongingOf = (world: World, dispute: Dispute) =>
  (flow.stepsOf(world, dispute).findLast(({ extra }) => extra.ownerShipBelong)?.extra.ownerShipBelong ??
    '') as string

type Sent = Partial<HandlingStep> & Pick<HandlingStep, 'sourceNodeId' | 'targetContent'>

/** Takes a step with what its form has sent, and hands on what was written. */
function take(who: Who, move: string, step: Sent, handing: Handing = {}) {
  const { sourceNodeId: id, targetContent: content, limitTime } = step
  flow.take(who, id, move, { content, note: content, ...(limitTime && { limitTime }), ...handing })
  return null
}

/** Somebody has corrected the type; without a code it stays. */
function retype({ world }: Who, id: string, { type, typeName = '' }: { type?: string; typeName?: string }) {
  if (type) flow.find(world, id).record.type = { innerId: type, text: typeName }
}

/** Somebody by name. */
function person({ world }: Who, { targetOrgId = '', targetUserId = '' }: Partial<HandlingStep>): Handing {
  if (!targetUserId || !organisations(world).has(targetOrgId)) refuse('请选择办理人员')
  return { to: { orgId: targetOrgId, userId: targetUserId } }
}
/** Organisations, each of which gets a step of its own. */
function receivers({ world }: Who, ids: string[] = []): Handing {
  if (!ids.length || !ids.every((id) => organisations(world).has(id))) refuse('请选择办理单位')
  return { to: ids.map((orgId) => ({ orgId })) }
}

/** A director proposes how a dispute should go on. */
function propose({ controlMdjfBaseVO: step, disputesInfoVO: found, pendingVO }: HandlingEnvelope, who: Who) {
  const extra = { ...pendingVO, ownerShipBelong: found.ownerShipBelong }
  take(who, 'propose', step, { ...person(who, step), extra })
  retype(who, step.sourceNodeId, found)
  accept(who.world, flow.find(who.world, step.sourceNodeId).record)
  return null
}

/** What the public has reported goes on like any other dispute; only its source is remembered. */
function accept(world: World, dispute: Dispute) {
  detailsOf(world, dispute)
  mediationsOf(world, dispute)
  dispute.reportStatusCategory = ''
}

/** A deputy follows the director. */
const toPerson =
  (move: string) =>
  ({ controlMdjfBaseVO: step }: HandlingEnvelope, who: Who) =>
    take(who, move, step, person(who, step))
const toUnits =
  (move: string) =>
  ({ controlMdjfBaseVO: step }: HandlingEnvelope, who: Who) =>
    take(who, move, step, receivers(who, step.targetOrgIds))

function keep({ world }: Who, report: UnitSuccess | UnitFailure, settled = false) {
  recordMediation(world, flow.find(world, report.operationNodeId).record, report, settled)
  return null
}

/** In a township the leader who gave the work confirms the failure; elsewhere it goes back to the centre. */
function fail(report: UnitFailure, who: Who) {
  const { step, from } = flow.find(who.world, report.operationNodeId)
  const told = { sourceNodeId: report.operationNodeId, targetContent: report.result }
  take(who, 'fail', told, step === 'townUnit' ? { to: from } : {})
  return keep(who, report)
}

/** Failures wait for their approval apart from all other work. */
const waiting = (approvals: boolean) => (query: Conditions, who: Who) => {
  const steps = flow
    .waiting(who)
    .filter(({ step, record }) => (step === 'townApproval') === approvals && fits(who.world, record, query))
  const { content, ...totals } = paged(
    newest(steps, ({ record }) => record.registDate),
    { page: query.page, limit: query.limit },
  )
  // Of several who work on a dispute, each sees his own stage of it.
  const ownRow = (step: TakenStep<Dispute>) => ({
    ...rowOf(step),
    eventReport: { ...step.record, currFlowStageDesc: flow.nameOf(step.step) },
  })
  return { ...totals, content: content.map(ownRow) }
}

/** What those who handle disputes ask and do. */
export default play(disputesApi, {
  getTodoList: waiting(false),
  getDaishenpiList: waiting(true),
  /** What was done last comes first. */
  getDoneList: ({ page, limit, ...query }, who) =>
    paged(
      [...new Set(flow.handledInRole(who).map(({ record }) => record))].filter((dispute) =>
        fits(who.world, dispute, query),
      ),
      { page, limit },
    ),

  getNodeDetail: ({ nodeId }, { world }) => [rowOf(flow.find(world, nodeId)).node],
  queryNodeDetail({ nodeId }, { world }) {
    const { id, note, from, to, extra } = flow.find(world, nodeId)
    return {
      node: {
        id,
        note,
        sourceOrgId: from.orgId,
        sourceUserId: from.userId,
        sourceUserName: from.userName,
        targetOrgId: to.orgId,
        targetOrgName: to.orgName,
      },
      nodeExtSp: { afterParam: JSON.stringify(extra) },
    }
  },

  handleYpToZffsj: propose,
  handleflowXsYpTozffsj: propose,
  handleflowZffsjFenliu: toPerson('lead'),
  handleflowZffsjNibao: toPerson('secretary'),
  handleflowXszffsjNiBao: toPerson('secretary'),
  handleflowXszffsjJiaoban: toUnits('down'),
  handleflowXszffsjZhuanban: toUnits('assign'),
  saveAssignData(step, who) {
    const to = receivers(who, step.targetOrgIds)
    const isUnit = organisations(who.world).get(step.targetOrgIds[0]!)!.properties === 6
    take(who, isUnit ? 'assign' : 'down', step, to)
    retype(who, step.sourceNodeId, step)
    return null
  },
  handleshangbaoNosp: (step, who) => take(who, 'up', step, receivers(who, [step.targetOrgId])),

  handleCydwBanjieSuccess(report, who) {
    const { operationNodeId, result } = report
    take(who, 'settle', { sourceNodeId: operationNodeId, targetContent: result })
    return keep(who, report, true)
  },
  handleCydwBanjieFailOne: fail,
  handleflowFailOneNoSp: fail,
  submitApproval({ operationNodeId, izPass, content }, who) {
    const { from } = flow.find(who.world, operationNodeId)
    const step = { sourceNodeId: operationNodeId, targetContent: content }
    return izPass === '0' ? take(who, 'agree', step) : take(who, 'back', step, { to: { orgId: from.orgId } })
  },
  handleAnalysisRefuse({ operationNodeId, publicReplay }, who) {
    const { record, done } = flow.find(who.world, operationNodeId)
    // One that was accepted counts as the public's no longer, and is refused as taken.
    if (!done && record.reportStatusCategory !== FROM_PUBLIC) refuse('只有公众报送的矛盾纠纷可以不予受理')
    return take(who, 'refuse', { sourceNodeId: operationNodeId, targetContent: publicReplay })
  },
})
