import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo } from '@test/app'
import { chooseFirst, tap } from '@test/hands'
import { proposedParties } from '@sandbox/care/parties'
import { needHelpPersons } from '@sandbox/care/records'
import { levelApi } from '../api'
import type { NeedHelpResidentForm } from '../records'

const LIST = '/grassrootsGovernance/wenkong/needHelpResident/confirmList'

test('a party is taken into the ledger, needs no help, or is no party for it', async () => {
  const { world } = openApp(LIST, 'xiangjizongzhizhongxin_04')
  const [entered, refused, , removed] = proposedParties(world)
  const open = async ({ mobile }: { mobile: string }) => tap(new RegExp(mobile))

  await open(entered!)
  await tap('添加帮扶')
  await chooseFirst('请选择帮扶对象级别')
  await chooseFirst('请选择帮扶对象类别')
  await fireEvent.click(screen.getByText('请选择帮扶对象所属网格'))
  await tap('选择王家湾村第一网格')
  await tap('确认添加')
  await screen.findByText(/^添加成功！目前帮扶对象\d+人$/)
  expect(needHelpPersons(world).at(-1)).toMatchObject({ name: entered!.name, formSource: '矛盾纠纷转入' })
  await tap('确定')

  await open(refused!)
  await tap('无需帮扶')
  await tap('确认')
  await tap('知道了')
  expect(sentTo(world, levelApi.dealConfirmed).at(-1)).toMatchObject({ izHelp: 1, helpReason: '无需帮扶' })

  await open(removed!)
  await tap('移除')
  await tap('取消')
  await tap('移除')
  await tap('确认')
  await tap('知道了')
  expect(proposedParties(world)).not.toContain(removed)

  await expect.poll(() => screen.getAllByRole('article')).toHaveLength(1)
  await tap('待处理')
  await tap('已处理')
  await open(refused!)
  await screen.findByText('否')
  expect(screen.queryByText('审批操作')).toBeNull()
})

test('only the township of a party decides on him, and only his area corrects what the ledger says', async () => {
  const { world } = openApp(LIST, 'wg_02')
  const { id } = proposedParties(world).find(({ flowStatus }) => !flowStatus)!
  expect(await levelApi.deleteConfirmed({ id })).toMatchObject({ desc: '您没有办理该事项的权限' })
  const { detailSet: _, ...person } = needHelpPersons(world).find(({ reGridId }) => reGridId.endsWith('-3'))!
  const form = { ...person, detailList: [], level: person.levelName } as unknown as NeedHelpResidentForm
  expect(await levelApi.updateNeedHelpResident({ ...form, id: person.id })).toMatchObject({ code: 1 })
})
