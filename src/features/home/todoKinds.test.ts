/*
 * Checks by table where `handlingOf` sends each kind of work, and with which query values. Each
 * row stores a role, wraps a payload in an item and compares the last part of the page's path and
 * the values. The rows cover payloads that are packed, null or incomplete, and kinds without a
 * page.
 */
import { expect, test } from 'vitest'
import { packed } from '@/kit/pages'
import type { TodoCode } from '@/backend/todos'
import { storage } from '@/kit/storage'
import type { UniTodoItem } from './records'
import { handlingOf } from './todoKinds'

/**
 * The category 10003 matters together with the role: the director gets `handleDetailTwo`, the
 * deputy `handleDetailOne`, and without the category the director gets `handleDetailOne` as well.
 */
const dispute = {
  eventReport: { id: 'd1', reportStatusCategory: '10003' },
  node: { id: 'n1', taskId: 't1', bizCode: '1001' },
}
const event = { eventReport: { id: 'e1' }, flow: { id: 'w1' }, node: { id: 'n1', nodeFeature: 'f1' } }
/**
 * The two ids differ so that a swap shows: `WLRY_WBLJZZTS` passes `s1` as `sendId`, while `CZF_TS`
 * passes it as `id`.
 */
const pushed = { id: 's1', mainId: 'm1' }
/**
 * The query expected for `dispute`: `id` comes from the report, the rest from the node, whose `id`
 * is passed as `nodeid` in lower case.
 */
const fromPublic = { id: 'd1', nodeid: 'n1', taskId: 't1', bizCode: '1001' }
/**
 * The code inside the payload, not the kind of work, tells the steps apart: 20021 and 20031 lead
 * to different pages, and 20099 to none.
 */
const step = (bizCode: string) => ({ id: 'n1', withBizId: 'a1', bizCode })
const director = 'xiangjizongzhizhongxin_06'
const deputy = 'xiangjizongzhizhongxin_03'

// The columns are kind, payload, role, last part of the path, and query. An undefined page means
// that the item cannot be opened; a page with an undefined query is opened without values.
test.each<[TodoCode | 'NEW_KIND', UniTodoItem['extJson'], string, string | undefined, object?]>([
  ['MDJF_BL', dispute, director, 'handleDetailTwo', { ...fromPublic, pageTitle: '矛盾纠纷研判分流' }],
  ['MDJF_BL', dispute, deputy, 'handleDetailOne', fromPublic],
  ['MDJF_BL', { ...dispute, eventReport: { id: 'd1' } }, director, 'handleDetailOne', fromPublic],
  ['MDJF_BL', { node: { id: 'n1' } }, director, undefined],
  ['WG_DTTZ', step('20021'), director, 'applyDetailOne', { nodeId: 'n1', withBizId: 'a1' }],
  ['WG_DTTZ', step('20031'), deputy, 'applyDetailTwo', { nodeId: 'n1', withBizId: 'a1' }],
  ['BFDX_DTTZ', step('20099'), deputy, undefined],
  ['BFDX_RG', { id: 'p1' }, director, 'handle', { personInfo: '{"id":"p1"}' }],
  ['BFDX_RG', { flowStatus: 1 }, deputy, 'approval', { personInfo: '{"flowStatus":1}' }],
  ['BFDX_RG', { flowStatus: 2 }, deputy, undefined],
  ['MDJF_SP', dispute, deputy, 'approval', { id: 'd1', nodeId: 'n1' }],
  [
    'MDJF_RECIVE_CDB',
    { id: 'r1', nodeId: 'n1', remindType: '1', izHandle: false, disputesInfo: { id: 'd1', status: 2 } },
    deputy,
    'receiveDetail',
    { remindId: 'r1', id: 'd1', nodeId: 'n1', remindType: '1', status: 2, izHandle: false },
  ],
  ['ASJ_BL', event, deputy, 'detail', { id: 'e1', nodeid: 'n1', nodeFeature: 'f1' }],
  ['EVENT_FLOW', event, deputy, 'detail', { id: 'e1', flowId: 'w1' }],
  ['EVENT_FLOW', { eventReport: { id: 'e1' } }, deputy, undefined],
  [
    'EVENT_FLOW_REMIND',
    { id: 'r1', eventId: 'e1', flowId: 'w1' },
    deputy,
    'receiveDetail',
    { remindId: 'r1', eventId: 'e1', flowId: 'w1', remindInfo: '{"id":"r1","eventId":"e1","flowId":"w1"}' },
  ],
  ['BFDX_YJ', step(''), deputy, 'detail', { taskId: 'n1', type: 'refresh', withBizId: 'a1' }],
  ['WG_ZZ', { id: 't1' }, deputy, 'handleTask', { id: 't1' }],
  ['RWQD_BL', { id: 't1' }, deputy, 'handleTask', undefined],
  ['SHANGJI_JIAOBAN', { id: 't1' }, deputy, 'dealModel', { mainId: 't1' }],
  ['SHANGJI_JIAOBAN', packed({ id: 't1' }), deputy, 'dealModel', { mainId: 't1' }],
  ['QFQZ_GZKZ', null, deputy, 'index', undefined],
  ['WLRY_LGQR', { id: 'p1' }, deputy, 'outFlowConFirm', { personId: 'p1' }],
  ['WLRY_WBLJZZTS', pushed, deputy, 'personSendConfirm', { personId: 'm1', sendId: 's1' }],
  ['CZF_TS', pushed, deputy, 'pcsHandle', { mainId: 'm1', id: 's1' }],
  ['WG_FJGLSH', { id: 'other' }, deputy, 'confirmedApplyDetail', { id: 'item' }],
  ['ASJ_SP', { id: 'e1' }, deputy, undefined],
  ['NEW_KIND', { id: 'e1' }, deputy, undefined],
])('%s %j is handled by %s on %s', (bizCode, extJson, roleId, page, query) => {
  // Has to be stored before `handlingOf` runs, because the choice of page can depend on the role.
  storage.set('JCZLBusinessRoleId', roleId)
  // The item's own id differs from those in the payloads; the `WG_FJGLSH` row relies on it to show
  // that `item` is passed and not `other`.
  const item = { id: 'item', bizCode, bizCodeName: '', title: '', createdDate: '', extJson }
  // The empty list lets an item without a page yield undefined for both path and values.
  const [path, values] = handlingOf(item) ?? []
  expect(path?.split('/').at(-1)).toBe(page)
  expect(values).toEqual(query)
})
