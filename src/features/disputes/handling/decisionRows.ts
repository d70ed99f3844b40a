import { pick, topPage } from '@/kit/pages'
import { lookUp } from '@/ui/lookUps'
import type { Chosen, StepOption, StepRow } from '@/ui/steps'
import { optionsOf } from '@/ui/choices'
import type { Role } from '@/backend/me'
import { OPENING, type TargetUser } from '../records'
import { targetsWith } from './people'

type Person = StepOption & TargetUser

/** What somebody says who holds a step of a dispute; every form asks for a part of it. */
export interface DecisionForm {
  /** Whose matter the dispute is, and so where it goes. */
  choice: string
  type: StepOption | undefined
  person: Person | undefined
  units: Chosen[]
  limitTime: string
  opinion: string
}
export type Row = StepRow<DecisionForm>

export const text = (text: string): Row => ({ kind: 'text', text })

export const personOf = (user: TargetUser): Person => ({
  ...user,
  value: user.targetUserId,
  text: user.targetUserName,
})
export const personRow = (role: Role, label: string, required = '请选择'): Row => ({
  kind: 'option',
  field: 'person',
  label,
  required,
  title: `请选择${label}`,
  placeholder: `请选择${label}`,
  options: async () => (await targetsWith(role)).map(personOf),
})

const units = { kind: 'chosen', field: 'units', placeholder: '请选择', required: '请选择', most: 1 } as const
const centreRow = (type: string): Row => ({
  ...units,
  label: '下级综治中心',
  pick: () => pick('/disputesResolvePlatform/selectOrg/selectZzzxOrgOne', { type }),
})
const departmentRow = (type: string): Row => ({
  ...units,
  label: '部委办局',
  pick: () => pick('/disputesResolvePlatform/selectOrg/selectCydwOrgOne', { type }),
})

/** Any day will do, and a proposal may go on without one. */
export const proposedLimitRow = {
  kind: 'date',
  field: 'limitTime',
  label: '办理时限',
  placeholder: '请选择办理时限',
} satisfies Row
export const limitRow: Row = { ...proposedLimitRow, required: '请选择办理时限' }
const typeRow: Row = {
  kind: 'option',
  field: 'type',
  label: '纠纷类型',
  title: '请选择矛盾纠纷类型',
  placeholder: '请选择纠纷类型',
  required: '请选择纠纷类型',
  options: () => optionsOf('mediate_type'),
}

/** One way for a dispute to go on. */
interface Choice {
  text: string
  /** The part of the opinion that says so, and the row that says who takes it there. */
  advice: string
  row: Row
  /** Whoever is alone in this role needs no choosing. */
  alone?: Role
  /** How the backend calls the step that is proposed. */
  next: string
}
type Choices = Record<string, Choice>

export const inTown = {
  0: {
    text: '正常分流件',
    advice: '建议分流至分管领导',
    next: '1001',
    row: personRow('townLeader', '分管领导'),
  },
  1: {
    text: '事权不在乡镇',
    advice: '建议分流至党委书记',
    next: '1002',
    row: personRow('townSecretary', '党委书记'),
    alone: 'townSecretary',
  },
} satisfies Choices
export const inCounty = {
  0: { text: '交办乡镇', advice: '建议交办至下级综治中心', row: centreRow('main'), next: '2003' },
  1: { text: '分流部委办', advice: '建议分流至部委办局', row: departmentRow('main'), next: '2002' },
  2: {
    text: '事权不在县市',
    advice: '建议呈报至县市委政法委书记',
    next: '2001',
    row: personRow('countySecretary', '政法委书记'),
    alone: 'countySecretary',
  },
} satisfies Choices
/** The prefecture hands a dispute over without a review. */
export const inPrefecture = {
  0: { text: '交办', advice: '交办至下级综治中心', row: centreRow('mainStateZR'), next: '' },
  1: { text: '分流转办', advice: '转办至部委办局', row: departmentRow('mainStateZR'), next: '' },
} satisfies Choices

/** What was picked for one choice does not hold for another. */
async function choose(form: DecisionForm, { alone }: Choice) {
  const { choice } = form
  Object.assign(form, { person: undefined, units: [], limitTime: '' })
  if (!alone) return
  // Without a signal the row can still be opened later.
  const [only] = await lookUp(topPage()!, () => targetsWith(alone).catch(() => []))
  if (only && form.choice === choice) form.person ??= personOf(only)
}

/** A director's opinion, part by part as it will be read. */
export function triageRows(choices: Choices, form: DecisionForm, closing = '妥否，请审核！'): Row[] {
  const { advice, row } = choices[form.choice]!
  return [
    {
      kind: 'choice',
      field: 'choice',
      label: '研判分流意见',
      options: Object.entries(choices).map(([value, { text }]) => ({ value, text })),
      change: () => choose(form, choices[form.choice]!),
    },
    ...[text(`${OPENING}属于`), typeRow, text(advice), row, text(closing)],
    ...(row.kind === 'chosen' ? [limitRow] : []),
  ]
}
