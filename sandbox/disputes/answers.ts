/*
 * Joins the answers for handling, supervision and queries with those for registering and viewing
 * disputes. Parties are stored first and get ids, which the draft of a dispute then names. Reading
 * a dispute combines its row, its separately kept details and what its steps through the flow have
 * recorded.
 */
import { playsRole } from '@/backend/me'
import { disputesApi } from '@/features/disputes/api'
import { play, refuse } from '../machinery/play'
import { inAreaOf } from '../prefecture/area'
import flow from './flow'
import handling, { belongingOf } from './handling'
import { edit, find, takeIn } from './intake'
import queries, { inRegion, listed } from './query'
import { detailsOf, disputes, mediationsOf, parties, storeParty, type Dispute } from './records'
import supervision from './supervision'

/** The user's own disputes by what became of them: mediated only, reported up, archived. */
const stages: Record<string, (dispute: Dispute) => boolean> = {
  1: ({ status }) => status === -1,
  // Covers both 1, just reported and untouched, and 2, after a first step has been taken.
  2: ({ status }) => status > 0,
  3: ({ status }) => status === 0,
}

export default [
  ...handling,
  ...supervision,
  ...queries,
  ...play(disputesApi, {
    // Persons and organisations go into the same store, so an applicant id in a draft can mean
    // either.
    addPartiesPeopel: (party, { world }) => ({ id: storeParty(parties(world), party).id }),
    addPartiesOrg: (party, { world }) => ({ id: storeParty(parties(world), party).id }),
    saveDisputesTemporary: (envelope, who) => takeIn(who, envelope),
    /** The township's centre completes what is still under way. */
    editDisInfo(draft, { world, org, user }) {
      const dispute = find(world, draft.id)
      // The area is judged by the grid where the dispute happened, not by who registered it.
      const isTheirs = inAreaOf(world, org, [dispute], 'happenGridId').length > 0
      if (!playsRole(user.current.roleId, 'townCentre') || !isTheirs) refuse('您没有补充该矛盾纠纷的权限')
      // A flow status of 1 lasts until the flow reaches its end, which sets 2 for settled and 0
      // otherwise.
      if (dispute.flowStatus !== 1) refuse('该矛盾纠纷已办结')
      edit(world, dispute, draft)
      return null
    },

    getDisputesDetail({ id }, { world }) {
      const dispute = find(world, id)
      // Later parts win: the details overwrite fields of the same name in the row, and the
      // ownership from the last triage overwrites both.
      return { ...dispute, ...detailsOf(world, dispute), ownerShipBelong: belongingOf(world, dispute) }
    },
    getDisputesInfoRelation: ({ eventId }, { world }) => ({
      mediateRecord: mediationsOf(world, find(world, eventId)),
    }),
    getTimeline({ eventId }, { world }) {
      const dispute = find(world, eventId)
      const { orgName, userName, registDate: recordTime } = dispute
      const taken = {
        status: 2201,
        nodeId: '',
        recordTime,
        content: '已登记纠纷和当事人信息',
        description: `${orgName}${userName}：登记矛盾纠纷`,
      }
      // Registration is no step of the flow, so its entry is made here from the row and put in
      // front.
      return { timeline: [taken, ...flow.timeline(world, dispute).reverse()] }
    },
    getMediateRegistList: inRegion,
    getDisputesCurrentOrgList: inRegion,
    // An empty or unknown stage has no test, and the fallback to true then keeps all of the user's
    // own disputes. A test that answers false is not replaced by it.
    handleDisputeQueryPerson: ({ disputesToMeStatus = '', ...query }, { world, user }) =>
      listed(
        world,
        disputes(world).filter(
          (dispute) => dispute.userId === user.id && (stages[disputesToMeStatus]?.(dispute) ?? true),
        ),
        query,
      ),
  }),
]
