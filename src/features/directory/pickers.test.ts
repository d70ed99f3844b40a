/*
 * Walks through the pickers of users and organisations as a user does, by taps, searches and the
 * back button, against a simulated backend called `world`. Where the answer matters, a test opens
 * a form, calls `pick`, ticks and confirms, and awaits the promise last: awaited at once it would
 * block the very taps that settle it. A name given to `openApp` signs in somebody else, which
 * changes where the walk begins. Texts are looked up with waiting, since lists arrive late.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, reachBottom, sentTo, signIn, startApp, startWorld, trouble } from '@test/app'
import { peopleOf } from '@sandbox/directory/people'
import { allRegions } from '@sandbox/prefecture/regions'
import { openPage, packed, pick, pressBack, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { orgApi, systemUserApi } from '@/backend/userApi'

const FORM = '/watermark/watermark'
const PICKERS = '/grassrootsGovernance/components'
const TOWN = 'org-990821100000'

/**
 * `at` chooses among equal texts in the order of the page; -1 takes the last one.
 */
const tap = async (text: string, at = 0) => fireEvent.click((await screen.findAllByText(text)).at(at)!)
async function search(placeholder: string, text: string) {
  const field = await screen.findByPlaceholderText(placeholder)
  await fireEvent.update(field, text)
  // Filling the field starts no search, only Enter does. The event carries both `key` and the
  // older `keyCode`.
  await fireEvent.keyPress(field, { key: 'Enter', keyCode: 13 })
}
const rows = () => [...document.querySelectorAll('article')].map((row) => row.textContent!.trim())
/**
 * Reads the ticks from what a screen reader is told, in the order of the list and not of ticking.
 */
const tickedRows = () =>
  [...document.querySelectorAll('article [aria-checked=true]')].map((row) => row.textContent!.trim())

test('users ticked two pages deep reach the form that asked, in the order of ticking', async () => {
  const { world } = openApp(FORM)
  // Kept as a promise: it settles only when 确定 is tapped further down.
  const picked = pick(`${PICKERS}/organization`)
  await tap('云溪乡综治中心')
  for (const account of ['13800030003', '13800030001', '13800030002']) await tap(account)

  const { data: users } = await systemUserApi.getCurrentUserListByOrgId({ orgId: TOWN })
  await search('请输入姓名进行查询', users[2]!.name)
  // The search replaces the list, and the one user found must still be ticked.
  await expect.poll(tickedRows).toHaveLength(1)
  // The name has to reach the backend, as filtering the loaded rows would miss users further down.
  expect(sentTo(world, systemUserApi.getCurrentUserListByOrgId).at(-1)).toMatchObject({
    name: users[2]!.name,
  })
  await fireEvent.click(screen.getByLabelText(`移除${users[1]!.name}`))
  await tap('确定')

  expect(topPage()!.path).toBe(FORM)
  // Ticked were the third, the first and the second user; the second was removed, so the third
  // comes before the first.
  expect(await picked).toEqual(
    [users[2]!, users[0]!].map(({ id, name, account, roles }) => ({
      id,
      name,
      account,
      orgId: TOWN,
      orgName: '云溪乡综治中心',
      roleId: roles[0]!.id,
      roleName: roles[0]!.name,
    })),
  )
})

test('whoever goes back to his form from several people that he has ticked is asked first', async () => {
  openApp(FORM)
  void pick(`${PICKERS}/organization`)
  await tap('云溪乡综治中心')
  for (const account of ['13800030003', '13800030001']) await tap(account)
  // The first back only leaves the town for the list above it, on the same page. The second would
  // leave the picker and lose two ticks, so it asks.
  pressBack()
  expect(topPage()!.path).toBe(`${PICKERS}/organization`)
  pressBack()
  await screen.findByText('您勾选的内容还没有确定，返回后将不再保留')
})

test('a single user is the answer as soon as he is tapped', async () => {
  openApp(FORM)
  const picked = pick(`${PICKERS}/radioSelectUser`, { orgId: TOWN })
  await tap('选择')
  expect(topPage()!.path).toBe(FORM)
  // A list even for one user, so that a form can treat both pickers alike.
  expect(await picked).toMatchObject([
    { account: '13800030001', orgName: '云溪乡综治中心', roleId: 'xiangjizongzhizhongxin_01' },
  ])
})

test('walks the organisations down and up; a person in a village has one grid to offer', async () => {
  // The village has more than one grid; this one is the user's own, so the second grid is the one
  // offered beside the village.
  storage.set('currentGridId', 'grid-990821100001-2')
  openApp(`${PICKERS}/organization?grid=true`)
  await tap('成员单位')
  await expect.poll(() => rows().length).toBe(2)
  await tap('返回')
  await tap('王家湾村')
  await expect
    .poll(rows)
    .toEqual([/^王家湾村 /, /^王家湾村第二网格/].map((text) => expect.stringMatching(text)))
  // Back climbs one level while there is one, and leaves the page only from the top, where 返回 is
  // gone too.
  pressBack()
  await expect.poll(() => rows().length).toBe(10)
  expect(screen.queryByText('返回')).toBeNull()
  pressBack()
  expect(topPage()!.path).toBe('/pages/home/index2')
})

test('an empty search asks for a name, and a found organisation opens its users', async () => {
  openApp(`${PICKERS}/organization?selectType=radio`)
  await screen.findByText('成员单位')
  await search('请输入单位名称', '')
  // The message has the same words as the placeholder; the heading tells them apart.
  await screen.findByText('请输入单位名称', { selector: 'h2' })
  await tap('确定')
  expect(rows()).toHaveLength(10)
  await search('请输入单位名称', '双河镇派出所')
  await tap('双河镇派出所')
  expect(topPage()).toMatchObject({ path: `${PICKERS}/radioSelectUser`, query: { orgId: /^unit/ } })
})

test('people of two villages are picked together, which are told apart where they have one name', async () => {
  const { world } = openApp('/grassrootsGovernance/superiorTask/publishTask')
  const villages = [...allRegions(world).values()].filter(({ level }) => level === 4)
  // For each village the namesakes are listed together, so the first two entries share a name.
  const [village, other] = villages.flatMap((one) => {
    const namesakes = villages.filter(({ name }) => name === one.name)
    return namesakes.length > 1 ? namesakes : []
  })
  const towns = [village!, other!].map(({ pid }) => allRegions(world).get(pid)!.name)
  // If both lay in one town, its name could not tell them apart and the test would prove nothing.
  expect(towns[0]).not.toBe(towns[1])

  await tap('请选择任务交办对象')
  await search('请输入单位名称', village!.name)
  for (const town of towns) {
    await tap(`${town} 村（社区）`)
    await fireEvent.click((await screen.findAllByRole('checkbox'))[0]!)
    // After the first village the way leads back to the search; after the second the picker stays
    // open to confirm both.
    if (town === towns[0]) pressBack()
  }
  await tap('确定')
  for (const town of towns)
    await screen.findByRole('button', { name: new RegExp(`^移除.+（${town}${village!.name}）$`) })
})

test('who works in a grid picks among the colleagues there', async () => {
  // `wg_02` works in a grid and is sent on from the organisations to the users of his own unit.
  openApp(`${PICKERS}/organization`, 'wg_02')
  await expect.poll(() => topPage()!.path).toBe(`${PICKERS}/selectUser`)
  expect(topPage()!.query).toEqual({ orgId: storage.get('orgJCZL')!.id })
})

test('organisations of one name are ticked apart, and earlier ones stay until unticked', async () => {
  openApp(FORM, 'zhoujizongzhizhongxin_03')
  // The form hands over what was ticked before, packed into the address of the picker.
  const earlier = ['甲', '乙'].map((name) => ({ id: name, name, regionCode: '990800000000' }))
  const picked = pick(`${PICKERS}/selectOrg`, { lastCheckList: packed(earlier) })
  await search('请输入单位名称进行查询', '王家湾村第一网格')
  await expect.poll(() => rows()[1]).toMatch(/^王家湾村第一网格.+[乡镇]$/)
  // No two rows may read alike, or nobody could tell which one he ticks.
  expect(new Set(rows()).size).toBe(rows().length)
  await tap('王家湾村第一网格', 1)
  // Ticks go by more than the name, otherwise the namesake would be ticked as well.
  expect(tickedRows()).toHaveLength(1)
  await fireEvent.click(screen.getByLabelText('移除甲'))
  await tap('确定')
  expect(await picked).toMatchObject([
    { name: '乙' },
    { name: '王家湾村第一网格', unit: expect.stringMatching(/[乡镇]$/) as string },
  ])
})

test('another region shows its own organisations and keeps the ticks', async () => {
  const { world } = openApp(`${PICKERS}/selectOrg`, 'xianshizongzhizhongxin_03')
  await tap('松岭县公安局')
  await reachBottom()
  await expect.poll(() => rows().length).toBe(20)
  await tap('松岭县')
  await tap('双河镇')
  // Set before the region is confirmed, so that its first list fails and 重新加载 has something to
  // mend. The tick has to outlast both the change and the failure.
  trouble(world, systemUserApi.getSystemOrgListByRegion, { refuse: '单位服务维护中' })
  // The page has a 确定 of its own; the last one belongs to the choice of region.
  await tap('确定', -1)
  await screen.findByText('单位服务维护中')
  await tap('重新加载')
  await screen.findByText('双河镇派出所')
  expect(screen.getByLabelText('移除松岭县公安局')).toBeTruthy()
})

test('a division without organisations and a user without name and roles are no failures', async () => {
  const world = startWorld()
  const [nobody] = peopleOf(world, { orgId: TOWN })
  trouble(world, orgApi.fetchOrgListByOrgId, { data: null })
  // With no name the row shows the account, and with no roles the answer has an empty `roleId`.
  const unknown = { ...nobody!, name: null, roles: null, currentOrgRoles: null }
  trouble(world, systemUserApi.getCurrentUserListByOrgId, { data: [unknown] })
  openApp(FORM, undefined, world)
  const picked = pick(`${PICKERS}/organization`)
  await screen.findByText('暂无数据')
  // Opened above the picker that was asked, yet its answer still has to reach `picked`.
  openPage(`${PICKERS}/selectUser`, { orgId: TOWN })
  await tap(nobody!.account)
  await tap('确定')
  expect(await picked).toMatchObject([{ id: nobody!.id, orgId: TOWN, roleId: '' }])
})

test('whoever starts below his organisation finds the way up to it', async () => {
  const world = startWorld()
  signIn(world, 'xianshizongzhizhongxin_03')
  storage.set('orgJCZL', { ...storage.get('orgJCZL')!, properties: 6 })
  // The walk starts at this town, below the user's own county, and may climb to the county but no
  // further.
  storage.set('JCUserInfo', { ...storage.get('JCUserInfo')!, parentOrgId: '990821100000' })
  startApp('/tencent_im/TUI-Addressbook/organization')
  await screen.findByText('云溪乡综治中心')
  await tap('返回')
  await screen.findByText('松岭县综治中心')
  expect(screen.queryByText('返回')).toBeNull()
})
