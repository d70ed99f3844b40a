/*
 * Tests groups, members, forwarding, friends and faces through the real pages, against a sandbox
 * world. `openContacts` signs the user in and gives two colleagues a phone each; what the user
 * does is then checked on those phones, and what they do is checked on the user's pages. Pages
 * stack up in the document, so the helpers look only at the one on top and wait until it shows
 * what is sought. Most effects arrive by events, which is why expectations are polled and seldom
 * read at once.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { GroupMemberRole, navigateToDesignatedConversation, SessionType, store } from '@/features/messaging'
import { tryLogin } from '@/features/messaging/session'
import { openPage, packed, pick, pressBack, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { openLink } from '@/ui/openLink'
import { as, openApp, reachBottom, reloadApp, startWorld } from '@test/app'
import { connectMessaging } from '@test/chats'
import { imIdOf, startPhone, type TestPhone } from '@test/messaging'
import { userByRole, users, type User } from '@sandbox/prefecture/users'

/**
 * The tests start here, and here the user also lands once a group he had open is dissolved or
 * left.
 */
const TAB = '/pages/conversation/conversationList/index'
const { Nomal, Admin } = GroupMemberRole

/** The app of a township's director, and two colleagues of other units with a phone each. */
async function openContacts() {
  // Silences `info` and `warn`, which would otherwise fill the test output.
  for (const method of ['info', 'warn'] as const)
    vi.spyOn(console, method).mockImplementation(() => undefined)
  const { world, user } = openApp(TAB)
  connectMessaging(world)
  await tryLogin()
  // The group's name in the list shows that the user's conversations have arrived before the
  // phones sign in.
  await screen.findByText('平安建设工作群')
  // Index for index, a phone belongs to the colleague at the same place: `phones[0]` to
  // `colleagues[0]`. The tests rely on this throughout. `as const` makes both tuples, so their
  // elements need no check for undefined.
  const colleagues = [userByRole(world, 'wg_02'), userByRole(world, 'xianshizongzhizhongxin_03')] as const
  const phones = [startPhone(world), startPhone(world)] as const
  await Promise.all(phones.map((phone, index) => phone.signIn(colleagues[index]!)))
  return { world, user, colleagues, phones }
}

/** The page on top; those below stay in the document. */
const page = () => within([...document.querySelectorAll<HTMLElement>('.page')].at(-1)!)
type Shown = ReturnType<typeof page>
/** Waits for something on the page that is on top by then. */
const seen = <Found>(look: (shown: Shown) => Found) => waitFor(() => look(page()))
/**
 * `getByText` throws when the words are missing or stand there more than once, so this waits until
 * they match exactly one element.
 */
const text = (words: string) => seen((shown) => shown.getByText(words))
const tap = async (words: string) => fireEvent.click(await text(words))
const switchOf = (name: string) => seen((shown) => shown.getByRole('switch', { name }))
/**
 * Looks in the whole document and not just in the page on top, unlike the helpers around it.
 */
const answerYes = async () => fireEvent.click(await screen.findByText('确定'))
/**
 * A name may appear several times on a page; the first one counts, and it has to stand inside a
 * button. The button itself is returned, so a test can also read `disabled`.
 */
const rowOf = (name: string) => seen((shown) => shown.getAllByText(name)[0]!.closest('button')!)
const search = async (placeholder: string, words: string) =>
  fireEvent.update(await seen((shown) => shown.getByPlaceholderText(placeholder)), words)

/** A group that the first colleague owns and the user belongs to. */
async function openGroup(phone: TestPhone, members: User[], roles: GroupMemberRole[] = []) {
  // Roles go by position and default to `Nomal`: members `[user, a, b]` with roles `[Admin]` make
  // the user an admin and the others ordinary members. The phone that calls becomes the owner and
  // is not listed.
  const { groupID } = await phone.call(
    'createGroup',
    { groupName: '走访小组', groupType: 0 },
    members.map((member, index) => ({ userID: imIdOf(member), roleLevel: roles[index] ?? Nomal })),
  )
  // The group reaches the user's store by an event, and the chat can be opened only after that.
  await waitFor(() => expect(store.storeGroupList.map((group) => group.groupID)).toContain(groupID))
  await navigateToDesignatedConversation(groupID, SessionType.Group)
  // Pages opened next depend on the user's own role, so nobody goes on before his membership in
  // this very group is loaded.
  await waitFor(() => expect(store.storeCurrentMemberInGroup.groupID).toBe(groupID))
  return groupID
}

test('a group is founded with people of three units, whose ticks outlast a search', async () => {
  const { user, colleagues, phones } = await openContacts()
  openPage('/pages/common/createGroup/index2')
  // Ticked in the full list, before any search. The two searches below replace that list, and the
  // tick has to last.
  await fireEvent.click(await rowOf('郭静'))
  for (const { name } of colleagues) {
    await search('搜索全部联系人', name)
    // Waits until the results have replaced the former list. Otherwise `rowOf` could find the
    // colleague in the old rows, which are about to go.
    await waitFor(() => expect(page().queryByText('郭静')).toBeNull())
    await fireEvent.click(await rowOf(name))
  }
  await tap('完成')
  await waitFor(() => expect(topPage()!.path).toBe('/pages/conversation/chating/index'))
  expect(store.storeCurrentConversation.showName).toBe(`${user.name}发起的群聊`)
  // The user, 郭静 and the two colleagues.
  await waitFor(() => expect(store.storeCurrentGroup.memberCount).toBe(4))
  // Exactly one event for each phone: a second would mean that the group was founded or joined
  // twice.
  for (const phone of phones) await expect.poll(() => phone.told('onJoinedGroupAdded')).toHaveLength(1)
})

test('colleagues are those of the unit that the user acts in, also after a change', async () => {
  const world = startWorld()
  // Both users open the page in one world, one after the other. `colleagues` in `colleagues.ts`
  // keeps the list it has loaded together with the id of its organisation, and asks again when
  // that id differs.
  for (const role of ['xiangjizongzhizhongxin_06', 'xianshizongzhizhongxin_03']) {
    const { user } = as(world, role).open('/pages/common/createGroup/index2')
    await screen.findAllByText(user.name)
  }
})

test('people who share a name with thousands are drawn as the user reaches them', async () => {
  const { world } = openApp('/tencent_im/TUI-Addressbook/addressbook')
  await screen.findByText(/^共\d+位联系人$/)
  const [known] = users(world).values()
  // Copies of one real user with ids `xia-0` to `xia-519`. The ids must differ, since lists tell
  // their rows apart by them.
  for (let id = 0; id < 520; id++) users(world).set(`xia-${id}`, { ...known!, id: `xia-${id}`, name: '夏荷' })
  await search('搜索全部联系人', '夏荷')
  await fireEvent.submit(page().getByPlaceholderText('搜索全部联系人'))
  // The first portion holds 500 of the 520; reaching the bottom brings the other 20.
  await seen((shown) => expect(shown.getAllByText('夏荷')).toHaveLength(500))
  await reachBottom()
  await text('共520位联系人')
})

test('settings follow what the owner does on another phone', async () => {
  const { user, phones } = await openContacts()
  const [owner] = phones
  const groupID = await openGroup(owner, [user])
  openPage('/pages/conversation/groupSettings/index')
  // Two members: the owner, who founded the group, and the user.
  await text('走访小组 (2)')
  const ofManagers = ['全体禁言', '群成员权限', '群主管理权转让', '解散群聊']
  // Filters the fixed list, so the titles come in its order and not in that of the page. The
  // comparisons below can therefore be exact.
  const shown = () => ofManagers.filter((title) => page().queryByText(title))
  expect(shown()).toEqual([])
  // An assertion in itself, as `getByText` throws when the button is missing.
  page().getByText('退出群聊')

  await owner.call('setGroupInfo', groupID, { groupName: '走访二组' })
  await text('走访二组 (2)')
  await owner.call('setGroupMemberRoleLevel', groupID, imIdOf(user), Admin)
  // An admin gets the first two entries; handing over and dissolving the group stay with the
  // owner.
  await waitFor(() => expect(shown()).toEqual(['全体禁言', '群成员权限']))
  const mute = page().getByRole('switch', { name: '全体禁言' })
  await fireEvent.click(mute)
  // It says what the server says.
  expect(mute.getAttribute('aria-checked')).toBe('false')
  await waitFor(() => expect(mute.getAttribute('aria-checked')).toBe('true'))
  // The owner's phone hears of the mute as a group whose status has become 3. After the group is
  // dissolved it is 2.
  await expect.poll(() => owner.told('onGroupInfoChanged').at(-1)).toMatchObject({ status: 3 })
  await owner.call('transferGroupOwner', groupID, imIdOf(user))
  // Ownership has passed to the user, so all four entries appear without the page being opened
  // again.
  await waitFor(() => expect(shown()).toEqual(ofManagers))

  await tap('解散群聊')
  await answerYes()
  await waitFor(() => expect(topPage()!.path).toBe(TAB))
  await expect.poll(() => owner.told('onGroupInfoChanged').at(-1)).toMatchObject({ status: 2 })
})

test('whoever is removed while he has the settings open can only put the chat away', async () => {
  const { user, phones } = await openContacts()
  const groupID = await openGroup(phones[0], [user], [Admin])
  openPage('/pages/conversation/groupSettings/index')
  // Makes sure that the page has drawn the admin's view before he is removed. Without this wait,
  // the checks below could pass on a page that never offered anything.
  await switchOf('全体禁言')
  await phones[0].call('kickGroupMember', groupID, '', [imIdOf(user)])
  await waitFor(() => expect(page().queryByText('群聊名称')).toBeNull())
  expect((page().getByLabelText('群头像') as HTMLButtonElement).disabled).toBe(true)
  await tap('退出群聊')
  await answerYes()
  await waitFor(() => expect(topPage()!.path).toBe(TAB))
  // Leaving a group he no longer belongs to must still take its conversation off the list.
  expect(store.storeConversationList.map((conversation) => conversation.groupID)).not.toContain(groupID)
})

// Columns: what the member list is opened for, the user's role, and who cannot be ticked. An admin
// who removes members can tick neither the owner, nor himself, nor another admin; for a call only
// he himself is out, and for a mention nobody is.
test.each([
  ['Kickout', Admin, ['owner', 'self', 'admin']],
  ['CallInvite', Nomal, ['self']],
  ['ChooseAt', Nomal, []],
] as const)('who can be ticked: %s', async (type, role, greyed) => {
  const { world, user, colleagues, phones } = await openContacts()
  const member = [...users(world).values()].find(({ name }) => name === '郭静')!
  // The order of these keys is the order of the result, so the expected lists above must follow
  // it: owner, self, admin, member.
  const people = { owner: colleagues[0], self: user, admin: colleagues[1], member }
  // `[role, Admin]` covers the user and the second colleague; 郭静 has no entry and becomes an
  // ordinary member.
  const groupID = await openGroup(phones[0], [user, colleagues[1], member], [role, Admin])
  openPage('/pages/conversation/groupMemberList/index', { type, groupID })
  await rowOf(member.name)
  // Gives the key of each greyed row and an empty string for the others, which are filtered out
  // afterwards. `Promise.all` keeps the order whichever row is found first.
  const disabled = await Promise.all(
    Object.entries(people).map(async ([key, { name }]) => ((await rowOf(name)).disabled ? key : '')),
  )
  expect(disabled.filter(Boolean)).toEqual(greyed)
})

test('a whole group can be called, also when not all find room', async () => {
  const { user, colleagues, phones } = await openContacts()
  // Everybody but the user and the two colleagues, compared as objects and not by id.
  const others = [...users(phones[0].phone.world).values()].filter(
    (person) => person !== user && !colleagues.includes(person),
  )
  // Ten belong to the group: the owner, the user and eight others. The eight are ticked below, and
  // the page must count them all.
  const groupID = await openGroup(phones[0], [user, ...others.slice(0, 8)])
  const call = { type: 'CallInvite', groupID, callMediaType: 'video' } as const
  openPage('/pages/conversation/groupMemberList/index', call)
  for (const { name } of others.slice(0, 8)) await fireEvent.click(await rowOf(name))
  await text('已选择：8人')
})

test('members are removed, and who is left is seen before the way back', async () => {
  const { user, colleagues, phones } = await openContacts()
  const groupID = await openGroup(phones[0], [user, colleagues[1]], [Admin])
  openPage('/pages/conversation/groupMemberList/index', { type: 'Kickout', groupID })
  await fireEvent.click(await rowOf(colleagues[1].name))
  await tap('移除')
  await answerYes()
  // The event on the colleague's own phone proves that the server removed her, not merely that her
  // row went away.
  await expect.poll(() => phones[1].told('onJoinedGroupDeleted')).toHaveLength(1)
  await waitFor(() => expect(page().queryByText(colleagues[1].name)).toBeNull())
  // After the removal the list of members is on top. One step back from there leads to the chat,
  // so the page for removing no longer lies in between.
  await waitFor(() => expect(topPage()!.title).toBe('群成员'))
  pressBack()
  expect(topPage()!.path).toBe('/pages/conversation/chating/index')
})

test('who has removed several members is asked about nothing more', async () => {
  const { world, user, colleagues, phones } = await openContacts()
  const member = [...users(world).values()].find(({ name }) => name === '郭静')!
  const others = [colleagues[1], member]
  const groupID = await openGroup(phones[0], [user, ...others], [Admin])
  // Goes the way a user does, from the list of members through its menu. The chat, the list and
  // the page for removing then lie on each other.
  openPage('/pages/conversation/groupMemberList/index', { type: 'Preview', groupID })
  await rowOf(member.name)
  await fireEvent.click(page().getByRole('button', { name: '更多' }))
  await fireEvent.click(await screen.findByText('移除群员'))
  for (const { name } of others) await fireEvent.click(await rowOf(name))
  await tap('移除')
  await answerYes()
  // Nothing presses back here and no second dialog is answered: after the one confirmation the
  // chat has to come up by itself.
  await waitFor(() => expect(topPage()!.path).toBe('/pages/conversation/chating/index'))
})

test('nobody is let into a group behind a link, but from the list of its members', async () => {
  const { user, colleagues, phones } = await openContacts()
  const groupID = await openGroup(phones[0], [user])
  const { name } = colleagues[1]
  // The same purpose and group as in the allowed way below, but opened from a link. The page shows
  // a notice in place of the people.
  openLink(`${location.origin}/#/pages/common/contactChoose/index?type=Invite&groupID=${groupID}`)
  await screen.findByText(/请返回后从列表中重新打开/)
  openPage('/pages/conversation/groupMemberList/index', { type: 'Preview', groupID })
  await rowOf(user.name)
  await fireEvent.click(page().getByRole('button', { name: '更多' }))
  await fireEvent.click(await screen.findByText('邀请群员'))
  await search('搜索', name)
  await fireEvent.click(await rowOf(name))
  await tap('确认')
  // `toMatchObject` compares the length of arrays too, so the colleague must have been told of
  // exactly this one group.
  await expect.poll(() => phones[1].told('onJoinedGroupAdded')).toMatchObject([{ groupID }])
})

test('mentions go to whoever asked for them, in the order of ticking', async () => {
  const { user, colleagues, phones } = await openContacts()
  const groupID = await openGroup(phones[0], [user])
  // Not awaited yet: the promise settles only when the user has chosen, so waiting here would stop
  // the test before the first tick.
  const answered = pick('/pages/conversation/groupMemberList/index', { type: 'ChooseAt', groupID })
  for (const { name } of [user, colleagues[0]]) await fireEvent.click(await rowOf(name))
  // Ticking 所有人 ends the choice; no button is tapped before the answer arrives.
  await fireEvent.click(await rowOf('所有人'))
  const ids = (await answered)!.map(({ userID }) => userID)
  // Everybody stands in the answer as the id `AtAllTag`, after the two ticked before.
  expect(ids).toEqual([imIdOf(user), imIdOf(colleagues[0]), 'AtAllTag'])
})

test('a message is forwarded to a colleague and a group, whom a reload leaves chosen', async () => {
  const { user, colleagues, phones } = await openContacts()
  // Owned by the second colleague, so a message to the group arrives on `phones[1]`, while the
  // first colleague gets his directly.
  await openGroup(phones[1], [user])
  const message = { contentType: 101, content: '明天下雨' }
  openPage('/pages/common/contactChoose/index', { type: 'ForWard', forwardMessage: packed(message as never) })
  await search('搜索', colleagues[0].name)
  await fireEvent.click(await rowOf(colleagues[0].name))
  // Reloads between the two ticks. The colleague chosen before must still be among the receivers,
  // though the search that found him is gone.
  await reloadApp()
  await tap('按群聊选')
  await fireEvent.click(await rowOf('走访小组'))
  await tap('确认')
  await screen.findByText('转发成功')
  // Who does not wait for the way back is not asked whether he gives it up.
  pressBack()
  expect(topPage()!.path).toBe('/pages/conversation/chating/index')
  // The same text has to reach both phones, one through the single chat and one through the group.
  for (const phone of phones)
    await expect.poll(() => phone.told('onRecvNewMessages').flat().at(-1)?.content).toBe('明天下雨')
})

test('somebody is found by his number, asked, and becomes a friend; he can be blocked', async () => {
  const { user, colleagues, phones } = await openContacts()
  const [stranger, phone] = [colleagues[1], phones[1]]
  openPage('/pages/common/searchUserOrGroup/index', { isSearchGroup: false })
  // A number that matches nobody has to say so, and leave the field usable for the next search.
  await search('请输入账号或手机号', '100')
  await tap('搜索：100')
  await text('暂无搜索结果')
  await text('可用账号或手机号搜索好友')
  // Puts spaces into the number as copied text often has them: `12345678901` becomes `123 4567
  // 8901`. The search must find the person all the same.
  const copied = stranger.account.replace(/(\d{3})(\d{4})/, '$1 $2 ')
  await search('请输入账号或手机号', copied)
  await tap(`搜索：${copied}`)
  await text('语音电话')
  await tap('添加好友')
  await tap('发送')
  await expect
    .poll(() => phone.told('onFriendApplicationAdded'))
    .toMatchObject([{ fromUserID: imIdOf(user) }])
  // The other side accepts on his own phone, whereupon the user's page offers what only friends
  // can do.
  await phone.call('acceptFriendApplication', { toUserID: imIdOf(user), handleMsg: '' })
  await tap('个人资料')
  const black = await switchOf('加入黑名单')
  await fireEvent.click(black)
  // The switch turns only after the answer, so waiting for it ensures that the block is in force
  // before the friend writes.
  await waitFor(() => expect(black.getAttribute('aria-checked')).toBe('true'))
  // `write` returns the message's id, by which the failure is recognised on the sender's phone.
  const refused = phone.write('在吗', { user })
  await expect.poll(() => phone.told('sendMessageFailed').at(-1)?.clientMsgID).toBe(refused)
})

test('whoever takes the name of a colleague is still known by his own', async () => {
  const { colleagues, phones } = await openContacts()
  const [taker, bearer] = colleagues
  // From here on both colleagues bear the same nickname, and only the note under it can tell them
  // apart.
  await phones[0].call('setSelfInfo', { nickname: bearer.name, userID: imIdOf(taker) })
  const isTold = async (colleague: User, note: RegExp) => {
    openPage('/pages/common/userCard/index', { sourceID: imIdOf(colleague) })
    // The id comes first because the heading is the same on both cards: it proves that the card on
    // top belongs to the right person.
    await text(imIdOf(colleague))
    // Both lookups share one callback, so they are tried again together until heading and note
    // stand there at once.
    await seen((shown) => [shown.getByRole('heading', { name: bearer.name }), shown.getByText(note)])
  }
  // The bearer's note has nothing but digits and spaces before the unit. That of the taker begins
  // with his own name, which gives the borrowed one away.
  await isTold(bearer, /^[\d ]*松岭县综治中心$/)
  await isTold(taker, new RegExp(`^${taker.name} 王家湾村`))
})

test('applications that were looked at count no more', async () => {
  const { user, colleagues, phones } = await openContacts()
  // The sandbox may already hold applications, so the test counts from what it finds.
  const before = store.storeUnHandleFriendApplicationNum
  await phones[1].call('addFriend', { toUserID: imIdOf(user), reqMsg: '您好' })
  await waitFor(() => expect(store.storeUnHandleFriendApplicationNum).toBe(before + 1))
  openPage('/pages/contact/applicationList/index', { applicationType: 'NewFriend' })
  await text(colleagues[1].name)
  pressBack()
  await waitFor(() => expect(store.storeUnHandleFriendApplicationNum).toBe(0))
  // What was looked at is stored under the user's own id and covers the older applications as well
  // as the new one.
  expect(storage.get(`${imIdOf(user)}_accessedFriendApplications`)).toHaveLength(before + 1)
})

/** The phone's next chooser answers with this picture. */
const nextPicture = (name: string) =>
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementationOnce(function (this: HTMLInputElement) {
    // `files` is a getter on the prototype, so an own property is defined over it. A plain array
    // stands in for the `FileList`.
    Object.defineProperty(this, 'files', { value: [new File([name], name, { type: 'image/jpeg' })] })
    // Calls the handler directly, so only one assigned to `onchange` is heard; a listener added
    // with `addEventListener` would not be.
    this.onchange!(new Event('change'))
  })

test('a face that is held up on its way holds up no other, and goes to its own group unless a later one has', async () => {
  const { user, phones } = await openContacts()
  const [owner] = phones
  // Kept before `fetch` is replaced, or the replacement would call itself.
  const sandbox = fetch
  const pictures = ['river', 'hill', 'bridge']
  // Holds one function per waiting upload, in the order in which they reach the server. Calling it
  // lets that upload go on.
  const held: (() => void)[] = []
  vi.stubGlobal('fetch', async (url: string, options?: RequestInit) => {
    // Reading the chosen picture yields the next word in place of an image, so each upload can be
    // recognised later by its content.
    if (url.startsWith('blob:')) return new Response(pictures.shift())
    if (url.endsWith('/third/upload')) await new Promise<void>((goOn) => held.push(goOn))
    return sandbox(url, options)
  })
  async function changeFaces(count: number) {
    // Each call founds a group of its own and opens its settings over the former page, whose
    // upload is still waiting.
    const groupID = await openGroup(owner, [user], [Admin])
    openPage('/pages/conversation/groupSettings/index')
    for (let left = count; left; left--) {
      // Must come before the click, since it answers just one chooser, the next.
      nextPicture('face.jpg')
      await fireEvent.click(await seen((shown) => shown.getByLabelText('群头像')))
    }
    return groupID
  }
  // The faces that the owner's phone was told of, in order, each with its group. The address is
  // fetched again to get the word that was uploaded.
  const faces = () =>
    Promise.all(
      owner
        .told('onGroupInfoChanged')
        .filter(({ faceURL }) => faceURL)
        .map(async ({ groupID, faceURL }) => [groupID, await (await fetch(faceURL)).text()]),
    )

  const first = await changeFaces(1)
  const second = await changeFaces(2)
  // All three have set off while none is finished: river for the first group, hill and then bridge
  // for the second.
  await expect.poll(() => held).toHaveLength(3)
  // The last one goes first, and its arrival is awaited so that the order of the events is
  // certain.
  held[2]!()
  await expect.poll(faces).toEqual([[second, 'bridge']])
  held[1]!()
  held[0]!()
  // Hill, released after bridge, never appears because its group already has a later face. River
  // still reaches the first group, although another group's settings are on top by now.
  await expect.poll(faces).toEqual([
    [second, 'bridge'],
    [first, 'river'],
  ])
})

test('a file that is no picture does not become a face, and the user is told', async () => {
  await openContacts()
  // The file contains just its own name as text; only its extension and type say that it is a
  // picture.
  nextPicture('broken.jpg')
  openPage('/pages/profile/selfInfo/index')
  await tap('头像')
  await screen.findByText('上传失败')
  // The failed attempt must leave the user's own record as it was, besides showing the message.
  expect(store.storeSelfInfo.faceURL).toBe('')
})
