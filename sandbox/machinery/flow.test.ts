/*
 * Drives disputes through hand-overs and checks which steps stay open, what the timeline tells and
 * which stage a dispute shows. Each of these tests starts from a new world, because take changes
 * steps and disputes in place. There bring puts a dispute at a step, holdersOf tells who may act
 * on it, and take acts as that user. One test needs no world and gives momentsOf entries made by
 * hand.
 */
import { expect, test } from 'vitest'
import type { TimelineEntry } from '@/backend/records'
import { momentsOf } from '@/ui/moments'
import flow from '../disputes/flow'
import { disputes } from '../disputes/records'
import { createWorld } from './world'

/** A dispute that two of a county's units try to settle. */
function withTwoUnits() {
  const world = createWorld()
  // A township code such as 990821100000 lies in county 990821000000, whose units 1 and 2 get the
  // hand-overs below.
  const dispute = disputes(world).find(({ happenRegionCode }) => happenRegionCode.startsWith('990821100'))!
  const review = flow.bring(world, dispute.id, 'countyReview')
  const [deputy] = flow.holdersOf(world, review)
  const to = [1, 2].map((number) => ({ orgId: `unit-990821000000-${number}` }))
  return { world, dispute, review, deputy: deputy!, to }
}

test('what is handed to nobody stays with its holder', () => {
  const { world, dispute, review, deputy } = withTwoUnits()
  const who = { world, user: deputy }
  // An empty list, an organisation that isn't found and a person who can't take the step there are
  // refused before take marks the review as done.
  for (const to of [[], { orgId: '' }, { orgId: 'unit-990821000000-1', userId: deputy.id }])
    expect(() => flow.take(who, review.id, 'assign', { to })).toThrow()
  expect(flow.stepsOf(world, dispute).filter(({ done }) => !done)).toEqual([review])
})

test('units that all fail open one triage, once the last of them is done', () => {
  const { world, dispute, review, deputy, to } = withTwoUnits()
  flow.take({ world, user: deputy }, review.id, 'assign', { to })
  const units = flow.stepsOf(world, dispute).filter(({ done }) => !done)
  const open = () => flow.stepsOf(world, dispute).flatMap(({ done, step }) => (done ? [] : [step]))
  // The first failure leaves the other unit's step open; the second finds nobody else at work and
  // opens the triage.
  for (const left of [['countyUnit'], ['countyTriage']]) {
    const unit = units.shift()!
    flow.take({ world, user: flow.holdersOf(world, unit)[0]! }, unit.id, 'fail', { content: '没有谈拢' })
    expect(open()).toEqual(left)
  }
})

test('a timeline says what was done and to whom it went, the newest first', () => {
  const { world, dispute, review, deputy, to } = withTwoUnits()
  world.setClock(new Date(world.now() + 60_000))
  flow.take({ world, user: deputy }, review.id, 'assign', { content: '请联合调解', to })
  const [second, first, assigned] = momentsOf(flow.timeline(world, dispute))
  const names = to.map(
    ({ orgId }) => flow.stepsOf(world, dispute).find((step) => step.to.orgId === orgId)!.to.orgName,
  )
  // Sorting a copy keeps names in the order of the hand-over, in which the title below joins them.
  expect([first, second].map((moment) => moment!.facts!.受理单位).sort()).toEqual([...names].sort())
  expect(assigned).toMatchObject({
    title: expect.stringContaining(`：交办 → ${names.join('、')}`),
    text: '请联合调解',
  })
})

test('entries stand as they come, also without a time, and say what they say', () => {
  const entry = (recordTime: string | undefined, more = {}) =>
    ({ nodeId: '', status: 2201, recordTime, description: recordTime, ...more }) as TimelineEntry
  const moments = momentsOf([
    entry(undefined, { status: 2101, nodeFeatureDesc: '办理任务', targetOrgName: '云溪乡派出所' }),
    entry('2026-01-02', { status: 2101, content: '请尽快走访' }),
    entry('2026-01-02', { content: '' }),
    entry('2026-01-03'),
  ])
  // Empty content gets a stock text, while missing content leaves text unset, so that the unit or
  // undefined shows through.
  expect(moments.map(({ title, text, facts }) => [title, text ?? facts?.受理单位])).toEqual([
    ['办理任务', '云溪乡派出所'],
    ['2026-01-02', '请尽快走访'],
    ['2026-01-02', '无办理情况'],
    ['2026-01-03', undefined],
  ])
})

test('once a failure is confirmed, a dispute shows that another unit is still at work on it', () => {
  const world = createWorld()
  const dispute = disputes(world).find(({ happenRegionCode }) => happenRegionCode.startsWith('990821100'))!
  const act = (id: string, move: string, to?: { orgId: string }[]) =>
    flow.take({ world, user: flow.holdersOf(world, flow.find(world, id))[0]! }, id, move, to && { to })
  const units = [1, 2].map((number) => ({ orgId: `unit-990821100000-${number}` }))
  act(flow.bring(world, dispute.id, 'townLeader').id, 'assign', units)
  // The step opened last is the second unit's. The first unit's stays open throughout, so the
  // dispute shows that stage again after the approval.
  act(flow.stepsOf(world, dispute).at(-1)!.id, 'fail')
  expect(dispute.currFlowStageDesc).toBe('调解失败审批')
  act(flow.stepsOf(world, dispute).at(-1)!.id, 'agree')
  expect(dispute.currFlowStageDesc).toBe('成员单位办理')
})
