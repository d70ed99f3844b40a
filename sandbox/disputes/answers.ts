import { disputesApi } from '@/features/disputes/api'
import { play, refuse } from '../play'
import type { World } from '../world'
import flow from './flow'
import { disputes, mediations, parties, storeParty } from './records'

const find = (world: World, id: string) =>
  disputes(world).find((dispute) => dispute.id === id) ?? refuse('该矛盾纠纷不存在')

export default play(disputesApi, {
  addPartiesPeopel: (party, { world }) => ({ id: storeParty(parties(world), party).id }),
  addPartiesOrg: (party, { world }) => ({ id: storeParty(parties(world), party).id }),

  getDisputesDetail: ({ id }, { world }) => find(world, id),
  getDisputesInfoRelation: ({ eventId }, { world }) => ({
    mediateRecord: mediations(world).get(eventId) ?? [],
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
