/*
 * Follows a reminder about an event's step from its sender to the holder of the step and back. The
 * pages are used as a person would, while flow moves the steps directly in the sandbox. All users
 * share one world, so what one of them does shows up for the next. Each test renames a filed event
 * of one township, and finds it again by that title.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, sentTo, startWorld } from '@test/app'
import { tap } from '@test/hands'
import flow from '@sandbox/events/flow'
import { events } from '@sandbox/events/records'
import { userByAccount, userByRole } from '@sandbox/prefecture/users'
import { pressBack } from '@/kit/pages'
import { eventFlowV2Api as api } from '../api'

const NOTIFY = '/grassrootsGovernance/eventReport/notify'
const TITLE = '石桥护栏被洪水冲毁'

test('a late event is supervised; its holder reads that, goes on to his work, and it is late no more', async () => {
  const world = startWorld()
  const event = events(world).find(
    ({ regionCode, status }) => regionCode.startsWith('990821100') && status === 3,
  )!
  event.title = TITLE
  // The step is kept for its time limit, which sets the clock below, and for its id, which the
  // request must carry.
  const step = flow.bring(world, event.id, 'townTriage')
  const director = userByRole(world, 'xiangjizongzhizhongxin_06')
  const lateList = async () => {
    as(world, 'xiangjizongzhizhongxin_01').open(`${NOTIFY}/toNotifyList`)
    await fireEvent.update(await screen.findByPlaceholderText('请输入案件关键字查询'), TITLE)
  }

  await lateList()
  await screen.findByText(`没有找到“${TITLE}”`)
  // 26 hours past the limit are one day and two hours; once there is a full day only days are
  // shown, hence "超期1天未办理".
  world.setClock(new Date(new Date(step.limitTime).getTime() + 26 * 3_600_000))
  await lateList()
  const row = within(await screen.findByRole('article'))
  row.getByText('超期1天未办理')
  row.getByText('未进行催督办')

  await tap(new RegExp(TITLE))
  await tap('提醒')
  await fireEvent.click(await screen.findByRole('radio', { name: '督办' }))
  // Sent without a note on purpose: the form has to object.
  await tap('提醒')
  await screen.findByText('请填写提醒说明', { selector: '.van-field__error-message' })
  await fireEvent.update(screen.getByPlaceholderText('请填写提醒说明....'), '请立即设置警示')
  await tap('提醒')
  await screen.findByText('案件办理提醒成功')
  const sent = { eventId: event.id, flowId: step.id, note: '请立即设置警示', remindType: 1 }
  // A single request also proves that the attempt without a note sent nothing.
  expect(sentTo(world, api.handleSendRemind)).toEqual([sent])
  await lateList()
  await screen.findByText('1次')

  as(world, director).open('/pages/home/toDoReminder')
  await tap(new RegExp(`${TITLE} 案事件催督办`))
  await screen.findByText('督办情况')
  await tap('前往办理')
  await screen.findByRole('button', { name: '乡镇综治中心主任研判' })
  as(world, director).open(`${NOTIFY}/receiveAllList`)
  await screen.findByText(TITLE)

  // Another reminder comes too late, and leads back to the list.
  await lateList()
  await tap(new RegExp(TITLE))
  await tap('提醒')
  await fireEvent.update(await screen.findByPlaceholderText('请填写提醒说明....'), '怎么样了')
  // The step is done while the reminder is still being written, so the list that follows no longer
  // has it.
  flow.take({ world, user: director }, step.id, 'propose')
  await tap('提醒')
  await screen.findByText(`没有找到“${TITLE}”`)
  await tap('记录')
  const reminder = within((await screen.findByText(TITLE)).closest('article')!)
  await reminder.findByText('已办理')
  await fireEvent.click(reminder.getByText(TITLE))
  // Changed behind the open page: the new type can only appear if the list is read again on the
  // way back.
  event.eventType = '山体滑坡'
  await pressBack()
  await screen.findByText('山体滑坡')
})

test('whoever has urged one of several units reads whom, and what became of it since the list was read', async () => {
  const world = startWorld()
  const secretary = userByRole(world, 'xiangjizongzhizhongxin_01')
  const officer = userByAccount(world, '13800070010')!
  const event = events(world).find(
    ({ regionCode, status }) => regionCode.startsWith('990821100') && status === 3,
  )!
  event.title = TITLE
  flow.bring(world, event.id, 'townUnit')
  // Several units hold open steps at once, so the officer's own is picked by his organisation.
  const step = flow.stepsOf(world, event).find(({ done, to }) => !done && to.orgId === officer.current.orgId)!
  flow.remind({ world, user: secretary }, step.id, { type: 0, note: '请抓紧' })

  as(world, secretary).open(`${NOTIFY}/sendNotifyList`)
  const row = within((await screen.findByText(TITLE)).closest('article')!)
  row.getByText('未查看')
  // The row was read before this and still says "未查看"; the opened page must show the step as done.
  flow.take({ world, user: officer }, step.id, 'close')
  await fireEvent.click(row.getByText(TITLE))
  await screen.findByText('云溪乡综治中心向云溪乡派出所发起案事件催办办理提醒')
  await screen.findByText('已办理')
})
