/*
 * Describes, for the steps at which an official decides on a dispute, what the form shows, what
 * its button says and which request it sends. A form starts with `begin`, which fills it from the
 * opened step; `plan` then derives rows, texts and the request from the form's present values and
 * that step. The module keeps no form state of its own. Where `next` exists, its result has to be
 * in `step.next` before `send` runs, and `nobody` carries the message for the case that none was
 * found. Reviewing forms begin with what the step before proposed, while the others begin nearly
 * empty.
 */
import { needed, type ReplyEnvelope } from '@/backend/envelope'
import { me } from '@/backend/me'
import type { DictItem } from '@/backend/records'
import { pick } from '@/kit/pages'
import { namesOf, opinionOf, type StepRow } from '@/ui/steps'
import { endOfDay } from '@/ui/quickRange'
import { disputesApi } from '../api'
import { OPENING, type NodeDetail, type Proposal, type TargetUser } from '../records'
import type { DecisionName } from './decisionPage'
import {
  inCounty,
  inPrefecture,
  inTown,
  limitRow,
  personOf,
  personRow,
  proposedLimitRow,
  text,
  triageRows,
  type DecisionForm,
  type Row,
} from './decisionRows'
import { targetsWith } from './people'

/** What is known of a step when its form opens. */
export interface OpenStep {
  /**
   * Goes back to the backend as `sourceNodeId`, or as `operationNodeId` when a public report is
   * refused.
   */
  id: string
  disputeId: string
  /** Missing where it could not be read. */
  node: NodeDetail['node'] | undefined
  /** What the step before has proposed. */
  proposal: Partial<Proposal>
  /**
   * Without it `begin` leaves the form's type undefined, and `typeOf` sends an empty id.
   */
  type: DictItem | undefined
  /**
   * A review takes this as its choice; when it is empty, `proposed` falls back to '0'.
   */
  ownerShipBelong: string
  /** Who gets the next step, where nobody chooses him. */
  next: TargetUser | undefined
}

/**
 * One form, as functions of its values and its step. What `plan` returns belongs to the values it
 * was called with: several `send` functions use the rows of that same call, so a plan kept from
 * before an edit can send an outdated text.
 */
export interface Decision<Form> {
  /** What the form shows of the step before, by its title. */
  shows?: string | undefined
  /** Finds who gets the next step, where nobody chooses him. */
  next?: () => Promise<TargetUser | undefined>
  /** What the form begins with. */
  begin: (step: OpenStep) => Form
  /** The form as it stands now. */
  plan: (
    form: Form,
    step: OpenStep,
  ) => {
    /**
     * More than display: several forms hand these rows to `opinionOf` to get the text that they
     * send, so adding or dropping one can change the request.
     */
    rows: StepRow<Form>[]
    button: string
    /** Tells that there is nobody to send the dispute to. */
    nobody?: string | false
    /**
     * Some of these read `step.next` or `form.person` with `!`, so call it only when `nobody` is
     * falsy and the required rows are filled.
     */
    send: () => Promise<ReplyEnvelope<null>>
    success: string
    /** Stands in front of what the backend says against it. */
    refusal: string
  }
}

/**
 * Takes first what differs from an empty form, then the step. `more` is spread last and so wins
 * over the defaults, and over the step's type if it names one.
 */
const begin =
  (more: Partial<DecisionForm> = {}) =>
  ({ type }: OpenStep): DecisionForm => ({
    choice: '0',
    person: undefined,
    units: [],
    limitTime: '',
    opinion: '',
    type: type && { value: type.innerId, text: type.text },
    ...more,
  })

const idsOf = (orgs: { id: string }[]) => orgs.map(({ id }) => id)
/**
 * Reads `me.org` at each call, so it follows whoever is signed in; without an organisation the
 * property access throws.
 */
const here = () => ({ targetOrgId: me.org!.id, targetOrgName: me.org!.name })
/**
 * Picks the two user fields alone, so that spreading a whole target never carries his organisation
 * into the request. Nobody at all gives two empty strings.
 */
const userOf = ({ targetUserId = '', targetUserName = '' }: Partial<TargetUser> = {}) => ({
  targetUserId,
  targetUserName,
})

/**
 * `typeId` stays the type that the step had, while `typeName` follows the form; `type` is added
 * just where the two differ. With '7' on the step and '9' chosen, it gives typeId '7', the name of
 * '9' and type '9'. Unchanged, the key `type` is missing altogether, which lets a caller put its
 * own default in front.
 */
const typeOf = ({ type }: DecisionForm, { type: before }: OpenStep) => ({
  typeId: before?.innerId ?? '',
  typeName: type?.text ?? '',
  ...(type && type.value !== before?.innerId && { type: type.value }),
})
/** What the step confirms of the dispute. */
const confirmed = (form: DecisionForm, step: OpenStep) => ({
  ownerShipBelong: form.choice,
  ...typeOf(form, step),
})
/** What is said in the step. */
const said = ({ id }: OpenStep, targetContent: string) => ({
  files: [],
  limitTime: '',
  publicReplay: '',
  sourceNodeId: id,
  targetContent,
})
/**
 * Ids and names come from the same list of units. The chosen day is sent as its last moment, so
 * 2020-01-01 becomes 2020-01-01 23:59:59.
 */
const assigned = ({ units, limitTime }: DecisionForm, { id }: OpenStep, targetContent: string) => ({
  sourceNodeId: id,
  targetContent,
  targetOrgIds: idsOf(units),
  targetOrgName: namesOf(units),
  limitTime: endOfDay(limitTime),
  assistOrgIds: [],
  assistContent: '',
  files: [],
})

/** Who has sent the step. */
export const leaderOf = ({ node }: OpenStep) => ({
  leaderOrgId: node?.sourceOrgId ?? '',
  leaderUserId: node?.sourceUserId ?? '',
  leaderUserName: node?.sourceUserName ?? '',
})

/**
 * Takes the first deputy where there are several, and gives undefined where there is none, which
 * `toDeputy` turns into its message.
 */
const townDeputy = async () => (await targetsWith('townDeputy'))[0]
/**
 * Both texts are built whenever a plan is made, so `?.` keeps a missing deputy from throwing here;
 * `nobody` is false as soon as there is one.
 */
const toDeputy = ({ next }: OpenStep) => ({
  success: `本条矛盾纠纷已报送至政法副书记【${next?.targetUserName}】办理！`,
  nobody: !next && '没有找到政法副书记，无法报送审核',
})

/** A proposal names its units one by one, or only their ids and all their names in one text. */
function unitsIn({ targetOrgList, targetOrgIds = [], targetOrgName = '' }: Partial<Proposal>) {
  // An empty list counts as an answer too: it gives no units, and the ids are not looked at.
  if (targetOrgList) return targetOrgList.map(({ orgId, orgName }) => ({ id: orgId, name: orgName }))
  // One id keeps the whole text as its name, even with a comma in it: one id with 'A,B' gives
  // 'A,B', two ids give 'A' and 'B'. Names are paired with ids by position, and an id beyond the
  // last name gets an empty one.
  const names = targetOrgIds.length > 1 ? targetOrgName.split(',') : [targetOrgName]
  return targetOrgIds.map((id, index) => ({ id, name: names[index] ?? '' }))
}

/** A deputy begins with what the director has proposed, and agrees. */
function proposed(step: OpenStep) {
  // The time is cut to its day, '2020-01-01 23:59:59' to '2020-01-01', because the form holds days
  // and `endOfDay` adds the rest again on sending. A person is taken over only with a non-empty
  // user id, since a proposal for units carries an empty one.
  const { targetUserId, limitTime } = step.proposal
  return begin({
    choice: step.ownerShipBelong || '0',
    opinion: '同意！',
    limitTime: limitTime?.slice(0, 10) ?? '',
    person: targetUserId ? personOf(step.proposal as TargetUser) : undefined,
    units: unitsIn(step.proposal),
  })(step)
}
/**
 * Serves as the title in `shows` and as the head of the first review row, so both read the same.
 */
const PROPOSED = '综治中心主任研判分流意见'
/**
 * A missing node and an empty note both just leave out the second row, so a review can be shown
 * even where its step could not be read.
 */
const reviewRows = (found: string, { node }: OpenStep, then: Row[]): Row[] => [
  text(`${PROPOSED}：${found}`),
  ...(node?.note ? [text(node.note)] : []),
  ...then,
  { kind: 'note', field: 'opinion', label: '审批意见', placeholder: '请填写审批意见' },
]

/** A secretary reports up what does not belong to him. */
const reportUp = (ownerShipBelong: string, place: string): Decision<DecisionForm> => ({
  begin: begin(),
  // Names an organisation and no person, hence the empty user fields. A missing or empty list
  // gives undefined, which `plan` reports through `nobody`.
  async next() {
    const centre = (await needed(disputesApi.getSubmitOrgList()))?.[0]
    return centre && { ...userOf(), targetOrgId: centre.id, targetOrgName: centre.name }
  },
  // Nothing is filled in here, so the form is ignored; one fixed text is both shown and sent.
  plan(_, { id, next }) {
    const targetContent = `${OPENING}事权不在${place}，需上报上级协调处置。`
    return {
      rows: [text(`研判分流意见：${targetContent}`)],
      button: '上报审核',
      nobody: !next && '没有找到上级综治中心，无法上报',
      send: () =>
        disputesApi.handleshangbaoNosp({
          sourceNodeId: id,
          targetContent,
          ownerShipBelong,
          files: [],
          targetOrgId: next!.targetOrgId,
          targetOrgName: next!.targetOrgName,
        }),
      success: '本条矛盾纠纷已报送至上级综治中心！',
      refusal: '上报失败：',
    }
  },
})

/**
 * Keyed by the same choices as `inCounty`, since `cityFSJIndex` looks into both with one key; a
 * choice added to one needs its entry in the other. The `send` functions are taken off
 * `disputesApi` when the module loads and are called without it, so they must not depend on
 * `this`.
 */
const countyReviews = {
  0: {
    text: '交办',
    button: '交办下级综治中心',
    told: '已交办下级综治中心',
    send: disputesApi.handleflowXszffsjJiaoban,
  },
  1: {
    text: '分流',
    button: '分流部委办局',
    told: '已分流至部委办局',
    send: disputesApi.handleflowXszffsjZhuanban,
  },
  2: {
    text: '事权不在县区',
    button: '上报政法委书记',
    told: '已呈报至政法委书记',
    send: disputesApi.handleflowXszffsjNiBao,
  },
}

/** The forms of everybody who decides how a dispute goes on. */
export const decisions: Record<DecisionName, Decision<DecisionForm>> = {
  /** A township's director proposes who should go on, and the deputy secretary reviews that. */
  townZRIndex: {
    next: townDeputy,
    begin: begin(),
    plan(form, step) {
      const rows = triageRows(inTown, form)
      const { node, next } = step
      return {
        rows,
        button: '报送至政法副书记审核',
        ...toDeputy(step),
        refusal: '上报失败：',
        // Two receivers travel in one request: `controlMdjfBaseVO` names the deputy who reviews
        // now, `pendingVO` the person proposed for the step after. The cast to '0' just satisfies
        // the types; with choice '1' the lookup finds the entry for the secretary and sends its
        // '1002'. Who sent the step is added only where the node could be read.
        send: () =>
          disputesApi.handleYpToZffsj({
            disputesInfoVO: confirmed(form, step),
            controlMdjfBaseVO: {
              ...said(step, opinionOf(rows, form)),
              targetUserId: next!.targetUserId,
              targetOrgId: me.org!.id,
            },
            pendingVO: {
              nextOpType: inTown[form.choice as '0'].next,
              ...userOf(form.person),
              ...here(),
            },
            ...(node && { ...leaderOf(step), mediateOrg: node.targetOrgName ?? '' }),
          }),
      }
    },
  },

  /** He accepts what came through the public channel; that always belongs to the township. */
  townZRYmtYpPass: {
    next: townDeputy,
    begin: begin(),
    plan(form, step) {
      const row = personRow('townLeader', '分管领导', '请选择分管领导')
      // Hands over a table with key 0 alone, matching the choice '0' from `begin`, and with a row
      // that demands a leader, on which `form.person!` below depends. The first row is dropped
      // before `opinionOf` sees the rows, so it is missing from the sent text as well.
      const [, ...rows] = triageRows({ 0: { ...inTown[0], row } }, form)
      return {
        rows,
        button: '报送政法副书记审核',
        ...toDeputy(step),
        refusal: '操作失败：',
        send() {
          const { targetUserId, targetOrgId } = step.next!
          return disputesApi.handleYpToZffsj({
            disputesInfoVO: confirmed(form, step),
            controlMdjfBaseVO: {
              ...said(step, opinionOf(rows, form)),
              targetUserId,
              targetOrgId,
              targetOrgIds: [targetOrgId],
            },
            pendingVO: {
              nextOpType: inTown[0].next,
              ...userOf(form.person),
              targetOrgId: form.person!.targetOrgId,
              targetOrgName: form.person!.targetOrgName,
            },
          })
        },
      }
    },
  },
  townZRYmtYpRefuse: {
    begin: begin({ opinion: '您的诉求不在受理范围，请拨打12345。' }),
    // One field is the reply on display and the `publicReplay` that goes out. It begins filled, so
    // the required message appears only after somebody has emptied it.
    plan: ({ opinion }, { id }) => ({
      rows: [
        {
          kind: 'note',
          field: 'opinion',
          label: '回复内容',
          required: '请填写回复不予受理的原因！',
        },
      ],
      button: '不予受理',
      send: () => disputesApi.handleAnalysisRefuse({ operationNodeId: id, publicReplay: opinion }),
      success: '本条矛盾纠纷已回复公众不予受理！',
      refusal: '操作失败：',
    }),
  },

  /** The township's deputy secretary hands the dispute to the leader, or to the party secretary. */
  townFSJIndex: {
    shows: PROPOSED,
    begin: proposed,
    // The choice comes from the proposal and no row here changes it; whatever is not '1' goes to a
    // leader. `nobody` covers the missing secretary, the leader's row covers the missing leader.
    plan(form, step) {
      const isUp = form.choice === '1'
      const name = form.person?.text ?? ''
      const leader = [text(inTown[0].advice), personRow('townLeader', '分管领导', '请选择分管领导')]
      return {
        rows: reviewRows(inTown[isUp ? 1 : 0].text, step, isUp ? [] : leader),
        button: isUp ? '上报党委书记' : '矛盾纠纷转办审核',
        nobody: isUp && !form.person && '没有找到党委书记，无法上报',
        // The organisation is the one that the step was addressed to; the user's own stands in
        // only where that is null or undefined, not where it is empty.
        send: () =>
          disputesApi[isUp ? 'handleflowZffsjNibao' : 'handleflowZffsjFenliu']({
            disputesInfoVO: confirmed(form, step),
            controlMdjfBaseVO: {
              ...said(step, form.opinion),
              ...userOf(form.person),
              targetOrgId: step.node?.targetOrgId ?? me.org!.id,
            },
          }),
        success: isUp
          ? `本条矛盾纠纷已呈报至党委书记${name}处置！`
          : `本条矛盾纠纷已分流至领导班子【${name}】办理！`,
        refusal: isUp ? '操作失败：' : '上报失败：',
      }
    },
  },
  /** A leader in charge gives it to units. */
  townBzcyIndex: {
    begin: begin(),
    plan(form, step) {
      const opinion = `${OPENING}属于${step.type?.text ?? ''}，请办理处置。`
      // Joined with '、' for the success message and the request alike.
      const targetOrgName = form.units.map(({ name }) => name).join('、')
      return {
        rows: [
          text(`拟办意见：${opinion}`),
          {
            kind: 'chosen',
            field: 'units',
            label: '行业站所',
            placeholder: '请选择行业站所',
            required: '请选择行业站所',
            // Passes on the ids picked so far as one text with commas, which is empty while there
            // are none.
            pick: () =>
              pick('/disputesResolvePlatform/selectOrg/selectCydwOrg', {
                type: 'main',
                targetOrgIds: idsOf(form.units).join(','),
                assistOrgIds: '',
              }),
          },
          limitRow,
        ],
        button: '矛盾纠纷转办督办',
        // `targetOrgName` has to follow the spread, or the names from `namesOf` would replace the
        // ones joined above.
        send: () => disputesApi.saveAssignData({ ...assigned(form, step, opinion), targetOrgName }),
        success: `本条矛盾纠纷已转办至${targetOrgName}！`,
        refusal: '操作失败：',
      }
    },
  },
  townDwsjIndex: reportUp('1', '本乡镇'),

  /** A county's director proposes townships, departments or the secretary. */
  cityZRIndex: {
    next: async () => (await targetsWith('countyDeputy'))[0],
    begin: begin({ choice: '1' }),
    plan(form, step) {
      const rows = triageRows(inCounty, form)
      return {
        rows,
        button: '报送至政法副书记审核',
        ...toDeputy(step),
        refusal: '操作失败：',
        // Covers a person and units with one shape. For the secretary the unit lists are empty and
        // `here()` gives the organisation; for units the user fields and the organisation id are
        // empty. `targetOrgList` repeats the units as `orgId` and `orgName`, the form that
        // `unitsIn` prefers when it reads a proposal.
        send: () =>
          disputesApi.handleflowXsYpTozffsj({
            disputesInfoVO: confirmed(form, step),
            controlMdjfBaseVO: { ...said(step, opinionOf(rows, form)), ...userOf(step.next), ...here() },
            pendingVO: {
              nextOpType: inCounty[form.choice as '0'].next,
              ...userOf(form.person),
              ...(form.person ? here() : { targetOrgId: '', targetOrgName: namesOf(form.units) }),
              targetOrgIds: idsOf(form.units),
              targetOrgList: form.units.map(({ id, name }) => ({ orgId: id, orgName: name })),
              limitTime: endOfDay(form.limitTime),
              assistOrgIds: [],
              assistOrgList: [],
              targetContent: '',
              targetRoleId: '',
              targetRoleName: '',
            },
          }),
      }
    },
  },
  /** The county's deputy secretary carries that out. */
  cityFSJIndex: {
    shows: PROPOSED,
    begin: proposed,
    // Both tables are read with the proposed choice. With '2' the name is the secretary's and his
    // row is plain text; otherwise the units can still be changed, and their names are used.
    plan(form, step) {
      const { text: found, button, told, send } = countyReviews[form.choice as '0']
      const { advice, row } = inCounty[form.choice as '0']
      const isUp = form.choice === '2'
      const name = isUp ? form.person?.text : namesOf(form.units)
      return {
        rows: reviewRows(
          found,
          step,
          isUp ? [text(`${advice}${name ?? ''}`)] : [text(advice), row, proposedLimitRow],
        ),
        button,
        nobody: isUp && !name && '没有找到政法委书记，无法上报',
        // The same body suits all three operations: without a person his fields fall back to empty
        // strings and the unit names, and without units `targetOrgIds` is empty.
        send: () =>
          send({
            disputesInfoVO: confirmed(form, step),
            controlMdjfBaseVO: {
              ...said(step, form.opinion),
              ...userOf(form.person),
              limitTime: endOfDay(form.limitTime),
              targetOrgId: form.person?.targetOrgId ?? '',
              targetOrgIds: idsOf(form.units),
              targetOrgName: form.person?.targetOrgName ?? namesOf(form.units),
              assistOrgIds: [],
            },
          }),
        success: `本条矛盾纠纷${told}【${name}】办理！`,
        refusal: '操作失败：',
      }
    },
  },
  cityZfSJIndex: reportUp('2', '本县（市）'),

  /** The prefecture's director gives a dispute to a county or a department. */
  stateZRIndex: {
    begin: begin(),
    plan(form, step) {
      const rows = triageRows(inPrefecture, form, '办理！')
      return {
        rows,
        button: form.choice === '0' ? '交办下级综治中心' : '转办部委办局',
        // The empty `type` must come first, so that `typeOf` replaces it when another type was
        // chosen; otherwise it goes out empty.
        send: () =>
          disputesApi.saveAssignData({
            type: '',
            ...typeOf(form, step),
            ...assigned(form, step, opinionOf(rows, form)),
          }),
        success: `本条矛盾纠纷已流转至【${namesOf(form.units)}】办理！`,
        refusal: '上报失败：',
      }
    },
  },
}
