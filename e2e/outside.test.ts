/*
 * Checks the server at its edges: broken sockets, odd map addresses, tasks of other users,
 * drawings with scripts, and backends behind it. The earlier tests talk to the server whose
 * address is injected. The last one uses a second server, started in beforeAll with its backends
 * set to a small HTTP server that echoes what it is asked, so replies show how requests were
 * passed on.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import { connect, type AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, inject, test } from 'vitest'
import { addressOf } from '@/backend/client'
import { settings } from '@/backend/settings'
import { publishTaskApi } from '@/features/tasks/api'
import { createToken } from '@sandbox/machinery/tokens'
import { takePhone } from './phone'
import startServer from './server'

/** What reaches the server from elsewhere, and what it reaches there. */

const upgrade = (path: string) =>
  `GET ${path} HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: ${btoa('0123456789abcdef')}\r\n\r\n`

// Each case has a name, a request and perhaps the bytes of a frame. Without a frame, the request
// alone must end the connection.
test.each([
  ['a path that is none', upgrade('//')],
  ['an unknown path', upgrade('/unknown')],
  ['a frame without its mask', upgrade(settings.messaging.wsUrl), [0x81, 0x02, 0x41, 0x41]],
  ['a broken frame', upgrade(settings.messaging.wsUrl), [0xff, 0xff, 0xff, 0xff]],
])('a socket that sends %s is closed', async (_, request, frame: number[] = []) => {
  // A plain TCP connection, since a proper WebSocket client would not send such requests and
  // frames.
  const socket = connect(Number(new URL(inject('origin')).port), 'localhost')
  // resume throws away what comes in. Left unread, it would keep the socket from reaching its
  // close.
  socket.on('error', () => undefined).resume()
  socket.write(request)
  if (frame.length) {
    // The first data is the answer to the upgrade. Only after it do the bytes count as a frame.
    await once(socket, 'data')
    socket.write(Buffer.from(frame))
  }
  await once(socket, 'close')
})

// Numbers out of range, an empty place and a lone percent sign, which can't be decoded, must each
// get an answer of 400 and not break the server.
test.each([
  '/v3/geocode/regeo?location=1e300,1e300',
  '/v3/place/around?location=',
  '/tiles/14/1e300/1',
  '/tiles/%/1/1',
])('the map has nothing at %s', async (path) =>
  expect((await fetch(inject('origin') + addressOf('Map', path))).status).toBe(400),
)

test('whoever asks for tasks gets his own, with the time of the prefecture', async () => {
  // The user is given by the token alone. With a body the call is a POST, otherwise a GET.
  const call = async (userId: string, path: string, body?: object) => {
    const token = createToken({ for: 'JCZL', userId, end: Date.now() + 60_000 })
    const reply = await fetch(inject('origin') + addressOf('JCZL', path), {
      headers: { Authorization: `bearer ${token}` },
      ...(body && { method: 'POST', body: JSON.stringify(body) }),
    })
    return (await reply.json()) as {
      data: { content: { taskMain: { title: string; taskPublishTime: string } }[] }
    }
  }
  const { addMainTask, getSubTaskPage } = publishTaskApi
  const task = {
    title: '巡河',
    requirementFileList: [],
    taskSubVOList: [{ receiveUserId: 'user-2', receiveOrgId: 'org-990800000000' }],
  }
  await call('user-1', addMainTask.row.path, task)
  // Both ask for the tasks of user-2, but the second with the token of user-1, so the address must
  // not decide whose tasks come back.
  const [mine, others] = await Promise.all(
    ['user-2', 'user-1'].map((user) => call(user, `${getSubTaskPage.row.path}?receiveUserId=user-2`)),
  )
  const { title, taskPublishTime } = mine!.data.content[0]!.taskMain
  expect(title).toBe('巡河')
  // The time comes without a zone and is read as UTC+8: 08:00:00 there is 00:00:00 UTC. A server
  // that wrote UTC would be eight hours off, far beyond the minute allowed.
  expect(Math.abs(Date.parse(`${taskPublishTime.replace(' ', 'T')}+08:00`) - Date.now())).toBeLessThan(60_000)
  expect(others!.data.content.map(({ taskMain }) => taskMain.title)).not.toContain('巡河')
})

test('a drawing that somebody sent runs no script in a tab of its own', async () => {
  const phone = await takePhone()
  const tab = phone.context().waitForEvent('page')
  await phone.evaluate(() => {
    // The script would leave its mark on the root element, which can be read from outside.
    const drawing =
      '<svg xmlns="http://www.w3.org/2000/svg"><script>document.documentElement.id = "ran"</script></svg>'
    open(URL.createObjectURL(new Blob([drawing], { type: 'image/svg+xml' })))
  })
  const root = (await tab).locator('svg')
  // An empty drawing may not count as visible, so it is enough that its root exists.
  await root.waitFor({ state: 'attached' })
  expect(await root.getAttribute('id')).toBeNull()
})

let origin: string
let stop: () => void
/**
 * Echoes the body with its type and reports the path it was asked for in X-Asked. A path that ends
 * in /moved gets a redirect with a full address, host included.
 */
const real = createServer((request, response) => {
  if (request.url!.endsWith('/moved'))
    response.writeHead(302, {
      Location: `http://${request.headers.host}${request.url!.replace('moved', 'there?a=1')}`,
    })
  else
    response.writeHead(200, {
      'Content-Type': request.headers['content-type'] ?? '',
      'Content-Disposition': 'inline; filename=a',
      'X-Asked': request.url,
    })
  request.pipe(response)
})
beforeAll(async () => {
  await once(real.listen(0), 'listening')
  const host = `localhost:${(real.address() as AddressInfo).port}`
  // The other one speaks no TLS.
  const servers = { JCZL: `http://${host}/gateway`, MAP: `http://${host}`, SYZL: `https://${host}` }
  // The server is to find its backends in these variables, so they are set before it starts.
  for (const [name, server] of Object.entries(servers)) process.env[`${name}_SERVER`] = server
  // startServer hands its address to provide. This stand-alone call keeps it in origin, apart from
  // the injected one.
  stop = await startServer({ provide: (_: string, given: string) => (origin = given) } as never)
})
afterAll(() => {
  stop()
  real.close()
})

test('a real backend is reached through the server, and its pages have no session', async () => {
  // Without manual, fetch would follow the redirect and its location couldn't be read. The
  // backend's host and its /gateway must be gone from it.
  const moved = await fetch(origin + addressOf('JCZL', 'moved'), { redirect: 'manual' })
  expect(moved.headers.get('location')).toBe(addressOf('JCZL', 'there?a=1'))

  const send = (type: string) =>
    fetch(origin + addressOf('JCZL', 'file'), {
      method: 'POST',
      headers: { 'Content-Type': type },
      body: new Blob(['一', '二']).stream(),
      duplex: 'half',
    } as RequestInit)
  // The same bytes go out under two types: the page must come back as a download, while the
  // picture may still be shown inline.
  const [page, picture] = [await send('text/html'), await send('image/png')]
  expect(await page.text()).toBe('一二')
  for (const { headers } of [page, picture])
    expect([headers.get('x-content-type-options'), headers.get('content-security-policy')]).toEqual([
      'nosniff',
      'sandbox',
    ])
  expect([page, picture].map(({ headers }) => headers.get('content-disposition'))).toEqual([
    'attachment; filename=a',
    'inline; filename=a',
  ])

  // A backend's own path goes before the whole address for JCZL, while the map is asked without
  // the prefix that addressOf adds.
  expect(page.headers.get('x-asked')).toBe(`/gateway${addressOf('JCZL', 'file')}`)
  const place = await fetch(origin + addressOf('Map', '/v3/place/around?page=1'))
  expect(place.headers.get('x-asked')).toBe('/v3/place/around?page=1')
  // Nobody reaches other servers of its network over it.
  const other = await fetch(origin + addressOf('Map', '//inner.example/secrets'))
  // Resolved as a link, an address with two slashes would name another host. Here the map's server
  // gets it as a plain path.
  expect(other.headers.get('x-asked')).toBe('//inner.example/secrets')

  // TLS can't be set up with a server that speaks plain HTTP, and the caller gets a 502 for it.
  expect((await fetch(origin + addressOf('SYZL', 'x'))).status).toBe(502)
})
