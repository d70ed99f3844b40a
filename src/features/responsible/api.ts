import { defineApi, get, post } from '@/backend/api'
import type { ResponsibleList, ResponsiblePerson } from './records'

/** The responsible persons of a grid or of a person needing help. */
export const responsibleApi = defineApi('loginJCZL', {
  queryListBizId: get.list<{ id: string }, ResponsiblePerson>('/responsible-person/query-list-bizId/:id'),
  addResponsible: post<ResponsibleList, null>('/responsible-person/add'),
})
