/*
 * Builds the opinion and the form data with which a director passes a dispute on. townProposal and
 * countyProposal derive organisation ids from the dispute's region code and pick a Choice; propose
 * then addresses either a person or a unit and returns the text together with the fields. Nothing
 * is stored here.
 */
import { OPENING, type Proposal } from '@/features/disputes/records'
import { organisations } from '../prefecture/organisations'
import { colleagues } from '../prefecture/users'
import { DAY, timeText, type World } from '../machinery/world'
import type { Dispute } from './records'

interface Choice {
  belongs: string
  next: string
  advice: string
  /** Who is proposed, where it is a person. */
  role?: string
}
/** What directors propose, by the move with which their deputy follows them. */
const inTown: Record<string, Choice> = {
  lead: { belongs: '0', next: '1001', advice: '建议分流至分管领导', role: 'xiangjizongzhizhongxin_05' },
  secretary: { belongs: '1', next: '1002', advice: '建议分流至党委书记', role: 'xiangjizongzhizhongxin_01' },
}
const inCounty: Record<string, Choice> = {
  down: { belongs: '0', next: '2003', advice: '建议交办至下级综治中心' },
  assign: { belongs: '1', next: '2002', advice: '建议分流至部委办局' },
  secretary: {
    belongs: '2',
    next: '2001',
    advice: '建议呈报至县市委政法委书记',
    role: 'xianshizongzhizhongxin_01',
  },
}

function propose(world: World, dispute: Dispute, centre: string, unit: string, choice: Choice) {
  const { belongs, next, advice, role } = choice
  // Where a role is given but no colleague at the centre holds it, person stays undefined and the
  // proposal goes to the unit instead.
  const person = role && colleagues(world, centre).find(({ current }) => current.roleId === role)
  const target = organisations(world).get(person ? centre : unit)!
  const note = `${OPENING}属于${dispute.type.text}${advice}${person ? person.name : target.name}妥否，请审核！`
  // For a person the lists of units and the time limit stay empty, for a unit the user fields do.
  // The limit is the end of the day a week from now: day 3 gives day 10, 23:59:59.
  const proposal: Proposal = {
    nextOpType: next,
    targetOrgName: target.name,
    ...(person
      ? { targetOrgId: target.id, targetUserId: person.id, targetUserName: person.name }
      : { targetOrgId: '', targetUserId: '', targetUserName: '' }),
    targetOrgIds: person ? [] : [target.id],
    targetOrgList: person ? [] : [{ orgId: target.id, orgName: target.name }],
    limitTime: person ? '' : `${timeText(world.now() + 7 * DAY).slice(0, 10)} 23:59:59`,
  }
  return { note, content: note, extra: { ...proposal, ownerShipBelong: belongs } }
}

export function townProposal(world: World, dispute: Dispute, next = 'lead') {
  const centre = `org-${dispute.happenRegionCode.slice(0, 9)}000`
  return propose(world, dispute, centre, centre, inTown[next]!)
}
export function countyProposal(world: World, dispute: Dispute, next = 'assign') {
  // Six digits tell the county and nine the township: 123456789012 gives 123456000000 here and
  // org-123456789000 for the centre below.
  const county = `${dispute.happenRegionCode.slice(0, 6)}000000`
  const unit = next === 'down' ? `org-${dispute.happenRegionCode.slice(0, 9)}000` : `unit-${county}-2`
  return propose(world, dispute, `org-${county}`, unit, inCounty[next]!)
}
