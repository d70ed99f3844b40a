import type { StoredFile } from '@/backend/records'
import type { PagePath } from '@/kit/pages'
import { tobaccoPermitApi as api } from '../api'
import type { CertApprove, PermitStepBody } from '../records'

/** What a licence is applied for, by number from 1 on. */
export const permitItems = ['新办', '变更', '延续', '歇业', '补办', '停业', '恢复营业']
/** Somebody always looks at a place that opens. */
export const opens = (item: number) => item === 1 || item === 7

/** The number after that of the newest application: 2026年15号, 2026年16号. */
export function nextNumber(newest = '') {
  const [, year, number = ''] = /^(.*?)年(.*)号/.exec(newest) ?? []
  return year === undefined || Number.isNaN(Number(number)) ? '' : `${year}年${Number(number) + 1}号`
}

type Signed = keyof CertApprove & (`${string}SignFileId${string}` | `jianChaZH${string}`)
/** A review as it is written; it holds only what its office signs. */
export type Review = Pick<PermitStepBody, 'izPass' | 'opContent'> & { files: StoredFile[] } & Record<
    Signed,
    string
  >

const sign = (field: Signed, label: string, required = '请签名') =>
  ({ kind: 'signature', field, label, required, store: 'tobacco' }) as const
const card = (field: Signed, label: string) => ({ kind: 'line', field, label, required: '请填写' }) as const

/** One review of an application, by the page of its form. */
interface PermitStep {
  button: string
  /** The state in which it is due. */
  at: number
  result: string
  note: string
  /** Who signs; two checkers also give the numbers of their inspection cards. */
  signed: (ReturnType<typeof sign> | ReturnType<typeof card>)[]
  files: `${string}FileList`
  send: (body: PermitStepBody) => ReturnType<typeof api.handleZMSH>
}

const AUDIT = '/application/tobacco/permissonAudit'
export const permitSteps: { [Path in PagePath]?: PermitStep } = {
  [`${AUDIT}/shiDi`]: {
    button: '实地核查',
    at: 2,
    result: '核查结果',
    note: '核查意见',
    signed: [
      sign('sdhcSignFileId', '核查人1'),
      card('jianChaZH', '检查证号1'),
      sign('sdhcSignFileId2', '核查人2'),
      card('jianChaZH2', '检查证号2'),
    ],
    files: 'sdhcFileList',
    // Checkers are known by their signatures.
    send: (body) => api.handleSDSH({ ...body, sdhcUser: '', sdhcUser2: '' }),
  },
  [`${AUDIT}/zhuanMai`]: {
    button: '专卖部门审批',
    at: 3,
    result: '审核结果',
    note: '核查意见',
    signed: [sign('zmbmSignFileId', '审核签字')],
    files: 'zmbmFileList',
    send: api.handleZMSH,
  },
  [`${AUDIT}/faGui`]: {
    button: '法制审核意见',
    at: 4,
    result: '审核结果',
    note: '核查意见',
    signed: [sign('fzshSignFileId', '审核签字', '请填写')],
    files: 'fzshFileList',
    send: api.handleFZSH,
  },
  [`${AUDIT}/fuZeRen`]: {
    button: '单位负责人审批',
    at: 5,
    result: '审批结果',
    note: '审批意见',
    signed: [sign('dwfzrSignFileId', '审批签字')],
    files: 'dwfzrFileList',
    send: api.handleDWFZRSH,
  },
}

export function dueReview({ flowStatus }: Pick<CertApprove, 'flowStatus'>) {
  const found = Object.entries(permitSteps).find(([, { at }]) => at === flowStatus)
  return found && { path: found[0] as PagePath, button: found[1].button }
}

const itemTones = { 1: 'bad', 2: 'info', 3: 'good' } as const
export const itemTone = (item: number) => itemTones[item as keyof typeof itemTones] ?? 'plain'
/** By the review that is due. Only the words tell how an application ended. */
const reviewTones = { 2: 'bad', 3: 'info', 4: 'good' } as const
export const reviewTone = ({ flowStatus }: Pick<CertApprove, 'flowStatus'>) =>
  reviewTones[flowStatus as keyof typeof reviewTones] ?? 'plain'
