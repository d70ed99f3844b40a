/*
 * Drives operations made by defineApi against a stubbed fetch, in both directions: how a row and
 * its arguments become a URL, headers and a body, and how an answer becomes an envelope or a
 * rejection. Before each test the stub goes back to an empty success and the tokens are stored
 * anew. Tests that need another answer queue it on the stub first, then call an operation and look
 * at the recorded call or the outcome.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { now } from '@/kit/clock'
import { storage } from '@/kit/storage'
import { defineApi, get, post, put } from './api'
import { envelopeOf, failureText, RequestFailed } from './envelope'

/**
 * The argument types matter little at run time: path names, the method and the options decide
 * where a field travels.
 */
const rows = {
  plain: get<{ page: number; filter?: string; zero?: number; no?: boolean; none?: null }>('/grid/query'),
  inPath: get<{ id: string; part: string }>('/grid/detail/:id'),
  pathAndQuery: get<{ mobile: string }>('/create-code/:mobile', { query: ['mobile'] }),
  body: post<{ id: string; name: string }>('/grid/edit/:id'),
  list: post<string[]>('/ids'),
  form: post<{ a: string; b: number }>('auth/sso', {
    flag: 'login',
    backend: 'JCZL',
    form: true,
    client: 'andriod',
  }),
  own: put('qr/confirm', { header: { Authorization: 'bearer other' } }),
  bare: get('/open', { header: { Authorization: '' } }),
  counted: get('/tally', { counts: ['ct', 'total'] }),
}
const JCZL = '/desktop-center-materialization-api/api/desktop/v1'

const send = vi.fn<typeof fetch>()
beforeEach(() => {
  // The reset also drops answers that an earlier test queued and the calls it recorded. A Response
  // body can be read only once, so each call gets a new one.
  send.mockReset().mockImplementation(async () => Response.json({ code: 0, desc: '', data: null }))
  vi.stubGlobal('fetch', send)
  storage.set('account', '13800030006')
  storage.set('token', 'worker-token')
  storage.set('tokenJCZL', 'jczl-token')
})

/**
 * Built before any token is stored, which works because an operation prepares and sends its
 * request only when it is called.
 */
const api = defineApi('loginJCZL', rows)
// An expectation names just the parts its case is about, as toMatchObject ignores the rest. In the
// second case the slashes of '../甲/1' become %2F, so the id stays one path segment, and only
// `part` is left for the query. A POST keeps its path field in the body too, as the id '7' shows;
// only fields listed under `query` are taken out of it.
test.each<[string, () => Promise<unknown>, object]>([
  [
    'values of 0 and false, none of undefined and null',
    () => api.plain({ page: 1, zero: 0, no: false, none: null }),
    {
      url: `${JCZL}/grid/query?page=1&zero=0&no=false`,
      method: 'GET',
      authorization: 'bearer jczl-token',
      body: null,
    },
  ],
  [
    'an encoded path argument',
    () => api.inPath({ id: '../甲/1', part: 'x' }),
    { url: `${JCZL}/grid/detail/..%2F%E7%94%B2%2F1?part=x` },
  ],
  [
    'a field in path and query',
    () => api.pathAndQuery({ mobile: '138' }),
    { url: `${JCZL}/create-code/138?mobile=138` },
  ],
  [
    'a JSON body with its id',
    () => api.body({ id: '7', name: '甲' }),
    { url: `${JCZL}/grid/edit/7`, body: '{"id":"7","name":"甲"}' },
  ],
  ['a list as the body', () => api.list(['a', 'b']), { body: '["a","b"]' }],
  [
    'a form to another backend with its client',
    () => api.form({ a: 'x y&', b: 0 }),
    {
      url: `${JCZL}/auth/sso`,
      body: 'a=x+y%26&b=0',
      authorization: `Basic ${btoa('andriod:c6f1024b-e85a-4b39-9d6e-70a2c4e8f351')}`,
    },
  ],
  ["a caller's own authorisation", () => api.own(), { method: 'PUT', authorization: 'bearer other' }],
  ['no authorisation at all', () => api.bare(), { authorization: undefined }],
])('sends %s', async (_, call, expected) => {
  await call()
  const [url, { method, headers, body }] = send.mock.calls[0] as [string, RequestInit]
  expect({
    url,
    method,
    body,
    authorization: (headers as Record<string, string>).Authorization,
  }).toMatchObject(expected)
})

test('each flag reaches its backend with its token', async () => {
  storage.set('tokenQBGF', 'border-token')
  const found: string[] = []
  for (const flag of [
    'worker',
    'loginSYZL',
    'loginQBGF',
    'ImApi',
    'ZHCXApi',
    'MallApi',
    'MallLoginApi',
    'publish',
  ] as const) {
    // The path has no leading slash, so this also checks that one is put between it and the
    // backend's base.
    await defineApi(flag, { get: get('x') }).get()
    const [url, options] = send.mock.lastCall as [string, { headers: Record<string, string> }]
    found.push(`${url} ${options.headers.Authorization}`)
  }
  // No token is stored for loginSYZL, which leaves "bearer " with nothing behind it, while publish
  // sends no such header at all. That header is all that tells publish from worker, as their URLs
  // are the same.
  expect(found).toEqual([
    '/rivel-digital-passes-api/x bearer worker-token',
    '/tobacco-api/api/v1/x bearer ',
    '/strong-border-api/api/v1/x bearer border-token',
    '/tessar-im-lumo-api/x bearer jczl-token',
    '/lumo-app-search-api/x bearer jczl-token',
    '/rv-mall-miniapp/api/v1/x bearer jczl-token',
    '/rv-mall/api/v1/x bearer jczl-token',
    '/rivel-digital-passes-api/x undefined',
  ])
})

test('rejects when the request failed, with a text for the user', async () => {
  // If the call succeeded, the outcome would be the envelope instead of a text, and the comparison
  // would fail.
  const outcome = () => api.bare().then(undefined, failureText)
  // The HTTP status outweighs the body: code 0 does not turn a 500 into a success.
  send.mockResolvedValueOnce(Response.json({ code: 0, desc: '', data: 1 }, { status: 500 }))
  expect(await outcome()).toBe('服务器繁忙，请稍后重试')
  send.mockRejectedValueOnce(new TypeError('offline'))
  expect(await outcome()).toBe('网络连接失败，请检查网络后重试')
  send.mockResolvedValueOnce(new Response('<html>'))
  await expect(api.bare()).rejects.toBeInstanceOf(RequestFailed)
})

// All of these are valid JSON, but none has a usable `code`; a code of null counts as none. The
// rejection is marked `unheard`, the same word the tests of unsent forms use for a sending without
// a known outcome.
test.each([{}, [], 'ok', { error: 'Unauthorized' }, { code: null, data: null }])(
  'what came in place of a reply, such as %j, is none',
  async (json) => {
    send.mockResolvedValueOnce(Response.json(json))
    await expect(api.body({ id: '7', name: '' })).rejects.toMatchObject({ unheard: true })
  },
)

test('only a backend tells the time, and no router that answers in its place', async () => {
  const headers = { Date: new Date(0).toUTCString() }
  // The order matters: the second reply moves the clock to 1970, after which the first check could
  // not pass. The HTML page carries the same Date header and must leave the clock alone.
  send.mockResolvedValueOnce(new Response('<html>', { headers }))
  await expect(api.list([])).rejects.toBeInstanceOf(RequestFailed)
  expect(now()).toBeGreaterThan(Date.now() - 1000)
  send.mockResolvedValueOnce(Response.json({ code: 0 }, { headers }))
  await api.list([])
  expect(now()).toBeLessThan(2000)
})

// With undefined the stub rejects with the signal's own reason. The other case stands for a
// browser that rejects with a bare AbortError, which must lead to the same text.
test.each([undefined, new DOMException('', 'AbortError')])(
  'a request without a reply is given up after a minute, on older phones too',
  async (reason) => {
    vi.useFakeTimers()
    send.mockImplementation(
      (_, options) =>
        new Promise((_, reject) => {
          const { signal } = options!
          signal!.addEventListener('abort', () => reject(reason ?? signal!.reason))
        }),
    )
    // Awaiting here would never end, since the faked clock stands still until it is advanced. The
    // handler is attached already, so the rejection does not go unhandled.
    const outcome = api.bare().then(undefined, failureText)
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await outcome).toBe('网络超时，请稍后重试')
  },
)

test('reads a reply whose codes, states and number of records are texts, and in which nulls are missing members', async () => {
  const rows = [
    { type: null, code: '01', status: '0', taskStatus: '', flowStatus: '01', handleStatus: 'YES' },
    null,
  ]
  send.mockResolvedValue(
    Response.json({ code: '0', desc: null, data: { name: null, rows, totalElements: '0' } }),
  )
  const reply = await api.plain({ page: 1 })
  const read = { code: '01', status: 0, taskStatus: '', flowStatus: '01', handleStatus: 'YES' }
  // toStrictEqual also fails on members that are undefined, so those with null have to be gone
  // altogether, while a null entry of a list keeps its place. The status '0' becomes 0, but '01',
  // '' and 'YES' stay texts, as a number would lose the leading zero or have no meaning.
  expect(reply).toStrictEqual({ code: 0, data: { rows: [read, null], totalElements: 0 } })
})

test('where a backend says null, a list or a page holds nothing', async () => {
  const { all, some } = defineApi('loginJCZL', {
    all: get.list<void, string>('/all'),
    some: get.page<void, string>('/some'),
  })
  const none = { content: [], totalElements: 0, totalPages: 0 }
  const answer = (data: unknown) =>
    send.mockImplementationOnce(async () => Response.json({ code: 0, desc: '', data }))
  // Both first calls get the stub's usual reply, whose data is null.
  expect((await all()).data).toEqual([])
  expect((await some()).data).toEqual(none)
  // The totals given win over the zeros filled in. The content ends as [] only because its null is
  // dropped before the defaults are laid under the data; otherwise it would overwrite them.
  answer({ content: null, totalElements: 4, totalPages: 1 })
  expect((await some()).data).toEqual({ content: [], totalElements: 4, totalPages: 1 })
  // A page with entries is passed on as it came, without totals being added.
  answer({ content: ['甲'] })
  expect((await some()).data).toEqual({ content: ['甲'] })
})

test('records have the counts that their operation names', async () => {
  const data = [{ name: '甲', total: '12', kinds: [{ ct: null }, { ct: '3', no: '7' }] }, { name: '乙' }]
  send.mockResolvedValue(Response.json({ code: 0, desc: '', data }))
  const { data: read } = await api.counted()
  // Named counts are found at any depth shown here: '12' becomes 12, a ct of null becomes 0, and
  // 乙, which has no total, gets 0. The '7' under `no` stays a text because the row does not name
  // it.
  expect(read).toMatchObject([
    { total: 12, kinds: [{ ct: 0 }, { ct: 3, no: '7' }] },
    { name: '乙', total: 0 },
  ])
})

// The 500 here is the envelope's own code, not an HTTP status, and envelopeOf is called without
// any request. Technical texts give way to a general one, even where they begin in Chinese, as the
// second case does; an empty one gets a text of its own, and the last two pass unchanged.
test.each([
  ['### Error querying database. Cause: java.sql.SQLException: 表不存在', '服务器繁忙，请稍后重试'],
  ['系统错误 at com.example.Report.save(Report.java:81)', '服务器繁忙，请稍后重试'],
  ['Internal Server Error', '服务器繁忙，请稍后重试'],
  ['', '请稍后重试'],
  ['该事件已由张三处理', '该事件已由张三处理'],
  ['[{"id":"1"}]', '[{"id":"1"}]'],
])('a refusal that says %j is told as %j', (desc, told) =>
  expect(envelopeOf({ code: 500, desc, data: null })).toMatchObject({ desc: told }),
)
