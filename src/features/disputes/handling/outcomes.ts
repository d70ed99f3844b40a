/*
 * Gives the form, the rows and the sending call for two ways in which a member unit ends a
 * mediation, with success or with failure. `begin` makes a fresh form; `plan` takes that form and
 * the step, and returns what to show and a `send` that reports it. The success form is the failure
 * form with the agreement added, so a change to the base reaches both. Each `send` lays the step's
 * ids and leader over what the intake helpers make of the form.
 */
import dayjs from 'dayjs'
import { me } from '@/backend/me'
import type { StoredFile } from '@/backend/records'
import { idsOf } from '@/ui/attachments'
import type { StepOption, StepRow } from '@/ui/steps'
import { optionsOf, readAhead } from '@/ui/choices'
import { disputesApi } from '../api'
import { mediateFail, mediateSuccess } from '../intake'
import { leaderOf, type Decision } from './decisions'

/**
 * A function and not a constant, so that a form gets the day on which it is begun and not the day
 * on which the module was loaded.
 */
const today = () => dayjs().format('YYYY-MM-DD')

/** What a member unit tells of a mediation, however it ended. */
const failed = () => ({
  parties: '',
  partiesRespondent: '',
  mediateDate: today(),
  participant: '',
  address: '',
  result: '',
  recorder: me.name,
  files: [] as StoredFile[],
})
/**
 * The key 'mediate_result' is asked for ahead here and read again by the row for `way`, so both
 * places must name the same one. The user needs an organisation, or `me.org!.name` throws.
 */
function settled() {
  readAhead('mediate_result')
  return {
    ...failed(),
    mediatePeople: me.name,
    mediateOrg: me.org!.name,
    agreementContent: '',
    agreemnetDate: today(),
    amount: '',
    limitDate: today(),
    performAdd: '',
    finishDate: today(),
    way: undefined as StepOption | undefined,
  }
}

/** A row that says in its placeholder what it says when it is left empty. */
const asked = (label: string, verb = '请填写') => ({
  label,
  placeholder: verb + label,
  required: verb + label,
})
/**
 * Shared by both outcomes, hence typed by `files` alone. The success rows end with it, while the
 * failure plan appends it itself.
 */
const files: StepRow<{ files: StoredFile[] }> = {
  kind: 'files',
  field: 'files',
  label: '附件',
  kinds: ['picture', 'video'],
}

const successRows: StepRow<ReturnType<typeof settled>>[] = [
  { kind: 'line', field: 'parties', ...asked('申请人') },
  { kind: 'line', field: 'partiesRespondent', ...asked('被申请人') },
  { kind: 'day', field: 'mediateDate', ...asked('调解日期', '请选择') },
  { kind: 'line', field: 'mediatePeople', ...asked('调解人') },
  { kind: 'line', field: 'participant', label: '参与人', placeholder: '请填写参与人' },
  { kind: 'note', field: 'mediateOrg', ...asked('调解机构') },
  { kind: 'line', field: 'address', ...asked('调解地点') },
  { kind: 'note', field: 'result', ...asked('调解结果') },
  { kind: 'note', field: 'agreementContent', ...asked('协议内容') },
  { kind: 'day', field: 'agreemnetDate', ...asked('协议日期', '请选择') },
  { kind: 'line', field: 'amount', label: '金额', placeholder: '请填写金额' },
  { kind: 'date', field: 'limitDate', ...asked('履行时限', '请选择') },
  { kind: 'line', field: 'performAdd', label: '履行地点', placeholder: '请填写履行地点' },
  {
    kind: 'option',
    field: 'way',
    title: '请选择履行方式',
    ...asked('履行方式', '请选择'),
    // Read when called, so that choices which arrive after the module was loaded can still be
    // shown.
    options: () => optionsOf('mediate_result'),
  },
  { kind: 'day', field: 'finishDate', ...asked('结案日期', '请选择') },
  { kind: 'line', field: 'recorder', label: '记录人', placeholder: '请填写记录人' },
  files,
]
/**
 * The files row is left to `plan`, so that the leader's line can stand before it. In the last row
 * the later `placeholder` replaces the one from `asked`, while the required text stays 请填写调解结果.
 */
const failureRows: StepRow<ReturnType<typeof failed>>[] = [
  { kind: 'line', field: 'parties', ...asked('申请人') },
  { kind: 'line', field: 'partiesRespondent', ...asked('被申请人') },
  { kind: 'line', field: 'address', ...asked('调解地点') },
  { kind: 'line', field: 'participant', label: '参与人', placeholder: '请填写参与人' },
  { kind: 'day', field: 'mediateDate', ...asked('调解日期', '请选择') },
  { kind: 'line', field: 'recorder', label: '记录人', placeholder: '请填写记录人名称' },
  { kind: 'note', field: 'result', ...asked('调解结果'), placeholder: '请填写本次调解结果' },
]

const LEADER = '呈报领导'

/** How member units report the end of a mediation. */
export const outcomes = {
  mediateFinish: {
    begin: settled,
    // `way` is an object and is kept out of `form`; `send` passes its value and its text as two
    // separate fields.
    plan: ({ way, ...form }, step) => ({
      rows: successRows,
      button: '调解成功、综治中心归档',
      // Needs a chosen `way`, which its row asks for as required. An empty amount goes out as 0.
      send: () =>
        disputesApi.handleCydwBanjieSuccess({
          ...mediateSuccess({ ...form, files: idsOf(form.files), amount: form.amount || 0 }),
          disputesInfoId: step.disputeId,
          operationNodeId: step.id,
          mediateResult: form.result,
          performTypeValue: way!.value,
          performTypeValueDesc: way!.text,
          transformSituationDesc: '',
          ...leaderOf(step),
        }),
      success: '矛盾纠纷调解成功,已提交至综治中心归档！',
      refusal: '提交失败：',
    }),
  } satisfies Decision<ReturnType<typeof settled>>,

  /** In a township the leader confirms the failure first. */
  mediateFailed: {
    // A getter, so that the tier is read at each access and not fixed at loading.
    get shows() {
      return me.tier === 'township' ? LEADER : undefined
    },
    begin: failed,
    // `isReviewed` decides the extra line, the endpoint and the success words together, so the
    // three cannot contradict each other.
    plan(form, step) {
      const { leaderUserName: leader } = leaderOf(step)
      const isReviewed = me.tier === 'township'
      return {
        rows: [
          ...failureRows,
          ...(isReviewed ? [{ kind: 'text' as const, text: `${LEADER}：${leader || '未填写'}` }] : []),
          files,
        ],
        button: '调解失败、拟帮扶当事人',
        send() {
          const { responsiblePersonVOS: _, ...report } = mediateFail({ ...form, files: idsOf(form.files) })
          return disputesApi[isReviewed ? 'handleCydwBanjieFailOne' : 'handleflowFailOneNoSp']({
            ...report,
            disputesInfoId: step.disputeId,
            operationNodeId: step.id,
            ...leaderOf(step),
          })
        },
        success: `矛盾纠纷调解失败,已提交至${isReviewed ? `【${leader}】领导审核` : '综治中心处理'}!`,
        refusal: '提交失败：',
      }
    },
  } satisfies Decision<ReturnType<typeof failed>>,
}
