import { me } from '@/backend/me'
import type { FactRow } from '@/ui/facts'
import { formatIdCard, formatMobile } from '@/ui/masking'
import type { NeedHelpResident } from '../records'

/** What the cards of the lists tell of a person. */
const lines = {
  mobile: ({ mobile }) => ({ label: '联系方式', value: formatMobile(mobile) }),
  papers: ({ certificateType, certificateTypeDesc }) => ({
    label: '证件类型',
    value: certificateTypeDesc,
    when: certificateType === '2' || certificateType === '3',
  }),
  idCard: ({ idCard }) => ({ label: '证件号码', value: formatIdCard(idCard) }),
  foreigner: ({ sfPersonTypeDesc }) => ({
    label: '三非人员类型',
    value: sfPersonTypeDesc,
    when: Boolean(sfPersonTypeDesc),
  }),
  nationality: ({ sfPersonTypeDesc, internationalDesc }) => ({
    label: '三非人员国籍',
    value: internationalDesc,
    when: Boolean(sfPersonTypeDesc),
  }),
  level: ({ levelName }) => ({ label: '帮扶类别', value: levelName }),
  details: ({ detailSet }) => ({ label: '人员类型', value: detailSet?.map(({ name }) => name).join('、') }),
  helped: ({ firstHelpTime }) => ({ label: '帮扶时间', value: firstHelpTime, empty: '暂未帮扶' }),
  /** Users of a grid see their own. */
  grid: ({ reGridName }) => ({ label: '所属网格', value: reGridName, empty: '未添加', when: !me.grid }),
  entered: ({ createdDate }) => ({ label: '录入时间', value: createdDate }),
  org: ({ orgName }) => ({ label: '添加机构', value: orgName }),
} satisfies Record<string, (person: NeedHelpResident) => FactRow>
export type Line = keyof typeof lines

export const linesOf = (person: NeedHelpResident, names: Line[]): FactRow[] =>
  names.map((name) => lines[name](person))
