/*
 * Turns a report about a person into the form on which the township's centre and its deputy
 * secretary decide, and the filled form back into the record that is sent. The object that
 * beginDecision returns also gives the form its type, which the rows and decisionOf share. rowsOf
 * depends on the current form, so the questions change with the answer in izHelp. In the form
 * izHelp is text, '0' for help and '1' for refusal, while the records hold the numbers 0 and 1.
 */
import { inSlots } from '@/features/responsible'
import { responsibleSlots, type ResponsiblePerson } from '@/features/responsible/records'
import { pick } from '@/kit/pages'
import { allOfKind, idsOf } from '@/ui/attachments'
import type { StepOption, StepRow } from '@/ui/steps'
import {
  helpLevels,
  type ConfirmedDecision,
  type ConfirmedDetail,
  type NeedHelpConfirmed,
} from '../../records'
import { sentClass, type Classified } from '../../useClassification'

/** Some reports come with their reason and class. */
const isFixed = ({ formSourceCode }: NeedHelpConfirmed) => formSourceCode === 1

/** Whether the township's centre, or after it the deputy secretary, has decided by now. */
export const isDecided = ({ flowStatus }: NeedHelpConfirmed, isDeputy: boolean) =>
  flowStatus > (isDeputy ? 1 : 0)

/** Who is reported, with the class and the grid that the township's centre has given him, if it helps him. */
function personOf(report: NeedHelpConfirmed, centre?: ConfirmedDetail) {
  const decided = centre?.needHelpResidentVO
  // Without a levelId the report stands in as a whole, never field by field. The centre's record
  // has a list of details where the form knows one, so the first entry counts, and '' when there
  // is none.
  return decided?.levelId
    ? { ...decided, detailId: decided.detailList?.[0] ?? '', detailName: decided.detailNames ?? '' }
    : report
}

/** What the form begins with. */
export function beginDecision(report: NeedHelpConfirmed, centre?: ConfirmedDetail) {
  const decided = centre?.needHelpConfirmed
  // A stored decision keeps its reason in helpReason either way, since decisionOf writes a refusal
  // there too. This flag tells into which of the two form fields that reason belongs.
  const isRefused = decided?.izHelp === 1
  const person = personOf(report, centre)
  // The first level is preset when neither the centre nor the report names one; a missing detail
  // stays undefined instead.
  const [first] = helpLevels
  const { reGridId: id, reGridName: name, region, regionCode } = person
  const classified: Classified = {
    level: { value: person.levelId || first.id, text: person.levelName || first.name },
    detail: person.detailId ? { value: person.detailId, text: person.detailName } : undefined,
  }
  // At most one of the two reasons comes from the centre: with izHelp 1 and the reason "x",
  // refuseReason begins as "x" and helpReason does not take it. Where the centre has given no
  // reason for helping, a fixed report lends its remark.
  return {
    ...classified,
    izHelp: isRefused ? '1' : '0',
    helpReason: (!isRefused && decided?.helpReason) || (isFixed(report) ? report.remark : ''),
    refuseReason: (isRefused && decided.helpReason) || '',
    grid: id ? [{ id, name, region, regionCode }] : [],
    responsible: (centre?.responsiblePersonVOS ?? []) as ResponsiblePerson[],
    files: allOfKind('picture', decided?.helpReasonFileList),
  }
}
type DecisionForm = ReturnType<typeof beginDecision>

/**
 * The digits run against intuition: '0' is yes and '1' is no. rowsOf and decisionOf compare with
 * these texts, so they have to change together.
 */
const opening: StepRow<DecisionForm> = {
  kind: 'choice',
  field: 'izHelp',
  label: '确认帮扶',
  options: [
    { value: '0', text: '是' },
    { value: '1', text: '否' },
  ],
}
const refusal: StepRow<DecisionForm> = {
  kind: 'note',
  field: 'refuseReason',
  label: '拒绝纳入帮扶原因',
  placeholder: '请填写拒绝纳入帮扶原因',
  required: '请填写拒绝纳入帮扶原因',
}
const reason: StepRow<DecisionForm> = {
  kind: 'note',
  field: 'helpReason',
  label: '帮扶依据',
  placeholder: '请填写帮扶帮扶依据',
  required: '请填写帮扶依据',
}
const grid: StepRow<DecisionForm> = {
  kind: 'chosen',
  field: 'grid',
  label: '所属网格',
  most: 1,
  // The page hands back a single grid while the field holds a list, so the grid is wrapped; an
  // empty result goes through as it is, not as a list around nothing.
  async pick() {
    const grid = await pick('/grassrootsGovernance/wenkong/needHelPersonnel/gridList')
    return grid && [grid]
  },
  placeholder: '请选择帮扶对象所属网格',
  required: '请选择所属网格！',
}
const files: StepRow<DecisionForm> = { kind: 'files', field: 'files', label: '帮扶材料', most: 9 }

/** What the form asks: another thing of those who are helped than of those who are not. */
export function rowsOf(
  { izHelp }: DecisionForm,
  report: NeedHelpConfirmed,
  classes: Record<'levels' | 'details', () => Promise<StepOption[]>>,
): StepRow<DecisionForm>[] {
  // Refusal is tested first, so a fixed report that is refused has to give a reason as well.
  if (izHelp === '1') return [opening, refusal, files]
  // Reason and class are not asked here, yet decisionOf still sends them, with the values that
  // beginDecision has set.
  if (isFixed(report)) return [opening, grid, files]
  return [
    opening,
    reason,
    grid,
    {
      kind: 'option',
      field: 'level',
      label: '帮扶类别',
      title: '帮扶对象类别选择',
      options: classes.levels,
      placeholder: '请选择帮扶对象类别',
      required: '请选择帮扶对象类别！',
    },
    {
      kind: 'option',
      field: 'detail',
      label: '帮扶细类',
      title: '帮扶对象细类选择',
      options: classes.details,
      placeholder: '请选择帮扶对象细类',
      required: '请选择帮扶对象细类！',
    },
    files,
  ]
}

/** The decision as it travels. A refusal never becomes the reason of a later approval. */
export function decisionOf(
  form: DecisionForm,
  report: NeedHelpConfirmed,
  centre?: ConfirmedDetail,
): ConfirmedDecision {
  const { id, certificateType, name, mobile, idCard, remark } = report
  const helps = form.izHelp === '0'
  // The list holds one grid at most; when it is empty, the four grid fields below are sent as ''.
  const [grid] = form.grid
  const classified = sentClass(form)
  // On a refusal helpReason carries the refusal's text, which beginDecision sorts back by izHelp,
  // and nobody is sent as responsible, even if the form still holds names. detailNames is added
  // only when the centre's detail was at hand.
  return {
    id,
    izHelp: helps ? 0 : 1,
    refuseReason: form.refuseReason,
    helpReason: helps ? form.helpReason : form.refuseReason,
    helpReasonFiles: idsOf(form.files),
    needHelpResidentVO: {
      certificateType,
      name,
      mobile,
      idCard,
      remark,
      ...classified,
      ...(centre && { detailNames: classified.detailName }),
      reGridId: grid?.id ?? '',
      reGridName: grid?.name ?? '',
      region: grid?.region ?? '',
      regionCode: grid?.regionCode ?? '',
    },
    responsiblePersonVOS: helps ? inSlots(form.responsible, responsibleSlots) : [],
  }
}
