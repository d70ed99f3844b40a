/*
 * Checks when a reading keeps its data and when it drops them: on a page shown again, on a lost
 * signal, on a refusal and on a new question. Each test first sets up the pages, then mounts the
 * reading with a mocked load whose next reply can be swapped. Leaving and returning, a shifted
 * clock and the online event then set off further requests.
 */
import { render } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { RequestFailed } from '@/backend/envelope'
import { goBack, openPage, startPages, usePageTable } from '@/kit/pages'
import { onPage } from '@test/app'
import Reading from './Reading.vue'
import { useReading } from './useReading'

/**
 * Goes to another page and back. The pauses let each change of page take effect before the next
 * step.
 */
const showAgain = async () => {
  openPage('/other' as never)
  await new Promise((resolve) => setTimeout(resolve))
  goBack()
  await new Promise((resolve) => setTimeout(resolve))
}
function startHere() {
  // The page loader rejects on purpose: these tests need the coming and going, not a drawn page.
  usePageTable({ route: (path) => ({ title: path, page: () => Promise.reject(new Error()) }), tabs: ['/'] })
  startPages()
}

test('a page that is shown again keeps what it says while there is no signal, and nothing of another question', async () => {
  startHere()
  const load = vi.fn(async () => ({ code: 0, desc: '', data: '河堤' }))
  const { result: reading } = onPage(() => useReading(load, { on: 'show' }))
  await vi.waitFor(() => expect(reading.data.value).toBe('河堤'))

  // Stands for a missing signal. The old text stays beside the failure, and the online event below
  // asks again and clears it.
  load.mockRejectedValueOnce(new RequestFailed(undefined, undefined))
  await showAgain()
  await vi.waitFor(() => expect(reading.state.failure).not.toBe(''))
  expect(reading.data.value).toBe('河堤')
  dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(reading.state.failure).toBe(''))

  // A refusal is an answer from the server, so unlike a lost signal it takes the old text away.
  load.mockResolvedValueOnce({ code: 1, desc: '记录已删除', data: '' })
  await showAgain()
  await vi.waitFor(() => expect(reading.state.failure).toBe('记录已删除'))
  expect(reading.data.value).toBeUndefined()

  // The first reload brings the text back, the second fails. A reload may ask something else, so
  // the old text must not outlive it.
  await reading.reload()
  load.mockRejectedValueOnce(new RequestFailed(undefined, undefined))
  await reading.reload()
  expect(reading.data.value).toBeUndefined()
})

test('whoever comes back after some minutes reads what is new, without a mask, or what stood there', async () => {
  startHere()
  const load = vi.fn(async () => ({ code: 0, desc: '', data: '已上报1/3' }))
  const { result: reading } = onPage(() => useReading(load))
  await vi.waitFor(() => expect(reading.data.value).toBe('已上报1/3'))
  await showAgain()
  expect(load).toHaveBeenCalledTimes(1)

  // Ten minutes pass at once. The quick return before this made no request, this one does.
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 600_000)
  load.mockRejectedValueOnce(new RequestFailed(undefined, undefined))
  await showAgain()
  expect(load).toHaveBeenCalledTimes(2)
  // A failed refresh in the background shows neither a mask nor a failure, but the online event
  // still sets off another try.
  expect([reading.data.value, reading.state]).toMatchObject(['已上报1/3', { loading: false, failure: '' }])
  // He was back before the signal.
  load.mockResolvedValueOnce({ code: 0, desc: '', data: '已上报2/3' })
  dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(reading.data.value).toBe('已上报2/3'))

  // Date.now is already mocked, so this adds to the shifted time: 600,000 ms become 1,200,000
  // after the start.
  later.mockReturnValue(Date.now() + 600_000)
  let answer = (_: Awaited<ReturnType<typeof load>>) => {}
  // Holds the reply back until `answer` is called, so the state can be looked at while the request
  // is under way.
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  await showAgain()
  expect(reading.state.loading).toBe(false)
  answer({ code: 0, desc: '', data: '已上报3/3' })
  await vi.waitFor(() => expect(reading.data.value).toBe('已上报3/3'))
  // Without this the clock would stay shifted for the tests that follow.
  later.mockRestore()
})

test('on a silent line whoever comes back goes on with what stands there, but not with figures of another region', async () => {
  startHere()
  const load = vi.fn(async () => ({ code: 0, desc: '', data: '白杨镇' }))
  const { result: reading } = onPage(() => useReading(load))
  await vi.waitFor(() => expect(reading.data.value).toBe('白杨镇'))
  const { findByRole } = render(Reading as Component, { props: { of: reading } })
  // A request that never ends. During a refresh the cue may give way to the old text, during a
  // reload it may not.
  load.mockReturnValue(new Promise(() => {}))
  void reading.refresh()
  expect((await findByRole('status')).className).toContain('gives-way')
  void reading.reload()
  await vi.waitFor(async () => expect((await findByRole('status')).className).not.toContain('gives-way'))
})

test('what several requests bring stays as well, whichever of them fails', async () => {
  startHere()
  const load = vi.fn(async () => ({ code: 0, desc: '', data: '12' }))
  const { result: parts } = onPage(() => {
    // These two wait to be called; the reading below asks for both and passes on the failure of
    // either.
    const parts = [1, 2].map(() => useReading(load, { on: 'call' }))
    useReading(async () => {
      await Promise.all(parts.map(({ reload }) => reload()))
      return { code: 0, desc: '', data: true }
    })
    return parts
  })
  await vi.waitFor(() => expect(parts.map(({ data }) => data.value)).toEqual(['12', '12']))
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 600_000)
  load.mockRejectedValue(new RequestFailed(undefined, undefined))
  await showAgain()
  // Two parts, asked once on opening and once on return, make four calls. Both keep their 12
  // although the return uses reload, since the outer reading repeats the same question.
  expect(load).toHaveBeenCalledTimes(4)
  expect(parts.map(({ data }) => data.value)).toEqual(['12', '12'])
  later.mockRestore()
})
