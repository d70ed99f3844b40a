/*
 * Follows the ledger of persons needing help through the app: entering somebody, correcting him,
 * finding and filtering, and what a role may do from the cards. The tests prepare sample persons
 * in a world, open a page, and compare the screen with the stored persons and the requests sent.
 * Several change the sample data in place, which has to happen before the page reads it. Lost,
 * refused and unanswered requests are arranged just before the tap that sends them.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo, startWorld, trouble } from '@test/app'
import { chooseFirst, tap } from '@test/hands'
import { reports } from '@sandbox/care/entries'
import { needHelpPersons } from '@sandbox/care/records'
import type { World } from '@sandbox/machinery/world'
import { residentStatApi } from '@/backend/recognitionApi'
import { topPage } from '@/kit/pages'
import { levelApi } from '../api'

const ROOM = '/grassrootsGovernance/wenkong/needHelPersonnel'
const fill = (place: string, text: string) => fireEvent.update(screen.getByPlaceholderText(place), text)
/** The first person of a township that all tests look at. */
const someone = (world: World) => needHelpPersons(world).find(({ id }) => id === 'person-1')!

test('somebody is entered once: the ledger knows him the second time, and asks no other region', async () => {
  const { world } = openApp(`${ROOM}/systemAddNeedHelPersonnel`)
  // A person of another region gets the number that is entered below. The entry has to succeed all
  // the same, which shows that the check for duplicates stops at the region.
  const elsewhere = needHelpPersons(world).find(({ regionCode }) => regionCode.startsWith('990822'))!
  elsewhere.idCard = '99082119700101123X'
  const KNOWN = /^该人员已存在帮扶对象当中，请勿重复添加，谢谢 所在位置：王家湾村/
  const number = '请填写帮扶对象身份证号'
  await screen.findByPlaceholderText(number)
  await fill(number, someone(world).idCard)
  await screen.findByText(KNOWN)
  await tap('确定')
  await tap('确认添加')
  await screen.findByText(KNOWN)
  await tap('确定')
  // A report still under way, not yet a person of the ledger, so the form answers with its state
  // of approval instead of a place.
  const reported = reports(world).find(
    ({ flowStatus, regionCode }) => flowStatus === 1 && regionCode.startsWith('990821100'),
  )!
  await fill(number, reported.idCard)
  await screen.findByText('该人员已上报，待政法副书记审批')
  await tap('确定')

  // Typed with a small x, the number is expected in the ledger with a capital X.
  await fill(number, '99082119700101123x')
  await fill('请填写帮扶对象姓名', '赵建国')
  await tap('确认添加')
  await screen.findByText('请填写必填内容')
  // The field for the kind is missing until a class is chosen, which is why the class comes first
  // below.
  expect(screen.queryByPlaceholderText('请选择帮扶对象类别')).toBeNull()
  await fill('请填写帮扶对象联系方式', '13912345678')
  await chooseFirst('请选择帮扶对象级别')
  await chooseFirst('请选择帮扶对象类别')
  await fireEvent.click(screen.getAllByText('请选择帮扶对象所属网格')[0]!)
  await tap('选择王家湾村第一网格')

  trouble(world, levelApi.addNeedHelpResident, { refuse: '服务维护中' })
  await tap('确认添加')
  await screen.findByText('提交失败：服务维护中')
  // Here the entry reaches the ledger but its answer does not reach the form. The attempt under a
  // changed name therefore finds the person already known.
  trouble(world, levelApi.addNeedHelpResident, { unheard: true })
  await tap('确认添加')
  await screen.findByText(/不会重复提交/)
  // In other words he would be entered a second time.
  await fill('请填写帮扶对象姓名', '赵建')
  await tap('确认添加')
  await screen.findByText(KNOWN)
  await tap('确定')
  // With the very content of the unanswered attempt, the form may send again, and it ends in
  // success without a second person.
  await fill('请填写帮扶对象姓名', '赵建国')
  await tap('确认添加')
  const success = await screen.findByText(/^添加成功！/)
  // Counted after the success, so the number includes the new person, within the township alone.
  const persons = needHelpPersons(world).filter(({ regionCode }) => regionCode.startsWith('990821100'))
  expect(success.textContent).toBe(`添加成功！目前帮扶对象${persons.length}人`)
  expect(needHelpPersons(world).at(-1)).toMatchObject({
    name: '赵建国',
    idCard: '99082119700101123X',
    certificateType: '1',
    levelName: '帮扶一类',
    reGridName: '王家湾村第一网格',
  })
})

test('a correction keeps the papers, the class and every detail, needs a name, and says when it has not gone out', async () => {
  const world = startWorld()
  const person = someone(world)
  // Borrows the detail of another person in the same class, so that the corrected person has more
  // than one to lose.
  const details = needHelpPersons(world)
    .filter(
      ({ levelId, detailSet }) => levelId === person.levelId && detailSet[0]!.id !== person.detailSet[0]!.id,
    )
    .slice(0, 1)
    .flatMap(({ detailSet }) => detailSet)
  Object.assign(person, { certificateType: '2', detailSet: [...person.detailSet, ...details] })
  // A deep copy, because the update changes `person` itself; compared with its own object, a lost
  // detail would go unnoticed.
  const before = structuredClone(person)

  openApp(`${ROOM}/updateNeedHelPersonnel?id=${person.id}`, undefined, world)
  await screen.findByDisplayValue(person.name)
  // A lone blank counts as no name, and the request list must stay empty.
  await fill('请填写帮扶对象姓名', ' ')
  await tap('动态调整')
  await screen.findByText('请填写帮扶对象姓名', { selector: '.van-field__error-message' })
  expect(sentTo(world, levelApi.updateNeedHelpResident)).toEqual([])

  await fill('请填写帮扶对象姓名', '吴心')
  // Set after the page has loaded, so it strikes the fresh reading that saving begins with. The
  // correction then stops before anything is sent.
  trouble(world, levelApi.viewNeedHelpResident, { lost: true })
  await tap('动态调整')
  await screen.findByText('网络连接失败，请检查网络后重试')
  await fill('请填写帮扶对象身份证号', '99082119700101123X')
  trouble(world, levelApi.updateNeedHelpResident, { unheard: true })
  await tap('动态调整')
  await screen.findByText(/不会重复提交/)
  // By now the ledger has the new number, and it is his own.
  await fill('请填写帮扶对象姓名', '吴新')
  await tap('动态调整')
  await screen.findByText('帮扶对象信息更新成功')
  // Everything but the name and number must equal the copy. The details may come back in another
  // order.
  expect(person).toEqual({
    ...before,
    name: '吴新',
    idCard: '99082119700101123X',
    detailSet: expect.arrayContaining(before.detailSet),
  })
})

test('a mistyped number leaves nobody else’s name behind, and his own loses nothing that the register lacks', async () => {
  const world = startWorld()
  const person = someone(world)
  const own = [person.name, person.mobile]
  openApp(`${ROOM}/updateNeedHelPersonnel?id=${person.id}`, undefined, world)
  const shown = async () =>
    Promise.all(
      ['请填写帮扶对象姓名', '请填写帮扶对象联系方式'].map(
        async (hint) => (await screen.findByPlaceholderText<HTMLInputElement>(hint)).value,
      ),
    )
  await screen.findByDisplayValue(person.name)
  const other = '990821198603201925'
  // The rows run on one form, so each starts from what the last one left. Another's number brings
  // his name; an unknown number brings the own name and mobile back; another without a mobile
  // leaves that field empty; the own number keeps the own mobile although the register has none.
  for (const [number, data, expected] of [
    [other, { name: '甲大山', mobile: '13911110001' }, ['甲大山', '13911110001']],
    ['99082119700101123X', null, own],
    [other, { name: '甲大山', mobile: null }, ['甲大山', '']],
    [person.idCard, { name: person.name, mobile: null }, own],
  ] as const) {
    trouble(world, residentStatApi.getCheckResident, { data })
    await fill('请填写帮扶对象身份证号', number)
    // Polled, because the look-up answers some time after the number was typed.
    await expect.poll(shown).toEqual(expected)
  }
})

test('the ledger is filtered by class and kind, and another class drops the kind', async () => {
  const { world } = openApp(`${ROOM}/index`)
  const option = async (menu: string, name: string) => {
    await tap(menu)
    await fireEvent.click(await within(await screen.findByRole('dialog')).findByRole('button', { name }))
  }
  const asked = () => sentTo(world, levelApi.queryNeedHelpResidentList).at(-1)
  const count = needHelpPersons(world).filter(
    ({ levelName, regionCode }) => levelName === '帮扶一类' && regionCode.startsWith('990821100'),
  ).length
  await screen.findByText(`${count}人`)

  await option('帮扶类别', '帮扶二类')
  await option('人员类型', '非正常上访')
  await expect.poll(asked).toMatchObject({ helpTypeDetail: expect.stringMatching(/.+/) })
  // The menu now bears the name of the chosen class, so it is opened by that name.
  await option('帮扶二类', '帮扶一类')
  // The kind chosen under the former class must be sent as empty, or the list would be filtered by
  // a kind of another class.
  await expect.poll(asked).toMatchObject({ helpTypeDetail: '', regionCode: '990821100000' })
  // The first load shows at most ten cards: with 14 matches 10 are expected, with 7 all 7.
  await expect.poll(() => screen.queryAllByRole('article').length).toBe(Math.min(count, 10))
})

test.each(['index', 'indexPfqj', 'keyPerson', 'needHelPersonnelList', 'toGridIndex'] as const)(
  'somebody is found in %s by his identity number',
  async (page) => {
    const world = startWorld()
    const { name, idCard, reGridName } = someone(world)
    openApp(`${ROOM}/${page}`, undefined, world)
    await fireEvent.update(await screen.findByRole('searchbox'), idCard)
    await expect.poll(() => screen.queryAllByRole('article').length).toBe(1)
    // The card on keyPerson is recognised by the grid, on the other four pages by the name.
    expect(screen.getByRole('article').textContent).toContain(page === 'keyPerson' ? reGridName : name)
  },
)

test.each([
  ['zhoujizongzhizhongxin_01', ['帮扶责任人', '帮扶记录']],
  ['xiangjizongzhizhongxin_06', ['帮扶责任人', '帮扶记录', '信息更新', '预警']],
  ['cun_role1', ['帮扶责任人', '帮扶记录', '预警']],
  ['wg_02', ['帮扶责任人', '帮扶记录', '帮扶调整', '预警']],
])('%s can do what belongs to his level', async (role, actions) => {
  const world = startWorld()
  const person = someone(world)
  // Differs from the first person in id, name and person type, so the missing buttons on his card
  // come from the type.
  const foreigner = { ...person, id: 'foreigner', name: '外国人', sfPersonTypeDesc: '非法居留' }
  // Replaces the contents of the array in place, so the world's own list holds just these two.
  needHelpPersons(world).splice(0, Infinity, person, foreigner)
  openApp(`${ROOM}/index`, role, world)
  const [first, second] = await screen.findAllByRole('article')
  // The first button of a card is left out of the comparison; the rest must match in order.
  const texts = (card: HTMLElement) =>
    within(card)
      .getAllByRole('button')
      .slice(1)
      .map(({ textContent }) => textContent!.trim())
  expect(texts(first!)).toEqual(actions)
  // Two entries of the action table have no condition and would pass for anybody, so the card
  // itself must withhold them here.
  expect(texts(second!)).toEqual([])
  // A grid member is not shown the grid's name; the other three roles are.
  expect(Boolean(within(first!).queryByText(person.reGridName))).toBe(role !== 'wg_02')
  expect(topPage()!.titleButton).toBe(role.startsWith('xiangji') ? 'add' : undefined)
})
