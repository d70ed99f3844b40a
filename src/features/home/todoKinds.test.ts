import { expect, test } from 'vitest'
import type { TodoCode, TodoPayload } from './records'
import { handlingOf } from './todoKinds'

const dispute = {
  eventReport: { id: 'd1', reportStatusCategory: '10003' },
  node: { id: 'n1', taskId: 't1', bizCode: '1001' },
}
const fromPublic = { id: 'd1', nodeid: 'n1', taskId: 't1', bizCode: '1001' }
const step = (bizCode: string) => ({ id: 'n1', withBizId: 'a1', bizCode })
const director = 'xiangjizongzhizhongxin_06'
const deputy = 'xiangjizongzhizhongxin_03'

test.each<[TodoCode | 'NEW_KIND', TodoPayload, string, string | undefined, object?]>([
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
  ['WG_FJGLSH', { id: 'other' }, deputy, 'confirmedApplyDetail', { id: 'item' }],
  ['ASJ_SP', { id: 'e1' }, deputy, undefined],
  ['NEW_KIND', { id: 'e1' }, deputy, undefined],
])('%s %j is handled by %s on %s', (bizCode, extJson, roleId, page, query) => {
  const item = { id: 'item', bizCode, bizCodeName: '', title: '', createdDate: '', extJson }
  const [path, values] = handlingOf(item, roleId) ?? []
  expect(path?.split('/').at(-1)).toBe(page)
  expect(values).toEqual(query)
})
