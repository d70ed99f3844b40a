/*
 * Plays one dispute through the triage form in a single world: a sending without a leader is held
 * back, a complete one is compared with its payload, and then the deputy looks at the reminders.
 * The stages build on each other, since the last sending fails only because the first has already
 * moved the step on.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, sentTo, startWorld } from '@test/app'
import flow from '@sandbox/disputes/flow'
import { disputes } from '@sandbox/disputes/records'
import { userByRole } from '@sandbox/users'
import { packed, type PageAddress } from '@/kit/pages'
import { disputesApi } from '../api'

const FORM = '/disputesResolvePlatform/handleDetail/componentsPage/townZRIndex'
/**
 * Waits until the button is there, so that taps may follow each other while options still load;
 * two matches fail.
 */
const tap = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }))

test('a director proposes a leader, and the deputy secretary finds the dispute', async () => {
  const world = startWorld()
  const dispute = disputes(world).find(({ happenRegionCode }) => happenRegionCode.startsWith('990821100'))!
  const step = flow.bring(world, dispute.id, 'townTriage')
  const deputy = userByRole(world, 'xiangjizongzhizhongxin_03')
  const leader = userByRole(world, 'xiangjizongzhizhongxin_05')
  const query = new URLSearchParams({
    nodeId: step.id,
    disType: packed(dispute.type),
    xzfsjLeaderList: packed([{ targetUserId: deputy.id, targetUserName: deputy.name }]),
  })
  const address = `${FORM}?${query}` as PageAddress
  as(world, 'xiangjizongzhizhongxin_06').open(address)

  await tap('报送至政法副书记审核')
  await screen.findByText('请选择', { selector: '.van-field__error-message' })
  // The missing leader stops the form before the backend is called.
  expect(sentTo(world, disputesApi.handleYpToZffsj)).toEqual([])

  await tap(/^分管领导/)
  await tap(leader.name)
  await tap('报送至政法副书记审核')
  await screen.findByText(`本条矛盾纠纷已报送至政法副书记【${deputy.name}】办理！`)
  // Exactly one sending must match, though it may hold more fields. '0' and '1001' belong to the
  // first choice of `inTown`; the deputy receives the step, while the leader is only proposed in
  // `pendingVO`.
  expect(sentTo(world, disputesApi.handleYpToZffsj)).toMatchObject([
    {
      disputesInfoVO: { ownerShipBelong: '0', typeId: dispute.type.innerId, typeName: dispute.type.text },
      controlMdjfBaseVO: {
        targetContent: `依据《岚江州矛盾纠纷排查化解分级分类管理办法》之规定，该类纠纷属于${dispute.type.text}建议分流至分管领导${leader.name}妥否，请审核！`,
        targetUserId: deputy.id,
      },
      pendingVO: { nextOpType: '1001', targetUserId: leader.id },
      leaderUserId: step.from.userId,
    },
  ])

  as(world, deputy).open('/pages/home/toDoReminder')
  expect((await screen.findAllByRole('button', { name: /矛盾纠纷办理/ }))[0]!.textContent).toContain(
    dispute.name,
  )

  // The old address still opens the form; the refusal comes only on sending.
  as(world, 'xiangjizongzhizhongxin_06').open(address)
  await tap(/^分管领导/)
  await tap(leader.name)
  await tap('报送至政法副书记审核')
  await screen.findByText(/^上报失败：该事项已由.+办理$/)
})
