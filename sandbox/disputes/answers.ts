import { disputesApi } from '@/features/disputes/api'
import type { Party } from '@/backend/records'
import { play } from '../play'
import { defineRecords } from '../world'
import flow from './flow'

/** Parties are stored before the record that they belong to. */
export const parties = defineRecords('parties', () => new Map<string, Party>())
const storeParty = (party: Party, all: Map<string, Party>) => {
  const id = `party-${all.size + 1}`
  all.set(id, { ...party, id })
  return { id }
}

export default play(disputesApi, {
  addPartiesPeopel: (party, { world }) => storeParty(party, parties(world)),
  addPartiesOrg: (party, { world }) => storeParty(party, parties(world)),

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
