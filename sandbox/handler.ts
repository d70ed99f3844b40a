import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { settings, type BackendName } from '@/backend/settings'
import { createSandbox } from './sandbox'
import type { World } from './world'

const sandbox = createSandbox()
export const { world } = sandbox

type UpgradeListener = (request: IncomingMessage, stream: Duplex, head: Buffer) => void

/** A domain that talks over WebSockets says so in its `sockets.ts`: a path and what to do with a connection. */
export type Sockets = Record<string, (socket: WebSocket, url: URL, world: World) => void>
const sockets = Object.assign(
  {},
  ...Object.values(import.meta.glob<Sockets>('./*/sockets.ts', { eager: true, import: 'default' })),
) as Sockets

const backendAt = (pathname: string) =>
  (Object.keys(settings.addresses) as BackendName[]).find((name) =>
    pathname.startsWith(settings.addresses[name]),
  )

/** Real backends take the place of the sandbox one by one: `JCZL_SERVER=https://governance.example npm start`. */
async function forward(request: Request, server: string) {
  const { pathname, search } = new URL(request.url)
  const headers = new Headers(request.headers)
  for (const name of ['host', 'connection', 'accept-encoding']) headers.delete(name)
  const reply = await fetch(new URL(pathname + search, server), {
    method: request.method,
    headers,
    body: request.body,
    redirect: 'manual',
    duplex: 'half',
  } as RequestInit)
  const received = new Headers(reply.headers)
  for (const name of ['content-encoding', 'content-length', 'transfer-encoding']) received.delete(name)
  return new Response(reply.body, { status: reply.status, headers: received })
}

/** Whether a backend answers the path, and not the app's own files. */
export const isBackend = (pathname: string) =>
  pathname.startsWith('/sandbox/') || Boolean(backendAt(pathname))

export function handle(request: Request): Promise<Response> {
  const backend = backendAt(new URL(request.url).pathname)
  const server = backend && process.env[`${backend.toUpperCase()}_SERVER`]
  return server ? forward(request, server) : sandbox.answer(request)
}

const upgrades = new WebSocketServer({ noServer: true, perMessageDeflate: { threshold: 1024 } })

/** Connects a socket to the domain that its path belongs to; other paths are left to others. */
export const upgrade: UpgradeListener = (request, stream, head) => {
  const url = new URL(request.url ?? '/', 'http://sandbox')
  const connected = sockets[url.pathname]
  if (connected) upgrades.handleUpgrade(request, stream, head, (socket) => connected(socket, url, world))
}
