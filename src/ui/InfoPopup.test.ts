/*
 * Drives the popups in which users write a text, and checks what becomes of that text when sending
 * it runs into trouble. A table describes each popup: who opens it, where, and which request it
 * sends. One long test runs through every entry, and the tests after it cover lists and pages with
 * several popups, where a kept text must come back only in the popup it was written in. Each test
 * starts a world of its own, prepares its records before the page opens, and sets up the trouble
 * just before it sends.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { as, sentTo, startWorld, trouble } from '@test/app'
import { write } from '@test/hands'
import { addPicture } from '@test/pictures'
import { raise } from '@sandbox/cases/flow'
import { cases } from '@sandbox/cases/records'
import disputeFlow from '@sandbox/disputes/flow'
import { disputes } from '@sandbox/disputes/records'
import eventFlow from '@sandbox/events/flow'
import { events } from '@sandbox/events/records'
import { advice } from '@sandbox/law-outreach/advice'
import { advices } from '@sandbox/legal-aid/records'
import type { World } from '@sandbox/machinery/world'
import { workReports } from '@sandbox/news/reports'
import { userByAccount, userByRole, type User } from '@sandbox/prefecture/users'
import { givenTasks } from '@sandbox/tasks/records'
import { activities, participations } from '@sandbox/volunteers/records'
import { focusCase } from '@/features/cases/api'
import { disputesApi } from '@/features/disputes/api'
import { eventFlowV2Api } from '@/features/events/api'
import { pfqjAdviceApi } from '@/features/law-outreach/api'
import { lawyerAdviceApi, publicLegalAdviceApi } from '@/features/legal-aid/api'
import { workReportApi } from '@/features/news/api'
import { activityManageApi, volunteerActivityApi } from '@/features/volunteers/api'
import { openPage, pressBack, topPage, type PageAddress } from '@/kit/pages'
import { storage } from '@/kit/storage'

/**
 * The question that a popup asks when it is opened with an older text whose sending was never
 * confirmed.
 */
const ASKED = '上次填写的内容没能确认是否已提交，要继续填写吗？'
const TEXT = '先到村委会登记。'
/**
 * Region codes that start with this belong to the town; the entries below use it to pick records
 * by prefix.
 */
const TOWN = '990821100'
const VOLUNTEERS = '/grassrootsGovernance/volunteersManage'

/**
 * What the shared test needs to know of one popup. `at` also changes the records of the world, so
 * it has to run before the page is opened.
 */
interface Popup {
  /** Who writes in it, and on which page. */
  at: (world: World) => [User, string]
  /** Its button on the page, and where that stands in a list, the row before. */
  open: string | RegExp
  row?: RegExp
  /**
   * The placeholder of the field, by which the tests find it.
   */
  hint: string
  /**
   * Fills in what the popup holds besides the text, before it is sent.
   */
  also?: () => Promise<unknown>
  /**
   * The button that sends, where it is not the usual 确定.
   */
  send?: string
  /**
   * Taken from the signature of `trouble`, so that an entry can only name an operation that
   * `trouble` accepts.
   */
  operation: Parameters<typeof trouble>[1]
  told: string
  /** Its button goes with what is stored. */
  isLast?: true
}

/**
 * Takes the last match, since the button that opens a popup and the one that sends may share a
 * name, as 审批拒绝 does; the one in the popup has to come later in the document.
 */
const tap = async (name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!)

/**
 * Waits a tick after each press, so that Vue has applied one step before the next begins.
 */
async function back(steps: number) {
  for (let step = 0; step < steps; step++) {
    pressBack()
    await nextTick()
  }
}

/** A field that the user sees: a popup that was closed is still there. */
const seen = (hint: string) =>
  waitFor(() => {
    // Throws while no field, or more than one, has this hint, and `waitFor` then tries again. A
    // list that keeps several such popups needs `comment` below instead.
    const field = screen.getByPlaceholderText<HTMLTextAreaElement>(hint)
    expect(field.closest('[style*="display: none"]')).toBeNull()
    return field
  })

const popups: Record<string, Popup> = {
  'a reply to a consultation': {
    at: (world) => [
      userByAccount(world, '13800070013')!,
      `/application/pfqj/flzx/viewDetail?id=${advice(world).find(({ isAppeal }) => !isAppeal)!.id}`,
    ],
    open: /回复$/,
    hint: '请填写回复说明......',
    operation: pfqjAdviceApi.workerReply,
    told: '回复成功',
  },
  "a lawyer's answer": {
    at(world) {
      const lawyer = userByAccount(world, '13800070009')!
      const { id } = advices(world).find(({ userId }) => userId === lawyer.id)!
      return [lawyer, `/application/legalServices/lawyer/viewDetail?id=${id}`]
    },
    open: '回复',
    hint: '请填写回复说明......',
    operation: lawyerAdviceApi.workerReply,
    told: '回复成功',
  },
  'a further question': {
    at(world) {
      // The one who asked is found again by the mobile number of the question, which serves as the
      // account name. It needs a question with a user and a status below 2.
      const { id, mobile } = advices(world).find(({ userId, status }) => userId && status < 2)!
      return [userByAccount(world, mobile)!, `/application/legalServices/consultation/consulDetail?id=${id}`]
    },
    open: '继续咨询',
    hint: '请填写咨询内容......',
    operation: publicLegalAdviceApi.publicReply,
    told: '咨询提交成功',
  },
  "a leader's refusal": {
    at(world) {
      const { id } = disputes(world).find(({ happenRegionCode }) => happenRegionCode.startsWith(TOWN))!
      // Moves the dispute on to the approval step first: who may refuse it, and the node in the
      // address, both come from the step that this returns.
      const step = disputeFlow.bring(world, id, 'townApproval')
      return [
        disputeFlow.holdersOf(world, step)[0]!,
        `/disputesResolvePlatform/submittedApproval/approval?id=${id}&nodeId=${step.id}`,
      ]
    },
    open: '审批拒绝',
    hint: '请填写审批意见....',
    send: '审批拒绝',
    operation: disputesApi.submitApproval,
    told: '已审批拒绝',
  },
  'the end of an event': {
    at(world) {
      const event = events(world).find(
        ({ regionCode, status }) => regionCode.startsWith(TOWN) && status === 3,
      )!
      const step = eventFlow.bring(world, event.id, 'townSecretary')
      // The event is marked and a given task is tied to it by hand, both before the page reads
      // them.
      Object.assign(event, { bigEventFlag: 'YES' })
      Object.assign(givenTasks(world)[0]!.main, { eventId: event.id, taskStatus: 2 })
      return [
        userByRole(world, 'xiangjizongzhizhongxin_01'),
        `/grassrootsGovernance/eventReport/eventhandle/detail/detail?id=${event.id}&flowId=${step.id}`,
      ]
    },
    open: '办结归档',
    hint: '请填写',
    send: '办结归档',
    operation: eventFlowV2Api.townDWSJEnd,
    told: '案件办结归档成功!',
    isLast: true,
  },
  'a word to a push': {
    at(world) {
      const user = userByAccount(world, '13800070004')!
      // One user raises the push and another one ends it. The content set here is what `row` looks
      // for in the list.
      raise(
        { world, user },
        cases(world).find(({ regionCode }) => regionCode.startsWith(TOWN))!,
      ).warnContent = '持械伤人'
      return [
        userByAccount(world, '13800030006')!,
        '/grassrootsGovernance/worker/focusCaseWarning/warningList',
      ]
    },
    row: /持械伤人/,
    open: '办结',
    hint: '请填写',
    operation: focusCase.warningBanJie,
    told: '案件风险评估推送办结成功',
    isLast: true,
  },
  'how an activity was': {
    at(world) {
      const user = userByRole(world, 'wg_02')
      const entry = participations(world).find(({ checkedIn }) => checkedIn)!
      // Hands a participation that is already checked in over to this user, so that the activity
      // opens as one of his own.
      Object.assign(entry, {
        volunteerId: user.idCard,
        volunteerName: user.name,
        volunteerMobile: user.account,
      })
      return [user, `${VOLUNTEERS}/activity/myActivityDetail?id=${entry.activityId}`]
    },
    open: '填写参与情况',
    hint: '想说点什么呢...........',
    operation: volunteerActivityApi.writeActivityDetail,
    told: '填写成功',
  },
  'the summary of an activity': {
    at(world) {
      // Resets the confirmation of every activity that has a status other than 0, so the list may
      // offer more than one button; `tap` takes the last.
      for (const activity of activities(world)) if (activity.activitiesStatus) activity.confirmStatus = 0
      return [userByRole(world, 'xiangjizongzhizhongxin_06'), `${VOLUNTEERS}/activityExamine/index`]
    },
    open: '填写活动总结',
    hint: '请填写活动总结',
    also: addPicture,
    operation: activityManageApi.summaryActivity,
    told: '填写成功',
    isLast: true,
  },
  'a comment': {
    at: (world) => [
      userByRole(world, 'wg_02'),
      `/pages/workInformation/viewDetail?reportId=${workReports(world)[0]!.id}`,
    ],
    open: '评论',
    hint: '想说点什么呢....',
    operation: workReportApi.addComment,
    told: '感谢您的评价！',
  },
}

// The name of an entry fills the title. Each popup is sent twice: first into trouble, then, after
// the page was left and opened again, with success.
test.each(Object.entries(popups))(
  '%s holds its user until it is heard of, is found again in its popup, and stored once',
  async (_, { at, open, row, hint, also, send = '确定', operation, told, isLast }) => {
    const world = startWorld()
    const [user, address] = at(world)
    // A page beneath the tested one, so that going back has somewhere to arrive, which is checked
    // further down.
    as(world, user).open('/pages/my/index' as PageAddress)
    const enter = async () => {
      openPage(address as PageAddress)
      if (row) await tap(row)
      await screen.findAllByRole('button', { name: open })
    }
    const field = () => seen(hint)

    await enter()
    // Kept to show later that 离开 closes the popup alone and leaves the same page on top.
    const page = topPage()
    await tap(open)
    await write(hint, TEXT)
    await also?.()
    // The delay leaves time to see the popup locked while its request is under way. Where the
    // button goes with what is stored, the request is lost instead of unheard, because the steps
    // below must open the popup again.
    trouble(world, operation, { delay: 80, ...(isLast ? { lost: true } : { unheard: true }) })
    await tap(send)
    // Until the answer comes, the field stands inside an inert element, so nobody can change the
    // text that is being sent.
    await expect.poll(async () => (await field()).closest('[inert]:not([inert="false"])')).toBeTruthy()
    // A tap beside the popup does not close it at once while it is sending: it has to be confirmed
    // with 离开.
    await fireEvent.click(document.querySelector('.van-overlay:not([style*="display: none"])')!)
    await tap('离开')
    await expect
      .poll(() => screen.queryByPlaceholderText(hint)?.closest('.van-popup')?.checkVisibility?.() ?? false)
      .toBe(false)
    expect(topPage()).toBe(page)
    await screen.findByText(/不会重复提交/)

    // On the same page the text is there, and nobody is asked.
    await tap(open)
    expect((await field()).value).toBe(TEXT)
    // One step closes the popup and one leaves the page; an entry with a `row` needs a third for
    // what the row opened.
    await back(row ? 3 : 2)
    await expect.poll(() => topPage()!.path).toBe('/pages/my/index')

    await enter()
    // Opening the page alone must not ask; the question belongs to the popup.
    expect(screen.queryByText(ASKED)).toBeNull()
    await tap(open)
    await screen.findByText(ASKED)
    await tap('继续')
    expect((await field()).value).toBe(TEXT)
    await tap(send)
    await screen.findByText(told)
    // Two taps on the sending button, yet one request counted for the operation.
    expect(sentTo(world, operation)).toHaveLength(1)
    // Once the success is known, the kept text has to go, or the popup would ask about it again.
    await expect.poll(() => JSON.stringify(storage.get('written'))).not.toContain(TEXT)
    // The page may show the text once, as what was stored, but not twice.
    expect(screen.queryAllByText(new RegExp(TEXT)).length).toBeLessThan(2)
  },
)

test('what was written for one row of a list is neither shown nor asked about at another', async () => {
  const world = startWorld()
  const [user, address] = popups['the summary of an activity']!.at(world)
  // Fails at once if the user's organisation has no activity; the test needs at least two rows
  // with a button.
  const { orgId } = activities(world).find(({ orgId }) => orgId === user.current.orgId)!
  for (const activity of activities(world).filter((activity) => activity.orgId === orgId))
    Object.assign(activity, { confirmStatus: 0, activitiesStatus: 2 })
  as(world, user).open(address as PageAddress)
  const open = async (row: number) => {
    await fireEvent.click((await screen.findAllByRole('button', { name: '填写活动总结' }))[row]!)
    return seen('请填写活动总结')
  }
  await open(0)
  await write('请填写活动总结', TEXT)
  await addPicture()
  trouble(world, activityManageApi.summaryActivity, { lost: true })
  await tap('确定')
  await screen.findByText(/不会重复提交/)
  await back(1)
  // The popup of the second row opens empty, though the first row's text is still kept.
  expect((await open(1)).value).toBe('')
  await back(2)

  openPage(address as PageAddress)
  // The same must hold after the page was opened anew, when the text comes from what was kept.
  expect((await open(1)).value).toBe('')
  expect(screen.queryByText(ASKED)).toBeNull()
  await back(1)
  expect((await open(0)).value).toBe(TEXT)
  await screen.findByText(ASKED)
})

test('only who opens the popup with his older text is asked about it, not who writes into another one', async () => {
  const world = startWorld()
  const { at, hint, operation, told } = popups['a reply to a consultation']!
  const [user, address] = at(world)
  as(world, user).open('/pages/my/index' as PageAddress)
  openPage(address as PageAddress)
  await tap(/回复$/)
  await write(hint, TEXT)
  trouble(world, operation, { lost: true })
  await tap('确定')
  await screen.findByText(/不会重复提交/)
  await back(2)

  openPage(address as PageAddress)
  // Another popup of the same page, with a field of its own: writing there must not bring up the
  // question.
  await tap('办结')
  await write('请填写办结说明......', '已经电话答复。')
  await nextTick()
  expect(screen.queryByText(ASKED)).toBeNull()
  await back(1)
  await tap(/回复$/)
  await screen.findByText(ASKED)
  // Whoever hears the page hears the question alone.
  expect(screen.getByPlaceholderText(hint).closest('[inert]:not([inert="false"])')).toBeTruthy()
  await tap('继续')
  await tap('确定')
  await screen.findByText(told)
})

/** Opens the comments of a report in the list, and writes one. */
async function comment(row: number, text = '') {
  await fireEvent.click((await screen.findAllByRole('button', { name: '评论' }))[row]!)
  const field = await waitFor(() => {
    // The list can hold several fields with the same hint, so the one without a hidden ancestor is
    // taken.
    const fields = screen.getAllByPlaceholderText<HTMLTextAreaElement>(popups['a comment']!.hint)
    const open = fields.find((one) => !one.closest('[style*="display: none"]'))
    expect(open).toBeTruthy()
    return open!
  })
  // Without a text the field stays as found, so that callers can read what was kept in it.
  if (text) await fireEvent.update(field, text)
  return field
}
/**
 * Leaves a comment on the first report unconfirmed and its popup closed, with the list still open.
 */
async function commentInVain() {
  const world = startWorld()
  as(world, 'wg_02').open('/pages/my/index' as PageAddress)
  openPage('/pages/workInformation/infoList')
  await comment(0, TEXT)
  trouble(world, popups['a comment']!.operation, { unheard: true })
  await tap('确定')
  await screen.findByText(/不会重复提交/)
  await back(1)
  return world
}

test('a text that nobody has heard of waits in its popup while another one is sent, and is stored once', async () => {
  const { told } = popups['a comment']!
  const world = await commentInVain()
  await comment(1, '辛苦了，注意安全。')
  await tap('确定')
  await screen.findByText(told)
  await back(1)

  openPage('/pages/workInformation/infoList')
  expect((await comment(0)).value).toBe(TEXT)
  await screen.findByText(ASKED)
  await tap('继续')
  await tap('确定')
  await screen.findByText(told)
  // Counts the stored comments of all reports, so a second copy would be noticed wherever it
  // landed.
  const comments = workReports(world).flatMap((report) => report.comments)
  expect(comments.filter(({ content }) => content === TEXT)).toHaveLength(1)
})

test('who does without an older text keeps what he writes in another popup', async () => {
  await commentInVain()
  await back(1)
  openPage('/pages/workInformation/infoList')
  // Written but not sent: this draft must outlive the clearing of the other one.
  await comment(1, '辛苦了，注意安全。')
  await back(1)
  await comment(0)
  await tap('清空重填')
  // Each try presses the comment button of the first row again, until its field is empty.
  await expect.poll(async () => (await comment(0)).value).toBe('')
  await back(1)
  expect((await comment(1)).value).toBe('辛苦了，注意安全。')
})
