/** Keeps the app's shell and every page the user has opened, so that the app starts without a signal. */
const FILES = 'files'
const SHARED = 'shared'
const PATIENCE = 4000

self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))

/** A full phone runs the app from the network. */
const keep = (files, key, reply) => files.put(key, reply.clone()).catch(() => undefined)

async function fetchWhole(request) {
  const reply = await fetch(request)
  await reply.clone().text()
  return reply
}

/**
 * The newest shell when the network answers soon, else the kept one, whose files stay as long as it runs.
 * A new release drops the old one's files.
 */
async function shell(request) {
  const kept = await (await caches.open(FILES)).match('/')
  if (!kept) return asset('/', request)
  const late = new Promise((resolve) => setTimeout(resolve, PATIENCE))
  const reply = await Promise.race([fetchWhole(request).catch(() => undefined), late])
  if (!reply?.ok) return kept
  if ((await kept.text()) !== (await reply.clone().text())) await caches.delete(FILES)
  await keep(await caches.open(FILES), '/', reply)
  return reply
}

/** Built files carry their content in their name: what is kept is right. */
async function asset(key, request = key) {
  const files = await caches.open(FILES)
  const kept = await files.match(key)
  if (kept) return kept
  const reply = await fetch(request)
  if (reply.ok) await keep(files, key, reply)
  return reply
}

/** Another app hands a document over; the app takes it when it comes to the foreground. */
async function receive(request) {
  const file = (await request.formData()).get('file')
  if (file) {
    const headers = { 'Content-Type': file.type, 'X-File-Name': encodeURIComponent(file.name) }
    await (await caches.open(SHARED)).put('/shared-file', new Response(file, { headers }))
  }
  return Response.redirect('/', 303)
}

self.addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (origin !== self.location.origin) return
  if (request.method === 'POST' && pathname === '/share') event.respondWith(receive(request))
  else if (request.method !== 'GET') return
  else if (pathname === '/') event.respondWith(shell(request))
  else if (/^\/(assets|icons|static)\//.test(pathname)) event.respondWith(asset(request))
})

self.addEventListener('notificationclick', (event) => {
  event.notification.close()
  event.waitUntil(
    self.clients.matchAll({ type: 'window' }).then(async ([client]) => {
      if (!client) return self.clients.openWindow('/')
      await client.focus()
      client.postMessage('notification-click')
    }),
  )
})
