/*
 * Opens a pushed case from the to-do list, handing on the case's id and the packed node; without
 * withBizObj there is no address.
 */
import { defineTodos } from '@/backend/todos'
import { packed } from '@/kit/pages'
import type { PushNode } from './records'

export default defineTodos({
  SLAJ_TS: {
    name: '三类案件风险评估推送',
    type: '三类案件',
    open: (node: PushNode) =>
      node.withBizObj && [
        '/grassrootsGovernance/worker/focusCaseWarning/warningDeal',
        { caseInfId: node.withBizObj.bizId, daiBanData: packed(node) },
      ],
  },
})
