/*
 * Plays help records through the whole app: writing them, choosing persons, keeping drafts, and
 * opening pictures and voice notes. A test starts a world of sample data, opens a page in some
 * role, acts through the visible texts, and then checks the screen or the requests the world
 * received. Faults and delays are arranged with `trouble` before the action that should meet them.
 * Pages opened on the same world see what was written there before.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap } from '@test/hands'
import { addPicture, startUpload } from '@test/pictures'
import { needHelpPersons } from '@sandbox/care/records'
import { helpRecords } from '@sandbox/helping/records'
import { userByRole } from '@sandbox/prefecture/users'
import { fileStores } from '@/backend/files'
import { earlyWarningApi } from '@/features/warnings/api'
import { dialogs } from '@/kit/dialogs'
import { pressBack, relaunch, topPage } from '@/kit/pages'
import { helpRecordApi } from '../api'

const PAGES = '/grassrootsGovernance/worker/needHelPersonnel'
const search = async (text: string) =>
  fireEvent.update(await screen.findByPlaceholderText('请正确输入手机号、身份证号进行查询'), text)

test('a grid member writes about two persons, and the record stands with each of them, in the area and in his own', async () => {
  const world = startWorld()
  const writer = userByRole(world, 'wg_02')
  const persons = needHelpPersons(world)
  const one = persons.find(({ reGridId }) => reGridId === writer.current.orgId)!
  // Somebody the writer does not answer for, so the test also covers a choice beyond his own
  // charges.
  const other = persons.findLast(
    ({ responsiblePeopleList }) =>
      !responsiblePeopleList.some(({ targetUserId }) => targetUserId === writer.id),
  )!
  const reader = as(world, writer)

  reader.open(`${PAGES}/helpList`)
  await tap('帮扶')
  await tap('上传')
  // The checks come one at a time: the missing picture is named first, and the missing person once
  // a picture is there.
  expect(dialogs.toast).toBe('请上传帮扶照片（1-2张）')
  await addPicture()
  await tap('上传')
  expect(dialogs.toast).toBe('请选择帮扶对象')

  // A tick outlasts searches by either number, and the next opening.
  await fireEvent.click(screen.getByText('帮扶对象'))
  await search(one.mobile)
  await fireEvent.click(await screen.findByRole('checkbox', { name: new RegExp(one.name) }))
  // Half a number finds nobody: nine characters of the identity number give the empty notice, the
  // full number gives the person.
  await search(other.idCard.slice(0, 9))
  await screen.findByText('暂无相应记录,请正确输入手机号、身份证号进行查询')
  await search(other.idCard)
  await fireEvent.click(await screen.findByRole('checkbox', { name: new RegExp(other.name) }))
  await tap('确定')
  // Opened a second time, the picker has to list the earlier choice as selected, though the search
  // that found him is gone.
  await fireEvent.click(screen.getByText('帮扶对象'))
  await within(await screen.findByRole('list', { name: '已选' })).findByText(one.name)
  await tap('确定')

  await fireEvent.update(screen.getByPlaceholderText('请填写帮扶内容......'), '一起修好了屋顶')
  await fireEvent.click(screen.getByRole('radio', { name: '向好转化' }))
  await tap('上传')
  await screen.findByText('帮扶记录添加成功')
  // Matching against a list of one also proves that a single request went out for both persons.
  // Ids and names stand in the order of ticking, the names joined by a comma.
  expect(sentTo(world, helpRecordApi.addNeedHelp)).toMatchObject([
    {
      listFocusOnResidents: [one.id, other.id],
      focusOnResidentsName: `${one.name},${other.name}`,
      helpScoreRadio: '2',
      helpMeans: ['0'],
      gridId: writer.current.orgId,
    },
  ])
  // His own list is fresh when he comes back.
  await tap('确定')
  await tap(/一起修好了屋顶/)
  await screen.findByText(`${one.name}、${other.name}`)

  // Both lists are opened on the same world: one by the second person's id, the other by area for
  // today. The record has to appear in either.
  for (const list of [`personHelpList?id=${other.id}`, 'bizIdhelpList?today=true'] as const) {
    reader.open(`${PAGES}/${list}`)
    await screen.findByRole('button', { name: /一起修好了屋顶/ })
  }
})

test('a record about a given person needs no choice of persons; the prefecture’s secretary only reads', async () => {
  const { world } = openApp(`${PAGES}/addHelp?id=person-1`, 'wg_02')
  await addPicture()
  await fireEvent.update(screen.getByPlaceholderText('请填写帮扶内容......'), '送药上门')
  await fireEvent.click(screen.getByRole('radio', { name: '趋于平稳' }))
  expect(screen.queryByText('帮扶对象')).toBeNull()
  await tap('上传')
  await screen.findByText('帮扶记录添加成功')
  // With the person given by the address, his id is sent and the name stays empty.
  expect(sentTo(world, helpRecordApi.addNeedHelp)).toMatchObject([
    { listFocusOnResidents: ['person-1'], focusOnResidentsName: '' },
  ])

  as(world, 'zhoujizongzhizhongxin_01').open(`${PAGES}/personHelpList?id=person-1`)
  // Waiting for the record first gives the next check its meaning: on a page still loading, the
  // button would be absent anyway.
  await screen.findByRole('button', { name: /送药上门/ })
  expect(screen.queryByRole('button', { name: '帮扶' })).toBeNull()
})

test('whoever sends his form while its photo is still on its way is told at once what else is missing', async () => {
  openApp(`${PAGES}/addHelp?id=person-1`, 'wg_02')
  // Leaves the upload pending, so the first tap on send meets a form with an unfinished picture
  // and no text.
  await startUpload()
  await tap('上传')
  expect(dialogs.toast).toBe('请填写帮扶内容')
  // The label is still there after the toast, which shows that the complaint did not wait for the
  // picture.
  expect(screen.getByLabelText('上传中')).toBeTruthy()
  await fireEvent.update(screen.getByPlaceholderText('请填写帮扶内容......'), '送药上门')
  await fireEvent.click(screen.getByRole('radio', { name: '趋于平稳' }))
  await tap('上传')
  await screen.findByText('帮扶记录添加成功')
})

test('a visit that took place on a day to come is asked about', async () => {
  const { world } = openApp(`${PAGES}/addHelp?id=person-1`, 'wg_02')
  await addPicture()
  await fireEvent.update(screen.getByPlaceholderText('请填写帮扶内容......'), '送药上门')
  await fireEvent.click(screen.getByRole('radio', { name: '趋于平稳' }))
  await fireEvent.click(screen.getByText('帮扶时间'))
  await fireEvent.click(await screen.findByText('2099'))
  await tap('下一步')
  await tap('确定')
  await tap('上传')
  // Choosing the year 2099 puts the visit in the future whatever the current date. The question
  // holds the sending back, and declining it must leave the list of requests empty.
  await screen.findByText(/^帮扶时间2099-.*还没有到/)
  await tap('取消')
  expect(sentTo(world, helpRecordApi.addNeedHelp)).toEqual([])
})

test('a visit that was written down on a later day also tells that day, by which its list is searched', async () => {
  const world = startWorld()
  const record = helpRecords(world).find(({ stableObjects }) => stableObjects.length)!
  // Set before the page opens, so that the day of the visit and the day of writing differ and the
  // card has to show both.
  record.taskEndTime = '2025-03-04 10:00:00'
  as(world, 'wg_02').open(`${PAGES}/personHelpList?id=${record.stableObjects[0]!.id}`)
  await screen.findByRole('button', {
    name: new RegExp(`帮扶时间.*2025-03-04.*填报时间.*${record.createdDate.slice(0, 10)}`),
  })
})

test('a record whose time was chosen is there again after a reload, without a question', async () => {
  openApp(`${PAGES}/addHelp?id=person-1`, 'wg_02')
  await fireEvent.update(await screen.findByPlaceholderText('请填写帮扶内容......'), '送药上门')
  await fireEvent.click(screen.getByText('帮扶时间'))
  await tap('下一步')
  await tap('确定')
  // Moves the clock on by a minute, so the chosen time no longer equals the present one when the
  // form comes back. The draft must still return without the offer to clear it.
  vi.setSystemTime(Date.now() + 60_000)
  await reloadApp()
  await screen.findByDisplayValue('送药上门')
  expect(screen.queryByText('清空重填')).toBeNull()
})

test('who visits somebody after a lost warning about him is asked about the warning only where he warns', async () => {
  const SERVICES = '/grassrootsGovernance/needHelpPersonnel/hookUp'
  const { world } = openApp(`${SERVICES}/index?pageTitle=挂钩帮扶对象预警`, 'cun_role1')
  const { name } = needHelpPersons(world).find(({ id }) => id === 'person-1')!
  const open = () => tap(new RegExp(`${name}.*帮扶来源`))
  await open()
  await fireEvent.click(await screen.findByText('村社区内未发现当事人'))
  // The warning gets no answer, and its form stays behind as a draft with an unsettled sending.
  trouble(world, earlyWarningApi.launchEarlyWarning, { lost: true })
  await tap('发出预警')
  await screen.findByText(/不会重复提交/)

  // The same list under another title leads to the help form instead of the warning form; the
  // draft belongs to the latter.
  relaunch(`${SERVICES}/index?pageTitle=挂钩帮扶对象开展帮扶`)
  await fireEvent.click(await screen.findByRole('checkbox'))
  await open()
  await screen.findByPlaceholderText('请填写帮扶内容......')
  // Gives a dialog that opens with the page time to appear, since an empty list checked too early
  // would prove nothing.
  await nextTick()
  expect(dialogs.modals).toEqual([])
  relaunch(`${SERVICES}/index?pageTitle=挂钩帮扶对象预警`)
  await open()
  await tap('继续')
  // Continuing restores the reason ticked before the loss, not just an empty form.
  await screen.findByRole('radio', { name: '村社区内未发现当事人', checked: true })
})

test('files are what their lists say, and what this phone can’t show opens for another app', async () => {
  const world = startWorld()
  const record = {
    stableObjects: [],
    imageFiles: [{ id: 'picture-1', name: '帮扶照片' }],
    otherFiles: [{ id: 'picture-2', name: '录音.amr' }],
  }
  trouble(world, helpRecordApi.viewDynamicDetailNew, { data: record })
  as(world, 'wg_02').open(`${PAGES}/viewDetail?id=1`)
  const path = () => topPage()!.path
  const isReader = () => expect.poll(path).toBe('/pages/common/plugin_android_reader')

  // The failure to load is fired by hand. After it, a tap on the picture leads to the reader page
  // instead of a preview.
  await fireEvent.error(await screen.findByAltText('图片1'))
  await tap('图片1')
  await isReader()
  pressBack()
  // A rejected `play` with this name stands for a format the player cannot handle; the note then
  // takes the same way as the picture.
  const unknown = new DOMException('no such sound', 'NotSupportedError')
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValueOnce(unknown)
  await tap('语音1')
  await isReader()
})

test('a voice note that is slow to come begins once for two taps, and not at all once its page was left', async () => {
  const world = startWorld()
  const otherFiles = [1, 2].map((note) => ({ id: `picture-${note}`, name: `${note}.mp3` }))
  trouble(world, helpRecordApi.viewDynamicDetailNew, { data: { stableObjects: [], otherFiles } })
  const download = { row: { name: `${fileStores.governance.download}:fileId` } }
  // Sets up one delay of 50 ms for either note, so the taps below fall while a download is still
  // running.
  for (const _ of otherFiles) trouble(world, download, { delay: 50 })
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  as(world, 'wg_02').open(`${PAGES}/viewDetail?id=1`)
  await tap('语音1')
  await tap('语音1')
  await vi.waitFor(() => expect(play).toHaveBeenCalled())
  await tap('语音2')
  pressBack()
  // 100 ms outlast the second note's delay of 50 ms. Had leaving the page not stopped it, the
  // count below would be two.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(play).toHaveBeenCalledTimes(1)
})
