/*
 * Puts the messaging pages to work on a wrapped plugin whose answers and events are stripped of
 * empty values. The mock wraps the real `createPlugin` on both sides: events pass through `raise`
 * on their way to the phone, answers through `answering` on their way to the caller. Both share
 * `done`, which ties a withheld deletion event to the answer that waits for it. The test then
 * removes a chat, checks an announcement, clears a history and uploads two files at once.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { navigateToDesignatedConversation, SessionType, store, uploadFile } from '@/features/messaging'
import type { Phone } from '@/kit/messaging/phone'
import { openPage } from '@/kit/pages'
import { openMessages } from '@test/chats'
import { imIdOf, startPhone } from '@test/messaging'
import { userByRole } from '@sandbox/prefecture/users'

/** A plugin of another maker: it leaves out what is empty, and tells less. */
vi.mock(import('@/kit/messaging/plugin'), async (load) => {
  const { createPlugin } = await load()
  // Falsy values count, so 0, false and '' go as well as null; an empty object stays.
  const isEmpty = (value: unknown) => !value || (Array.isArray(value) && !value.length)
  // The reviver drops a property by returning undefined: '{"a":0,"b":[1]}' becomes '{"b":[1]}'.
  // Text that begins with neither bracket passes unchanged.
  const thin = (text: unknown) =>
    typeof text === 'string' && /^[[{]/.test(text)
      ? JSON.stringify(JSON.parse(text, (_, value: unknown) => (isEmpty(value) ? undefined : value)))
      : text
  const untold = ['onConversationDeleted', 'onMessageDeleted']
  /** It answers when all is done, and doesn't tell of it besides. */
  let done = () => {}
  const raise =
    (phone: Phone): Phone['raise'] =>
    (event, { operationID: _, ...payload }) => {
      const fields = Object.entries(payload).map(([name, value]) => [name, thin(value)])
      if (untold.includes(event)) return done()
      phone.raise(event, Object.fromEntries(fields) as typeof payload)
    }
  type Plugin = ReturnType<typeof createPlugin>
  type Method = (...args: unknown[]) => unknown
  const answering =
    (name: string, method: Method): Method =>
    (...args) => {
      const callback = args.at(-1)
      if (typeof callback !== 'function') return thin(method(...args))
      // The promise has to exist before the method runs, since the event that resolves it may come
      // during the call. For other names this is false, and awaiting that holds nothing up.
      const isDone = /^clear|^deleteConv/.test(name) && new Promise<void>((resolve) => (done = resolve))
      // '[]' is handled apart because `thin` would turn it into undefined instead of text.
      const answer = async (result: { data: string }) => {
        await isDone
        ;(callback as Method)({ ...result, data: result.data === '[]' ? 'null' : thin(result.data) })
      }
      return method(...args.slice(0, -1), answer)
    }
  return {
    createPlugin: (phone) =>
      Object.fromEntries(
        Object.entries(createPlugin({ ...phone, raise: raise(phone) })).map(([name, method]) => [
          name,
          answering(name, method as Method),
        ]),
      ) as unknown as Plugin,
  }
})

const tap = async (words: string) => fireEvent.click((await screen.findAllByText(words)).at(-1)!)

test('a plugin that leaves out what is empty and tells less does', async () => {
  const { world, user } = await openMessages()
  const colleague = userByRole(world, 'wg_02')
  const phone = startPhone(world)
  await phone.signIn(colleague)
  const group = { groupName: '走访小组', groupType: 0 } as const
  const { groupID } = await phone.call('createGroup', group, [{ userID: imIdOf(user), roleLevel: 3 }])
  phone.write('下午三点走访', { groupID })
  const row = (await screen.findByText('下午三点走访')).closest<HTMLElement>('.van-swipe-cell')!
  await fireEvent.click(within(row).getByText('移除'))
  await waitFor(() => expect(screen.queryByText('下午三点走访')).toBeNull())

  phone.write('改到四点', { groupID })
  await navigateToDesignatedConversation(groupID, SessionType.Group)
  // The history must be filled first, or the empty list expected after clearing would prove
  // nothing.
  await waitFor(() => expect(store.storeHistoryMessageList).not.toHaveLength(0))
  openPage('/pages/conversation/groupAnnouncement/index')
  await tap('编辑')
  // Seven characters 40 times make 280, over the limit of 200, so the page must refuse before it
  // asks for confirmation.
  await fireEvent.update(await screen.findByPlaceholderText('请编辑群公告'), '请在周五前报送'.repeat(40))
  await tap('完成')
  await screen.findByText('最多200字，已写280字')
  screen.getByText('280/200')
  expect(screen.queryByText(/该公告会通知全部群成员/)).toBeNull()
  openPage('/pages/conversation/groupSettings/index')
  await tap('清空聊天记录')
  await tap('确定')
  await waitFor(() => expect(store.storeHistoryMessageList).toHaveLength(0))

  // The first of two is read more slowly.
  const sandbox = fetch
  const files = ['river', 'bridge']
  // Contents are handed out in the order of reading, and 'river' arrives 50 ms late, so 'bridge'
  // overtakes it. Other addresses go to the fetch kept above, which had to be taken before the
  // stub replaced it.
  vi.stubGlobal('fetch', async (url: string, options?: RequestInit) => {
    if (!url.startsWith('blob:')) return sandbox(url, options)
    const file = files.shift()
    if (file === 'river') await new Promise((resolve) => setTimeout(resolve, 50))
    return new Response(file)
  })
  const addresses = await Promise.all([uploadFile(new Blob()), uploadFile(new Blob())])
  const stored = await Promise.all(addresses.map(async (address) => (await fetch(address)).text()))
  expect(stored).toEqual(['river', 'bridge'])
})
