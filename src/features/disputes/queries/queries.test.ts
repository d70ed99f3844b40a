/*
 * Drives the query pages through the opened app and checks that figures, the sentence above a list
 * and the requests agree. Expected counts are taken from the sandbox's own disputes or from the
 * figure on screen, so they follow the data. Each test opens the app for a role, acts as a user
 * would, waits for the sentence and, in some, compares what `sentTo` reports.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo } from '@test/app'
import { tap } from '@test/hands'
import { disputes } from '@sandbox/disputes/records'
import { secretaryDataApi } from '@/features/statistics/api'
import { goBack, packed, type PageAddress } from '@/kit/pages'
import { disputesApi } from '../api'

const QUERY = '/disputesResolvePlatform/disputesQueryList'
const withQuery = (page: string, query: object) =>
  `${QUERY}/${page}?queryData=${encodeURIComponent(packed(query))}` as PageAddress

/** The region, its own level and the first region or grid below it. */
test.each(['zhoujizongzhizhongxin_05', 'xianshizongzhizhongxin_01', 'cun_role1', 'wg_02'])(
  'every figure of %s is as long as the list that it opens',
  async (role) => {
    openApp(withQuery('preciseQueryList', { typeId: '02', typeName: '邻里纠纷' }), role)
    const cards = (await screen.findAllByRole('button', { name: /排查登记$/ })).slice(0, 3)
    for (const index of cards.keys())
      for (const outcome of ['排查登记', '调解成功']) {
        // Looked up anew each round, because the page was left and entered again; `index` pairs
        // the figure with its card.
        const figure = screen.getAllByRole('button', { name: new RegExp(`${outcome}$`) })[index]!
        await fireEvent.click(figure)
        // `parseInt` stops at the label, so a text such as "12排查登记" gives 12.
        await screen.findByText(new RegExp(`${outcome}邻里纠纷矛盾纠纷${parseInt(figure.textContent!)}条。$`))
        await goBack()
      }
  },
)

test('a figure falls into its types, each with a list of its own', async () => {
  const { world } = openApp(`${QUERY}/disSearch`, 'xianshizongzhizhongxin_01')
  await fireEvent.click(await screen.findByPlaceholderText('请选择调解状态'))
  await tap('调解中')
  await tap('查询')
  // Every state keeps its own figure; the records are of the chosen one.
  const records = () => sentTo(world, disputesApi.getMediateRegistList)
  // The option 调解中 sets `status` to 2 and leaves `flowStatus` empty. Matching against an array of
  // one also demands exactly one request.
  await expect.poll(records).toMatchObject([{ status: '2', flowStatus: '' }])
  expect(sentTo(world, secretaryDataApi.secretaryDisputesAll)[0]).not.toHaveProperty('status')

  const open = disputes(world).filter(
    ({ happenRegionCode, flowStatus }) => happenRegionCode.startsWith('990821') && flowStatus === 1,
  )
  await tap(`${open.length} 调解中`)
  await tap(String(open.length))
  await screen.findByText(`松岭县调解中矛盾纠纷${open.length}条。`)
  // The button for a single type is on the page before the list.
  await goBack()

  const wages = open.filter(({ type }) => type.text === '劳动争议纠纷').length
  await tap(`劳动争议纠纷 ${wages}`)
  await screen.findByText(`松岭县调解中劳动争议纠纷矛盾纠纷${wages}条。`)
})

const day = (text: string) => ({ reportTimeS: `${text} 00:00:00`, reportTimeE: `${text} 23:59:59` })
// Columns: name, link parameters, sentence without its count, and part of the request. In the last
// row the packed conditions win over the plain `typeId`, and "YES" turns into `izOwnLevel` 0.
test.each<[string, object, string, object]>([
  ['nothing', {}, '松岭县排查登记矛盾纠纷', { regionCode: '990821000000', izOwnLevel: '1' }],
  [
    'a region',
    { regionCode: '990821100000', region: '云溪乡' },
    '云溪乡排查登记矛盾纠纷',
    { regionCode: '990821100000' },
  ],
  [
    'failures of a region',
    { flowStatus: 3, regionCode: '990821100000' },
    '云溪乡调解失败矛盾纠纷',
    { flowStatus: '3' },
  ],
  ['a type', { typeId: '02', ditTypeTitle: '邻里' }, '松岭县排查登记邻里纠纷矛盾纠纷', { typeId: '02' }],
  [
    'a department',
    { industryUnit: 1, industryUnitTitle: '公安' },
    '松岭县排查登记矛盾纠纷',
    { industryUnit: '1' },
  ],
  ['a day', day('2026-01-05'), '松岭县排查登记矛盾纠纷', day('2026-01-05')],
  [
    'all at once',
    { queryData: packed({ typeId: '01', flowStatus: 1, currentLevel: 'YES' }), typeId: '02' },
    '松岭县调解中婚姻家庭纠纷矛盾纠纷',
    { typeId: '01', flowStatus: '1', izOwnLevel: '0' },
  ],
])('a link with %s tells and asks for that', async (_, link, sentence, asked) => {
  // Numbers become text here, which is why 3 in a link is expected as '3' in the request.
  const fields = Object.entries(link).map(([field, value]) => `${field}=${encodeURIComponent(value)}`)
  const address = `${QUERY}/disputesQueryList?${fields.join('&')}`
  const { world } = openApp(address as PageAddress, 'xianshizongzhizhongxin_01')
  // Anchored at both ends, so a condition told too much or too little fails; the count is left
  // open.
  await screen.findByText(new RegExp(`^${sentence}\\d+条。$`))
  expect(sentTo(world, disputesApi.getDisputesCurrentOrgList)).toMatchObject([asked])
})

test('conditions of a list are changed where they stand', async () => {
  const { world } = openApp(
    withQuery('disputesQueryList', { flowStatus: '2', riskLevel: '1', ...day('2020-01-05') }),
    'xianshizongzhizhongxin_01',
  )
  // Zero shows that the day is in force before it gets cleared.
  await screen.findByText('松岭县调解成功矛盾纠纷0条。')
  await screen.findByText('风险等级：高风险')
  await tap('筛选')
  await tap('清空上报日期')
  await tap('清空风险等级')
  await tap('查询')
  // `flowStatus` 2 was not cleared, so settled disputes of the county count, whatever their day or
  // risk.
  const settled = disputes(world).filter(
    ({ happenRegionCode, flowStatus }) => happenRegionCode.startsWith('990821') && flowStatus === 2,
  )
  await screen.findByText(`松岭县调解成功矛盾纠纷${settled.length}条。`)
  // `queryBy` gives null for an absent element where `getBy` would throw; the form has to be
  // closed by now.
  expect(screen.queryByLabelText('查询条件')).toBeNull()
})
