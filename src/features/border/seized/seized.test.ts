/*
 * Enters people who were caught through the running app and looks at what its screen shows, what
 * it sends and what the sandbox then holds. A new world is started for each test that opens the
 * form, so entries and troubles of one test don't reach the next. Replies are delayed, lost or
 * replaced with trouble before the step that asks for them. Much of it is about what a newly typed
 * identity number may overwrite in the form and what has to stay.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { as, openApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { addPicture, startUpload } from '@test/pictures'
import { border } from '@sandbox/border/records'
import { userByAccount } from '@sandbox/prefecture/users'
import { fileStores } from '@/backend/files'
import { topPage } from '@/kit/pages'
import { renewForms } from '@/ui/openForms'
import { borderDictApi, borderOcrApi, seizedPersonApi } from '../api'

const FORM = '/strongBoderProtection/verifyPerson/submit/index'
// They tell their city, and the code of no county there.
const ZHEJIANG = '330199199003071236'
/**
 * Differs from the other number in its first, tenth and last two signs. Four are more than the two
 * that pass for a misreading, and 5301 is another area than 3301, so this one means another person
 * from another place.
 */
const YUNNAN = '530199199103071247'

function openForm() {
  const world = startWorld()
  return openApp(FORM, userByAccount(world, '13800080001')!, world)
}
const number = (text: string) => write('请填写查获人员证件号', text)
/**
 * The selector keeps to real labels, as the same words may stand elsewhere on the page.
 */
const choose = async (label: string, option: string) => {
  await fireEvent.click(await screen.findByText(label, { selector: 'label' }))
  await tap(option)
}

// Gender and birthday are never typed: 19900307 within the number has to arrive as 1990-03-07.
test('somebody is entered with what his number tells, and counts at the check point', async () => {
  const { world } = openForm()
  await number(ZHEJIANG)
  await screen.findByText('浙江省杭州市')
  await tap('提交')
  await screen.findByText('请填写必填内容')
  await write('请填写查获人员姓名', '沈某')
  // The number lies between invisible direction marks and has spaces in it; none of these may be
  // sent.
  await write('请填写查获人员联系方式', '\u202d151 0000 0000\u202c')
  await choose('民族', '确定')
  await choose('人员类型', '欲偷渡人员')
  await choose('交通工具', '摩托车')
  await addPicture()
  await tap('提交')
  await tap('提交')
  await screen.findByText('提交成功！')
  // An array has to match in length too, so a second request would fail here.
  expect(sentTo(world, seizedPersonApi.addVerifyPerson)).toMatchObject([
    {
      ryMobile: '15100000000',
      gender: 1,
      birthday: '1990-03-07',
      hjRegion: '浙江省杭州市',
      hjRegionCode: '330100000000',
      ryxz: '1',
      ysfs: '2',
      fangXiang: 2,
      cjryFileIds: [expect.any(String)],
    },
  ])
  // The day is taken from the last record and not from the clock, so both sides of the comparison
  // come from the sandbox.
  const today = border(world).seized.filter(
    ({ regionCode, createdDate }) =>
      regionCode === '990821100000' &&
      createdDate.slice(0, 10) === border(world).seized.at(-1)!.createdDate.slice(0, 10),
  )
  as(world, userByAccount(world, '13800080001')!).open('/strongBoderProtection/pointDailyReport/report/index')
  const count = await screen.findByText('抓获欲偷渡人员数')
  // The label can be there before its number is, hence the polling.
  await expect
    .poll(() => count.closest('.van-field')!.querySelector('input')!.value)
    .toBe(String(today.length))
})

test('an answer that comes late for another number changes nothing', async () => {
  const { world } = openForm()
  // This number is in the records, so an accepted answer would empty the form and show the notice.
  const known = border(world).seized[0]!.ryIdCard
  trouble(world, borderDictApi.getAreaListByRegionName, { delay: 150 })
  trouble(world, seizedPersonApi.queryVerifyPersonList, { delay: 0 })
  trouble(world, seizedPersonApi.queryVerifyPersonList, { delay: 150 })
  await number(known)
  await number(YUNNAN)
  await screen.findByText('云南省昆明市')
  // Longer than the delays of 150, so that a late answer has had its chance to do harm.
  await new Promise((resolve) => setTimeout(resolve, 250))
  expect(screen.getByText('云南省昆明市')).toBeDefined()
  expect(screen.getByPlaceholderText<HTMLInputElement>('请填写查获人员证件号').value).toBe(YUNNAN)
  expect(screen.queryByText('系统中已有该人员信息，请勿重复录入')).toBeNull()
})

test('the household of a number goes with it, also when none is found for the corrected one', async () => {
  const { world } = openForm()
  await number(ZHEJIANG)
  await screen.findByText('浙江省杭州市')
  // Set after the first household was found. With the second answer lost, nothing but the change
  // from 3301 to 5301 can remove it.
  trouble(world, borderDictApi.getAreaListByRegionName, { lost: true })
  await number(YUNNAN)
  await expect.poll(() => screen.queryByText('浙江省杭州市')).toBeNull()
})

test('a household that was chosen stays when the number tells another one, and goes with that number', async () => {
  const { world } = openForm()
  await choose('户籍', '泉州市')
  await tap('确定')
  await number(ZHEJIANG)
  // No whole number stood there before, so the chosen household isn't cleared, and its id keeps
  // the lookup from replacing it.
  await expect(screen.findByText('浙江省杭州市', {}, { timeout: 200 })).rejects.toThrow()
  screen.getByText('福建省泉州市')
  trouble(world, borderDictApi.getAreaListByRegionName, { lost: true })
  await number(YUNNAN)
  await expect.poll(() => screen.queryByText('福建省泉州市')).toBeNull()
})

test('a household that was chosen stays when the same number is typed anew', async () => {
  openForm()
  await number(ZHEJIANG)
  await screen.findByText('浙江省杭州市')
  await choose('户籍', '泉州市')
  await tap('确定')
  await screen.findByText('福建省泉州市')
  // Neither '330' nor the empty text is a whole number, so the last whole one is still remembered
  // and the retyped one is compared with itself.
  for (const text of ['330', '', ZHEJIANG]) await number(text)
  await expect(screen.findByText('浙江省杭州市', {}, { timeout: 200 })).rejects.toThrow()
  screen.getByText('福建省泉州市')
})

test('the name on a card goes with its person, and stays when a misread digit is put right', async () => {
  const { world } = openForm()
  const card = { name: '沈某', idCard: ZHEJIANG, nation: '01', nationValue: '汉族', hj: '浙江省温州市' }
  trouble(world, borderOcrApi.baiDuOCRByRXM, { data: card })
  await tap('扫描身份证')
  await startUpload('确定')
  const name = await screen.findByDisplayValue<HTMLInputElement>('沈某')
  // One sign differs, which is too few for somebody else.
  await number(ZHEJIANG.replace('1236', '1238'))
  expect(name.value).toBe('沈某')
  await number(YUNNAN)
  expect(name.value).toBe('')
  expect(screen.queryByText('汉族')).toBeNull()
})

test('what a card leaves unread is still asked for', async () => {
  const { world } = openForm()
  // Without this answer the household on the screen can come from the card alone.
  trouble(world, borderDictApi.getAreaListByRegionName, { lost: true })
  const card = { name: '沈某', idCard: ZHEJIANG, nation: null, nationValue: null, hj: '浙江省温州市' }
  trouble(world, borderOcrApi.baiDuOCRByRXM, { data: card })
  await tap('扫描身份证')
  await startUpload('确定')
  await screen.findByText('浙江省温州市')
  await tap('提交')
  // The message is sought within this one field, as other empty fields may show theirs.
  const nation = screen.getByText('民族').closest('.van-field')!
  await expect.poll(() => nation.querySelector('.van-field__error-message')?.textContent).toBe('请选择')
})

test('somebody who has been entered before is shown instead of entered again', async () => {
  const { world } = openForm()
  const { ryIdCard, id } = border(world).seized[0]!
  await write('请填写查获人员姓名', '沈某')
  await write('请填写查获人员联系方式', '15100000000')
  await addPicture()
  // Keeps the second picture on its way while the number is typed; the first one is already there.
  world.troubles.set(fileStores.border.upload, [{ delay: 100 }])
  await startUpload()
  await screen.findByLabelText('取消上传')
  await number(ryIdCard)
  await screen.findByText('系统中已有该人员信息，请勿重复录入')
  for (const hint of ['请填写查获人员姓名', '请填写查获人员联系方式'])
    expect(screen.getByPlaceholderText<HTMLInputElement>(hint).value).toBe('')
  // Outlasts the upload, which must not put its picture into the emptied form when it ends.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(screen.queryByLabelText(/^(取消上传|删除图片)/)).toBeNull()
  await tap('查看信息')
  expect(topPage()).toMatchObject({
    path: '/strongBoderProtection/verifyPerson/submit/viewModel',
    query: { id },
  })
})

test('whoever reads his records goes on with them when the form beside them begins anew', async () => {
  openForm()
  const tab = (isOpen: boolean) => screen.findByRole('tab', { name: '录入记录', selected: isOpen })
  await fireEvent.click(await tab(false))
  await tab(true)
  renewForms(topPage()!)
  // Lets the page render anew first; otherwise the old tabs would satisfy the check.
  await nextTick()
  await tab(true)
})
