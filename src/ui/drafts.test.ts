import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, trouble } from '@test/app'
import { disputesApi } from '@/features/disputes/api'
import { openPage, pressBack, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { residents } from '@sandbox/prefecture/residents'

const FORM = '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant'
const name = async () => (await screen.findByPlaceholderText<HTMLInputElement>('请输入姓名')).value

test('what was typed is there again after the phone has closed the app, and gone once the form is left', async () => {
  openApp(FORM)
  await fireEvent.update(await screen.findByPlaceholderText('请输入姓名'), '王小兰')
  const kept = storage.get('drafts')!
  pressBack()
  await expect.poll(() => storage.get('drafts')).toEqual({})

  storage.set('drafts', kept)
  openPage(FORM)
  expect(await name()).toBe('王小兰')
})

test('a form that is refused after the user has gone on opens again with all he wrote', async () => {
  const { world } = openApp(FORM)
  const [resident] = residents(world).values()
  await fireEvent.update(await screen.findByPlaceholderText('请输入证件号码'), resident!.idCard)
  await expect.poll(name).toBe(resident!.name)
  trouble(world, disputesApi.addPartiesPeopel, { delay: 100, refuse: '系统维护' })
  await fireEvent.click(screen.getByText('添加'))
  pressBack()
  expect(topPage()!.path).not.toBe(FORM)
  await screen.findByText('添加当事人信息失败。')
  expect(topPage()!.path).toBe(FORM)
  expect(await name()).toBe(resident!.name)
})

test('a form that gives way to its records is there again with all that was typed', async () => {
  openApp('/grassrootsGovernance/needHelpPersonnel/firstEnter/add')
  const reason = () => screen.findByPlaceholderText<HTMLTextAreaElement>('请填写拟纳入帮扶原因......')
  await fireEvent.update(await reason(), '独居，行动不便')
  await fireEvent.click(screen.getByRole('button', { name: '记录' }))
  await screen.findByPlaceholderText('请输入姓名/电话/身份证查询')
  await fireEvent.click(screen.getByRole('button', { name: '新增' }))
  expect((await reason()).value).toBe('独居，行动不便')
})
