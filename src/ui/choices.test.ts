/*
 * Opens each form in turn, waits until it has asked for its choices, then cuts that read off and
 * expects the field to offer them still. A row names the page, the call to watch, the field to tap
 * and one text that must then appear.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo, trouble } from '@test/app'
import { backStageDictApi, dictApi } from '@/backend/dictApi'
import { commonToolApi } from '@/features/migrants/api'
import type { PageAddress } from '@/kit/pages'

const { getDictionaries } = dictApi

// What was read is kept, so each form here offers something else.
test.each([
  ['/grassrootsGovernance/eventReport/report/Index', getDictionaries, '事件类型', '治安隐患'],
  ['/disputesResolvePlatform/resolveReport/index', getDictionaries, '纠纷类型', '婚姻家庭纠纷'],
  ['/grassrootsGovernance/worker/focusCase/entry', getDictionaries, '案件类别', '打架斗殴'],
  [
    '/application/tobacco/reportComponents/reportModel?categoryCode=03',
    backStageDictApi.getDictionaries,
    '举报类型',
    '销售假烟',
  ],
  [
    '/grassrootsGovernance/gridManagement/alienPersonnel/addAlienPersonnel',
    commonToolApi.getAreaCounty,
    '户籍地',
    '四川省',
  ],
] as [PageAddress, typeof getDictionaries, string, string][])(
  'a form that has opened can be filled in without a signal: %s',
  async (form, reads, field, choice) => {
    const { world } = openApp(form, 'wg_02')
    // Cutting the signal before the read has gone out would leave the form with nothing to offer,
    // and the test would fail for the wrong reason.
    await expect.poll(() => sentTo(world, reads)).not.toEqual([])
    trouble(world, reads, { lost: true })
    await fireEvent.click(await screen.findByText(field))
    await screen.findByText(choice)
  },
)
