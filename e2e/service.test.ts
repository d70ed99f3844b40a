/*
 * Runs Caddy with the deployed configuration in front of the test server, and checks what comes
 * through: sign-in, uploads, headers, logs and paths. Tests of offline starts and new releases put
 * a small gateway before that proxy, which either answers a request itself or passes it on. They
 * flip flags such as `isReplaced` between two reloads, and the gateway's callback reads them at
 * each request. `origin` is set before the first test, and the proxies run until the last one is
 * over.
 */
import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { connect } from 'node:tls'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, onTestFinished, test, vi } from 'vitest'
import { freePort } from './freePort'
import { seen, takePhone } from './phone'

/** The app as it goes into service: built files and backends behind `deploy/Caddyfile`. */

const own = mkdtempSync(join(tmpdir(), 'caddy-'))
const proxies: ChildProcess[] = []
let origin = ''

/**
 * Shared by all proxies, so a test that searches it also sees what earlier ones have logged.
 */
const logs: string[] = []
/**
 * Starts a proxy on a free port and answers its origin once it serves. `backends` comes last in
 * the environment, so it can also replace `APP`; the answered origin is then not the one in use.
 */
async function serve(backends: Record<string, string>) {
  const origin = `http://localhost:${await freePort()}`
  // It keeps nothing on the machine, and takes no orders: Debian starts a Caddy of its own, which does so at the same port.
  const alone = 'admin off\nskip_install_trust\nauto_https disable_redirects'
  const places = { HOME: own, XDG_CONFIG_HOME: own, XDG_DATA_HOME: own }
  const proxy = spawn(process.env.CADDY || 'caddy', ['run', '--config', '-', '--adapter', 'caddyfile'], {
    env: { ...process.env, ...places, APP: origin, ...backends },
  })
  // Puts the extra options into the first line that is nothing but `{`, where a Caddyfile opens
  // its global options; `$&` keeps the brace itself. Caddy reads the result from its standard
  // input, and starts when that ends.
  proxy.stdin.end(readFileSync('deploy/Caddyfile', 'utf8').replace(/^{$/m, `$&\n${alone}`))
  // Noted before it is ready, so that `afterAll` also ends a proxy that never came up.
  proxies.push(proxy)
  await new Promise<void>((resolve, reject) => {
    // Collected, because the awaited words may arrive split over two chunks, and because the whole
    // log becomes the error if the proxy exits early.
    let log = ''
    proxy.stderr!.on('data', (text) => {
      log += text
      logs.push(String(text))
      if (log.includes('serving initial configuration')) resolve()
    })
    // Comes when there is no such program to start; `exit` would not tell of that.
    proxy.on('error', reject)
    proxy.on('exit', () => reject(new Error(log)))
  })
  return origin
}
beforeAll(async () => {
  const backends = inject('origin')
  origin = await serve({ GOVERNANCE: backends, MESSAGING: backends })
})
afterAll(() => {
  for (const proxy of proxies) proxy.kill()
  rmSync(own, { recursive: true })
})

test('behind the proxy a user signs in, sends a large file, and starts without a signal', async () => {
  const phone = await takePhone('', null)
  // Cookies don't tell ports apart, so the `world` cookie that `takePhone` has set for localhost
  // goes to the proxy as well.
  await phone.goto(origin)
  await phone.getByRole('button', { name: '密码登录' }).tap()
  await phone.getByPlaceholder('请输入手机号').fill('13800030006')
  await phone.getByPlaceholder('请输入密码').fill('Lanjiang@2026')
  await phone.getByRole('button', { name: '密码登录' }).first().tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await phone.getByText('定期认证登录').tap()
  await phone.getByRole('button', { name: '确定' }).tap()

  await phone.getByRole('navigation').getByText('消息').tap()
  await seen(phone, '平安建设工作群').tap()
  await phone.locator('footer').getByLabel('更多').tap()
  // Awaited only after the tap, but asked for before it: a chooser that opened in between would be
  // missed.
  const chooser = phone.waitForEvent('filechooser')
  await phone.getByText('文件', { exact: true }).tap()
  const buffer = Buffer.alloc(2_000_000, 'river')
  await (await chooser).setFiles({ name: 'river.zip', mimeType: 'application/zip', buffer })
  await phone.locator('.message', { hasText: 'river.zip' }).getByText('未读').waitFor()

  // From here on the page and the message must both come from what the phone has kept.
  await phone.context().setOffline(true)
  await phone.reload()
  await seen(phone, 'river.zip').waitFor()
})

/** Opens the app behind something that may answer in the place of its server. */
async function takePhoneBehind(answer: (request: IncomingMessage, reply: ServerResponse) => unknown) {
  const gateway = createServer(async (request, reply) => {
    // A truthy answer means that the callback has replied; `end()` returns the reply, which is
    // truthy. Anything falsy lets the request through to the proxy.
    if (answer(request, reply)) return
    // Passes on just the path and the query, no method, headers or body, which is enough for
    // loading the app but not for signing in.
    const { status, headers, body } = await fetch(origin + request.url)
    const type = headers.get('content-type') ?? 'text/plain'
    // `fetch` has already unpacked the body, so an encoding header of the proxy would no longer
    // fit. Headers that the callback has set before, such as `Date`, stay.
    reply
      .writeHead(status, { 'Content-Type': type })
      .end(body && Buffer.from(await new Response(body).arrayBuffer()))
  }).listen(await freePort())
  onTestFinished(() => {
    // The phone's open connections could otherwise keep the gateway from closing.
    gateway.closeAllConnections()
    gateway.close()
  })
  const phone = await takePhone('', null)
  await phone.goto(`http://localhost:${(gateway.address() as AddressInfo).port}`)
  // The page at `/` stands for the whole app: once it is in the cache `files`, the phone counts as
  // having kept it.
  const isKept = () => phone.evaluate(async () => Boolean(await (await caches.open('files')).match('/')))
  return { phone, kept: () => vi.waitFor(async () => expect(await isKept()).toBe(true), 30_000) }
}

test('a gateway’s sign-in page never takes the place of the kept app', async () => {
  let isOpen = true
  let asked = 0
  const { phone, kept } = await takePhoneBehind(({ url }, reply) => {
    const page =
      '<link rel="stylesheet" href="/assets/gate.css"><script type="module" src="/assets/gate.js"></script>'
    // Counts the requests for the page alone, not those for the other files, which also get the
    // sign-in page while the gateway is shut.
    if (!isOpen && url === '/') asked++
    return !isOpen && reply.setHeader('Content-Type', 'text/html').end(page)
  })
  await kept()
  // What came before there was a service worker is kept from the second start on.
  await phone.reload()
  await seen(phone, '密码登录').first().waitFor()
  isOpen = false
  // The first start looks for a new release, which the second one would show.
  for (const starts of [1, 2]) {
    await phone.reload()
    await seen(phone, '密码登录').first().waitFor()
    // Makes sure that this start has really met the sign-in page; otherwise the next one would
    // prove nothing.
    await vi.waitFor(() => expect(asked).toBeGreaterThanOrEqual(starts))
  }
})

test('a phone starts without a signal also after a bad line at its first visit, and a start amid a release', async () => {
  // Most files are those of the former release.
  const next = readFileSync('dist/app/pages.json', 'utf8').replaceAll('/index-', '/next-')
  // Counts the fetches of the page by code, not by navigation. `!lost++` is true at 0 alone, so
  // the first one fails and later ones pass.
  let lost = 0
  let isReplaced = false
  const { phone, kept } = await takePhoneBehind(({ url, headers }, reply) => {
    // The page itself arrives, but not what the service worker asks for.
    if (url === '/' && headers['sec-fetch-dest'] === 'empty' && !lost++) return reply.writeHead(502).end()
    // Only the list of files is new. The page at `/` is still the former one, as it can be in the
    // middle of a release.
    return isReplaced && url === '/pages.json' && reply.end(next)
  })
  await vi.waitFor(() => expect(lost).toBe(1), 30_000)
  // A start before the service worker is ready passes it by, and only the next one would keep the app.
  await phone.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.reload()
  await kept()
  isReplaced = true
  await phone.reload()
  await seen(phone, '密码登录').first().waitFor()
  // Leaves time to act on the new list before the signal goes, so that damage done by it would
  // show in the last start.
  await phone.waitForTimeout(1000)
  await phone.context().setOffline(true)
  await phone.reload()
  await seen(phone, '密码登录').first().waitFor()
})

/**
 * Tells the kept page by the comment that `nextRelease` appends. Without a kept page it gives
 * `undefined`, so `toBe(false)` also demands that the former one is still there.
 */
const isNext = (phone: Page) =>
  phone.evaluate(async () => (await (await caches.match('/'))?.text())?.includes('next -->'))

/** What a server answers once a release has come out that has more pages. */
function nextRelease(...more: string[]) {
  // The new page is the built one plus a comment, so it runs as before and can still be told
  // apart. Each added path gets an empty script and joins the list of pages.
  const built = JSON.parse(readFileSync('dist/app/pages.json', 'utf8')) as { pages: string[] }
  const answer = (type: string, text = '') => ({ headers: { 'Content-Type': type }, text })
  return {
    '/': answer('text/html', `${readFileSync('dist/app/index.html', 'utf8')}<!-- next -->`),
    '/pages.json': answer('application/json', JSON.stringify({ ...built, pages: [...built.pages, ...more] })),
    ...Object.fromEntries(more.map((path) => [path, answer('text/javascript')])),
  } as Record<string, ReturnType<typeof answer>>
}

test.each([
  ['once the phone has its pages', 63, true],
  ['without them three days after the phone has first seen it', 73, false],
])('a new release starts %s', async (_, wait, hasSignal) => {
  // The times count from the first sight of the release at hour 0. At 63 hours the missing file
  // arrives, and that lets the release start; at 73 hours, one more than three days, it starts
  // although the file still fails.
  const answers = nextRelease('/assets/next.js')
  let isReplaced = false
  let isLost = true
  let lost = 0
  let hours = 0
  const { phone, kept } = await takePhoneBehind(({ url = '', headers: { referer } }, reply) => {
    // Time passes in this header alone; the clock of the phone is left as it is.
    reply.setHeader('Date', new Date(Date.now() + hours * 3_600_000).toUTCString())
    const answer = answers[url]
    if (!isReplaced || !answer) return false
    if (isLost && url === '/assets/next.js') {
      // The running app asks for it, too.
      if (referer?.endsWith('/sw.js')) lost++
      return reply.writeHead(502).end()
    }
    return reply.writeHead(200, answer.headers).end(answer.text)
  })
  await kept()
  isReplaced = true
  // Seen for a moment on a Friday, and again on Monday.
  for (hours of [0, 63]) {
    // The loop sets the outer `hours`, which the gateway reads. Starting again from 0 makes each
    // visit wait for a failure of its own.
    lost = 0
    await phone.reload()
    await vi.waitFor(() => expect(lost).toBeGreaterThan(0), 60_000)
    // A wrong switch to the new release could come shortly after the failed request, so it gets
    // half a second to show.
    await phone.waitForTimeout(500)
    expect(await isNext(phone)).toBe(false)
  }
  isLost = !hasSignal
  hours = wait
  await phone.reload()
  await vi.waitFor(async () => expect(await isNext(phone)).toBe(true), 60_000)
})

test('a phone that saves data takes those pages of a new release that it has of the former one', async () => {
  // Two new pages, of which the phone will have a former version of `form` only. What follows the
  // dash has eight characters, as long as the hashes that Vite writes there.
  const answers = nextRelease('/assets/form-newest12.js', '/assets/other-newest12.js')
  // A service worker has a `navigator` of its own, so this goes both in front of its script and,
  // further down, into the page.
  const saves = "Object.defineProperty(navigator, 'connection', { value: { saveData: true } });"
  let isReplaced = false
  const { phone, kept } = await takePhoneBehind(({ url = '' }, reply) => {
    if (url === '/sw.js')
      return reply
        .setHeader('Content-Type', 'text/javascript')
        .end(saves + readFileSync('dist/app/sw.js', 'utf8'))
    const answer = answers[url]
    return isReplaced && answer && reply.writeHead(200, answer.headers).end(answer.text)
  })
  await kept()
  // Stands for a page opened under the former release; an empty response will do, since just its
  // name matters here.
  await phone.evaluate(async () =>
    (await caches.open('files')).put('/assets/form-former12.js', new Response()),
  )
  // Takes effect at the next load, so it has to come before the reload.
  await phone.addInitScript(saves)
  isReplaced = true
  await phone.reload()
  await vi.waitFor(async () => expect(await isNext(phone)).toBe(true), 60_000)
  const has = (path: string) => phone.evaluate(async (path) => Boolean(await caches.match(path)), path)
  expect(await has('/assets/form-newest12.js')).toBe(true)
  expect(await has('/assets/other-newest12.js')).toBe(false)
})

test('on a phone without room for two releases the former one goes', async () => {
  const next = `${readFileSync('dist/app/index.html', 'utf8')}<!-- next -->`
  let isReplaced = false
  const { phone, kept } = await takePhoneBehind(
    ({ url }, reply) => isReplaced && url === '/' && reply.setHeader('Content-Type', 'text/html').end(next),
  )
  await kept()
  // Adds five million bytes to the cache and then takes the use so far as the quota. Nothing more
  // fits in unless something else goes.
  const quotaSize = await phone.evaluate(async () => {
    await (await caches.open('files')).put('/assets/former.js', new Response('river'.repeat(1_000_000)))
    return (await navigator.storage.estimate()).usage!
  })
  const tools = await phone.context().newCDPSession(phone)
  // The quota belongs to the gateway's origin, where the phone has the app open, and not to the
  // outer `origin` of the proxy.
  const { origin } = new URL(phone.url())
  await tools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize })
  isReplaced = true
  await phone.reload()
  await vi.waitFor(async () => expect(await isNext(phone)).toBe(true), 60_000)
})

test('what a backend sends has no session of the app', async () => {
  const reply = await fetch(`${origin}/tessar-im-config-api/x`)
  // Looks at the headers alone, whatever the status. With them a browser downloads the answer, or
  // opens it in a sandbox apart from the app's origin, and doesn't guess another type.
  expect(Object.fromEntries(reply.headers)).toMatchObject({
    'content-disposition': 'attachment',
    'content-security-policy': 'sandbox',
    'x-content-type-options': 'nosniff',
  })
  // The test server does have paths under `/sandbox`, by which `takePhone` signs in, but the proxy
  // must not lead there.
  expect((await fetch(`${origin}/sandbox/accounts`)).status).toBe(404)
})

test('what fails at a backend is logged without tokens, people and places, and nothing starts without one', async () => {
  const port = await freePort()
  const backend = createServer((_, reply) => reply.writeHead(500).end()).listen(port)
  // One backend answers 500 to everything; at port 1 none is expected to listen, which gives the
  // 502 of the proxy itself.
  const behind = await serve({ GOVERNANCE: `http://localhost:${port}`, MESSAGING: 'http://localhost:1' })
  const headers = { Authorization: 'bearer river', Token: 'river' }
  for (const path of ['/a-api/who/53010219900101123X?lng=109.02', '/tessar-im-socket?token=river'])
    await fetch(behind + path, { headers })
  // The log may arrive after the replies. The requests went out one after the other, so their
  // entries are looked for in that order.
  await vi.waitFor(() => expect(logs.join('')).toMatch(/a-api.*"status": 500[^]*im-socket.*"status": 502/))
  expect(logs.join('')).not.toMatch(/river|5301|109\.02/)
  backend.close()
  // The proxy exits instead of serving, and `serve` rejects with its log, in which these words are
  // looked for.
  await expect(serve({ GOVERNANCE: '' })).rejects.toThrow("after 'to'")
})

test('a stored file is no script or style for the app, and a photo is kept', async () => {
  const port = await freePort()
  // Sends back whatever content type the query asks for.
  const backend = createServer(({ url }, reply) => {
    const { searchParams } = new URL(url!, origin)
    reply.setHeader('Content-Type', searchParams.get('type')!)
    // Its length comes along where nothing has gone out before its end.
    if (searchParams.has('inParts')) reply.write('ri')
    // Alone, `ver` goes out with a length of 3; after `ri` the reply is chunked and has none.
    reply.end('ver')
  }).listen(port)
  const behind = await serve({ GOVERNANCE: `http://localhost:${port}` })
  // Gives the type and the caching as they leave the proxy, with `null` for a header that is
  // absent.
  const stored = async (type: string, more = {}) => {
    const query = new URLSearchParams({ type, ...more })
    const { headers } = await fetch(`${behind}/a-api/file-record/download/1?${query}`)
    return [headers.get('content-type'), headers.get('cache-control')]
  }
  // Types are compared without regard to case and may carry parameters, so the second one has
  // both.
  for (const type of ['text/javascript', 'Application/X-ECMAScript; charset=utf-8', 'text/css'])
    expect(await stored(type)).toEqual(['application/octet-stream', null])
  expect(await stored('application/json')).toEqual(['application/json', null])
  // 31,536,000 seconds are 365 days.
  expect(await stored('image/png')).toEqual(['image/png', 'private, max-age=31536000, immutable'])
  // Half a photo would be kept as a whole one.
  expect(await stored('image/png', { inParts: '' })).toEqual(['image/png', null])
  backend.close()
})

test('what a phone asks for has a connection beside that of its photos', async () => {
  const port = await freePort()
  // An `https` address for `APP` makes the proxy speak TLS, without which no protocol would be
  // negotiated.
  await serve({ GOVERNANCE: inject('origin'), APP: `https://localhost:${port}` })
  // A failed handshake rejects through `once` and is tried again, for up to ten seconds.
  const protocol = await vi.waitFor(async () => {
    const options = {
      port,
      servername: 'localhost',
      ALPNProtocols: ['h2', 'http/1.1'],
      rejectUnauthorized: false,
    }
    const line = connect(options)
    await once(line, 'secureConnect')
    line.destroy()
    return line.alpnProtocol
  }, 10_000)
  // HTTP/2 was offered first, yet the older protocol must win: with it a browser opens several
  // connections to a host, where HTTP/2 would put everything on one.
  expect(protocol).toBe('http/1.1')
})

test('a gateway gets paths as the app has written them', async () => {
  const port = await freePort()
  // Sends back the path just as it has arrived.
  const gateway = createServer(({ url }, reply) => reply.end(url)).listen(port)
  const behind = await serve({ GOVERNANCE: `http://localhost:${port}`, GATEWAY: '/gateway' })
  // Decoding on the way would do harm: `a%2Fb` would become two segments, and `%3F` would begin
  // the query too early.
  const path = '/tessar-im-config-api/a%2Fb%3F%25?name=%E5%B7%9D%26'
  expect(await (await fetch(behind + path)).text()).toBe(`/gateway${path}`)
  gateway.close()
})
