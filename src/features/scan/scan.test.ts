/*
 * Feeds scanned texts to `followCode` and `scan` in an opened app and checks where each one leads:
 * to a sign-in after a question, to a page, or to a toast. Each test gets a new `world`, whose
 * recorded calls show what was really requested. The local `followCode` stands between the tests
 * and the real one, because a sign-in waits until its question is answered.
 */
import { screen } from '@testing-library/vue'
import { beforeEach, expect, test } from 'vitest'
import { followCode as follow, scan } from '.'
import { loginApi, mallQrLoginApi } from '@/features/accounts/api'
import { dialogs } from '@/kit/dialogs'
import { topPage } from '@/kit/pages'
import { scanner } from '@/kit/scanner'
import { openApp, sentTo, trouble } from '@test/app'
import { openScreen, screens, systems } from '@sandbox/scan/screens'
import type { World } from '@sandbox/machinery/world'

/**
 * The feature keeps its own copy of this text private, so the two must be changed together.
 */
const OUTDATED = '二维码过期！请刷新二维码'
let world: World
// Vitest takes a function returned from this hook as a cleanup; `void` makes it return nothing.
beforeEach(() => void ({ world } = openApp('/pages/my/changePassword')))

/** Follows a code, and answers what it asks before it signs in elsewhere. */
async function followCode(text: string, names?: Parameters<typeof follow>[1], isWanted = true) {
  const followed = follow(text, names)
  // Matching and asking run before the first `await` of `follow`, so the question is already
  // there. Awaiting `followed` before answering would never end.
  const question = dialogs.modals[0]
  question?.answer(isWanted)
  await followed
  return question?.content
}

test.each([
  ['desktop', '基层治理', '登录基层治理成功！'],
  ['mall', '积分商城', '积分商城登录成功！'],
  ['worker', '澄川', '登录澄川成功！'],
] as const)('a code of %s signs in there, once, and only whoever wants it', async (system, name, success) => {
  // The blank and the line break check the trimming: without it the word before "?" would not
  // equal the rule's word.
  const code = ` ${openScreen(world, system)}\n`
  const question = await followCode(code, ['desktop', 'mall', 'worker'], false)
  expect(question).toBe(`确认在另一台设备上登录${name}？`)
  expect(world.calls).toEqual([])
  await followCode(code, ['desktop', 'mall', 'worker'])
  expect(dialogs.toast).toBe(success)
  expect([...screens(world).values()]).toMatchObject([{ system, user: expect.any(String) }])
  await followCode(code, ['desktop', 'mall', 'worker'])
  expect(dialogs.toast).toBe(OUTDATED)
})

// Only the prefix is cut out, so "my " before it stays part of the id. `worker` takes every text
// and therefore stands last.
test.each([
  ['com.orvanta.lumo/addFriend/im-7', '/pages/common/userCard/index', 'im-7'],
  ['my com.orvanta.lumo/addFriend/im-7', '/pages/common/userCard/index', 'my im-7'],
  ['com.orvanta.lumo/joinGroup/g?1', '/pages/common/groupCard/index', 'g?1'],
])('%s opens a card', async (text, path, sourceID) => {
  await followCode(text, ['userCard', 'groupCard', 'worker'])
  expect(topPage()).toMatchObject({ path, query: { sourceID, isScan: 'true' } })
})

test('the poster of an activity leads to signing in there', async () => {
  await followCode('https://elsewhere.example/?keyId=7&type=volunteerActivity')
  expect(topPage()).toMatchObject({
    path: '/grassrootsGovernance/volunteersManage/activity/myActivityDetail',
    query: { id: '7', isScan: 'true' },
  })
  expect(sentTo(world, loginApi.confirmLogin)).toEqual([])
})

test('the code on a photo opens its check', async () => {
  await followCode('{"type":"antifake","data":"wm-7"}', ['desktop', 'photo', 'worker'])
  expect(topPage()).toMatchObject({ path: '/watermark/watermark', query: { guid: 'wm-7' } })
  expect(sentTo(world, loginApi.confirmLogin)).toEqual([])
})

// All of these end in `withId`. "jczlUuid" has no "?" and gives an empty id; "jfsc?..?x" splits
// into three parts, of which ".." is the id.
test.each(['..', '.', '', 'jczlUuid', 'jczlUuid?..', 'jfsc?..?x', 'https://noodles.example/menu'])(
  'the text %j signs in nowhere, and nobody is asked about it',
  async (text) => {
    expect(await followCode(text, ['desktop', 'mall', 'worker'])).toBeUndefined()
    expect(dialogs.toast).toBe(OUTDATED)
    expect(world.calls).toEqual([])
  },
)

test('texts travel as one segment, and only a caller who knows a code follows it', async () => {
  // `mall` isn't among the names, so its rule is not asked and `worker` sends the whole text as a
  // code.
  await followCode('jfsc?a/../b', ['desktop', 'worker'])
  expect(sentTo(world, loginApi.confirmLogin)).toEqual([{ code: 'jfsc?a/../b' }])
  expect(sentTo(world, mallQrLoginApi.markLoginQrcode)).toEqual([])
})

test('a confirmation that gets no reply says nothing', async () => {
  // The lost reply rejects inside `tell` before its toast, and `followCode` only logs the
  // rejection.
  trouble(world, loginApi.confirmLoginJczl, { lost: true })
  await followCode(openScreen(world, 'desktop'), ['desktop'])
  expect(dialogs.toast).toBe('')
})

test('a phone without a camera says so, and the user may give up', async () => {
  const scanned = scan(['worker'])
  await screen.findByText('没有可用的相机')
  scanner.answer!(systems.desktop.prefix)
  ;(await screen.findByRole('button', { name: '确定' })).click()
  await scanned
  expect(dialogs.toast).toBe(OUTDATED)
  const next = scan(['worker'])
  ;(await screen.findAllByLabelText('返回')).at(-1)!.click()
  await next
  // The one call is the confirmation of the first scan; leaving the scanner adds none.
  expect(world.calls).toHaveLength(1)
})
