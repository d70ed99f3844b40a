/*
 * Drives usePagedList and useSubmit inside a mounted page, with backends whose answers the tests
 * hold back, refuse or delay. The list tests follow which page and limit are asked for and which
 * rows survive a late, failed or shifted reply. The form tests follow the lock, the page's masks,
 * the toast and the moment `then` runs. Pages and toast are shared state outside the composables,
 * which is why the pages are started anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { RequestFailed, type PagedReply, type PageQuery, type ReplyEnvelope } from '@/backend/envelope'
import { onPage } from '@test/app'
import { dialogs } from '@/kit/dialogs'
import { goBack, openPage, pressBack, startPages, topPage, usePageTable, type PagePath } from '@/kit/pages'
import { usePagedList, type PagedListOptions } from './usePagedList'
import { useSubmit } from './useSubmit'

beforeEach(() => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
})

interface Row {
  id: number
  name: string
}
/**
 * The range includes `from` and leaves out `to`, so rows(9, 19) are the ids 9 to 18.
 */
const rows = (from: number, to: number, name = '') =>
  Array.from({ length: to - from }, (_, index) => ({ id: from + index, name }))
const reply = (content: Row[], totalPages: number): ReplyEnvelope<PagedReply<Row>> => ({
  code: 0,
  desc: '',
  data: { content, totalPages, totalElements: 25 },
})

const listOf = (options: PagedListOptions<Row, Row>) => onPage(() => usePagedList<Row>(options)).result

test('only the newest request may write', async () => {
  const answers: ((reply: ReplyEnvelope<PagedReply<Row>>) => void)[] = []
  const list = listOf({ load: () => new Promise((resolve) => answers.push(resolve)) })
  void list.restart()
  // Index 0 is the request made on mounting and index 1 the restart; the newer one is answered
  // first, so the older reply arrives late with five rows that must not show.
  answers[1]!(reply(rows(0, 2, 'new'), 1))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(2))
  answers[0]!(reply(rows(0, 5, 'old'), 1))
  await Promise.resolve()
  expect(list.rows.value.map(({ name }) => name)).toEqual(['new', 'new'])
})

test('a list grows by pages; a reload asks for all that is shown and keeps the objects of unchanged rows', async () => {
  // The backend holds 25 rows, so page 3 with a limit of 10 brings the ids 20 to 24 and is the
  // last.
  const load = vi.fn(async ({ page, limit }: { page: number; limit: number }) =>
    reply(rows((page - 1) * limit, Math.min(page * limit, 25)), Math.ceil(25 / limit)),
  )
  const list = listOf({ load })
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(10))
  const [first] = list.rows.value
  await list.more()
  // With 20 rows shown, the reload is one request for page 1 with a limit of 20, and the next page
  // after it is still the third of ten.
  await list.reload()
  await list.more()
  // The list has ended by now, so this call adds no request to the four expected below.
  await list.more()
  expect(load.mock.calls.map(([{ page, limit }]) => [page, limit])).toEqual([
    [1, 10],
    [2, 10],
    [1, 20],
    [3, 10],
  ])
  expect(list.rows.value).toHaveLength(25)
  // Each reply builds new objects, so identity holds only if the reload kept the old object for an
  // unchanged row.
  expect(list.rows.value[0]).toBe(first)
  expect(list.state.ended).toBe(true)
})

test('appending skips rows already shown and asks a failed page again', async () => {
  const load = vi
    .fn<PagedListOptions<Row, Row>['load']>()
    .mockResolvedValueOnce(reply(rows(0, 10), 3))
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValueOnce(reply(rows(9, 19), 3))
  // The failed request must not advance the page: page 2 is asked for twice. Its answer begins
  // with id 9, which is already shown, so 10 and 9 rows make 19.
  const list = listOf({ load })
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(10))
  await list.more()
  await list.more()
  expect(load.mock.calls.map(([{ page }]) => page)).toEqual([1, 2, 2])
  expect(list.rows.value.map(({ id }) => id)).toEqual(rows(0, 19).map(({ id }) => id))
})

test('rows that have moved up since the list was read are there all the same', async () => {
  const waiting = rows(0, 25)
  const load = vi.fn(async ({ page, limit }: PageQuery) => ({
    ...reply([], 0),
    data: {
      content: waiting.slice((page - 1) * limit, page * limit),
      totalElements: waiting.length,
      totalPages: Math.ceil(waiting.length / limit),
    },
  }))
  const list = listOf({ load })
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(10))
  // Taking out one row moves id 10 from the second page up to the first, which has been read
  // already. Page 2 now begins with id 11, and only reading the first 20 again brings id 10 in.
  waiting.splice(2, 1)
  await list.more()
  expect(list.rows.value).toEqual(waiting.slice(0, 20))
  await list.more()
  expect(list.rows.value).toEqual(waiting)
  expect(load.mock.calls.map(([{ page, limit }]) => [page, limit])).toEqual([
    [1, 10],
    [2, 10],
    [1, 20],
    [3, 10],
  ])
})

test('whoever comes back to his list on a silent line goes on with its rows after five seconds', async () => {
  // Holds the resolver of the request that hangs, so that the test can answer it long after the
  // list has stopped waiting.
  let answer = (_: object) => {}
  const load = vi
    .fn(() => new Promise<never>((resolve) => (answer = resolve as never)))
    .mockResolvedValueOnce(reply(rows(0, 10), 3) as never)
  const list = listOf({ load, on: 'show' })
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(10))
  const page = topPage()!
  // Timers are faked before the reload starts, so its five seconds pass by hand: the mask still
  // stands after three and is gone after six.
  vi.useFakeTimers()
  void list.reload()
  await vi.advanceTimersByTimeAsync(3000)
  expect(page.masks).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(3000)
  expect([page.masks.length, list.state.isLate, list.rows.value.length]).toEqual([0, true, 10])
  vi.useRealTimers()

  // What he does meanwhile on the next page has not failed.
  openPage('/next' as PagePath)
  // The list has to notice that another page lies above it before the refusal arrives; then it
  // marks itself as failed but shows no toast.
  await nextTick()
  answer({ code: 1, desc: '系统繁忙' })
  await vi.waitFor(() => expect(list.state.failed).toBe(true))
  expect(dialogs.toast).toBe('')
})

test('a list whose user was back before the signal catches up as soon as there is one', async () => {
  const load = vi.fn(async () => reply(rows(0, 10), 3))
  const list = listOf({ load, on: 'show' })
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(10))
  const findSignal = () => dispatchEvent(new Event('online'))
  // Nothing has failed yet, so a signal alone causes no request.
  findSignal()
  expect(load).toHaveBeenCalledTimes(1)

  load.mockRejectedValueOnce(new RequestFailed(undefined, undefined))
  await list.reload()
  // A failed reload leaves the old rows in place and only sets the flag.
  expect([list.state.failed, list.rows.value.length]).toEqual([true, 10])
  load.mockResolvedValueOnce(reply(rows(5, 15), 3))
  findSignal()
  await vi.waitFor(() => expect(list.rows.value[0]!.id).toBe(5))
  expect(list.state.failed).toBe(false)

  // Below another page it waits until it is shown again.
  load.mockRejectedValueOnce(new RequestFailed(undefined, undefined))
  await list.reload()
  openPage('/next' as PagePath)
  await nextTick()
  findSignal()
  // The four are the first load, the failed reload, the one the signal caused and the second
  // failed reload; the last signal adds none.
  expect(load).toHaveBeenCalledTimes(4)
})

test('without totals a list ends when fewer rows than asked came', async () => {
  // The data is a bare list without page counts, so 7 rows against the 10 asked for are the only
  // hint of the end.
  const list = listOf({ load: async () => ({ code: 0, desc: '', data: rows(0, 7) }) })
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(7))
  expect(list.state.ended).toBe(true)
})

test('a form is sent once, waits for its uploads, and stays locked until it is left', async () => {
  vi.useFakeTimers()
  const send = vi.fn(async () => ({ code: 0, desc: '', data: null }))
  const then = vi.fn()
  const form = onPage(() => useSubmit({ send, then })).result
  let uploaded!: () => void
  // The page keeps its running uploads in a set, and this promise empties the set itself before it
  // is fulfilled, so the form finds nothing left to wait for.
  topPage()!.uploads.add(
    new Promise<void>((resolve) => (uploaded = resolve)).then(() => topPage()!.uploads.clear()),
  )
  void form.submit()
  void form.submit()
  expect(topPage()!.masks[0]!.text).toBe('文件上传中...')
  expect(send).not.toHaveBeenCalled()
  uploaded()
  await vi.advanceTimersByTimeAsync(100)
  // The three calls meet the form while it waits for the upload, and again after sending; each
  // time it is busy, so `send` runs once.
  void form.submit()
  expect(send).toHaveBeenCalledTimes(1)
  expect(form.busy.value).toBe(true)
  // `then` comes only after a pause behind the success, and the form stays locked through it.
  await vi.advanceTimersByTimeAsync(2000)
  expect(then).toHaveBeenCalledTimes(1)
})

test('whoever goes on by himself after a submit is not taken back once more', async () => {
  const then = vi.fn()
  const send = async () => ({ code: 0, desc: '', data: null })
  openPage('/form' as PagePath)
  const options = { send, then, pause: 60_000 }
  const form = onPage(() => useSubmit(options))

  const read = form.result.submit()
  await vi.waitFor(() => expect(dialogs.toast).toBe('提交成功'))
  // Going back during the long pause ends it at once: `then` runs in place of the step back, and
  // since it is a mock here, the page stays '/form'.
  pressBack()
  await read
  expect(then).toHaveBeenCalledOnce()
  expect(topPage()!.path).toBe('/form')

  // The pause is now short enough to run out within the test. The form is gone before that, so
  // `then` is not called a second time.
  options.pause = 10
  const late = form.result.submit()
  form.unmount()
  goBack()
  await late
  expect(then).toHaveBeenCalledOnce()
})

test('every outcome releases mask and button, and says what happened', async () => {
  const send = vi
    .fn()
    .mockResolvedValueOnce({ code: 1, desc: '名称重复', data: null })
    .mockRejectedValueOnce(new Error('broken'))
  const missing = { name: '请输入名称' as string | false }
  const form = onPage(() =>
    useSubmit({ check: () => missing, incomplete: '请填写必填内容', send, refusal: '保存失败：' }),
  ).result
  const said: string[] = []
  // The first round stops at the check and never reaches `send`; the second gets a refusal with
  // the backend's words behind the prefix, the third a rejected promise. Each has to leave the
  // form ready for the next.
  for (let attempt = 0; attempt < 3; attempt++) {
    await form.submit()
    said.push(dialogs.toast)
    expect([form.busy.value, topPage()!.masks.length]).toEqual([false, 0])
    if (attempt === 0) expect(form.errors.name).toBe('请输入名称')
    missing.name = false
  }
  expect(said).toEqual(['请填写必填内容', '保存失败：名称重复', '操作失败，请重试'])
  expect(form.errors.name).toBeUndefined()
})

test('a message goes as soon as its field is right, the others stay', async () => {
  const person = reactive({ name: '', mobile: '' })
  const { submit, errors } = onPage(() =>
    useSubmit({
      check: () => ({ name: !person.name && '请填写姓名', mobile: !person.mobile && '请填写电话' }),
      send: vi.fn(),
    }),
  ).result
  await submit()
  person.name = '王军'
  // The check runs again after the field has changed, one tick later. The comparison ignores keys
  // that are undefined, so a cleared message may remain as an empty key.
  await nextTick()
  expect(errors).toEqual({ mobile: '请填写电话' })
})
