/*
 * Tests the wording of lateness and the whole way of a reminder, from the late step through sender
 * and receiver to the finished step. Each page test starts its own world with a clock that is set
 * by hand, brings a dispute to a step through `flow`, and then acts on the pages as different
 * users. Lost replies are staged with `trouble`, to show what a form keeps and what it must not
 * carry over.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, sentTo, startWorld, trouble } from '@test/app'
import { tap } from '@test/hands'
import flow from '@sandbox/disputes/flow'
import { disputes } from '@sandbox/disputes/records'
import { userByRole } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import { openPage, packed, pressBack, topPage } from '@/kit/pages'
import { disputesResolveNotify as api } from '../api'
import { latenessOf, type HeldStep, type OverdueNodeRow } from './records'

const NOTIFY = '/disputesResolvePlatform/notify'
const NAME = '赵某与钱某水渠改道纠纷'

// One day and 26 hours gives hours, because days are told only above 1; 2 and 49 gives days.
// Missing values become NaN, which fails both checks and ends in the general text.
test.each([
  ['0', '0', '超过规定时间未办理'],
  ['1', '26', '超期26小时未办理'],
  ['2', '49', '超期2天未办理'],
  [undefined, undefined, '超过规定时间未办理'],
])('%s days and %s hours late', (deffDay, deffHour, text) => {
  expect(latenessOf({ deffDay, deffHour } as OverdueNodeRow)).toBe(text)
})

/** The reply to his reminder gets lost. */
async function urgeInVain(world: World) {
  await fireEvent.update(await screen.findByPlaceholderText('请填写催办意见'), '请尽快到现场')
  await fireEvent.click(screen.getByPlaceholderText('请选择办理时限'))
  await tap('确定')
  // Has to be set before the button is pressed, or the reply would arrive as usual.
  trouble(world, api.sendCuiBan, { lost: true })
  await tap('催办')
  await screen.findByText(/不会重复提交/)
}

test('a late dispute is urged with a new time limit; its holder goes on to it, and the sender sees that it is done', async () => {
  const world = startWorld()
  // Without a `reportStatusCategory` the to-do leads to the ordinary handling page, not to the one
  // for category 10003.
  const dispute = disputes(world).find(
    ({ happenRegionCode, status, reportStatusCategory }) =>
      happenRegionCode.startsWith('990821100') && status === 0 && !reportStatusCategory,
  )!
  dispute.name = NAME
  const step = flow.bring(world, dispute.id, 'townTriage')
  const director = userByRole(world, 'xiangjizongzhizhongxin_06')
  const list = async (page: 'toNotifyList' | 'sendNotifyList') =>
    as(world, 'xiangjizongzhizhongxin_01').open(`${NOTIFY}/${page}`)

  // 26 hours past the limit is one whole day, so the list tells hours; the hour added further down
  // makes it 27.
  world.setClock(new Date(new Date(step.limitTime).getTime() + 26 * 3_600_000))
  await list('toNotifyList')
  await fireEvent.update(await screen.findByPlaceholderText('请输入矛盾纠纷名称进行查询'), NAME)
  await screen.findByText('超期26小时未办理')
  await tap(new RegExp(NAME))
  await tap('催办')
  // The first press opens the form, this one tries to send it empty and is stopped by the missing
  // time limit.
  await tap('催办')
  await screen.findByText('请选择办理时限', { selector: '.van-field__error-message' })
  await urgeInVain(world)
  // Whoever comes back an hour later finds his form again.
  pressBack()
  pressBack()
  world.setClock(new Date(world.now() + 3_600_000))
  openPage(`${NOTIFY}/toNotifyList`)
  await screen.findByText('超期27小时未办理')
  await tap(new RegExp(NAME))
  await tap('催办')
  await tap('继续')
  await tap('催办')
  await screen.findByText('矛盾纠纷催办成功！')
  // The button was pressed twice, the first time with the reply lost, yet exactly one reminder is
  // expected. The user fields are empty because the step is held by an organisation.
  expect(sentTo(world, api.sendCuiBan)).toEqual([
    {
      nodeId: step.id,
      node: '请尽快到现场',
      files: [],
      limitTime: expect.stringMatching(/^\d{4}-\d\d-\d\d 23:59:59$/),
      targetOrgId: step.to.orgId,
      targetOrgName: step.to.orgName,
      targetUserId: '',
      targetUserName: '',
    },
  ])

  as(world, director).open('/pages/home/toDoReminder')
  await tap(new RegExp(`${NAME} 矛盾纠纷催督办`))
  await screen.findByText('请尽快到现场')
  await tap('前往办理')
  await screen.findByRole('button', { name: '矛盾纠纷研判分流' })
  // Looks the row up anew at each call, since the list is opened twice and an earlier element
  // would be stale.
  const rowOf = async () => within((await screen.findByText(NAME)).closest('article')!)
  await list('sendNotifyList')
  await (await rowOf()).findByText('已查看')

  // Another reminder comes too late, and leads back to the list.
  world.setClock(new Date(world.now() + 3 * 86_400_000))
  await list('toNotifyList')
  await tap(new RegExp(NAME))
  await tap('督办')
  await fireEvent.update(await screen.findByPlaceholderText('请填写督办意见'), '怎么样了')
  await fireEvent.click(screen.getByPlaceholderText('请选择办理时限'))
  await tap('确定')
  // The step is finished behind the open form, after it was filled in and before it is sent.
  flow.take({ world, user: director }, step.id, 'propose')
  await tap('督办')
  await expect.poll(() => topPage()?.path).toBe(`${NOTIFY}/toNotifyList`)

  await list('sendNotifyList')
  await (await rowOf()).findByText('已办理')
  as(world, director).open(`${NOTIFY}/receiveNotifyList`)
  await tap(new RegExp(NAME))
  await screen.findByText('催办情况')
  // `queryByRole` doesn't wait, so this counts only after the text above has shown that the page
  // is there.
  expect(screen.queryByRole('button', { name: '前往办理' })).toBeNull()
})

test('a reminder that nobody has heard of does not go on with the next step of its dispute', async () => {
  const world = startWorld()
  const { id } = disputes(world).find(
    ({ happenRegionCode, status, reportStatusCategory }) =>
      happenRegionCode.startsWith('990821100') && status === 0 && !reportStatusCategory,
  )!
  // Brings the same dispute to the given step first, so the two calls differ in their `nodeId`
  // alone.
  const remind = (step: 'townTriage' | 'townReview') =>
    openPage(`${NOTIFY}/handleIndex`, {
      type: '矛盾纠纷催办',
      disInfo: packed({ id, nodeId: flow.bring(world, id, step).id } as HeldStep),
    })
  as(world, 'xiangjizongzhizhongxin_01').open(`${NOTIFY}/toNotifyList`)
  remind('townTriage')
  await urgeInVain(world)
  pressBack()
  remind('townReview')
  const opinions = () => screen.queryAllByPlaceholderText<HTMLTextAreaElement>('请填写催办意见')
  // Exactly one field, and an empty one: text kept from the first step would show up here, as
  // would a second form still on the screen.
  await expect.poll(() => opinions().map(({ value }) => value)).toEqual([''])
})
