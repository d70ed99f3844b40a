import type { PagePath } from '@/kit/pages'
import { tobaccoHandleApi as api } from './api'
import type { TobaccoEventReport } from './records'
import { isQuestion } from './wording'

type Named = Pick<TobaccoEventReport, 'bizCategoryCode' | 'isXsJbts' | 'flowStatus'>

/** One step of a report: when it is due, what its form asks for, and where that goes. */
interface CaseStep {
  button: string
  /** The states in which it is due. */
  at: number[]
  fits: (report: Named) => boolean
  choice?: { label: string; yes: string; no: string }
  /** The report is passed to a department. */
  department?: true
  /** The answer to the public is written too, or checked. */
  answer?: true
  note: string
  files: `${string}FileList`
  send: typeof api.handleFenLiu
  success?: string
}

const DEAL = '/application/tobacco/dealComponents'
const question = { fits: ({ bizCategoryCode }: Named) => isQuestion(bizCategoryCode) }
const reply = { note: '回复内容', files: 'huiFuFileList', success: '回复成功' } as const

/** Complaints and offences take the same steps, whoever they are about. */
const investigated = (tens: number, fits: CaseStep['fits']) => ({
  check: {
    button: '初核',
    at: [tens + 1],
    fits,
    choice: { label: '初核结果', yes: '受理', no: '不受理' },
    note: '初核意见',
    files: 'chuheFileList' as const,
  },
  search: {
    button: '填写调查结果',
    at: [tens + 2, -tens / 10],
    fits,
    note: '调查结果',
    files: 'diaochaFileList' as const,
  },
  approval: {
    button: '审批',
    at: [tens + 3],
    fits,
    choice: { label: '审批结果', yes: '批准', no: '不予批准' },
    note: '审批意见',
    files: 'shenPiFileList' as const,
  },
  answer: { button: '回复', at: [tens + 4], fits, ...reply },
})
const reported =
  (against: 0 | 1) =>
  ({ bizCategoryCode, isXsJbts }: Named) =>
    bizCategoryCode === '02' || (bizCategoryCode === '03' && isXsJbts === against)
const bureau = investigated(10, reported(0))
const violation = investigated(20, reported(1))

export const caseSteps: { [Path in PagePath]?: CaseStep } = {
  [`${DEAL}/fenLiu`]: {
    ...question,
    button: '分流',
    at: [30],
    department: true,
    note: '流转意见',
    files: 'fenLiuCLZTFileList',
    send: api.handleFenLiu,
  },
  [`${DEAL}/zhenBie`]: {
    ...question,
    button: '甄别',
    at: [31, -3],
    choice: { label: '是否受理', yes: '受理', no: '不受理' },
    note: '拟回复意见',
    files: 'zhenBieFileList',
    send: api.handleZhenBie,
  },
  [`${DEAL}/shenHe`]: {
    ...question,
    button: '审核',
    at: [32],
    choice: { label: '审核结果', yes: '通过', no: '不通过' },
    answer: true,
    note: '审核意见',
    files: 'shenHeFileList',
    send: api.handleShenHe,
  },
  // Nothing leads here: an answer goes out with its review.
  [`${DEAL}/huiFu`]: { ...question, button: '回复', at: [], ...reply, send: api.handleHuiFu },

  [`${DEAL}/xsjChuHe`]: { ...bureau.check, send: api.handleXSJChuHe },
  [`${DEAL}/xsjDiaoCha`]: { ...bureau.search, send: api.handleXSJDiaoCha },
  [`${DEAL}/xsjShenPi`]: { ...bureau.approval, send: api.handleXSJShenPi },
  [`${DEAL}/xsjHuiFu`]: { ...bureau.answer, send: api.handleXSJHuiFu },
  [`${DEAL}/wfwgChuHe`]: { ...violation.check, send: api.handleWFWGChuHe },
  [`${DEAL}/wfwgDiaoCha`]: { ...violation.search, send: api.handleWFWGDiaoCha },
  [`${DEAL}/wfwgShenPi`]: { ...violation.approval, send: api.handleWFWGShenPi },
  [`${DEAL}/wfwgHuiFu`]: { ...violation.answer, send: api.handleWFWGHuiFu },
}

/** The step that a report waits for, with the page of its form. */
export function dueStep(report: Named) {
  const found = Object.entries(caseSteps).find(
    ([, step]) => step.at.includes(report.flowStatus) && step.fits(report),
  )
  return found && { path: found[0] as PagePath, button: found[1].button }
}
