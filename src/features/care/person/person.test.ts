import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, startWorld } from '@test/app'
import { tap } from '@test/hands'
import { needHelpPersons } from '@sandbox/care/records'

const ROOM = '/grassrootsGovernance/wenkong/needHelPersonnel'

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
