/*
 * Searches by a keyword, opens the third result and goes back, comparing the titles before and
 * after.
 */
import { expect, test } from 'vitest'
import { takePhone } from './phone'

test('finds events by a keyword, opens one, and is as it was after coming back', async () => {
  const phone = await takePhone('/pages/home/search')
  await phone.getByRole('searchbox').fill('电杆')
  await phone.getByText('查看更多案事件').tap()
  const events = phone.getByRole('button', { name: '事件标题' })
  await events.nth(2).scrollIntoViewIfNeeded()
  const found = await events.allTextContents()
  expect(found.every((text) => text.includes('电杆'))).toBe(true)

  await events.nth(2).tap()
  // Going back before the result has taken the place of the search could leave the search itself.
  await phone.getByRole('searchbox').waitFor({ state: 'hidden' })
  await phone.goBack()
  await events.nth(2).waitFor()
  expect(await events.allTextContents()).toEqual(found)

  await phone.getByText('取消').tap()
  await phone.getByRole('navigation').waitFor()
})
