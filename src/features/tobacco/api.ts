import { defineApi, get } from '@/backend/api'
import type { PagedReply, PageQuery } from '@/backend/envelope'
import type { TobaccoEventReport } from './records'

type Reports = PagedReply<TobaccoEventReport>

/** Reports that wait for the user. */
export const tobaccoHandleApi = defineApi('loginSYZL', {
  queryZXJYHandleList: get<PageQuery & { bizCategoryCode: string }, Reports>(
    '/biz/tobacco/tobacco-event-report/query-todo-zxjy',
  ),
  queryTXJBHandleList: get<PageQuery & { bizCategoryCode: string }, Reports>(
    '/biz/tobacco/tobacco-event-report/query-todo-jbts',
  ),
})

export const tobaccoPermitApi = defineApi('loginSYZL', {
  queryHandleList: get<PageQuery, PagedReply<{ id: string }>>('/biz/cert-approve/query-todo'),
})

/** Reports not accepted within three days and not finished within seven. */
export const tobaccoSuperviseApi = defineApi('loginSYZL', {
  queryThreeNotList: get<PageQuery, Reports>('/biz/tobacco/tobacco-dudao/query-3day'),
  querySevenNotList: get<PageQuery, Reports>('/biz/tobacco/tobacco-dudao/query-7day'),
})
