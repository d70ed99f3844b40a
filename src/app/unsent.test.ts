import { cleanup, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, reloadApp, startApp } from '@test/app'
import { tap, write } from '@test/hands'
import { startUpload } from '@test/pictures'
import { fileStores } from '@/backend/files'
import { dialogs } from '@/kit/dialogs'
import unsent from './lifecycle/unsent'

const FORM = '/pages/workInformation/addReport'
const told = () => dialogs.modals.map(({ content }) => content)
const launch = () => Promise.all(unsent.launch!.map((step) => step()))

test('whoever takes his report for sent, though the phone has closed the app before, reads so once at its next start', async () => {
  const { world } = openApp(FORM)
  world.troubles.set(fileStores.worker.upload, [{ delay: 500 }])
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  await startUpload()
  await tap('提交')
  await screen.findByText('文件上传中...')

  // The form itself is there again, and nobody else has to tell.
  await reloadApp()
  await launch()
  expect(told()).toEqual(['上次填写的内容还没有提交，要继续填写吗？'])

  cleanup()
  dialogs.modals = []
  startApp('/pages/home/index2')
  void launch()
  await expect.poll(told).toEqual([expect.stringMatching(/^上次填写的“.+”还没有提交/)])
  await tap('确定')
  await launch()
  expect(told()).toEqual([])
})
