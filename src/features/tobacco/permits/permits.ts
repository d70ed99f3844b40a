import type { PagePath } from '@/kit/pages'
import { tobaccoPermitApi as api } from '../api'
import type { CertApprove } from '../records'

/** What a licence is applied for, by number from 1 on. */
export const permitItems = ['新办', '变更', '延续', '歇业', '补办', '停业', '恢复营业']
/** Somebody always looks at a place that opens. */
export const opens = (item: number) => item === 1 || item === 7

/** The number after that of the newest application: 2026年15号, 2026年16号. */
export function nextNumber(newest = '') {
  const [, year, number = ''] = /^(.*?)年(.*)号/.exec(newest) ?? []
  return year === undefined || Number.isNaN(Number(number)) ? '' : `${year}年${Number(number) + 1}号`
}

type Signature = keyof CertApprove & `${string}SignFileId${string}`

/** One review of an application, by the page of its form. */
export interface PermitStep {
  button: string
  /** The state in which it is due. */
  at: number
  result: string
  note: string
  /** Who signs; two checkers also give the numbers of their inspection cards. */
  signatures: {
    label: string
    field: Signature
    required?: string
    card?: { label: string; field: 'jianChaZH' | 'jianChaZH2' }
  }[]
  files: `${string}FileList`
  send: typeof api.handleZMSH
}

const AUDIT = '/application/tobacco/permissonAudit'
export const permitSteps: { [Path in PagePath]?: PermitStep } = {
  [`${AUDIT}/shiDi`]: {
    button: '实地核查',
    at: 2,
    result: '核查结果',
    note: '核查意见',
    signatures: [
      {
        label: '核查人1',
        field: 'sdhcSignFileId',
        card: { label: '检查证号1', field: 'jianChaZH' },
      },
      {
        label: '核查人2',
        field: 'sdhcSignFileId2',
        card: { label: '检查证号2', field: 'jianChaZH2' },
      },
    ],
    files: 'sdhcFileList',
    send: api.handleSDSH,
  },
  [`${AUDIT}/zhuanMai`]: {
    button: '专卖部门审批',
    at: 3,
    result: '审核结果',
    note: '核查意见',
    signatures: [{ label: '审核签字', field: 'zmbmSignFileId' }],
    files: 'zmbmFileList',
    send: api.handleZMSH,
  },
  [`${AUDIT}/faGui`]: {
    button: '法制审核意见',
    at: 4,
    result: '审核结果',
    note: '核查意见',
    signatures: [{ label: '审核签字', field: 'fzshSignFileId', required: '请填写' }],
    files: 'fzshFileList',
    send: api.handleFZSH,
  },
  [`${AUDIT}/fuZeRen`]: {
    button: '单位负责人审批',
    at: 5,
    result: '审批结果',
    note: '审批意见',
    signatures: [{ label: '审批签字', field: 'dwfzrSignFileId' }],
    files: 'dwfzrFileList',
    send: api.handleDWFZRSH,
  },
}

export function dueReview({ flowStatus }: Pick<CertApprove, 'flowStatus'>) {
  const found = Object.entries(permitSteps).find(([, { at }]) => at === flowStatus)
  return found && { path: found[0] as PagePath, button: found[1].button }
}

/** A licence that was refused must not look like a granted one. */
export const outcomeTone = ({ flowStatus }: Pick<CertApprove, 'flowStatus'>) =>
  flowStatus === 9 ? 'bad' : flowStatus === 0 ? 'good' : 'brand'
