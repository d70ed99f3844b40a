import { getRequestListener, RequestError } from '@hono/node-server'
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { settings, type BackendName } from '@/backend/settings'
import { LONGEST } from './play'
import { createSandbox } from './sandbox'
import type { World } from './world'

// The prefecture's clock, wherever the server stands.
process.env.TZ = 'Asia/Shanghai'

type Sandbox = ReturnType<typeof createSandbox>
const sandboxes = new Map<string, Sandbox>()

/** Everybody acts in one world, apart from journeys, which name one of their own. */
function sandboxOf(cookies = '') {
  const name = (process.env.WORLDS && /\bworld=(\w+)/.exec(cookies)?.[1]) || ''
  const known = sandboxes.get(name)
  if (known) return known
  const made = createSandbox()
  // Tests read what was sent; a server that runs for weeks keeps none of it.
  made.world.calls.push = () => 0
  sandboxes.set(name, made)
  return made
}
export const { world } = sandboxOf()

/** A listener for Node's server. It leaves the global `Response` alone, by which the sandbox tells replies from data. */
export const listener = (answer: (request: Request) => Promise<Response>) =>
  getRequestListener(answer, {
    overrideGlobalObjects: false,
    errorHandler(error) {
      const isUnreadable = error instanceof RequestError || error instanceof URIError
      if (!isUnreadable) console.error(error)
      return new Response(null, { status: isUnreadable ? 400 : 500 })
    },
  })

/** A domain that talks over WebSockets says so in its `sockets.ts`: a path and what to do with a connection. */
export type Sockets = Record<string, (socket: WebSocket, url: URL, world: World) => void>
const sockets = Object.assign(
  {},
  ...Object.values(import.meta.glob<Sockets>('../*/sockets.ts', { eager: true, import: 'default' })),
) as Sockets

const backendAt = (pathname: string) =>
  (Object.keys(settings.addresses) as BackendName[]).find((name) =>
    pathname.startsWith(settings.addresses[name]),
  )

/** Headers that belong to one connection. */
const ofConnection = [
  ...['connection', 'keep-alive', 'transfer-encoding', 'upgrade', 'expect', 'te', 'trailer', 'host'],
  'accept-encoding',
]
function passedOn(given: Headers) {
  const headers = new Headers(given)
  for (const name of ofConnection) headers.delete(name)
  return headers
}

/**
 * Real backends take the place of the sandbox one by one: `JCZL_SERVER=https://governance.example npm start`.
 * They answer under the app's paths, behind the path of a gateway if there is one. The map service is not the
 * prefecture's and has its own paths.
 */
async function forward(request: Request, server: string, backend: BackendName) {
  const { pathname, search } = new URL(request.url)
  const own = backend === 'Map' ? settings.addresses.Map.replace(/\/$/, '') : ''
  const { origin, pathname: start } = new URL(server)
  const gateway = start.replace(/\/$/, '')
  try {
    // All of it together: by itself a path that begins with "//" names another server.
    const url = new URL(origin + gateway + pathname.slice(own.length) + search)
    const reply = await fetch(url, {
      method: request.method,
      headers: passedOn(request.headers),
      body: request.body,
      redirect: 'manual',
      duplex: 'half',
    } as RequestInit)
    const headers = passedOn(reply.headers)
    // The body arrives here unpacked.
    headers.delete('content-encoding')
    headers.delete('content-length')
    // A redirect within the backend stays on the app's own origin.
    const target = new URL(headers.get('location') ?? '', url)
    const isWithin = target.host === url.host && target.pathname.startsWith(`${gateway}/`)
    const path = own + target.pathname.slice(gateway.length)
    if (headers.has('location') && isWithin && isBackend(path))
      headers.set('location', path + target.search + target.hash)
    return new Response(reply.body, { status: reply.status, headers })
  } catch (error) {
    const { code, message } = ((error as Error).cause ?? error) as NodeJS.ErrnoException
    console.error(`${request.method} ${pathname}: ${server} can't be reached (${code ?? message})`)
    return Response.json({ code: 502, desc: '服务异常', data: null }, { status: 502 })
  }
}

/**
 * What `deploy/Caddyfile` does with replies. Whatever a backend sends, also a file that a user stored there: it never
 * acts with the session of the app, nor is it a script or a style for its pages. Stored files never change.
 */
function isolated(reply: Response, path: string) {
  const { headers } = reply
  const type = headers.get('content-type') ?? ''
  headers.set('X-Content-Type-Options', 'nosniff')
  headers.set('Content-Security-Policy', 'sandbox')
  if (/(java|ecma|j|live)script|css/i.test(type)) headers.set('Content-Type', 'application/octet-stream')
  if (reply.ok && /^((image|audio|video)\/|application\/pdf)/i.test(type)) {
    if (/\/download\/[^/]+$/.test(path) && !path.includes('/watermark-file/'))
      headers.set('Cache-Control', 'private, max-age=31536000, immutable')
  } else
    headers.set(
      'Content-Disposition',
      (headers.get('content-disposition') ?? '').replace(/^[^;]*/, 'attachment'),
    )
  return reply
}

/** Whether a backend answers the path, and not the app's own files. */
export const isBackend = (pathname: string) =>
  pathname.startsWith('/sandbox/') || Boolean(backendAt(pathname))

export async function handle(request: Request) {
  const { pathname } = new URL(request.url)
  const backend = backendAt(pathname)
  const sandbox = sandboxOf(request.headers.get('cookie') ?? '')
  if (!backend) return sandbox.answer(request)
  const server = process.env[`${backend.toUpperCase()}_SERVER`]
  if (server) return isolated(await forward(request, server, backend), pathname)
  // A body has to say how long it is before it may come into the memory that holds all records.
  if (request.headers.has('transfer-encoding')) return new Response(null, { status: 411 })
  return isolated(await sandbox.answer(request), pathname)
}

const upgrades = new WebSocketServer({
  noServer: true,
  maxPayload: LONGEST,
  perMessageDeflate: { threshold: 1024 },
})

/** Connects a socket to the domain that its path belongs to; answers whether there is one. */
export function upgrade(request: IncomingMessage, stream: Duplex, head: Buffer) {
  // A connection that breaks has ended, and nothing more.
  const ignore = () => undefined
  stream.on('error', ignore)
  const [path = ''] = request.url!.split('?')
  const connected = sockets[path]
  if (connected)
    upgrades.handleUpgrade(request, stream, head, (socket) => {
      socket.on('error', ignore)
      connected(socket, new URL(request.url!, 'http://sandbox'), sandboxOf(request.headers.cookie).world)
    })
  return Boolean(connected)
}
