/*
 * Describes, for the four pages on which somebody acts on an official document, which record has
 * to be open, what the form asks for and which request sends it. The path of the page picks the
 * entry. From the current form, `rows` builds the fields, `question` may demand a confirmation,
 * and `send` passes the step on together with the record. No entry copies `handleContent` out of
 * the form, so whoever calls `send` has to put the opinion into `record` first.
 */
import { packed, pick, type PagePath } from '@/kit/pages'
import type { StepRow } from '@/ui/steps'
import { officialDocApi } from './api'
import { steps, type NamedId, type OpenStatus, type SwConfirmForm } from './records'

export interface RecordForm {
  /** 1 agrees, 2 refuses. */
  signStatus: string
  handleContent: string
  signImage: string
  copyUsers: NamedId[]
  transferUsers: NamedId[]
}

interface RecordStep {
  open: OpenStatus
  button: string
  success: string
  /** Whoever gets a document from his own leader sees when it was signed off, the others when it was written. */
  time: 'createdDate' | 'signDate'
  rows: (form: RecordForm) => StepRow<RecordForm>[]
  /**
   * Gives false when the form needs no confirmation: in the step that has it, one chosen person in
   * either list is enough.
   */
  question?: (form: RecordForm) => { content: string; confirm: string } | false
  send: (record: SwConfirmForm, form: RecordForm) => ReturnType<typeof officialDocApi.handleSWBL>
}

const note = (label: string): StepRow<RecordForm> => ({
  kind: 'note',
  field: 'handleContent',
  label,
  placeholder: '请填写......',
  required: '请填写',
})
const signature: StepRow<RecordForm> = {
  kind: 'signature',
  field: 'signImage',
  label: '审批签字',
  required: '请签名',
}
/**
 * Two people become "甲,乙", and nobody becomes an empty text. The comma matters, because
 * `listedNames` splits at it when names are shown.
 */
const namesOf = (people: NamedId[]) => people.map(({ name }) => name).join(',')

/** What a user does with a document in each step, by the page of the step. */
export const recordSteps: { [Path in PagePath]?: RecordStep } = {
  '/office/documentFlow/examine/examine': {
    open: steps.signOut,
    button: '发文签批',
    success: '签批成功',
    time: 'createdDate',
    // The signature row exists only while "1" is chosen. `rows` therefore has to be computed again
    // whenever `signStatus` changes.
    rows: ({ signStatus }) => [
      {
        kind: 'choice',
        field: 'signStatus',
        label: '签批结果',
        options: [
          { value: '1', text: '通过' },
          { value: '2', text: '不通过' },
        ],
      },
      note('签批意见'),
      ...(signStatus === '1' ? [signature] : []),
    ],
    // The choice keeps its value as text, the backend's form wants a number: "2" goes out as 2.
    // Somebody may sign and then switch to a refusal; the drawn signature is still in the form
    // then, so it is replaced by an empty text here.
    send: (record, { signStatus, signImage }) =>
      officialDocApi.handleFWSign({
        ...record,
        signStatus: Number(signStatus),
        signImage: signStatus === '1' ? signImage : '',
      }),
  },
  '/office/documentFlow/receive/receiveSign': {
    open: steps.signIn,
    button: '收文签批',
    success: '签批成功',
    time: 'createdDate',
    rows: ({ transferUsers, copyUsers }) => [
      note('签批意见'),
      {
        kind: 'chosen',
        field: 'transferUsers',
        label: '转办人员',
        placeholder: '由谁办理',
        // `transferUsers` is the list that `rows` was called with. If the form gets another list
        // and the rows are not computed again, the picker opens with the earlier choice.
        pick: () => pick('/office/documentFlow/components/selectZBUser', { chosen: packed(transferUsers) }),
        whole: true,
      },
      {
        kind: 'chosen',
        field: 'copyUsers',
        label: '抄送人员',
        placeholder: '请谁阅知',
        pick: () => pick('/office/documentFlow/components/selectCSUser', { chosen: packed(copyUsers) }),
        whole: true,
      },
      signature,
    ],
    // An opinion that names somebody reaches nobody, and a document is signed off once.
    question: ({ transferUsers, copyUsers }) =>
      !transferUsers.length &&
      !copyUsers.length && {
        content: '还没有选择转办人员和抄送人员，签批后不会有人收到这份公文，仍要签批吗？',
        confirm: '仍要签批',
      },
    // The form's fields come after the spread, so they win over fields of the same name in
    // `record`. Both lists go out twice, as objects and as joined names, and have to come from the
    // same form to agree.
    send: (record, { signImage, transferUsers, copyUsers }) =>
      officialDocApi.handleSWSign({
        ...record,
        signImage,
        transferUsers,
        transferUsersName: namesOf(transferUsers),
        copyUsers,
        copyUsersName: namesOf(copyUsers),
      }),
  },
  '/office/documentFlow/transact/transact': {
    open: steps.handle,
    button: '公文办理',
    success: '办理成功',
    time: 'signDate',
    rows: () => [note('办理说明')],
    send: officialDocApi.handleSWBL,
  },
  '/office/documentFlow/refer/refer': {
    open: steps.read,
    button: '公文收阅',
    success: '收阅成功',
    time: 'signDate',
    rows: () => [note('收阅说明')],
    send: officialDocApi.handleSWSY,
  },
}
