/*
 * Submits forms again after a try was lost, refused or met with trouble, and compares the words
 * and keys of the requests. `openForm` puts a draft with its submit on a page, while the stubbed
 * `fetch` records each request in `sent` and ends it as the next entry of `outcomes` says, so a
 * test sets that queue before it submits. Two requests are the same sending when key and body are
 * both equal.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { onPage } from '@test/app'
import { defineApi, post } from '@/backend/api'
import { asked } from '@/kit/dialogs'
import { startPages, topPage, usePageTable } from '@/kit/pages'
import { fillIn, useDraft } from './drafts'
import type { Part } from './submission'
import { lookUp } from './lookUps'
import { useComplete } from './useComplete'
import { useSubmit } from './useSubmit'

const api = defineApi('publish', { add: post<object>('/add'), tell: post<object>('/tell') })
const sent = vi.fn<(request: { key: string; body: object }) => void>()
/** What becomes of the next requests; all others succeed. */
let outcomes: ('lost' | 'refused' | 'trouble' | 'stored')[] = []

beforeEach(() => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  sent.mockReset()
  // The request is recorded before its outcome, so a lost one counts in `requests` too. It rejects
  // as `fetch` does without a connection; the others get a code, 0 for stored.
  vi.stubGlobal('fetch', async (_: string, { body, headers }: { body: string; headers: HeadersInit }) => {
    sent({ key: new Headers(headers).get('X-Sending')!, body: JSON.parse(body) })
    const outcome = outcomes.shift()
    if (outcome === 'lost') throw new TypeError('lost')
    const code = { refused: 1, trouble: 500, stored: 0 }[outcome ?? 'stored']
    return Response.json({ code, desc: '', data: null })
  })
})
const requests = () => sent.mock.calls.map(([request]) => request)

/** He is asked whether other words shall go out, and says yes. */
async function agree(submitted: Promise<unknown>) {
  await vi.waitFor(() => expect(asked().modal?.content).toMatch('会多出一条记录'))
  asked().modal!.answer(true)
  await submitted
}

/**
 * Part of each body that `openForm` sends by default, so a body written anew after `hour++`
 * differs. The tests share it and don't reset it.
 */
let hour = 9
const openForm = (send?: (form: { title: string; county: string }, part: Part) => Promise<never>) =>
  onPage(() => {
    const form = useDraft(reactive({ title: '', county: '' }))
    const { submit } = useSubmit({
      send: (part) => send?.(form, part) ?? api.add({ ...form, hour }),
      pause: 0,
    })
    return { form, submit }
  }).result

test('what got lost is said again word by word, whatever the app has found out by then', async () => {
  const { form, submit } = openForm()
  form.title = '走访'
  outcomes = ['lost']
  await submit()
  // The later hour and the county would both show in a body written anew; equal requests prove
  // that the old one was repeated.
  hour++
  fillIn(topPage()!, () => (form.county = '松岭县'))
  expect(form.county).toBe('')
  await submit()
  const [first, second] = requests()
  expect(second).toEqual(first)

  // The same words are another record now.
  await submit()
  expect(requests()[2]!.key).not.toBe(first!.key)
})

test('what never left the phone takes in what is found out since, and can be changed unasked', async () => {
  const { form, submit } = openForm()
  form.title = '走访'
  outcomes = ['lost']
  // The phone says it is offline during the loss, so nothing can have been stored. The second
  // submit then takes in the new title and county without a question.
  const signal = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await submit()
  signal.mockRestore()
  fillIn(topPage()!, () => (form.county = '松岭县'))
  form.title = '走访三户'
  await submit()
  expect(requests().map(({ body }) => body)).toMatchObject([
    { title: '走访', county: '' },
    { title: '走访三户', county: '松岭县' },
  ])
})

test('what is found out on the way comes after a refusal, beside all that was typed', async () => {
  const { form, submit } = openForm(async (form) => {
    const reply = api.add(form)
    // This comes while the request is under way and is held back until the refusal. Then it fills
    // the empty county, but the typed title stays 走访.
    fillIn(topPage()!, () => Object.assign(form, { title: '走访一户', county: '松岭县' }))
    expect(form.county).toBe('')
    return (await reply) as never
  })
  form.title = '走访'
  outcomes = ['refused']
  await submit()
  expect(form).toEqual({ title: '走访', county: '松岭县' })
})

test('what its user has changed goes out as another sending, but for the steps that have arrived', async () => {
  const { form, submit } = openForm(async ({ title, county }, part) => {
    await part(() => api.add({ title }))
    return (await part(() => api.tell({ county }))) as never
  })
  Object.assign(form, { title: '走访', county: '松岭县' })
  // The first step is stored, the second lost. After the change the first repeats its key and
  // body, while the second says 云溪县 under a new key.
  outcomes = ['stored', 'lost']
  await submit()
  form.county = '云溪县'
  await nextTick()
  await agree(submit())
  const [added, told, addedAgain, toldAnew] = requests()
  expect(addedAgain).toEqual(added)
  expect(toldAnew).toMatchObject({ body: { county: '云溪县' } })
  expect(toldAnew!.key).not.toBe(told!.key)
})

test('a change that is refused takes in what was found out, and leaves the earlier try to be said again', async () => {
  const { form, submit } = openForm()
  form.title = '走访'
  // The refusal of 走访三户 lets the county in at once. With both fields put back, the third request
  // still equals the lost first one, key included.
  outcomes = ['lost', 'refused']
  await submit()
  form.title = '走访三户'
  await agree(submit())
  fillIn(topPage()!, () => (form.county = '松岭县'))
  expect(form.county).toBe('松岭县')
  Object.assign(form, { title: '走访', county: '' })
  await submit()
  const [first, , third] = requests()
  expect(third).toEqual(first)
})

test('what was refused is said anew, as everything stands by then', async () => {
  const { form, submit } = openForm()
  form.title = '走访'
  // The refusal of the repeat frees the text: if `hour` is 10 at first, the second request says 10
  // and the third 11.
  outcomes = ['lost', 'refused']
  await submit()
  await submit()
  hour++
  await submit()
  expect(requests().map(({ body }) => body)).toMatchObject([{}, { hour: hour - 1 }, { hour }])
})

test('a backend in trouble tells nothing of the try that got lost before', async () => {
  const { form, submit } = openForm()
  form.title = '走访'
  // Code 500 settles nothing: the third request equals the first despite the later hour, and a
  // changed title still brings the question.
  outcomes = ['lost', 'trouble', 'trouble']
  await submit()
  await submit()
  hour++
  await submit()
  const [first, , third] = requests()
  expect(third).toEqual(first)
  form.title = '走访三户'
  await agree(submit())
})

test('what a backend in trouble may have stored is not stored twice, and can be changed unasked', async () => {
  const { form, submit } = openForm()
  form.title = '走访'
  outcomes = ['trouble', 'trouble']
  await submit()
  await submit()
  // No try was lost here, only met with trouble, so the change needs a new key but no `agree`.
  form.title = '走访三户'
  await submit()
  const [first, second, third] = requests()
  expect(second).toEqual(first)
  expect(third!.key).not.toBe(first!.key)
})

test('after trouble a step that is over may have been ended by this very form', async () => {
  const then = vi.fn<() => void>()
  const { submit } = onPage(() =>
    useSubmit({ send: () => api.add({}), isOver: async () => true, then, pause: 0 }),
  ).result
  // `isOver` is true from the start, yet trouble alone doesn't run `then`; the refusal after it
  // does.
  outcomes = ['trouble', 'refused']
  await submit()
  expect(then).not.toHaveBeenCalled()
  await submit()
  expect(then).toHaveBeenCalledOnce()
})

test('who looks through the steps of a form that got lost sends it again as it was', async () => {
  const { form, submit } = openForm()
  const { whenComplete } = onPage(() => useComplete({})).result
  form.title = '走访'
  outcomes = ['lost']
  await submit()
  fillIn(topPage()!, () => (form.county = '松岭县'))
  form.title = '走访三户'
  // The title is put back, and the county offered meanwhile must stay out of the repeat.
  await whenComplete(() => (form.title = '走访'))
  await submit()
  const [first, second] = requests()
  expect(second).toEqual(first)
})

test('what the app has found out for an older text does not stand over what a colleague has written', async () => {
  const open = (name: string) => onPage(() => useDraft(reactive({ number: '1', name }), '', undefined, true))
  const { result: form, unmount } = open('王明')
  form.number = '2'
  fillIn(topPage()!, () => (form.name = '李强'))
  form.name = '李小强'
  await nextTick()
  unmount()
  // Neither the typed number 2 nor an earlier name comes back, just what was passed in.
  expect(open('王小明').result).toEqual({ number: '1', name: '王小明' })
})

test('what is looked up and never comes holds its user up once, for three seconds', async () => {
  vi.useFakeTimers()
  const { submit } = openForm()
  // This never resolves, so only the time limit lets the first submit through, between 2.9 and 3.1
  // seconds. The second one goes out within 0.1 seconds, without another wait.
  void lookUp(topPage()!, () => new Promise(() => {}))
  outcomes = ['refused']
  void submit()
  await vi.advanceTimersByTimeAsync(2900)
  expect(requests()).toHaveLength(0)
  await vi.advanceTimersByTimeAsync(200)
  expect(requests()).toHaveLength(1)
  void submit()
  await vi.advanceTimersByTimeAsync(100)
  expect(requests()).toHaveLength(2)
})
