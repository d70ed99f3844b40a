import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { startUpload } from '@test/pictures'
import { houses } from '@sandbox/migrants/houses'
import flow from '@sandbox/migrants/flow'
import { dayOf, migrants } from '@sandbox/migrants/migrants'
import { userByAccount } from '@sandbox/prefecture/users'
import { ocrApi } from '@/backend/recognitionApi'
import { dialogs } from '@/kit/dialogs'
import { pressBack, topPage } from '@/kit/pages'
import { commonToolApi, migrantsApi, rentalHouseApi } from './api'

const PEOPLE = '/grassrootsGovernance/gridManagement/alienPersonnel'
const HOUSES = '/grassrootsGovernance/rentalHouseManagement/rentalHouse'
const TODOS = '/pages/home/toDoReminder'

const tapText = async (text: string | RegExp) => fireEvent.click(await screen.findByText(text))
const pickField = async (hint: string, option: string) => {
  await fireEvent.click(await screen.findByPlaceholderText(hint))
  await tap(option)
}

/** The demo grid member and the police station of his township, each of whom can take the phone. */
function startDay() {
  const world = startWorld()
  const [member, station] = ['13800050002', '13800070010'].map((account) => userByAccount(world, account)!)
  return { world, user: member!, member: as(world, member!), station: as(world, station!) }
}

test('somebody from elsewhere is registered, completed and reported to the police, who look at him once', async () => {
  const { world, member, station } = startDay()
  member.open(`${PEOPLE}/addAlienPersonnel`)
  await tap('添加')
  await screen.findByText('请填写身份证号', { selector: '.van-field__error-message' })
  expect(sentTo(world, migrantsApi.addGridMigrants)).toEqual([])

  // Nobody here knows the number: what was typed stays.
  await write('请填写姓名', '欧阳 <b>远')
  await write('请填写联系电话', '13900000001')
  await write('请输入证件号码', '99082919900101124X')
  await fireEvent.click((await screen.findAllByText('请选择户籍地'))[0]!)
  await screen.findByRole('button', { name: '武侯区' })
  // The line drops while the user looks for the county.
  trouble(world, commonToolApi.getAreaCounty, { lost: true })
  await tap('武侯区')
  await tap('确定')
  await screen.findByText('四川省成都市武侯区')
  await pickField('请选择暂住是由', '投靠亲友')
  await write('请填写投靠对象', '欧阳平')
  await fireEvent.click(screen.getByRole('radio', { name: '否' }))
  await tap('添加')
  await expect
    .poll(() => dialogs.toast)
    .toBe('网格外来人员：【欧阳 <b>远】信息登记成功！请在补齐信息时推送至派出所')
  expect(sentTo(world, migrantsApi.addGridMigrants)).toMatchObject([
    {
      genderName: '女',
      birthday: '1990-01-01',
      inFlowReasonCodeOne: '4',
      inFlowReasonCodeTwo: '',
      izPermit: 1,
    },
  ])

  const migrant = migrants(world).at(-1)!
  Object.assign(migrant, { nationName: '白族' })
  member.open(`${PEOPLE}/updateModel?personId=${migrant.id}`)
  await screen.findByDisplayValue('云溪乡派出所')
  trouble(world, migrantsApi.addSengLog, { refuse: '系统繁忙' })
  for (const told of ['系统繁忙', '推送成功']) {
    await tap('推送')
    await screen.findByText(/请确认是否将外来人员欧阳 <b>远信息推送至云溪乡派出所/)
    await fireEvent.click(screen.getAllByRole('button', { name: '推送' }).at(-1)!)
    await expect.poll(() => dialogs.toast).toBe(told)
  }
  expect(screen.queryByText('推送该外来人员信息至辖区派出所')).toBeNull()
  // The police know of him, but nothing else is stored.
  expect(topPage()!.leaving!()).toBe(false)
  await write('请填写居住地址', '集市东口')
  pressBack()
  await tap('继续填写')
  await tap('信息补齐')
  await expect.poll(() => migrant.address).toBe('集市东口')
  expect(migrant).toMatchObject({ nationName: '白族', sendFlag: 'YES', name: '欧阳 <b>远' })

  station.open(TODOS)
  await tapText(/欧阳 <b>远未办理居住证/)
  await screen.findByText('信息更新记录')
  station.open(`${PEOPLE}/personSendList`)
  expect((await screen.findAllByRole('article'))[0]!.textContent).toMatch(/远.*已复核/)
})

test('whoever completes a record sends nothing back that a colleague has decided meanwhile', async () => {
  const { world, user, member } = startDay()
  const migrant = migrants(world).find(
    ({ gridId, sendFlag }) => gridId === user.current.orgId && sendFlag === 'NO',
  )!
  member.open(`${PEOPLE}/updateModel?personId=${migrant.id}`)
  await write('请填写居住地址', '集市东口')
  Object.assign(migrant, { sendFlag: 'YES', confirmStatus: 2 })
  await tap('信息补齐')
  await expect.poll(() => migrant.address).toBe('集市东口')
  const [sent] = sentTo(world, migrantsApi.editGridMigrants)
  expect(sent).toMatchObject({ sendFlag: 'YES' })
  expect(sent).not.toHaveProperty('confirmStatus')
})

test('a record is completed though its place has no id, and says that there is no permit and who is told of it', async () => {
  const { world, user, member } = startDay()
  const migrant = migrants(world).find(({ gridId }) => gridId === user.current.orgId)!
  Object.assign(migrant, { birthPlaceCode: null, izPermit: 0, certificateType: 1, sendFlag: 'NO' })
  member.open(`${PEOPLE}/updateModel?personId=${migrant.id}`)
  await fireEvent.click(await screen.findByRole('radio', { name: '否' }))
  await screen.findByDisplayValue('云溪乡派出所')
  await tap('信息补齐')
  await expect.poll(() => dialogs.toast).toMatch(/信息补齐成功！还没有推送至派出所$/)
  expect(sentTo(world, migrantsApi.editGridMigrants)).toMatchObject([
    {
      birthPlace: migrant.birthPlace,
      birthPlaceCode: '',
      certificateType: '',
      orgName: '云溪乡派出所',
      sendFlag: 'NO',
    },
  ])
})

test('the police station of his grid is told the name that was put right', async () => {
  const { world, user, member } = startDay()
  const migrant = migrants(world).find(({ gridId }) => gridId === user.current.orgId)!
  Object.assign(migrant, { izPermit: 1, sendFlag: 'NO', gridId: null })
  member.open(`${PEOPLE}/updateModel?personId=${migrant.id}`)
  await write('请填写姓名', '岩温罕')
  await screen.findByDisplayValue('云溪乡派出所')
  await tap('推送')
  await screen.findByText(/^请确认是否将外来人员岩温罕信息推送至云溪乡派出所/)
  await fireEvent.click(screen.getAllByRole('button', { name: '推送' }).at(-1)!)
  await expect
    .poll(() => sentTo(world, migrantsApi.addSengLog))
    .toMatchObject([{ content: expect.stringContaining('外来人员岩温罕未办理') }])
})

test('a station that was chosen stays, whatever is proposed when the app starts anew', async () => {
  const { world, user, member } = startDay()
  const migrant = migrants(world).find(({ gridId }) => gridId === user.current.orgId)!
  Object.assign(migrant, { izPermit: 1, sendFlag: 'NO' })
  const data = ['甲派出所', '乙派出所'].map((name) => ({ id: name, name }))
  for (let reads = 0; reads < 3; reads++) trouble(world, migrantsApi.queryPCSOrgList, { data })
  member.open(`${PEOPLE}/updateModel?personId=${migrant.id}`)
  await screen.findByDisplayValue('甲派出所')
  trouble(world, migrantsApi.editGridMigrants, { unheard: true })
  await tap('信息补齐')
  await screen.findByText(/不会重复提交/)
  await pickField('请选择辖区派出所', '乙派出所')
  await reloadApp()
  await tap('继续')
  await screen.findByDisplayValue('乙派出所')
  await tap('信息补齐')
  await expect.poll(() => migrant.orgName).toBe('乙派出所')
})

test.each([
  ['在', '未离格'],
  ['不在', '已离格'],
])(
  'on the day of departure his grid is asked about somebody; after "%s" it waits no more',
  async (answer, state) => {
    const { world, user, member } = startDay()
    // The phone is a day ahead: the first day that it offers is tomorrow here.
    world.setClock(new Date(Date.now() - 86_400_000))
    const migrant = migrants(world).find(({ gridId }) => gridId === user.current.orgId)!
    migrant.outFlowDate = dayOf(world.now() + 86_400_000)
    const waiting = () => flow.todos({ world, user }).filter(({ title }) => title.startsWith(migrant.name))
    expect(waiting()).toEqual([])
    migrant.outFlowDate = dayOf(world.now())

    member.open(TODOS)
    await tapText(new RegExp(`${migrant.name}计划于`))
    await fireEvent.click(await screen.findByRole('radio', { name: answer }))
    await tap('保存本次复核记录')
    await screen.findByText('请选择计划离格时间', { selector: '.van-field__error-message' })
    await fireEvent.click(screen.getByPlaceholderText('请选择计划离格时间'))
    await tap('确定')
    await tap('保存本次复核记录')
    if (answer === '不在') {
      await screen.findByText(`确认${migrant.name}已离开本网格吗？保存后不能更改。`)
      await tap('确定')
    }
    await expect.poll(() => migrant.checks).toHaveLength(1)
    expect(migrant.confirmStatusDesc).toBe(state)
    expect(waiting()).toEqual([])
  },
)

test.each([
  ['the answer', migrantsApi.confirmGridMigrants],
  ['its log', migrantsApi.addReviewLog],
])('a check is logged once, though nobody has heard of %s before the app starts anew', async (_, lost) => {
  const { world, user, member } = startDay()
  const migrant = migrants(world).find(({ gridId }) => gridId === user.current.orgId)!
  member.open(`${PEOPLE}/outFlowConFirm?personId=${migrant.id}`)
  await fireEvent.click(await screen.findByRole('radio', { name: '不在' }))
  await fireEvent.click(screen.getByPlaceholderText('请选择计划离格时间'))
  await tap('确定')
  const save = async () => {
    await tap('保存本次复核记录')
    await tap('确定')
  }
  trouble(world, lost, { unheard: true })
  await save()
  await screen.findByText(/不会重复提交/)
  await reloadApp()
  await tap('继续')
  await screen.findByText('已离格')
  await save()
  await screen.findByText(/离格信息确认操作成功/)
  expect(migrant.checks).toHaveLength(1)
})

test('a check is done, though its log is refused', async () => {
  const { world, user, member } = startDay()
  const migrant = migrants(world).find(({ gridId }) => gridId === user.current.orgId)!
  trouble(world, migrantsApi.addReviewLog, { status: 500 })
  member.open(`${PEOPLE}/outFlowConFirm?personId=${migrant.id}`)
  await fireEvent.click(await screen.findByPlaceholderText('请选择计划离格时间'))
  for (const button of ['确定', '保存本次复核记录']) await tap(button)
  await screen.findByText(/离格信息确认操作成功/)
})

test('a house is registered and reported; a tenant moves in, and each quarter is evaluated once', async () => {
  const { world, member, station } = startDay()
  // The station in charge is found out later, when there is a signal.
  trouble(world, migrantsApi.queryPCSOrgList, { lost: true })
  member.open(`${HOUSES}/addRentalHouse`)
  await write('请填写', '河边小院')
  await write('请填写房东身份证号', '99082919900101124X')
  await write('请填写房东姓名', '罗平安')
  await write('请填写房东联系电话', '13900000002')
  await fireEvent.click(screen.getByRole('radio', { name: '否' }))
  // No house is registered without telling anybody.
  trouble(world, migrantsApi.queryPCSOrgList, { refuse: '系统繁忙' })
  for (const told of ['系统繁忙', '登记成功!']) {
    await tap('添加出租房')
    await expect.poll(() => dialogs.toast).toBe(told)
  }
  const house = houses(world).at(-1)!
  expect(house).toMatchObject({ name: '河边小院', izReportDesc: '否', categoryName: '出租房' })

  station.open(TODOS)
  trouble(world, rentalHouseApi.pcsHandleInfo, { lost: true })
  await tapText('河边小院未向公安机关报备')
  await screen.findByText('网络连接失败，请检查网络后重试')
  await tap('重新加载')
  await screen.findByText('**安')

  trouble(world, rentalHouseApi.getGridRentalHouseEvaluationList, { data: null })
  member.open(`${HOUSES}/rentalHouseDetail?houseId=${house.id}`)
  await screen.findByText('暂无评估数据')
  await screen.findByText('暂无租户记录')
  await tap('添加租户')
  await write('请填写租户身份证号', 'H60123456')
  await write('请填写租户姓名', '田一')
  for (const idCard of ['1', '2']) {
    await tap('+ 添加随租人员')
    const popup = within(await screen.findByRole('dialog', { name: '添加随租人员' }))
    await fireEvent.update(popup.getByPlaceholderText('请填写姓名'), '田小')
    await fireEvent.update(popup.getByPlaceholderText('请填写身份证号'), idCard)
    // A tap beside the popup puts the keyboard away.
    if (idCard === '1') await fireEvent.click([...document.querySelectorAll('.van-overlay')].at(-1)!)
    else await fireEvent.submit(popup.getByPlaceholderText('请填写姓名').closest('form')!)
    await screen.findByText(`人员${idCard}`)
  }
  await fireEvent.click(screen.getAllByRole('button', { name: '移除' })[1]!)
  await tap('+ 添加随租人员')
  await write('请填写姓名', '田三')
  await fireEvent.click([...document.querySelectorAll('.van-overlay')].at(-1)!)
  await tap('保存租户信息')
  await screen.findByText('有一位随租人员还没添加，请填完或取消', { selector: '.van-field__error-message' })
  await tap('+ 添加随租人员')
  await tap('取消')
  await tap('保存租户信息')
  await expect.poll(() => dialogs.toast).toBe('保存成功')
  expect(sentTo(world, rentalHouseApi.saveHouseRecord)).toMatchObject([
    { withRentManList: [{ name: '田小', idCard: '1', mobile: '未填写' }], rentalDateEnd: '' },
  ])
  await pressBack()
  await expect.poll(() => topPage()!.path).toBe(`${HOUSES}/rentalHouseDetail`)
  await screen.findByText('*一')

  await tap('出租房评估')
  await fireEvent.click(await screen.findByRole('radio', { name: '中' }))
  await tap('保存评估')
  await expect.poll(() => dialogs.toast).toBe('评估成功')
  await pressBack()
  await screen.findByText('当前季度已评估')
  expect(screen.queryByRole('button', { name: '出租房评估' })).toBeNull()
})

test('a house is reported to the station of its grid, also when another grid is chosen', async () => {
  openApp(`${HOUSES}/addRentalHouse`, 'cun_role1')
  await fireEvent.click(await screen.findByRole('radio', { name: '否' }))
  for (const grid of ['王家湾村第一网格', '王家湾村第二网格']) {
    await fireEvent.click(screen.getByText('所属网格'))
    await tap(`选择${grid}`)
    await screen.findByText(grid)
    await screen.findByDisplayValue('云溪乡派出所')
  }
})

test('a lease ends on the day that its wheel shows, also when it begins later by now', async () => {
  openApp(`${HOUSES}/saveTenantRecord?houseId=house-1`, 'wg_02')
  const [begin, end] = await Promise.all(
    ['起', '止'].map((edge) => screen.findByPlaceholderText<HTMLInputElement>(`请选择承租时间${edge}`)),
  )
  const turn = async (field: HTMLElement, button: string, year?: string) => {
    await fireEvent.click(field)
    const wheel = within(await screen.findByRole('dialog'))
    if (year) await fireEvent.click(wheel.getByText(year))
    await fireEvent.click(wheel.getByText(button))
  }
  await turn(end!, '取消')
  await turn(begin!, '确定', String(new Date().getFullYear() + 1))
  await turn(end!, '确定')
  await expect.poll(() => end!.value).toBe(begin!.value)
})

test('names are for the prefecture and for whoever entered them; what nobody loaded is not sent', async () => {
  const { world } = openApp(`${PEOPLE}/personList`, 'xiangjizongzhizhongxin_06')
  const { name } = migrants(world)[0]!
  await screen.findAllByRole('article')
  expect(screen.queryByText(name)).toBeNull()
  as(world, 'zhoujizongzhizhongxin_03').open(`${PEOPLE}/personList`)
  await write('请输入外来人员信息查询', name)
  expect((await screen.findAllByText(name)).length).toBeGreaterThan(0)

  as(world, 'wg_02').open(`${PEOPLE}/updateModel`)
  await screen.findByText('记录信息错误！')
  expect(screen.queryByRole('button', { name: '信息补齐' })).toBeNull()
})

test('an owner’s card has the picture that was read last, unless its user has chosen another one', async () => {
  const { world, member } = startDay()
  member.open(`${HOUSES}/addRentalHouse`)
  trouble(world, ocrApi.baiDuOCRByRXM, { data: { name: '', idCard: '' } })
  await tap('扫描身份证')
  await startUpload('确定')
  await screen.findByText(/^识别失败/)
  const stored = async () => (await screen.findByAltText<HTMLImageElement>('图片1')).src
  const blurred = await stored()
  await tap('扫描身份证')
  await startUpload('确定')
  const number = screen.getByPlaceholderText<HTMLInputElement>('请填写房东身份证号')
  await expect.poll(() => number.value).toHaveLength(18)
  await expect.poll(stored).not.toBe(blurred)

  const read = await stored()
  await startUpload()
  await expect.poll(stored).not.toBe(read)
  expect(screen.queryByAltText('图片2')).toBeNull()
  const chosen = await stored()
  await write('请填写房东身份证号', '')
  await tap('扫描身份证')
  await startUpload('确定')
  await expect.poll(() => number.value).toHaveLength(18)
  expect(await stored()).toBe(chosen)
})
