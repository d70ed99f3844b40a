/*
 * Runs the dispatch pages in the app against a sandbox backend and checks what the commander sees
 * and what the backend holds afterwards. Each test begins with `openMessages`, which gives the
 * `world` that `trouble` spoils and `messaging` looks into. A trouble has to be set before the
 * request that shall meet it. The tests then act through visible texts and labels, and judge by
 * pages, groups and sent requests.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { mapCentre } from '@/backend/map'
import { goBack, openPage, topPage } from '@/kit/pages'
import { reloadApp, sentTo, trouble } from '@test/app'
import { openMessages } from '@test/chats'
import { tap, write } from '@test/hands'
import { messaging } from '@sandbox/messaging/messaging'
import { commandMeetingApi, locationRecordApi } from '../api'

test('a refused record of the meeting keeps the group, and the next try makes it what the form says by then', async () => {
  const { world, user } = await openMessages()
  const { groups } = messaging(world)
  const before = groups.size
  // One refusal is spent on one request: the later tries in this test get through without being
  // reset.
  trouble(world, commandMeetingApi.addCommandMeeting, { refuse: '服务繁忙' })
  trouble(world, locationRecordApi.getUserListByPositionSQL, { refuse: '请稍后再试' })
  openPage('/emergencycommand/create-group/create', { ...mapCentre, meter: 5000 })

  // Nobody is left out because the list didn't come.
  await screen.findByText('请稍后再试')
  expect(screen.queryByText('附近没有值班人员')).toBeNull()
  await fireEvent.click(screen.getByText('重新加载'))
  // Taken before anybody is removed, so its length stays the full number. With 5 found and 2
  // removed, 3 members and the commander make 4, which is `removals.length - 1`.
  const removals = await screen.findAllByLabelText(/移除/)
  await fireEvent.click(removals[0]!)
  const create = screen.getByText('创建调度工作组', { selector: 'form button' })
  await fireEvent.click(create)
  await screen.findByText(/群已建好，但登记失败/)
  // A Map keeps the order of insertion, so the last value is the newest group.
  expect([...groups.values()].at(-1)!.info.groupName).toBe(`${user.name}发起的群聊`)
  await write('请填写调度工作组名称', '山上救援')
  // Asked for anew, because `removals[0]` belongs to the person who has already been removed.
  await fireEvent.click(screen.getAllByLabelText(/移除/)[0]!)
  await fireEvent.click(create)

  await waitFor(() => expect(topPage()!.path).toBe('/emergencycommand/index'))
  // The address carries `group_` before the id, while `groups` is keyed by the bare id.
  const groupId = topPage()!.query.conversationID!.replace('group_', '')
  expect(groups.size).toBe(before + 1)
  // Those who were left, and the commander.
  expect(groups.get(groupId)!.members.size).toBe(removals.length - 1)
  expect(groups.get(groupId)!.info.groupName).toBe('山上救援')
  // `toMatchObject` also compares the length of an array, so a second registered meeting would
  // fail here.
  expect(sentTo(world, commandMeetingApi.addCommandMeeting)).toMatchObject([
    { groupId, meetingName: '山上救援' },
  ])
  goBack()
  expect(topPage()!.path).toBe('/pages/conversation/conversationList/index')
})

test('a meeting whose reply was lost with the app is the same one at the next try', async () => {
  const { world } = await openMessages()
  const { groups } = messaging(world)
  const before = groups.size
  openPage('/emergencycommand/create-group/create', { ...mapCentre, meter: 5000 })
  await screen.findAllByLabelText(/移除/)
  await write('请填写调度工作组名称', '河边抢险')
  trouble(world, commandMeetingApi.addCommandMeeting, { unheard: true })
  await tap('创建调度工作组')
  await screen.findByText(/不会重复提交/)
  // What was in memory is gone after this, so the next try can know the earlier one only from what
  // was kept outside it.
  await reloadApp()
  await tap('继续')
  await screen.findAllByLabelText(/移除/)
  await tap('创建调度工作组')
  await waitFor(() => expect(topPage()!.path).toBe('/emergencycommand/index'))
  expect(groups.size).toBe(before + 1)
})

test('a commander without groups reads so, also where their list comes as null', async () => {
  const { world } = await openMessages()
  trouble(world, commandMeetingApi.getCommandMeetingList, { data: { content: null } })
  openPage('/emergencycommand/index2')
  await screen.findByText('暂无调度工作组')
})

test('without a position, or without an answer, the tap that creates looks again', async () => {
  const { world } = await openMessages()
  const phone = vi.fn<Geolocation['getCurrentPosition']>((_found, failed) =>
    failed!({ code: 2 } as GeolocationPositionError),
  )
  Object.defineProperty(navigator, 'geolocation', {
    configurable: true,
    value: { getCurrentPosition: phone, watchPosition: () => 1, clearWatch: () => undefined },
  })
  openPage('/emergencycommand/index2')
  const create = await screen.findByRole('button', { name: /^创建调度工作组/ })
  // The failed look must be over before the phone gets its new answer, or the first look would
  // already succeed.
  await waitFor(() => expect(phone).toHaveBeenCalledOnce())

  phone.mockImplementation((found) =>
    found({ coords: { latitude: mapCentre.lat, longitude: mapCentre.lng } } as GeolocationPosition),
  )
  // The first tap now finds a position but gets no list; the second has to ask again.
  trouble(world, locationRecordApi.getUserListByPositionSQL, { refuse: '请稍后再试' })
  await fireEvent.click(create)
  await screen.findByText('请稍后再试')
  await fireEvent.click(create)
  await screen.findByText(/当前范围共[1-9]\d* 人/)
  expect(screen.queryByText(/您附近没有工作人员/)).toBeNull()
})

test('the map shows whoever is on duty, and nobody where he went off', async () => {
  const { world } = await openMessages()
  // X takes the longitude and Y the latitude, as in `LocationRecord`.
  const { lat: geometryGaoDeWktY, lng: geometryGaoDeWktX } = mapCentre
  const place = { geometryGaoDeWktY, geometryGaoDeWktX }
  trouble(world, locationRecordApi.getUserListByPositionSQL, {
    data: [
      { ...place, name: '周敏', tencentId: 'im-on', dutyStatus: 0 },
      { ...place, name: '吴刚', tencentId: 'im-off', dutyStatus: 1 },
    ],
  })
  openPage('/emergencycommand/index2')
  // The exact text matters: a label that also named the colleague off duty would match the
  // pattern, but not this.
  expect((await screen.findByText(/周敏/)).textContent).toBe('周敏')
})
