import { defineApi, get, post } from './api'

/** What stands on the portrait side of an identity card. */
interface RecognisedCard {
  name: string
  idCard: string
}

export const ocrApi = defineApi('loginJCZL', {
  /** Reads the portrait side from a picture stored before. */
  baiDuOCRByRXM: get<{ fileId: string }, RecognisedCard>('/baidu/:fileId/rxm-ocr'),

  baiDuOCRByGHM: get<{ fileId: string }>('/baidu/:fileId/ghm-ocr'),
})

/** A person in the register of residents. */
export interface Resident {
  name: string
  mobile: string
  idCard: string
}

type Params = Record<string, string | number | undefined>

export const residentStatApi = defineApi('worker', {
  /** No data for a number that belongs to nobody in the register. */
  getCheckResident: get<{ idCard: string }, Resident | null>(
    '/back-stage-server/api/rv-callback/v1/check-resident/:idCard',
  ),

  getUserQueryList: get<Params>('/back-stage-server/api/statistics-resident/v1/query'),
  userQueryDetail: get<{ id: string }>('/back-stage-server/api/statistics-resident/v1/view/:id'),
  getQueryResident: get<Params>('/back-stage-server/api/statistics-resident/v1/query-resident'),
  getBlackList: get<Params>('/back-stage-server/api/black-list/v1/query'),
  getBlackMoreList: get<Params>('/back-stage-server/api/black-list/v1/query-detail'),
  addBlackUser: post<Record<string, unknown>>('/back-stage-server/api/black-list/v1/add'),
  deleteCheckPoint: get<{ id: string }>('/back-stage-server/api/black-list/v1/delete/:id'),
  blackUserQueryDetail: get<{ id: string }>('/back-stage-server/api/black-list/v1/view/:id'),
  getControlPeopleList: get<Params>('/back-stage-server/api/eq_control_personnel/v1/query'),
  addControlPeopleUser: post<Record<string, unknown>>('/back-stage-server/api/eq_control_personnel/v1/add'),
  deleteControlPeople: get<{ id: string }>('/back-stage-server/api/eq_control_personnel/v1/delete/:id'),
  controlPeopleUserDetail: get<{ id: string }>('/back-stage-server/api/eq_control_personnel/v1/view/:id'),
})
