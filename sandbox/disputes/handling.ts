import { disputesApi } from '@/features/disputes/api'
import { play } from '../play'
import flow from './flow'

/** What those who handle disputes ask and do. */
export default play(disputesApi, {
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
