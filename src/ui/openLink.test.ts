/*
 * Opens addresses of the app's own pages through openLink and looks at what their user can do
 * there. The same address is followed twice, first as a notice and then without a source, so that
 * only the source can make the difference. A last case names a dispute by its step alone.
 */
import { screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, reloadApp } from '@test/app'
import { openLink } from './openLink'

/**
 * Without the part after the hash this equals origin and path of the running page, which is how
 * openLink tells a page of the app from one for the frame.
 */
const app = location.href.split('#')[0]
const GRIDS = '/grassrootsGovernance/gridManagement/grid'
const CARE = '/grassrootsGovernance/wenkong/needHelPersonnel'

test.each([
  ['signs for an application', '/application/tobacco/permissonAudit/fuZeRen?id=permit-1', '提交'],
  [
    'closes an event',
    '/grassrootsGovernance/eventReport/eventhandle/detail/handleBanJie?flowId=event-step-1',
    '办结',
  ],
  [
    'hands on a warning',
    '/grassrootsGovernance/wenkong/needHelpEarlyWarning/addWarningTask?taskId=warning-step-1&back=1',
    '发布任务',
  ],
  ['tells of help', '/grassrootsGovernance/worker/needHelPersonnel/addHelp?id=person-1', '上传'],
  [
    'comes to that by the list of what was done',
    '/grassrootsGovernance/worker/needHelPersonnel/personHelpList?id=person-1',
    /帮扶/,
  ],
  ['makes somebody answer for a person', `${CARE}/addResponsible?id=person-1`, '确认添加'],
  ['comes to that by the list of a grid', `${GRIDS}/responsibleList?id=grid-990821100001-1`, /添加/],
  [
    'rates a house',
    '/grassrootsGovernance/rentalHouseManagement/rentalHouse/saveEvaluation?houseId=house-1',
    '保存评估',
  ],
])('nobody %s behind a link, whose writer alone knows which one it is', async (_, address, name) => {
  openApp('/user/about/index')
  const url = `${app}#${address}`
  openLink(url, 'notice')
  await screen.findByRole('button', { name })
  // No source this time: the page asks to be opened again from its list, and still does so after
  // the reload below.
  openLink(url)
  await screen.findByText(/请返回后从列表中重新打开/)
  await reloadApp()
  await screen.findByText(/请返回后从列表中重新打开/)
})

test('nobody approves a dispute behind a link that names its step alone', async () => {
  openApp('/user/about/index')
  openLink(`${app}#/disputesResolvePlatform/submittedApproval/approval?nodeId=dispute-step-1`)
  await screen.findAllByText('该矛盾纠纷不存在')
  // Asked only after the message has come, since a button is also absent while the page is still
  // loading.
  expect(screen.queryByRole('button', { name: '审批通过' })).toBeNull()
})
