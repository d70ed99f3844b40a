import { onScopeDispose, shallowRef } from 'vue'
import { backStageDictApi, dictApi } from './dictApi'
import type { DictItem } from './records'
import { readOnce } from './readOnce'

/** Who keeps which subject. */
const subjects = {
  dict_gender: dictApi,
  dict_nation: dictApi,
  dict_education: dictApi,
  /** Political status. */
  dict_zhengzhi_mm: dictApi,
  certificate_type: dictApi,
  mediate_type: dictApi,
  /** Ways of performing a mediation agreement. */
  mediate_result: dictApi,
  case_type: dictApi,
  event_report_type: dictApi,
  /** Level and urgency of an incident. */
  dict_anshijian_jb: dictApi,
  dict_anshijian_jjcd: dictApi,
  volunteer_server_type: dictApi,

  enterprise_type: backStageDictApi,
  wr_key_person_type: backStageDictApi,
  tobacco_event_report_type: backStageDictApi,
  office_check_point_type: backStageDictApi,
  public_check_point_type: backStageDictApi,
  /** Reasons of a passage, and of one on duty. */
  dict_reason_type: backStageDictApi,
  dict_reason_type_office: backStageDictApi,
  dict_broken_type: backStageDictApi,
  dict_international: backStageDictApi,
}
export type DictSubject = keyof typeof subjects

/** The entries of a subject, read once a session; `undefined` when they cannot be had now. */
export const dictionary = readOnce('dictionary', async (subject: DictSubject) => {
  const { code, data } = await subjects[subject].getDictionaries({ dictSubjectId: subject })
  return code === 0 ? (data ?? []) : undefined
})

const PATIENCE = 5000

/**
 * The entries of a subject for a form's choices: `const genders = useDictionary('dict_gender')`.
 * Without a signal they come as soon as there is one.
 */
export function useDictionary(subject: DictSubject) {
  const items = shallowRef<DictItem[]>([])
  let retry: ReturnType<typeof setTimeout> | undefined
  let open = true
  async function fill() {
    const found = await dictionary(subject)
    if (found) items.value = found
    else if (open) retry = setTimeout(fill, PATIENCE)
  }
  void fill()
  onScopeDispose(() => {
    open = false
    clearTimeout(retry)
  })
  return items
}
