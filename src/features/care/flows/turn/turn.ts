import { topPage } from '@/kit/pages'
import { fillIn } from '@/ui/drafts'
import type { FactRow } from '@/ui/facts'
import type { StepOption, StepRow } from '@/ui/steps'
import {
  removal,
  type DynamicTurnApply,
  type DynamicTurnForm,
  type NeedHelpResident,
  type TurnClass,
} from '../../records'
import { detailOptions } from '../../useClassification'

/** The class that somebody shall move to, in a form. */
export interface Target {
  levelId: string
  detail: StepOption | undefined
  note: string
}
export type TargetOption = StepOption & { sort: number; disabled?: boolean }
/** The way out of the ledger, beside the classes. */
export const removalOption: TargetOption = { value: removal.id, text: removal.name, sort: removal.sort }

/** While nobody may go down, the lower classes are out of reach: a greater `sort` is lower. */
export function withinReach(targets: TargetOption[], person: NeedHelpResident, mayGoDown: boolean) {
  const current = targets.find(({ text }) => text === person.levelName)
  return targets.map((target) => ({
    ...target,
    disabled: !mayGoDown && target.sort > (current?.sort ?? 0),
  }))
}

/** What an opinion on an adjustment says. */
export const opinion = (
  about: { name: string | undefined; applicant: string; from: string | undefined; to: string | undefined },
  end = '妥否，请审核。',
) =>
  `依据《岚江州帮扶人员分级分类管理办法》，${about.name ?? ''}已经由挂钩网格员${about.applicant ?? ''}提请了调整申请，由${about.from ?? ''}调整为${about.to ?? ''}。${end}`

/** The class with its detail as it is sent; without details where a person leaves the ledger. */
export function turnClass({ levelId, detail }: Target, options: StepOption[]): TurnClass {
  const levelName = options.find(({ value }) => value === levelId)?.text ?? ''
  const isRemoval = levelId === removal.id || !detail
  return {
    levelId,
    levelName,
    details: isRemoval ? [] : [{ detailId: detail.value, detailName: detail.text }],
  }
}

export function turnBody(bizId: string, form: Target, options: StepOption[]): DynamicTurnForm {
  const afterData = turnClass(form, options)
  const { levelId, levelName, details } = afterData
  const isRemoval = levelId === removal.id
  return {
    bizId,
    levelId,
    levelName,
    turnReason: form.note,
    turnReasonFiles: [],
    applyType: isRemoval ? '2' : '1',
    ...(details[0] ?? { detailId: '', detailName: '' }),
    afterData: isRemoval ? { levelId: '', levelName: '', details: [] } : afterData,
  }
}

/**
 * The rows that ask for the class. Another class takes the detail with it; in the opinion it changes the name
 * that the app has written, and nothing else.
 */
export const targetRows = <Form extends Target>(
  form: Form,
  options: StepOption[],
  { level, detail, label = '帮扶细类' }: { level: string; detail: string; label?: string },
  sentenceFor?: (levelName: string) => string,
) =>
  [
    {
      kind: 'choice',
      field: 'levelId',
      label: '拟调整为',
      required: level,
      options,
      change() {
        form.detail = undefined
        if (!sentenceFor) return
        const target = options.find(({ value }) => value === form.levelId)?.text ?? ''
        // An application may have named no class.
        const named = [...options.map(({ text }) => text), '(?=。)'].join('|')
        const former = new RegExp(`(申请，由[^，。]*调整为)(${named})`)
        const note = form.note ? form.note.replace(former, `$1${target}`) : sentenceFor(target)
        fillIn(topPage()!, () => (form.note = note), { isAsked: true })
      },
    },
    ...(form.levelId && form.levelId !== removal.id
      ? [
          {
            kind: 'option',
            field: 'detail',
            label,
            title: '帮扶对象细类选择',
            placeholder: `请选择${label}`,
            required: detail,
            options: () => detailOptions(form.levelId),
          },
        ]
      : []),
  ] as StepRow<Form>[]

const detailOf = (turn: TurnClass | null) => turn?.details?.[0]?.detailName

/** Which class somebody has, and which one he shall have. */
export const classFacts = ({ applyType, beforeDataVO, afterDataVO }: DynamicTurnApply): FactRow[] => [
  { label: '帮扶对象当前类别', value: beforeDataVO?.levelName },
  { label: '帮扶对象当前细类', value: detailOf(beforeDataVO) },
  { label: '拟申请调整类别', value: afterDataVO?.levelName, when: applyType === 1 },
  {
    label: '拟申请调整细类',
    value: detailOf(afterDataVO),
    when: applyType === 1 && Boolean(detailOf(afterDataVO)),
  },
]

/** How an application stands, and whose turn it is. */
export const stateFacts = ({ status, statusDesc, currFlowBizCodeDesc }: DynamicTurnApply): FactRow[] => [
  { label: '审批状态', value: statusDesc },
  { label: '当前审批阶段', value: currFlowBizCodeDesc, when: status === 1 },
]

/** Records may have lost their person. */
export const personFacts = (person: NeedHelpResident | null): FactRow[] => [
  { label: '身份证号', value: person?.idCard },
  { label: '联系方式', value: person?.mobile },
  { label: '帮扶对象来源', value: person?.formSource },
  { label: '拟纳入帮扶原因', value: person?.remark },
]
