/*
 * Plays the intake of disputes through the app's pages against a simulated world: saving a
 * mediation, archiving a dispute, reporting it up. A test changes records of that world, opens a
 * page as one of its users, taps and writes as he would, and then reads the records, the calls
 * sent and the page on top. A trouble has to be set before the tap whose call it shall hit. Many
 * tests ask the same of a slow, lost or refused reply: nothing may be stored twice, and nothing
 * written may vanish unnoticed. The drafts lie in `storage` under 'written', and an empty list
 * there means that none is left over.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { findOnMap, tap, write } from '@test/hands'
import { addPicture, startUpload } from '@test/pictures'
import { detailsOf, disputes, mediationsOf } from '@sandbox/disputes/records'
import { advice } from '@sandbox/law-outreach/advice'
import { residents } from '@sandbox/prefecture/residents'
import { userByRole } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import { fileStores } from '@/backend/files'
import { pfqjAdviceApi } from '@/features/law-outreach/api'
import { openPage, pressBack, topPage, unpacked, type PageAddress } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { disputesApi } from './api'
import type { DisputeDraft } from './records'

/**
 * Common start of the intake pages: `index` is the form, and `saveRecord`, `finishFiles` and
 * `reportCenter` are the pages that lead on from it.
 */
const ROOM = '/disputesResolvePlatform/resolveReport'
const MEDIATOR = 'cun_role6'

/** A dispute that the mediator has saved for later. */
function saved(world = startWorld()) {
  // Status -1 is the mark of a dispute saved for later. What is returned are the live records of
  // the world, so a test can change them before a page reads them, and can read from them
  // afterwards what was stored.
  const { id } = userByRole(world, MEDIATOR)
  const dispute = disputes(world).find(({ userId, status }) => userId === id && status === -1)!
  return { world, dispute, details: detailsOf(world, dispute) }
}

type Found = (position: object) => void
/**
 * Has the shape of a browser position, where accuracy is a radius in metres: 2500 is a rough guess
 * and 20 a good fix.
 */
const at = (latitude: number, longitude: number, accuracy: number) => ({
  coords: { latitude, longitude, accuracy },
})
/**
 * The two functions decide when a position arrives: at once, or later through a callback that the
 * test has kept. `configurable: true` is needed for the clean-up, since a property defined without
 * it could not be deleted and this phone would stay for the tests that follow.
 */
function givePhone(getCurrentPosition: (found: Found) => unknown, watchPosition: (found: Found) => number) {
  const geolocation = { getCurrentPosition, watchPosition, clearWatch() {} }
  Object.defineProperty(navigator, 'geolocation', { configurable: true, value: geolocation })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'geolocation'))
}

// Each row is one way on from the form: what is filled in, which message follows, what the call
// must carry and what becomes of the record. `opType` goes with the page: '3' for a saved
// mediation, '1' for archiving, '2' for reporting up.
test.each([
  {
    page: 'saveRecord',
    // The content is written once and must go out twice, as `mediateResult` and as `result`. The
    // day is compared by its pattern, so that the test does not depend on when it runs.
    fill: async () => {
      await write('请填写调解地点', '村委会')
      await write('请填写调解内容', '约定明日再谈')
      await tap('保存本次调解记录')
    },
    says: '本次调解记录保存成功！',
    sent: {
      opType: '3',
      mediateFailVO: {
        address: '村委会',
        mediateResult: '约定明日再谈',
        result: '约定明日再谈',
        parties: '',
      },
      mediateSuccessVO: { agreementContent: '', mediateDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/) },
    },
    becomes: { status: -1 },
  },
  {
    page: 'finishFiles',
    // The text of the agreement serves as `result` too. The photo has to be added before the last
    // tap, since the report must carry exactly one file.
    fill: async () => {
      await write('请填写协议内容', '围墙十日内拆除')
      await tap(/^履行方式/)
      await tap('限期履行')
      await addPicture()
      await tap('办结归档')
    },
    says: '本条矛盾纠纷办结归档成功！',
    sent: {
      opType: '1',
      mediateFailVO: { address: '', recorder: '' },
      mediateSuccessVO: {
        agreementContent: '围墙十日内拆除',
        result: '围墙十日内拆除',
        performTypeValueDesc: '限期履行',
        mediateOrg: '王家湾村',
        parties: '王明李&#强',
        partiesRespondent: '王明李&#强',
        files: [expect.any(String)],
      },
    },
    becomes: { status: 0, flowStatus: 2 },
  },
  {
    page: 'reportCenter',
    // No mediation is told here, so `mediateDate` must be empty in both reports, while the parties
    // are still filled in from the dispute.
    fill: async () => {
      await write('请填写未能化解的原因', '分歧过大')
      await tap('上报乡镇综治中心')
    },
    says: '本条矛盾纠纷上报成功！',
    sent: {
      opType: '2',
      disputesInfoVO: { failureResolveCause: '分歧过大', failureResolveCauseImages: '' },
      mediateFailVO: { participant: '王明李&#强', parties: '王明李&#强', mediateDate: '' },
      mediateSuccessVO: { agreementContent: '', mediateDate: '' },
    },
    becomes: { status: 1, flowStatus: 1, currFlowStageDesc: '乡镇综治中心研判分流' },
  },
])('$page stores the dispute with what became of it', async ({ page, fill, says, sent, becomes }) => {
  const { world, dispute, details } = saved()
  // Fixed names make the joined text predictable: 王明 and 李&#强 become 王明李&#强, without a separator.
  // The signs & and # have a meaning of their own in an address, so the name also shows that
  // nothing is cut off on the way from page to page.
  details.applicantPartiesList.forEach((party, index) => (party.name = ['王明', '李&#强'][index]!))
  details.regionCode = '990821'
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  await tap({ saveRecord: '+ 添加调解记录', finishFiles: '办结归档', reportCenter: /^上报/ }[page]!)
  await expect.poll(() => topPage()!.path).toBe(`${ROOM}/${page}`)
  // Copied before anything is filled in, because `details.files` is the live list and grows by the
  // photo of an agreement. The dispute itself must be sent with the earlier ids only.
  const files = details.files.map(({ id }) => id)
  await fill()
  await screen.findByText(says)

  // The list has one entry, so a second call would fail the test as well. Only the row for
  // `reportCenter` brings a `disputesInfoVO`; spreading the missing one of the other rows adds
  // nothing.
  expect(sentTo(world, disputesApi.saveDisputesTemporary)).toMatchObject([
    {
      ...sent,
      disputesInfoVO: {
        ...sent.disputesInfoVO,
        id: dispute.id,
        address: details.address,
        regionCode: '990821',
        files,
      },
    },
  ])
  expect(dispute).toMatchObject(becomes)
  // The photo of an agreement stands in the record.
  expect(details.files.slice(files.length)).toHaveLength(page === 'finishFiles' ? 1 : 0)
  // Once the step is stored, its page has to close without another tap.
  await expect.poll(() => topPage()!.path).not.toBe(`${ROOM}/${page}`)
})

test('the county of a place goes along also when it comes after its reporter has gone on', async () => {
  const { world, dispute } = saved()
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  await findOnMap('王家湾村卫生室')
  // The lookup that tells the region of the chosen place takes 3.5 seconds, so its answer comes
  // when the reporter is already on the next page.
  world.troubles.set('/v3/geocode/regeo', [{ delay: 3500 }])
  await tap('确定')
  await tap(/^上报/)
  await write('请填写未能化解的原因', '分歧过大')
  // Waits until the late code has reached the draft, as the report could otherwise leave before
  // it. The value is JSON inside JSON, hence the escaped quote in the pattern.
  await expect.poll(() => JSON.stringify(storage.get('written'))).toMatch(/"regionCode":"\\"99/)
  await tap('上报乡镇综治中心')
  await screen.findByText('本条矛盾纠纷上报成功！')
  expect(detailsOf(world, dispute).regionCode).toBe('990821')
})

test('a dispute is stored where the phone found itself at last, also after its reporter has gone on', async () => {
  const { world, dispute, details } = saved()
  // Without an address and coordinates of its own the dispute has to take its place from the
  // phone.
  Object.assign(details, { address: '', geometryWktY: undefined, geometryWktX: undefined })
  let see: Found = () => {}
  // The first answer is 2500 metres rough. The watch keeps its callback in `see`, so the test can
  // send a better position at a moment of its choice; 1 stands for the id of the watch.
  givePhone(
    (found) => found(at(27.03, 109.02, 2500)),
    (found) => ((see = found), 1),
  )
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  await screen.findByDisplayValue('岚江州松岭县云溪乡王家湾村')
  await write('请填写纠纷基本情况', '为地界争执')
  await tap(/^上报/)
  await write('请填写未能化解的原因', '分歧过大')
  // The exact position, 20 metres, arrives only now, with the reporter on the page for the reason
  // and no longer on the form.
  see(at(27.4, 109.5, 20))
  // The draft has to hold the new address before the last tap. `[^}]+` keeps the match within one
  // object of the JSON.
  await expect.poll(() => JSON.stringify(storage.get('written'))).toMatch(/address[^}]+白杨镇/)
  await tap('上报乡镇综治中心')
  await screen.findByText('本条矛盾纠纷上报成功！')
  expect(detailsOf(world, dispute)).toMatchObject({
    address: expect.stringContaining('白杨镇'),
    geometryWktY: 27.4,
  })
})

test('a saved dispute keeps its place, though the phone was not sure of it a moment ago', async () => {
  const { world, dispute, details } = saved()
  // Held in a variable that the phone reads anew at each question, so that it can give another
  // place for the second page.
  let here = at(27.03, 109.02, 700)
  givePhone(
    (found) => found(here),
    () => 1,
  )
  as(world, MEDIATOR).open(`${ROOM}/index` as PageAddress)
  const address = '岚江州松岭县云溪乡王家湾村'
  await screen.findByDisplayValue(address)
  // The saved dispute gets the very address that the new form has just shown for a position 700
  // metres rough. A doubt remembered for that address must not pass over to the saved one.
  Object.assign(details, { address, geometryWktY: 27.03, geometryWktX: 109.02 })
  // The phone now knows an exact but different place. If the page asked it again, latitude 27.4
  // would replace the saved 27.03.
  here = at(27.4, 109.5, 20)
  openPage(`${ROOM}/index`, { id: dispute.id })
  await screen.findByDisplayValue(details.applyContent)
  await tap('+ 添加调解记录')
  await expect.poll(() => topPage()!.path).toBe(`${ROOM}/saveRecord`)
  expect(unpacked<DisputeDraft>(topPage()!.query.disputesInfo)).toMatchObject({
    address,
    coordinate: { lat: 27.03 },
  })
})

test('a dispute that is left while its photo travels is there again', async () => {
  const { world, dispute } = saved()
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  await write('请填写纠纷基本情况', '为地界争执')
  // The upload takes 100 milliseconds, which leaves it under way while the page is left.
  world.troubles.set(fileStores.governance.upload, [{ delay: 100 }])
  await startUpload()
  await tap(/^上报/)
  pressBack()
  await tap('离开')
  expect(topPage()!.path).not.toContain(ROOM)
  // Opened again under the same id, the form offers the kept draft, and 继续 brings back the text.
  openPage(`${ROOM}/index`, { id: dispute.id })
  await tap('继续')
  await screen.findByDisplayValue('为地界争执')
})

test('of two parties with one name the tapped one goes', async () => {
  const { world, dispute, details } = saved()
  for (const party of details.applicantPartiesList) party.name = '王明'
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  // Both buttons bear the same name, so the second is picked by its position. The id of the first
  // party must be the one that remains, which fails if parties are removed by name.
  await fireEvent.click((await screen.findAllByRole('button', { name: '移除王明' }))[1]!)
  await tap('+ 添加调解记录')
  await expect.poll(() => topPage()!.path).toBe(`${ROOM}/saveRecord`)
  expect(unpacked<DisputeDraft>(topPage()!.query.disputesInfo)!.applicantIdList).toEqual([
    details.applicantPartiesList[0]!.id,
  ])
})

test('a dispute that is completed keeps what did not arrive', async () => {
  const world = startWorld()
  const dispute = disputes(world).find(
    ({ status, happenRegionCode, reportStatusCategory }) =>
      status === 2 && happenRegionCode === '990821100001' && !reportStatusCategory,
  )!
  const details = detailsOf(world, dispute)
  // Only the lists tell what these are.
  const [photo, film, note] = ['现场照片', '录像一', '录音一'].map((name, index) => [
    { id: `picture-${index + 1}`, name },
  ])
  Object.assign(details, {
    failureResolveCause: '分歧过大',
    failureResolveCauseImageList: photo,
    failureResolveCauseVideoList: film,
    failureResolveCauseAudioList: note,
  })
  // A deep copy, because `details` is the live record and changes with the submission. The
  // expectation below is built from this earlier state.
  const before = structuredClone(details)
  // Only the first reading of the dispute is lost; the one after 重新加载 gets through.
  trouble(world, disputesApi.getDisputesDetail, { lost: true })
  // One trouble for each file, so that none of the downloads arrives and the files can only be
  // kept by their ids.
  for (const _ of details.files)
    trouble(world, { row: { name: '/file-record/download/:fileId' } }, { lost: true })
  as(world, 'xiangjizongzhizhongxin_06').open(`${ROOM}/updateInfo?id=${dispute.id}` as PageAddress)

  await screen.findByText('网络连接失败，请检查网络后重试')
  // As long as the dispute has not been read there must be no way to submit, since the form has
  // nothing of it to send back.
  expect(screen.queryByRole('button', { name: '提交' })).toBeNull()
  await tap('重新加载')
  await write('请填写纠纷基本情况', '界桩已找到')
  await tap('提交')
  await screen.findByText('提交成功！')
  // `toEqual` compares the whole record: apart from the corrected text all must be as before, also
  // the files that never arrived. Just the names in the three lists of the failure may differ,
  // their ids may not.
  expect(detailsOf(world, dispute)).toEqual({
    ...before,
    applyContent: '界桩已找到',
    failureResolveCauseImageList: [{ id: 'picture-1', name: expect.any(String) }],
    failureResolveCauseVideoList: [{ id: 'picture-2', name: expect.any(String) }],
    failureResolveCauseAudioList: [{ id: 'picture-3', name: expect.any(String) }],
  })
})

test('a dispute whose steps could not be read says so, and shows them after another try', async () => {
  const world = startWorld()
  const dispute = disputes(world).find(
    ({ status, happenRegionCode }) => status === 2 && happenRegionCode === '990821100001',
  )!
  // Only the timeline is lost. The number of the dispute must still appear, beside a message that
  // offers another try.
  trouble(world, disputesApi.getTimeline, { lost: true })
  as(world, 'xiangjizongzhizhongxin_06').open(
    `/disputesResolvePlatform/viewDetail/viewDetail?id=${dispute.id}` as PageAddress,
  )
  await screen.findByText(dispute.registNo)
  await screen.findByText('网络连接失败，请检查网络后重试')
  await tap('重新加载')
  await expect.poll(() => screen.queryByText(/网络连接失败/)).toBeNull()
  await screen.findByRole('heading', { name: '办理情况' })
})

test('the steps of a dispute stand there, the last one first, also while the dispute itself is refused', async () => {
  const world = startWorld()
  const [dispute] = disputes(world)
  const recordTime = '2026-05-02 09:00:00'
  // Two entries share one time and the middle one has none, so sorting by time cannot give the
  // expected order. The page has to turn the list around: 登记, 任务办理, 催办 becomes 催办, 任务办理, 登记.
  const entries = [
    { status: 2201, description: '登记', recordTime },
    { status: 2101, nodeFeatureDesc: '任务办理', targetOrgName: '云溪乡派出所' },
    { status: 2201, description: '催办', recordTime },
  ]
  trouble(world, disputesApi.getDisputesDetail, { refuse: '系统繁忙' })
  trouble(world, disputesApi.getTimeline, { data: { timeline: entries } })
  as(world, 'xiangjizongzhizhongxin_06').open(
    `/disputesResolvePlatform/viewDetail/viewDetail?id=${dispute!.id}` as PageAddress,
  )
  await tap('查看更多办理情况')
  await screen.findByText('系统繁忙')
  const steps = within(screen.getAllByRole('list')[0]!).getAllByRole('listitem')
  expect(steps.map((step) => step.querySelector('b')!.textContent)).toEqual(['催办', '任务办理', '登记'])
})

test('only a resident can apply for mediation', async () => {
  const { world } = openApp('/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant', MEDIATOR)
  // The same sort of number is accepted for a respondent in the next test; for an applicant it has
  // to be refused before any call is made.
  await write('请输入证件号码', 'MMR1234567')
  await write('请输入姓名', '吴敏')
  await write('请输入联系电话', '13888880001')
  await tap('添加')
  await screen.findByText('身份证件号不正确')
  expect(sentTo(world, disputesApi.addPartiesPeopel)).toEqual([])
})

test('what an identity card has told of a party does not stand beside his passport', async () => {
  const { world } = openApp(
    '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addRespondent',
    MEDIATOR,
  )
  // A person the world knows as a resident: his number alone must bring up his name, which is what
  // the change of paper has to take away again.
  const [resident] = residents(world).values()
  await write('请输入证件号码', resident!.idCard)
  await screen.findByDisplayValue(resident!.name)
  await fireEvent.click(screen.getByText('证件类型'))
  await tap('护照')
  await expect.poll(() => screen.queryByDisplayValue(resident!.name)).toBeNull()
  const birthday = screen.getByPlaceholderText<HTMLInputElement>('请选择出生年月')
  expect(birthday.value).toBe('')
  // The picker is confirmed as it opens, which gives a birthday chosen by hand and no longer told
  // by the card. That one has to survive the next change of paper.
  await fireEvent.click(birthday)
  await tap('确定')
  await expect.poll(() => birthday.value).not.toBe('')
  const { value: day } = birthday
  // What was chosen beside one paper stays beside another.
  await fireEvent.click(screen.getAllByText('证件类型')[0]!)
  await tap('其他')
  // The number carries invisible marks of writing direction, small letters and spaces, as pasted
  // text may. It must be stored as MMR1234567.
  await write('请输入证件号码', '\u202dmmr 123 4567\u202c')
  await write('请输入姓名', '吴敏')
  await write('请输入联系电话', '13888880001')
  await tap('添加')
  // Tells the two sources apart: the birthday chosen by hand is sent, while the gender, which only
  // the card had told, is empty.
  await expect
    .poll(() => sentTo(world, disputesApi.addPartiesPeopel))
    .toMatchObject([{ certificateCode: 'MMR1234567', birthday: day, gender: '' }])
})

test('a passport tells no age, and the sex of a party is the chosen one', async () => {
  const { world, dispute, details } = saved()
  const [party] = details.applicantPartiesList
  // The number is no identity number from which a birthday could be read, so the age is shown as
  // ——. The gender is set in the record itself and has to appear from there.
  Object.assign(party!, { certificateCode: 'E12345678', gender: '女' })
  as(world, MEDIATOR).open(`/disputesResolvePlatform/viewDetail/viewDetail?id=${dispute.id}` as PageAddress)
  await tap(new RegExp(`^${party!.name}`))
  const age = await screen.findByText('——')
  expect(age.closest('[role=dialog]')!.textContent).toMatch(/性别：?女/)
})

test('the list of own disputes shows all where none waits', async () => {
  const { world, dispute } = saved()
  const { id } = userByRole(world, MEDIATOR)
  // Takes the status -1 from all disputes of this user, so that nothing waits for him and the list
  // has to show the finished ones by itself.
  for (const own of disputes(world)) if (own.userId === id) own.status = 0
  as(world, MEDIATOR).open(`${ROOM}/disputeRecord`)
  await tap(new RegExp(dispute.name))
  // A dispute with status 0 opens on `disputesView` and not on the form.
  expect(topPage()!.path).toBe(`${ROOM}/disputesView`)
  await screen.findByText(dispute.registNo)
})

test('a search among own disputes finds one that was reported up long ago, beside one that waits', async () => {
  const { world, dispute } = saved()
  // A dispute of somebody else that does not wait is given to the mediator, who then has one of
  // each kind. The list shows only the waiting one at first.
  const other = disputes(world).find(({ userId, status }) => userId !== dispute.userId && status !== -1)!
  other.userId = dispute.userId
  as(world, MEDIATOR).open(`${ROOM}/disputeRecord`)
  await screen.findByText(dispute.name)
  expect(screen.queryByText(other.name)).toBeNull()
  await write('请输入当事人名称或案件编号查询', '纠纷')
  await screen.findByText(other.name)
  screen.getByText(dispute.name)
  // The search has to widen the filter to 全部, as the older dispute would stay hidden under the
  // filter with which the list opened.
  screen.getByRole('button', { name: '筛选：全部' })
})

/**
 * Reads the page on top at each call, so that it can be handed to `expect.poll`.
 */
const path = () => topPage()!.path
const text = () => screen.findByPlaceholderText<HTMLTextAreaElement>('请填写纠纷基本情况')

/** Begins a new dispute above the list of the mediator's own. */
async function begin() {
  // The count is taken before anything is stored. `added` looks again at each call and cuts off
  // the known ones, so it also sees a dispute that arrives late.
  const { world } = openApp(`${ROOM}/disputeRecord`, MEDIATOR)
  const known = disputes(world).length
  await describe(world)
  return { world, added: () => disputes(world).slice(known) }
}
/**
 * Fills in a whole new dispute but stores nothing. It takes the first resident and the same words
 * each time, so two calls describe the same thing, which the test about equal disputes relies on.
 * The name has to appear before 添加 is tapped, as it comes from a lookup of the number.
 */
async function describe(world: World) {
  const [resident] = residents(world).values()
  openPage(`${ROOM}/index`)
  await write('请选择位置', '村口')
  await write('请填写纠纷基本情况', '为地界争执')
  await fireEvent.click(await screen.findByText('请选择纠纷发生地所属网格'))
  await fireEvent.click((await screen.findAllByText(/网格$/, { selector: 'article *' }))[0]!)
  await tap(/^纠纷类型/)
  await tap('邻里纠纷')
  await tap('+ 添加当事人信息')
  await write('请输入证件号码', resident!.idCard)
  await screen.findByDisplayValue(resident!.name)
  await tap('添加')
  await screen.findByRole('button', { name: `移除${resident!.name}` })
}
/**
 * Leaves the mediation written but not saved, so that a test can first set how the saving shall
 * end.
 */
async function mediate() {
  await tap('+ 添加调解记录')
  await expect.poll(path).toBe(`${ROOM}/saveRecord`)
  await write('请填写调解地点', '村委会')
  await write('请填写调解内容', '约定明日再谈')
}
/** Whoever has corrected a mediation that may be stored is asked whether there shall be two. */
async function saveOther() {
  await tap('保存本次调解记录')
  await tap('仍要提交')
}
/**
 * The button on the form and the one on the next page bear the same words. Waiting for the path
 * between them keeps the reason from being looked for on the form.
 */
async function reportUp() {
  await tap('上报乡镇综治中心')
  await expect.poll(path).toBe(`${ROOM}/reportCenter`)
  await write('请填写未能化解的原因', '分歧过大')
  await tap('上报乡镇综治中心')
}

test('a new dispute is registered once, also where a reload or a hasty way back comes between', async () => {
  const { world, added } = await begin()
  await mediate()
  await reloadApp()
  // The delay of 100 milliseconds lets the way back fall into the time in which the call is still
  // running.
  trouble(world, disputesApi.saveDisputesTemporary, { delay: 100 })
  await tap('保存本次调解记录')
  pressBack()
  // The id in the address ties the form to the stored dispute. Without it the report below would
  // register a second one.
  await expect.poll(() => topPage()!.query.id).toBeTruthy()
  expect((await text()).value).toBe('为地界争执')

  await tap('上报乡镇综治中心')
  await expect.poll(path).toBe(`${ROOM}/reportCenter`)
  await reloadApp()
  await write('请填写未能化解的原因', '分歧过大')
  await tap('上报乡镇综治中心')
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  expect(added()).toHaveLength(1)
  // After the report a new form must start empty and not take up the finished draft.
  openPage(`${ROOM}/index`)
  expect((await text()).value).toBe('')
})

/**
 * The message for a missing reply. It promises that sending again stores nothing twice, and the
 * tests below hold the app to that.
 */
const lost = () => screen.findByText(/不会重复提交/)

// In all three cases the mediation does get stored, but its user has not heard so when he goes on.
// `unheard` stores and drops the reply, and `delay` only holds it back.
test.each([
  ['takes another way after a lost reply', { unheard: true }, () => lost().then(pressBack)],
  [
    'looks in the list after a lost reply',
    { unheard: true },
    async () => {
      // Goes back over the form to the list and opens a form without an id. The draft offered
      // there is the only link to what was already stored.
      await lost()
      pressBack()
      pressBack()
      await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
      openPage(`${ROOM}/index`)
      await tap('继续')
      expect((await text()).value).toBe('为地界争执')
    },
  ],
  [
    'does not wait for the reply',
    { delay: 300 },
    async () => {
      // Goes back while the call still runs, which raises a question that 离开 answers.
      pressBack()
      await tap('离开')
    },
  ],
] as const)('whoever %s reports the same dispute up, with its mediation', async (_, how, goAway) => {
  const { world, added } = await begin()
  await mediate()
  trouble(world, disputesApi.saveDisputesTemporary, how)
  await tap('保存本次调解记录')
  await goAway()
  await reportUp()
  await screen.findByText('本条矛盾纠纷上报成功！')
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  // One dispute, one mediation and no draft: the report has found the dispute that the unheard
  // saving had made, and has not told the mediation again.
  expect(added()).toMatchObject([{ status: 1 }])
  expect(mediationsOf(world, added()[0]!)).toHaveLength(1)
  expect(storage.get('written')).toEqual([])
})

test('what arrives late of a mediation does not open a dispute again that was reported up meanwhile', async () => {
  const { world, added } = await begin()
  await mediate()
  // A whole second, so that the reply comes when the page for the report is already open.
  trouble(world, disputesApi.saveDisputesTemporary, { delay: 1000 })
  await tap('保存本次调解记录')
  pressBack()
  await tap('离开')
  await tap('上报乡镇综治中心')
  // Only from here on has the late reply arrived. The report that follows must leave status 1, and
  // nothing of the mediation may set it back to -1.
  await screen.findByText('本次调解记录保存成功！')
  await write('请填写未能化解的原因', '分歧过大')
  await tap('上报乡镇综治中心')
  await screen.findByText('本条矛盾纠纷上报成功！')
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  expect(added()).toMatchObject([{ status: 1 }])
})

test('who does not go on with a dispute is not asked about its mediation either', async () => {
  const { world } = await begin()
  await mediate()
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await tap('保存本次调解记录')
  await lost()
  pressBack()
  pressBack()
  openPage(`${ROOM}/index`)
  // 清空重填 drops the draft of the form, and the one of the mediation that hangs on it has to go too.
  await tap('清空重填')
  await expect.poll(() => storage.get('written')).toEqual([])
})

/**
 * The same words open the page and send it, so the first and the last tap differ only by what lies
 * on top.
 */
async function archive() {
  await tap('办结归档')
  await write('请填写协议内容', '围墙十日内拆除')
  await tap(/^履行方式/)
  await tap('限期履行')
  await tap('办结归档')
}

// The user sees the same message in both rows, but the world differs. `unheard` has stored the
// archiving, so the report is refused and status 0 stays. `lost` has stored nothing, so the report
// goes through and gives status 1.
test.each([
  ['was archived unheard is told as such', { unheard: true }, '操作失败：该矛盾纠纷已办结或已上报', 0],
  ['could not be archived is reported up', { lost: true }, '本条矛盾纠纷上报成功！', 1],
] as const)('a dispute that %s, when its user does that next', async (_, how, told, status) => {
  const { world, added } = await begin()
  trouble(world, disputesApi.saveDisputesTemporary, how)
  await archive()
  await lost()
  pressBack()
  await reportUp()
  await screen.findByText(told)
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  expect(added()).toMatchObject([{ status }])
})

test('an agreement with a photo that was corrected without a network, and then archived unheard, is told as archived', async () => {
  const { world, added } = await begin()
  // The first try stores nothing; the second, now with a photo, is stored without a reply.
  trouble(world, disputesApi.saveDisputesTemporary, { lost: true })
  await archive()
  await lost()
  await addPicture()
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await tap('办结归档')
  // No message tells that the second try has arrived, so the test looks into the world. It then
  // waits for 提交中 to go, as a tap during the sending would not count as a new try.
  await expect.poll(() => added()).toHaveLength(1)
  await expect.poll(() => screen.queryByText('提交中')).toBeNull()
  // Nothing was changed since the stored try, so the third must be told as a success and not as
  // coming too late.
  await tap('办结归档')
  await screen.findByText('本条矛盾纠纷办结归档成功！')
  expect(added()).toMatchObject([{ status: 0 }])
})

test('two disputes that are told in the same words are two', async () => {
  const { world, added } = await begin()
  await archive()
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  // The first dispute is finished and its success was heard. The same words told again are
  // therefore a new dispute and no repetition of a lost one.
  await describe(world)
  await archive()
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  expect(added()).toHaveLength(2)
})

test('of a dispute that is tried in several ways all that arrived counts, and nothing that was corrected before', async () => {
  const { world, added } = await begin()
  // Neither the archiving nor the first wording of the mediation reaches the world. Only the
  // corrected wording, sent further down, is stored, again without a reply.
  trouble(world, disputesApi.saveDisputesTemporary, { lost: true })
  await archive()
  await lost()
  pressBack()
  await mediate()
  trouble(world, disputesApi.saveDisputesTemporary, { lost: true })
  await tap('保存本次调解记录')
  await lost()
  await write('请填写调解内容', '约定后日再谈')
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await saveOther()
  await expect.poll(() => added()).toHaveLength(1)
  await expect.poll(() => screen.queryByText('提交中')).toBeNull()
  pressBack()
  // The first call learns what was stored.
  trouble(world, disputesApi.saveDisputesTemporary, {})
  // Troubles are used up in the order in which they were set. The empty one lets the first call
  // through, and this one hits the second, the report itself, which is stored but not heard.
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await reportUp()
  await expect.poll(() => added()).toMatchObject([{ status: 1 }])
  await expect.poll(() => screen.queryByText('提交中')).toBeNull()

  // The reason is changed after it was stored unheard, so it is not what the world holds. The user
  // must be told that his new words were not submitted.
  await write('请填写未能化解的原因', '分歧过大，双方都不同意重新丈量地界，也不愿再谈')
  await tap('上报乡镇综治中心')
  const told = within(await screen.findByRole('alertdialog'))
  told.getByText(/该矛盾纠纷已办结或已上报\s*您填写的内容没有提交/)
  await fireEvent.click(told.getByRole('button'))
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  // One mediation with the last wording: 约定明日再谈 never arrived and must not be made up for later.
  expect(mediationsOf(world, added()[0]!)).toMatchObject([{ result: '约定后日再谈' }])
  expect(storage.get('written')).toEqual([])
})

test('what is added to a dispute while its mediation travels unwaited for goes out with the next step', async () => {
  const { world, added } = await begin()
  await mediate()
  trouble(world, disputesApi.saveDisputesTemporary, { delay: 300 })
  await tap('保存本次调解记录')
  pressBack()
  await tap('离开')
  // Written while the mediation is still travelling. The late reply may give the form its id but
  // must not put the older text back.
  await write('请填写纠纷基本情况', '为地界争执，已经动手')
  await screen.findByText('本次调解记录保存成功！')
  expect((await text()).value).toBe('为地界争执，已经动手')
  await reportUp()
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  expect(added()).toMatchObject([{ status: 1 }])
  // The report has to carry the longer text, although the mediation had gone out with the shorter
  // one.
  expect(detailsOf(world, added()[0]!).applyContent).toBe('为地界争执，已经动手')
  expect(mediationsOf(world, added()[0]!)).toHaveLength(1)
})

test('a mediation that was corrected without a network is stored as it was told last, before its dispute is reported up', async () => {
  const { world, added } = await begin()
  await mediate()
  // Two rounds, and neither arrives. The second needs `saveOther`, because the text was corrected
  // after a try that may have been stored, and the app asks about that.
  for (const save of [() => tap('保存本次调解记录'), saveOther]) {
    trouble(world, disputesApi.saveDisputesTemporary, { lost: true })
    await save()
    await lost()
    await write('请填写调解内容', '约定后日再谈')
  }
  await expect.poll(() => screen.queryByText('提交中')).toBeNull()
  pressBack()
  await reportUp()
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  expect(added()).toMatchObject([{ status: 1 }])
  // The report up must first deliver the waiting mediation, once and in its last wording.
  expect(mediationsOf(world, added()[0]!)).toMatchObject([{ result: '约定后日再谈' }])
})

test('what somebody writes while his dispute is being archived stays, and he learns that it comes too late', async () => {
  const { world, added } = await begin()
  trouble(world, disputesApi.saveDisputesTemporary, { delay: 300 })
  await archive()
  pressBack()
  await tap('离开')
  // The archiving is still on its way and carries the older text, so these words can no longer
  // become part of it.
  await write('请填写纠纷基本情况', '为地界争执，已经动手')
  await screen.findByText('本条矛盾纠纷办结归档成功！')
  expect((await text()).value).toBe('为地界争执，已经动手')
  await reportUp()
  // The dispute has status 0 by now and the report is refused. The user hears why, and the drafts
  // are cleared, since nothing can be done with them any more.
  await screen.findByText('操作失败：该矛盾纠纷已办结或已上报')
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  expect(added()).toMatchObject([{ status: 0 }])
  expect(storage.get('written')).toEqual([])
})

test('a dispute that a colleague has changed meanwhile is looked at again before it is reported up', async () => {
  const { world, dispute, details } = saved()
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  await write('请填写纠纷基本情况', '双方约定周六再谈。')
  // Changed directly in the record after the page has read it, as a colleague would do from
  // another device.
  details.applyContent = '男方持刀上门，已报警。'
  await tap('上报乡镇综治中心')
  await screen.findByText('您填写期间，这条信息已被其他人更新，请核对后再提交')
  // 补充 joins both texts, the colleague's first and the user's own on a new line, and stays on the
  // form so that he can look at the result before he reports.
  await tap('补充')
  expect(path()).toBe(`${ROOM}/index`)
  expect((await text()).value).toBe('男方持刀上门，已报警。\n双方约定周六再谈。')

  await reportUp()
  await screen.findByText('本条矛盾纠纷上报成功！')
  expect(detailsOf(world, dispute).applyContent).toBe('男方持刀上门，已报警。\n双方约定周六再谈。')
})

test('a mediation whose reply was lost stands below its form, where its user looks for it', async () => {
  const { world, dispute } = saved()
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  await mediate()
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await tap('保存本次调解记录')
  await lost()
  // The selector looks among the listed records only, as the form above may hold the same words.
  await screen.findByText('约定明日再谈', { selector: 'dd, dd *' })
})

test('what a lost reply has stored of a dispute is no change of somebody else', async () => {
  const { world, dispute } = saved()
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  await write('请填写纠纷基本情况', '为地界争执')
  await mediate()
  // This saving also stores the corrected text of the dispute. From now on the record differs from
  // what the page had read, but by the user's own hand.
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await tap('保存本次调解记录')
  await lost()
  await write('请填写调解内容', '约定后日再谈')
  trouble(world, disputesApi.saveDisputesTemporary, { lost: true })
  await saveOther()
  await lost()
  await expect.poll(() => screen.queryByText('提交中')).toBeNull()
  pressBack()
  await write('请填写纠纷基本情况', '为地界争执，已经动手')
  // The report must go through at once, without the question about changes by others that the test
  // with the colleague expects.
  await reportUp()
  await screen.findByText('本条矛盾纠纷上报成功！')
  expect(detailsOf(world, dispute).applyContent).toBe('为地界争执，已经动手')
  // What he had corrected before is not forgotten.
  expect(mediationsOf(world, dispute)[0]).toMatchObject({ result: '约定后日再谈' })
  await expect.poll(() => storage.get('written')).toEqual([])
})

test('a mediation that is corrected after a lost reply is stored as well', async () => {
  const { world, added } = await begin()
  await mediate()
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await tap('保存本次调解记录')
  await lost()
  await write('请填写调解地点', '王家')
  await saveOther()
  await expect.poll(() => topPage()!.query.id).toBeTruthy()
  // Both stand there, the newest first: the one with 村委会 had been stored although its reply was
  // lost, and the correction was expressly sent as another.
  expect(mediationsOf(world, added()[0]!)).toMatchObject([{ address: '王家' }, { address: '村委会' }])
})

// One correction is made on the form and one on the page for the reason, so both ways to a second
// report are tried.
test.each([
  [
    'changes its risk',
    async () => {
      pressBack()
      await fireEvent.click(await screen.findByRole('radio', { name: '高' }))
      await reportUp()
    },
  ],
  [
    'adds a photo',
    async () => {
      await addPicture()
      await tap('上报乡镇综治中心')
    },
  ],
])(
  'whoever %s after his dispute was reported up unheard hears that it comes too late',
  async (_, correct) => {
    const { world, added } = await begin()
    trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
    await reportUp()
    await lost()
    await correct()
    await screen.findByText('操作失败：该矛盾纠纷已办结或已上报')
    // Level 3 is expected in both rows, also where no risk was touched, so it is the one stored
    // with the first report and the later choice has not got in.
    expect(added()).toMatchObject([{ status: 1, riskLevel: 3 }])
  },
)

test('what is added to a dispute after it was reported up unheard can be copied', async () => {
  const { world } = await begin()
  const more = '为地界争执，已经动手，一人擦伤送往卫生院'
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await reportUp()
  await lost()
  await expect.poll(() => screen.queryByText('提交中')).toBeNull()
  pressBack()
  await write('请填写纠纷基本情况', more)
  // The report page opens with its kept draft, and 继续 takes it up before the same words are tapped
  // again to send it.
  await tap('上报乡镇综治中心')
  await tap('继续')
  await tap('上报乡镇综治中心')
  await screen.findByText(/该矛盾纠纷已办结或已上报\s*您填写的内容没有提交/)
  const told = within(screen.getByRole('alertdialog'))
  // The refused text has to stand in the message itself, because the page closes once the message
  // is confirmed.
  told.getByText(more)
  await fireEvent.click(told.getByRole('button'))
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
})

test('a complaint without a place becomes a dispute at that of its grid, its parties stored once', async () => {
  const world = startWorld()
  const appeal = advice(world).find((row) => row.isAppeal && row.jcRegionCode.startsWith('990821100'))!
  // Takes address and grid from the complaint, so that the place can only come from the grid
  // chosen below.
  Object.assign(appeal, { address: null, jcRegion: null, gridId: null, gridName: null })
  as(world, 'xiangjizongzhizhongxin_06').open(`/application/pfqj/zxwtlz/toMDJF?id=${appeal.id}`)
  await write('请填写未能化解的原因', '双方各执一词')
  await fireEvent.click(await screen.findByText('所属网格'))
  await fireEvent.click((await screen.findAllByRole('button', { name: /^选择.+网格$/ }))[0]!)
  // Refuses the first submission after the parties were already stored. The reload then shows that
  // this is remembered beyond the life of the page.
  trouble(world, pfqjAdviceApi.workerToMDJF, { refuse: '系统维护' })
  await tap('+ 提交')
  await screen.findByText('提交失败：系统维护')
  await reloadApp()
  await tap('+ 提交')
  await screen.findByText('转矛盾纠纷成功！')
  // The number over both tries together: a second round of storing would double it.
  expect(sentTo(world, disputesApi.addPartiesPeopel)).toHaveLength(appeal.partiesList!.length)
  // The address ends in 网格 because the name of the chosen grid has taken the place of the missing
  // one.
  expect(sentTo(world, pfqjAdviceApi.workerToMDJF)).toMatchObject([
    { address: expect.stringMatching(/网格$/) as string },
  ])
})

test('a mediation whose reply was lost in the evening is stored once when it is sent again in the morning', async () => {
  const { world, added } = await begin()
  await mediate()
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await tap('保存本次调解记录')
  await lost()
  // Sets the clock 20 hours on, so that a date taken anew could differ from the one sent first.
  // The repeated mediation must still be recognised as the same.
  vi.setSystemTime(Date.now() + 20 * 3_600_000)
  await reloadApp()
  await tap('继续')
  await tap('保存本次调解记录')
  await expect.poll(() => topPage()!.query.id).toBeTruthy()
  expect(added()).toHaveLength(1)
  expect(mediationsOf(world, added()[0]!)).toHaveLength(1)
})

test('a mediation keeps its day when it is corrected the morning after a lost reply', async () => {
  const { world, added } = await begin()
  await mediate()
  trouble(world, disputesApi.saveDisputesTemporary, { unheard: true })
  await tap('保存本次调解记录')
  await lost()
  await write('请填写调解内容', '约定后日再谈')
  pressBack()
  pressBack()
  await expect.poll(path).toBe(`${ROOM}/disputeRecord`)
  // The clock moves while the draft is closed. Form and mediation are then taken up again
  // separately, each with its own 继续.
  vi.setSystemTime(Date.now() + 20 * 3_600_000)
  openPage(`${ROOM}/index`)
  await tap('继续')
  await tap('+ 添加调解记录')
  await tap('继续')
  await saveOther()
  await expect.poll(() => topPage()!.query.id).toBeTruthy()
  // The newest mediation comes first. Both must bear the same day, because a correction tells of
  // the same meeting and not of one on the day it was written.
  const [corrected, first] = mediationsOf(world, added()[0]!)
  expect(corrected).toMatchObject({ result: '约定后日再谈', mediateDate: first!.mediateDate })
})

test('a dispute counts as reported up also where the reply tells no id', async () => {
  const { world, dispute } = saved()
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  // The call succeeds but returns nothing, so the success may not hang on an id in the reply.
  trouble(world, disputesApi.saveDisputesTemporary, { data: null })
  await reportUp()
  await screen.findByText('本条矛盾纠纷上报成功！')
})

test('whoever goes back to correct a dispute finds again what he wrote on the next page, and its title names the new parties', async () => {
  const { world, dispute, details } = saved()
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  // The first applicant will be removed and the second kept; the title at the end is checked
  // against the second.
  const [gone, stays] = details.applicantPartiesList
  await tap('上报乡镇综治中心')
  await write('请填写未能化解的原因', '分歧过大')
  await reloadApp()
  pressBack()
  await mediate()
  await tap('保存本次调解记录')
  await screen.findByText('本次调解记录保存成功！')
  await expect.poll(path).toBe(`${ROOM}/index`)
  // Waits for the form to stand there again after the mediation was stored, so that the
  // colleague's change below falls after that reading.
  await screen.findByRole('button', { name: `移除${gone!.name}` })
  // A colleague has changed it meanwhile.
  details.applyContent = '两家争吵'
  // The first tap does not lead on: it brings the colleague's text into the form. The party is
  // removed only then, and the next tap goes to the page for the reason.
  await tap('上报乡镇综治中心')
  await screen.findByDisplayValue('两家争吵')
  await tap(`移除${gone!.name}`)
  await tap('上报乡镇综治中心')
  // The reason was written before a reload, a mediation and two corrections of the form, and must
  // still be there without being typed again.
  await screen.findByDisplayValue('分歧过大')
  await tap('上报乡镇综治中心')
  await screen.findByText('本条矛盾纠纷上报成功！')
  // The title is made anew from the parties that are left and the type, so the name of the removed
  // one must be gone from it.
  expect(dispute.name).toBe(`${stays!.name}${dispute.type.text}`)
  expect(details.failureResolveCause).toBe('分歧过大')
})

test('what was written on the next page of a dispute is kept as long as its form, also over a weekend', async () => {
  await begin()
  await mediate()
  pressBack()
  await text()
  // Three days on. The mediation was not touched since, and must live as long as the draft of the
  // form it belongs to.
  vi.setSystemTime(Date.now() + 3 * 86_400_000)
  onTestFinished(() => void vi.useRealTimers())
  await reloadApp()
  await write('请填写纠纷基本情况', '为地界争执，有旧怨')
  await tap('+ 添加调解记录')
  await screen.findByDisplayValue('约定明日再谈')
})

test('a dispute keeps its title where a party was only given another telephone number', async () => {
  const { world, dispute, details } = saved()
  const { name } = dispute
  const [party] = details.applicantPartiesList
  as(world, MEDIATOR).open(`${ROOM}/index?id=${dispute.id}` as PageAddress)
  // The same person is removed and added again, and only his telephone number differs.
  await tap(`移除${party!.name}`)
  await tap('+ 添加当事人信息')
  await write('请输入证件号码', party!.certificateCode)
  await screen.findByDisplayValue(party!.name)
  await write('请输入联系电话', '13900001111')
  await tap('添加')
  await screen.findByText('13900001111')
  await reportUp()
  await screen.findByText('本条矛盾纠纷上报成功！')
  // He now stands at the end of the list and no longer at its start. The title must not change for
  // that, as the same people are named.
  expect(details.applicantPartiesList.at(-1)).toMatchObject({ name: party!.name, mobile: '13900001111' })
  expect(dispute.name).toBe(name)
})

test('whoever leaves a saved dispute that he has corrected is asked first, and what he wrote ends with it', async () => {
  const { world, dispute } = saved()
  as(world, MEDIATOR).open(`${ROOM}/disputeRecord`)
  openPage(`${ROOM}/index`, { id: dispute.id })
  await tap('上报乡镇综治中心')
  await write('请填写未能化解的原因', '分歧过大')
  // The page for the reason keeps a draft of its own; the corrected form makes it two. Waiting for
  // each count makes sure that both are stored before the user leaves.
  await expect.poll(() => storage.get('written')).toHaveLength(1)
  pressBack()
  await write('请填写纠纷基本情况', '已谈妥')
  await expect.poll(() => storage.get('written')).toHaveLength(2)
  pressBack()
  const question = within(await screen.findByRole('alertdialog'))
  question.getByText(/返回后将不再保留/)
  // Leaving the form drops both drafts, also the one of the next page, which could not be reached
  // without it.
  await fireEvent.click(question.getByRole('button', { name: '返回' }))
  await expect.poll(() => storage.get('written')).toEqual([])
})

test('a complaint whose grid is corrected lies there, and its parties are stored once also where only a reason was written', async () => {
  const world = startWorld()
  const appeal = advice(world).find((row) => row.isAppeal && row.jcRegionCode.startsWith('990821100'))!
  appeal.address = ''
  as(world, 'xiangjizongzhizhongxin_06').open(`/application/pfqj/zxwtlz/toMDJF?id=${appeal.id}`)
  await write('请填写未能化解的原因', '双方各执一词')
  trouble(world, pfqjAdviceApi.workerToMDJF, { refuse: '系统维护' })
  await tap('+ 提交')
  await screen.findByText('提交失败：系统维护')
  await reloadApp()
  await fireEvent.click(await screen.findByText('所属网格'))
  const grids = await screen.findAllByRole('button', { name: /^选择.+网格$/ })
  // Looks for a grid other than the one the complaint has. `slice(2)` takes the two signs 选择 off
  // the label and leaves the name, and the position found is also the position of its button.
  const grid = grids
    .map((button) => button.getAttribute('aria-label')!.slice(2))
    .findIndex((name) => name !== appeal.gridName)
  await fireEvent.click(grids[grid]!)
  await tap('+ 提交')
  await screen.findByText('转矛盾纠纷成功！')
  expect(sentTo(world, disputesApi.addPartiesPeopel)).toHaveLength(appeal.partiesList!.length)
  // The address was empty, so it has to follow the newly chosen grid and must not be that of the
  // grid first sent.
  const [dossier] = sentTo(world, pfqjAdviceApi.workerToMDJF) as DisputeDraft[]
  expect(dossier).toMatchObject({ address: dossier!.happenGridName })
})
