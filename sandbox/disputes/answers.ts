import { disputesApi } from '@/features/disputes/api'
import { paged, play } from '../play'
import flow from './flow'
import { edit, find, takeIn } from './intake'
import { detailsOf, disputes, mediationsOf, parties, storeParty, type Dispute } from './records'

/** The user's own disputes by what became of them: mediated only, reported up, archived. */
const stages: Record<string, (dispute: Dispute) => boolean> = {
  1: ({ status }) => status === -1,
  2: ({ status }) => status > 0,
  3: ({ status }) => status === 0,
}

interface Filter {
  keyWord?: string | undefined
  name?: string | undefined
}
/** A word finds disputes by their titles, which name the parties, and by their numbers. */
const fits =
  ({ keyWord, name }: Filter) =>
  (dispute: Dispute) =>
    [keyWord, name].every((word) => !word || dispute.name.includes(word) || dispute.registNo.includes(word))

export default play(disputesApi, {
  addPartiesPeopel: (party, { world }) => ({ id: storeParty(parties(world), party).id }),
  addPartiesOrg: (party, { world }) => ({ id: storeParty(parties(world), party).id }),
  saveDisputesTemporary: (envelope, who) => takeIn(who, envelope),
  editDisInfo(draft, { world }) {
    edit(world, find(world, draft.id), draft)
    return null
  },

  getDisputesDetail({ id }, { world }) {
    const dispute = find(world, id)
    return { ...dispute, ...detailsOf(world, dispute) }
  },
  getDisputesInfoRelation: ({ eventId }, { world }) => ({
    mediateRecord: mediationsOf(world, find(world, eventId)),
  }),
  getTimeline({ eventId }, { world }) {
    const dispute = find(world, eventId)
    const { orgName, userName, registDate: recordTime } = dispute
    const taken = {
      ...{ status: 2201, nodeId: '', recordTime, content: '已登记纠纷和当事人信息' },
      description: `${orgName}${userName}：登记矛盾纠纷`,
    }
    return { timeline: [taken, ...flow.timeline(world, dispute)] }
  },
  handleDisputeQueryPerson: ({ page, limit, disputesToMeStatus = '', ...filter }, { world, user }) =>
    paged(
      disputes(world)
        .filter(({ userId }) => userId === user.id)
        .filter(stages[disputesToMeStatus] ?? (() => true))
        .filter(fits(filter)),
      { page, limit, sorts: '-registDate' },
    ),
  queryNodeDetail({ nodeId }, { world }) {
    const { id, note, from, to, extra } = flow.find(world, nodeId)
    return {
      node: {
        ...{ id, note, sourceOrgId: from.orgId, sourceUserId: from.userId, sourceUserName: from.userName },
        ...{ targetOrgId: to.orgId, targetOrgName: to.orgName },
      },
      nodeExtSp: { afterParam: JSON.stringify(extra) },
    }
  },

  handleYpToZffsj({ controlMdjfBaseVO: step, disputesInfoVO, pendingVO }, who) {
    const { record } = flow.find(who.world, step.sourceNodeId)
    flow.take(who, step.sourceNodeId, 'propose', {
      ...{
        content: step.targetContent,
        note: step.targetContent,
        extra: { ...pendingVO, ...disputesInfoVO },
      },
      to: { orgId: step.targetOrgId, userId: step.targetUserId },
    })
    if (disputesInfoVO.type) record.type = { innerId: disputesInfoVO.type, text: disputesInfoVO.typeName }
    return null
  },
})
