/*
 * Closes and restarts the app in the middle of a task and checks that its user finds the page as
 * he left it: tab, length of the list, search word, narrowed region, query and ticked row. Two
 * helpers play the ways back, one with another page on top and one in the background. Each test
 * sets a state, goes one of these ways or reloads by itself, and then reads the state from the
 * screen again.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, reachBottom, reloadApp, startWorld } from '@test/app'
import { tap, write } from '@test/hands'
import { userByAccount } from '@sandbox/prefecture/users'
import { foreground } from '@/kit/foreground'
import { goBack, openPage, type PagePath } from '@/kit/pages'

const chosenTab = () => screen.getByRole('tab', { selected: true }).textContent
const tapTab = async (name: string) => fireEvent.click(await screen.findByRole('tab', { name }))

/** The phone closes the app below another page, and its user comes back. */
async function comeBack() {
  // The page under test lies below this one during the reload, so it has to come back with goBack
  // and not with the start of the app.
  openPage('/pages/my/changePassword')
  await reloadApp()
  goBack()
}

/** The phone closes the app in the background. */
async function returnToApp() {
  // The foreground goes off before the reload and on after it, so whatever watches it sees the
  // user leave and return in that order.
  foreground.value = false
  await reloadApp()
  foreground.value = true
}

// The parameter comeBack hides the helper of the same name: in the second case it is returnToApp.
test.each([
  ['below a record', comeBack],
  ['on top', returnToApp],
])('a list %s is as long as it was, under the tab that was chosen', async (_, comeBack) => {
  openApp('/office/documentFlow/receive/index')
  await tapTab('已签批')
  await waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(10))
  await reachBottom()
  await waitFor(() => expect(screen.getAllByRole('article').length).toBeGreaterThan(10))
  // The length is read and not written down, as it depends on how many rows the scrolling brought.
  // All that counts is that it is more than the first ten and the same afterwards.
  const { length } = screen.getAllByRole('article')
  await comeBack()
  await waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(length))
  expect(chosenTab()).toBe('已签批')
})

test('a word stays with the list of its tab, which comes after that of the first one', async () => {
  const world = startWorld()
  // The world is started beforehand because the account is looked up in it, and the app is then
  // given that same world.
  openApp('/grassrootsGovernance/superiorTask/pfqjTaskIndex', userByAccount(world, '13800070013'), world)
  await tapTab('待办任务')
  const field = await screen.findByRole('searchbox')
  await fireEvent.update(field, '矛盾')
  await fireEvent.keyDown(field, { key: 'Enter' })
  await comeBack()
  await waitFor(() => expect(chosenTab()).toBe('待办任务'))
  expect(screen.getByRole<HTMLInputElement>('searchbox').value).toBe('矛盾')
})

test('what was chosen after the way back is not taken back', async () => {
  openApp('/grassrootsGovernance/rentalHouseManagement/rentalHouse/addRentalHouse', 'cun_role1')
  await tapTab('网约房')
  // A way there and back without a reload, while 网约房 is chosen. The tab and the text that follow
  // are newer, and the reload must bring these.
  openPage('/pages/my/changePassword')
  goBack()
  await tapTab('出租房')
  await write('请填写房屋地址补充', '好再来')
  await reloadApp()
  await screen.findByDisplayValue('好再来')
  expect(chosenTab()).toBe('出租房')
})

test.each<[string, PagePath, string]>([
  ['mails', '/office/email/index', '例会'],
  ['all kinds of records', '/pages/home/search', '电杆'],
])('a search for %s is there again with its word', async (_, path, word) => {
  openApp(path)
  const field = await screen.findByRole('searchbox')
  await fireEvent.update(field, word)
  await fireEvent.keyDown(field, { key: 'Enter' })
  const found = () => screen.getAllByText(new RegExp(word)).length
  await waitFor(() => expect(found()).toBeGreaterThan(0))
  // The first hit may show before the others have come. The pause lets the number settle, or a
  // part of the hits would be compared with all of them.
  await new Promise((go) => setTimeout(go, 300))
  const before = found()
  await comeBack()
  expect((await screen.findByRole<HTMLInputElement>('searchbox')).value).toBe(word)
  await waitFor(() => expect(found()).toBe(before))
})

test('the region and the state that a list was narrowed to are there again', async () => {
  openApp('/grassrootsGovernance/worker/focusCase/casekList', 'xianshizongzhizhongxin_03')
  await tap('松岭县')
  await tap('双河镇')
  await tap('确定')
  // Texts and not a number, so that the same rows must return in the same order.
  const rows = () => screen.queryAllByRole('article').map(({ textContent }) => textContent)
  await waitFor(() => expect(rows().join()).toMatch(/双河镇/))
  const before = rows()
  await comeBack()
  await screen.findByRole('button', { name: '双河镇' })
  await waitFor(() => expect(rows()).toEqual(before))

  openPage('/disputesResolvePlatform/resolveReport/disputeRecord')
  await fireEvent.click(await screen.findByRole('button', { name: /^筛选/ }))
  await fireEvent.click(await screen.findByRole('option', { name: '已归档' }))
  await comeBack()
  await screen.findByRole('button', { name: '筛选：已归档' })
})

test('the conditions of a query are there again', async () => {
  openApp('/disputesResolvePlatform/disputesQueryList/disSearch')
  await write('请输入纠纷联系人姓名查询', '吴俊')
  await comeBack()
  await screen.findByDisplayValue('吴俊')
})

test('who or what was ticked in a picker is there again', async () => {
  openApp('/disputesResolvePlatform/selectOrg/selectZzzxOrgOne?type=mainStateZR', 'zhoujizongzhizhongxin_05')
  // Looked up anew at each call, since the reload replaces the element that was clicked.
  const row = () => screen.findByRole('radio', { name: /^松岭县综治中心/ })
  await fireEvent.click(await row())
  await returnToApp()
  expect((await row()).getAttribute('aria-checked')).toBe('true')
})
