/*
 * Clicks through the event query pages in the rendered app, from the form over the figures down to
 * single records. A test opens either the form or, with a packed query, the figures at once, under
 * a role that settles which region it starts from. Expected numbers of records are counted in the
 * sandbox's own events or read off the screen, so they follow the sample data. Pages load
 * asynchronously, which is why steps wait by findBy or expect.poll before they go on.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openApp, sentTo, startWorld } from '@test/app'
import { tap } from '@test/hands'
import { events } from '@sandbox/events/records'
import { me } from '@/backend/me'
import { secretaryDataApi } from '@/features/statistics/api'
import { foreground } from '@/kit/foreground'
import { goBack, packed, pressBack, topPage, type PageAddress } from '@/kit/pages'
import { eventFlowV2Api } from '../api'

const QUERY = '/grassrootsGovernance/eventReport/eventReportQuery'
/**
 * The packed query is encoded so that characters such as "&" or "=" in it can't break up the
 * address.
 */
const withQuery = (query: object) =>
  `${QUERY}/preciseQueryList?queryData=${encodeURIComponent(packed(query))}` as PageAddress

/** The region, its own level and the first region or grid below it. */
test.each(['zhoujizongzhizhongxin_05', 'xiangjizongzhizhongxin_06', 'cun_role1', 'wg_02'])(
  'every figure of %s is as long as the list that it opens',
  async (role) => {
    // The world is made before the app, so that the extra event is already there at the first
    // request.
    const world = startWorld()
    // Gives grid-990821100001-1 and grid-990821100001-2, two grids of one village.
    const [first, second] = [1, 2].map((number) => `grid-990821100001-${number}`)
    // Somebody of one grid has reported what happened in the next.
    const reported = { id: 'neighbour', eventTypeCode: '01', sourceOrgId: first!, happenGridId: second! }
    // The copy supplies the remaining fields, and what is spread after it wins. A figure counted
    // by the reporting grid and a list read by the grid of the event would differ by this one
    // record.
    events(world).push({ ...events(world)[0]!, ...reported, regionCode: '990821100001' })
    openApp(withQuery({ eventTypeCode: '01', eventTypeName: '治安隐患' }), role, world)
    const cards = (await screen.findAllByRole('button', { name: /报送$/ })).slice(0, 3)
    // Only the positions are kept: after going back the buttons are looked up afresh, since the
    // old elements may be gone.
    for (const index of cards.keys())
      for (const state of ['报送', '办结', '归档']) {
        // The nth button of a state belongs to the nth card, which holds as long as each card
        // shows every state once.
        const figure = screen.getAllByRole('button', { name: new RegExp(`${state}$`) })[index]!
        await fireEvent.click(figure)
        // parseInt takes the digits in front: "12 办结" gives 12, and the list has to end its
        // summary with "办结治安隐患案事件12条。".
        await screen.findByText(new RegExp(`${state}治安隐患案事件${parseInt(figure.textContent!)}条。$`))
        await goBack()
      }
  },
)

// The labels that are tapped contain the expected counts, so a wrong figure already fails at the
// tap.
test('filed events of a region are found by state, type and at last one by one', async () => {
  const { world } = openApp(`${QUERY}/eventSearch`, 'xianshizongzhizhongxin_01')
  await fireEvent.click(await screen.findByPlaceholderText('请选择事件状态'))
  await tap('归档')
  await tap('查询')
  // Six digits cover the whole county, its townships and villages included.
  const filed = events(world).filter(
    ({ regionCode, status }) => regionCode.startsWith('990821') && status === 3,
  )
  await tap(`${filed.length} 归档`)
  const slides = filed.filter(({ eventType }) => eventType === '自然灾害')
  await tap(`自然灾害 ${slides.length}`)
  await screen.findByText(`松岭县办结归档自然灾害案事件${slides.length}条。`)
  await fireEvent.click((await screen.findAllByRole('article'))[0]!.querySelector('button')!)
  // The order of the list is left open: the record that was opened only has to be one of the
  // expected ones.
  expect(slides.map(({ id }) => id)).toContain(topPage()!.query.id)
})

test.each(['cun_role1', 'wg_02'])(
  'the types of a grid’s events are asked for by the grid: %s',
  async (role) => {
    const { world } = openApp(withQuery({}), role)
    // The last card is that of a grid, the lowest level shown.
    const figure = (await screen.findAllByRole('button', { name: /报送$/ })).at(-1)!
    await fireEvent.click(figure)
    // Types have their name in front, as in "自然灾害 4"; a figure such as "4 报送" starts with a digit
    // and is passed over.
    const types = await screen.findAllByRole('button', { name: /^\D+ ?\d+$/ })
    const sum = types.reduce((all, { textContent }) => all + parseInt(textContent.replace(/\D/g, '')), 0)
    expect(sum).toBe(parseInt(figure.textContent!))
    // The grid's id goes out as the region code, while happenGridId stays empty. The array also
    // demands that there was exactly one such request.
    expect(sentTo(world, secretaryDataApi.secretaryEventType)).toMatchObject([
      { regionCode: expect.stringMatching(/^grid-/), happenGridId: '' },
    ])
  },
)

test('a party that is looked for opens the records', async () => {
  const { world } = openApp(withQuery({ partyKeySearch: '15000001699' }), 'zhoujizongzhizhongxin_05')
  // Nobody taps the tab here: the page has to choose the list by itself when a party is given.
  await expect
    .poll(() => screen.getByRole('tab', { name: '列表' }).getAttribute('aria-selected'))
    .toBe('true')
  // An event counts once, even if several of its parties share the number.
  const known = events(world).filter(({ partiesList }) =>
    partiesList.some(({ mobile }) => mobile === '15000001699'),
  )
  await expect.poll(() => screen.queryAllByRole('article').length).toBe(known.length)
  // Records that are right but were fetched twice would fail here.
  expect(sentTo(world, eventFlowV2Api.getEventReportList)).toHaveLength(1)
})

test('records of a part of the own region say whose they are, also where none was found', async () => {
  openApp(withQuery({ keyWord: '飞碟', regionCode: '990821100000' }), 'zhoujizongzhizhongxin_05')
  await screen.findByText('没有找到“飞碟”')
  await screen.findByText('云溪乡')
  // The steps up lead from the township to the county, and then above it, where the county's name
  // must vanish.
  await tap(/^返回 ?上级$/)
  await screen.findByText('松岭县')
  await tap(/^返回 ?上级$/)
  await expect.poll(() => screen.queryByText('松岭县')).toBeNull()
})

test('who has followed the figures down goes back through the regions above, and to the query only then', async () => {
  openApp(`${QUERY}/eventSearch`, 'xianshizongzhizhongxin_05')
  await tap('查询')
  // Read anew at each call, because the heading changes while the page stays the same.
  const region = () => screen.queryAllByRole('heading', { level: 2 })[0]?.textContent
  for (const below of [/^双河镇/, /^\D+村/]) {
    const [name] = await screen.findAllByRole('button', { name: below })
    await fireEvent.click(name!)
    await expect.poll(region).toMatch(below)
  }
  await fireEvent.click(screen.getByRole('button', { name: /^上报日期/ }))
  await screen.findByRole('dialog', { name: '上报日期' })
  // Going back first closes what lies on top: the dialog here, then the list tab, and only after
  // that does it climb through the regions.
  pressBack()
  await expect.poll(() => screen.queryByRole('dialog', { name: '上报日期' })).toBeNull()
  await fireEvent.click(screen.getByRole('tab', { name: '列表' }))
  pressBack()
  await expect.poll(() => screen.getByRole('tab', { selected: true }).textContent).toBe('概览')
  // Leaving the list tab must not have cost a level: the village is still the region.
  expect(region()).toMatch(/^\D+村/)
  for (const above of ['双河镇', '松岭县']) {
    pressBack()
    await expect.poll(region).toContain(above)
  }
  pressBack()
  expect(topPage()!.path).toBe(`${QUERY}/eventSearch`)
})

test('whoever comes back after some minutes finds the records that the new figures count', async () => {
  const { world } = openApp(`${QUERY}/eventSearch`, 'cun_role1')
  await tap('查询')
  const counted = async () =>
    parseInt((await screen.findAllByRole('button', { name: /报送$/ }))[0]!.textContent!)
  // The list is counted while its tab is out of sight, and without "hidden" the query would skip
  // such elements.
  const listed = () => screen.getAllByRole('article', { hidden: true }).length
  const before = await counted()
  await expect.poll(listed).toBe(before)
  // The copy needs an id of its own, and the user's region so that the first card counts it.
  events(world).push({ ...events(world).find(({ regionCode }) => regionCode === me.regionCode)!, id: 'new' })
  // 600,000 ms are ten minutes. The clock then stands still at that time until it is restored
  // below.
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 600_000)
  foreground.value = false
  // Without this pause both changes would fall into one tick, and a watcher would see no change at
  // all.
  await nextTick()
  foreground.value = true
  await expect.poll(counted).toBe(before + 1)
  await expect.poll(listed).toBe(before + 1)
  later.mockRestore()
})
