import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { topPage } from '@/kit/pages'
import { openApp, reloadApp, sentTo, trouble } from '@test/app'
import { DEMO_PASSWORD } from '@sandbox/prefecture/users'
import { loginApi } from './api'

async function fill(...texts: string[]) {
  const fields = await Promise.all(
    ['请输入密码', '请输入新密码', '请再次输入新密码'].map((text) => screen.findByPlaceholderText(text)),
  )
  for (const [index, text] of texts.entries()) await fireEvent.update(fields[index]!, text)
  await fireEvent.click(screen.getByRole('button', { name: '确认修改' }))
}

test('changes the password and goes back', async () => {
  const { user } = openApp('/pages/my/changePassword')
  await fill(DEMO_PASSWORD, 'Neu-2027', 'Neu-2027')
  await screen.findByText('更改密码成功')
  expect(user.password).toBe('Neu-2027')
  await fireEvent.click(screen.getByRole('button', { name: '确定' }))
  await expect.poll(() => screen.queryByPlaceholderText('请输入密码')).toBeNull()
})

test('whoever closes the app before he has read that his form is stored finds no empty one', async () => {
  openApp('/pages/my/changePassword')
  await fill(DEMO_PASSWORD, 'Neu-2027', 'Neu-2027')
  await screen.findByText('更改密码成功')
  await reloadApp()
  expect(topPage()!.path).not.toBe('/pages/my/changePassword')
})

test('two different new passwords never reach the server and empty the repeated field', async () => {
  const { world } = openApp('/pages/my/changePassword')
  await fill(DEMO_PASSWORD, 'Neu-2027', 'Alt-2026')
  await screen.findByText('两次新密码输入不一致，请检查后重试')
  await fireEvent.click(screen.getByRole('button', { name: '确定' }))
  await expect.poll(() => screen.getByPlaceholderText<HTMLInputElement>('请再次输入新密码').value).toBe('')
  expect(screen.getByPlaceholderText<HTMLInputElement>('请输入新密码').value).toBe('Neu-2027')
  expect(sentTo(world, loginApi.modifyUserPasswordById)).toEqual([])
})

test('a refusal is told with its reason', async () => {
  openApp('/pages/my/changePassword')
  await fill('wrong', 'Neu-2027', 'Neu-2027')
  await screen.findByText('更改密码失败：旧密码错误')
})

test.each([
  ['came to nothing', false, '更改密码失败：网络异常，请重试'],
  ['was done', true, '更改密码成功'],
])('without a reply a sign-in tells that the change %s', async (_, done, text) => {
  const { world, user } = openApp('/pages/my/changePassword')
  trouble(world, loginApi.modifyUserPasswordById, { lost: true })
  if (done) user.password = 'Neu-2027'
  await fill(DEMO_PASSWORD, 'Neu-2027', 'Neu-2027')
  await screen.findByText(text)
})
