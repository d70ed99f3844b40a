import { dictionary, type DictSubject } from '@/backend/dictionaries'
import type { Option } from './criteria'

export const all: Option = { text: '全部', value: '' }

/** Options by their texts. */
export const choices = (values: Record<string, string>): Option[] =>
  Object.entries(values).map(([text, value]) => ({ text, value }))

/** The entries of a dictionary. */
export const optionsOf = async (subject: DictSubject) =>
  (await dictionary.needed(subject)).map(({ innerId, text }) => ({ text, value: innerId }))
/** A form reads what it offers when it opens: where it is filled in, the signal may be gone a moment later. */
export const readAhead = (subject: DictSubject) => void dictionary(subject)
/** The entries, then all of them. */
export const entriesOf = (subject: DictSubject) => async () => [...(await optionsOf(subject)), all]

/** The departments whose units report. */
export const departments = {
  公安机关: '1',
  司法行政机关: '2',
  民政系统: '3',
  妇联系统: '4',
  法院系统: '5',
  卫生健康部门: '6',
}
