import { expect, test, vi } from 'vitest'
import { RequestFailed } from '@/backend/envelope'
import { goBack, openPage, startPages, usePageTable } from '@/kit/pages'
import { onPage } from '@test/app'
import { useReading } from './useReading'

test('a page that is shown again keeps what it says while there is no signal, and nothing of another question', async () => {
  usePageTable({ route: (path) => ({ title: path, page: () => Promise.reject(new Error()) }), tabs: ['/'] })
  startPages()
  const load = vi.fn(async () => ({ code: 0, desc: '', data: '河堤' }))
  const { result: reading } = onPage(() => useReading(load, { on: 'show' }))
  await vi.waitFor(() => expect(reading.data.value).toBe('河堤'))

  const showAgain = async () => {
    openPage('/other' as never)
    await new Promise((resolve) => setTimeout(resolve))
    goBack()
  }
  load.mockRejectedValueOnce(new RequestFailed(undefined, undefined))
  await showAgain()
  await vi.waitFor(() => expect(reading.state.failure).not.toBe(''))
  expect(reading.data.value).toBe('河堤')
  await reading.refresh()
  expect(reading.state.failure).toBe('')

  load.mockResolvedValueOnce({ code: 1, desc: '记录已删除', data: '' })
  await showAgain()
  await vi.waitFor(() => expect(reading.state.failure).toBe('记录已删除'))
  expect(reading.data.value).toBeUndefined()

  await reading.reload()
  load.mockRejectedValueOnce(new RequestFailed(undefined, undefined))
  await reading.reload()
  expect(reading.data.value).toBeUndefined()
})
