import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { networkInterfaces } from 'node:os'
import { extname, join, normalize, relative } from 'node:path'
import { gzipSync } from 'node:zlib'
import { settings } from '@/backend/settings'
import { handle, isBackend, listener, upgrade, world } from './machinery/handler'
import { DEMO_PASSWORD, users } from './prefecture/users'

/** Serves the built app and the backends on one port. */

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
}
const isText = /\.(html|js|css|svg|json|webmanifest)$/

/** The whole app is read at the start: the next build may take its files away while phones still ask for them. */
const built = new Map(
  readdirSync('dist/app', { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name))
    .map((path) => [join('/', relative('dist/app', path)), readFileSync(path)]),
)

const zipped = new Map<string, Buffer>()

/** The build has made small copies of its texts; whoever doesn't take those gets them made smaller here, or as they are. */
function read(path: string, accepted: string) {
  const squeezed = accepted.includes('br') && built.get(`${path}.br`)
  if (squeezed) return { body: squeezed, encoding: 'br' }
  const body = built.get(path)
  if (!body || !isText.test(path) || !accepted.includes('gzip')) return body && { body }
  const small = zipped.get(path) ?? gzipSync(body)
  zipped.set(path, small)
  return { body: small, encoding: 'gzip' }
}

function appFile(request: Request) {
  const { pathname } = new URL(request.url)
  if (pathname === '/signed-out')
    return new Response(null, { status: 204, headers: { 'Clear-Site-Data': '"cache"' } })
  const path = pathname === '/' ? '/index.html' : normalize(decodeURIComponent(pathname))
  const sent = read(path, request.headers.get('accept-encoding') ?? '')
  if (!sent) return new Response('not found', { status: 404 })
  return new Response(new Uint8Array(sent.body), {
    headers: {
      'Content-Type': types[extname(path)] ?? 'application/octet-stream',
      'Cache-Control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
      ...(sent.encoding && { 'Content-Encoding': sent.encoding }),
    },
  })
}

/** Records travel as small as on a real backend. */
async function backendReply(request: Request) {
  const reply = await handle(request)
  const isJson = reply.body && reply.headers.get('content-type')?.startsWith('application/json')
  if (!isJson || !request.headers.get('accept-encoding')?.includes('gzip')) return reply
  const headers = new Headers(reply.headers)
  headers.set('Content-Encoding', 'gzip')
  headers.delete('Content-Length')
  const body = gzipSync(Buffer.from(await reply.arrayBuffer()))
  return new Response(new Uint8Array(body), { status: reply.status, headers })
}

const answer = async (request: Request) =>
  isBackend(new URL(request.url).pathname) ? backendReply(request) : appFile(request)

const server = createServer(listener(answer))
server.on('upgrade', (request, stream, head) => {
  if (!upgrade(request, stream, head)) stream.destroy()
})

function listen(port: number, last: number) {
  server.once('error', (error: NodeJS.ErrnoException) => {
    if (error.code === 'EADDRINUSE' && port < last) return listen(port + 1, last)
    const isTaken = error.code === 'EADDRINUSE'
    console.error(
      isTaken ? `Port ${port} is taken. Choose another: PORT=${port + 1} npm start` : error.message,
    )
    process.exit(1)
  })
  server.listen(port, () => {
    server.removeAllListeners('error')
    // All records live in this process: a fault in one answer must not take them along.
    process.on('uncaughtException', (error) => console.error(error))
    const demos = [...users(world).values()].filter(({ demo }) => demo)
    const origin = `http://localhost:${(server.address() as { port: number }).port}`
    const outside = Object.values(networkInterfaces())
      .flat()
      .find((address) => address?.family === 'IPv4' && !address.internal)
    console.log(`\n澄川  ${origin}`)
    if (outside) console.log(`手机  ${origin.replace('localhost', outside.address)}`)
    // Whoever has misspelt one misses it here: what isn't connected is played.
    for (const backend of Object.keys(settings.addresses)) {
      const name = `${backend.toUpperCase()}_SERVER`
      if (process.env[name]) console.log(`${name}  ${process.env[name]}`)
    }
    console.log()
    console.log(`演示账号（密码都是 ${DEMO_PASSWORD}；短信验证码见此处或 ${origin}/sandbox/accounts）：`)
    for (const { account, name, demo } of demos) console.log(`  ${account}  ${name}  ${demo}`)
  })
}
const given = process.env.PORT
listen(Number(given ?? 8080), given ? Number(given) : 8180)
