import { defineApi, get, post } from '@/backend/api'
import type { Party } from '@/backend/records'
import type { HandlingEnvelope, NodeDetail } from './records'

export const disputesApi = defineApi('loginJCZL', {
  /** Stores a party before the record that it belongs to. */
  addPartiesPeopel: post<Party, { id: string }>('/disputes/car/parties_peopel'),
  addPartiesOrg: post<Party, { id: string }>('/disputes/car/parties_org'),

  queryNodeDetail: get<{ nodeId: string }, NodeDetail>(
    '/disputes/disputes-info/detail/disputes-node/:nodeId',
  ),
  /** The township's centre proposes who should go on. */
  handleYpToZffsj: post<HandlingEnvelope, null>('/disputes-info/handle/control/v2/yp-to-zffsj'),
})
