import { defineApi, get, post } from '@/backend/api'
import type { ResponsibleList, ResponsiblePerson, StabilityDetail, StabilityType } from './records'

export const levelApi = defineApi('loginJCZL', {
  /** What is classified, and the classes of a type. */
  getStabilityTypeList: get<void, StabilityType[]>('/level/dict-stability-type/query-all'),
  getStabilityDetailList: get<{ typeId: string }, StabilityDetail[]>(
    '/level/dict-stability-detail/query-all',
  ),

  /** The responsible persons of a grid or of a person needing help. */
  queryListBizId: get<{ id: string }, ResponsiblePerson[]>('/responsible-person/query-list-bizId/:id'),
  addResponsible: post<ResponsibleList, null>('/responsible-person/add'),
})
