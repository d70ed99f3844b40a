import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, startWorld } from '@test/app'
import { tap } from '@test/hands'
import { needHelpPersons } from '@sandbox/care/records'
import { applications } from '@sandbox/care/turns'
import { helpRecords } from '@sandbox/helping/records'
import type { World } from '@sandbox/machinery/world'
import { users } from '@sandbox/prefecture/users'
import { warnings } from '@sandbox/warnings/flow'
import { formatMobile, formatName } from '@/ui/masking'

const ROOM = '/grassrootsGovernance/wenkong/needHelPersonnel'

test.each([
  ['帮扶次数', (world: World) => helpRecords(world).map(({ stableObjects }) => stableObjects[0]!.id)],
  ['调整次数', (world: World) => applications(world).map(({ bizId }) => bizId)],
  ['预警次数', (world: World) => warnings(world).map(({ bizId }) => bizId)],
])('what stands behind %s names a person as his own page does', async (label, personsOf) => {
  const world = startWorld()
  const recorded = new Set(personsOf(world))
  const { id, name, responsiblePeopleList } = needHelpPersons(world).find(({ id }) => recorded.has(id))!
  const near = users(world).get(responsiblePeopleList[0]!.targetUserId)!
  for (const [reader, shown] of [
    ['cun_role9', formatName(name)],
    [near, name],
  ] as const) {
    as(world, reader).open(`${ROOM}/needHelPersonnelDetail?personId=${id}`)
    await fireEvent.click((await screen.findByText(label)).nextElementSibling!.querySelector('button')!)
    await fireEvent.click((await screen.findAllByText(shown, { selector: 'article *' }))[0]!)
    await expect.poll(() => document.querySelectorAll('.page')[2]?.textContent).toContain(shown)
    expect(document.body.textContent!.includes(name)).toBe(shown === name)
  }
})

test.each(['earlyWarning', 'adjustment'] as const)(
  '%s tells his numbers to those alone who read them on his own page',
  async (page) => {
    const world = startWorld()
    const { id, mobile, idCard, responsiblePeopleList } = needHelpPersons(world)[0]!
    const near = users(world).get(responsiblePeopleList[0]!.targetUserId)!
    for (const [reader, shown] of [
      ['wg_01', formatMobile(mobile)],
      [near, mobile],
    ] as const) {
      as(world, reader).open(`${ROOM}/${page}?id=${id}`)
      await screen.findByText(shown)
      await screen.findByText(users(world).get(responsiblePeopleList[1]!.targetUserId)!.name)
      if (reader !== near) expect(document.body.textContent).not.toMatch(new RegExp(`${mobile}|${idCard}`))
    }
  },
)

test('the figure of events that somebody was involved in opens them, not his disputes', async () => {
  const world = startWorld()
  as(world, 'xianshizongzhizhongxin_01').open(`${ROOM}/needHelPersonnelDetail?personId=person-143`)
  const label = await screen.findByText('案事件')
  await expect.poll(() => label.nextElementSibling!.textContent).toMatch(/[1-9]/)
  await fireEvent.click(label.nextElementSibling!.querySelector('button')!)
  const tab = await screen.findByRole('tab', { selected: true })
  await expect.poll(() => tab.textContent).toMatch(/^[1-9]\d*案事件$/)
})

test('who answers for a person twice sees him like everybody else, and leaves both slots at once', async () => {
  const world = startWorld()
  const person = needHelpPersons(world).find(({ id }) => id === 'person-1')!
  const [first, second] = person.responsiblePeopleList
  person.responsiblePeopleList = [first!, { ...first!, id: 'twice', targetUserSort: 4 }, second!]
  as(world, first!.targetRoleId).open(`${ROOM}/needHelPersonnelDetail?personId=${person.id}`)
  await tap(/3位/)
  expect(screen.queryByText(person.idCard)).toBeNull()

  as(world, 'xiangjizongzhizhongxin_06').open(`${ROOM}/responsibleList?id=${person.id}`)
  await fireEvent.click((await screen.findAllByRole('button', { name: '移除责任人' }))[0]!)
  await tap('确认')
  await tap('知道了')
  await expect.poll(() => screen.getAllByText('未添加该类型责任人')).toHaveLength(4)
  expect(person.responsiblePeopleList).toEqual([second])
  await tap('移除责任人')
  await screen.findByText('责任人不能为零')
})
