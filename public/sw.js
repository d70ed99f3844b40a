/** Keeps the app and every page that the phone has fetched, so that it starts at once, also without a signal. */
const FILES = 'files'
const SHARED = 'shared'

/** Milliseconds without a request of the app after which the line is free. */
const REST = 1500
let asked = 0

self.addEventListener('install', (event) => {
  self.skipWaiting()
  // Where something is kept, the app may be running on it just now.
  event.waitUntil(caches.match('/').then((kept) => kept ?? refresh().catch(() => undefined)))
})
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))

/** A server in maintenance answers everything with a page, and a gateway where one has to sign in. */
const isPage = (reply) => Boolean(reply.headers.get('content-type')?.startsWith('text/html'))

/** Only the app's own page names the files of its pages; `src/kit/release.ts` knows it by the same. */
const isApp = (reply, shell) => reply.ok && !reply.redirected && shell.includes('<meta name="pages"')

/** The files that the app starts with. */
const filesOf = (shell) => [...new Set(shell.match(/\/assets\/[\w.-]+/g))]

/** Answers whether there was room: a full phone runs the app from the network. */
const keep = (files, key, reply) =>
  files.put(key, reply.clone()).then(
    () => true,
    () => false,
  )

/** Built files carry their content in their name: what is kept is right. */
async function asset(request) {
  const files = await caches.open(FILES)
  const kept = await files.match(request)
  if (kept) return kept
  const reply = await fetch(request)
  // A page in place of styles would count as styles that say nothing; what is lost is asked for again.
  if (isPage(reply)) return Response.error()
  if (reply.ok) await keep(files, request, reply)
  return reply
}

/** Fails unless all of a file comes: half of one is not kept either, and that is no lack of room. */
async function fetchWhole(path) {
  const reply = await asset(path)
  if (!reply.ok) throw new Error(`${path} doesn't come`)
  await reply.blob()
}

/** What the served release consists of: the files of its pages, and all others. */
const builtFiles = async () => (await fetch('/pages.json')).json()

/** Removes what the kept release does not use any more. */
async function tidy(files, shell) {
  const { pages, others } = await builtFiles()
  const used = new Set([...pages, ...others])
  // Those of the next release, if it is taking its place just now.
  if (!filesOf(shell).every((path) => used.has(path))) return
  for (const request of await files.keys()) {
    const { pathname } = new URL(request.url)
    if (pathname.startsWith('/assets/') && !used.has(pathname)) await files.delete(request)
  }
}

/**
 * After three days a release waits for no pages any more: some phones never have the app open for long. They begin when
 * the phone first sees the release, which may be long after it came out, or for a moment before a weekend.
 */
const PATIENCE = 3 * 86_400_000
async function isFresh(files, shell, reply) {
  const seen = await files.match('/next')
  if ((await seen?.text()) === shell)
    return Date.parse(reply.headers.get('date')) - Date.parse(seen.headers.get('date')) < PATIENCE
  await keep(files, '/next', reply)
  return true
}

/** What a built file is called in every release. */
const nameOf = (path) => path.replace(/-.{8}\.\w+$/, '')

/**
 * Fetches what the phone lacks of a new release's pages; one that saves data takes only those that it has of the former.
 * What the app asks for meanwhile comes first, also where it fetches them itself.
 */
async function fetchPages(files) {
  const { pages } = await builtFiles()
  const known = new Set((await files.keys()).map(({ url }) => nameOf(new URL(url).pathname)))
  const isWanted = (path) => !navigator.connection?.saveData || known.has(nameOf(path))
  for (const path of pages.filter(isWanted)) {
    while (Date.now() - asked < REST) await new Promise((resolve) => setTimeout(resolve, REST))
    await fetchWhole(path)
  }
}

const shellIn = async (files) => (await files.match('/'))?.text()

/**
 * Looks for a new release, which the next start shows. That may be where there is no signal: the new one takes the place
 * of the kept one once its pages are there, too. The old one's files go with the start after that.
 */
async function refresh() {
  const files = await caches.open(FILES)
  const kept = await shellIn(files)
  const reply = await fetch('/')
  const shell = await reply.clone().text()
  if (!isApp(reply, shell)) return
  if (shell === kept) return tidy(files, shell)

  const first = filesOf(shell)
  const fetchFirst = () => Promise.all(first.map(fetchWhole))
  const take = async () => {
    const here = await Promise.all(first.map((path) => files.match(path)))
    return here.every(Boolean) && keep(files, '/', reply)
  }
  await fetchFirst()
  if (kept && (await isFresh(files, shell, reply))) await fetchPages(files)
  // Another start may have brought this one or a newer one meanwhile.
  if ((await shellIn(files)) !== kept || (await take())) return
  // Without room for two releases the old one goes at once, or it would stay for good.
  await tidy(files, shell)
  await fetchFirst()
  if (!(await take())) await files.delete('/')
}

/** The kept app shows at once, whatever the line is like, and is refreshed behind. */
async function shell(event) {
  // Nothing is kept yet where the first visit had a bad line.
  const reply = (await (await caches.open(FILES)).match('/')) ?? (await fetch(event.request))
  event.waitUntil(refresh().catch(() => undefined))
  return reply
}

/** Another app hands documents over; the app takes them when it comes to the foreground, or tells that there was no room. */
async function receive(request) {
  try {
    const files = (await request.formData()).getAll('file')
    const inbox = await caches.open(SHARED)
    for (const [index, file] of files.entries()) {
      const headers = { 'Content-Type': file.type, 'X-File-Name': encodeURIComponent(file.name) }
      await inbox.put(`/shared-file/${index}`, new Response(file, { headers }))
    }
    return Response.redirect('/', 303)
  } catch {
    await caches.delete(SHARED)
    return Response.redirect('/?share=lost', 303)
  }
}

self.addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (origin !== self.location.origin) return
  asked = Date.now()
  if (request.method === 'POST' && pathname === '/share') event.respondWith(receive(request))
  else if (request.method !== 'GET') return
  else if (pathname === '/' && request.mode === 'navigate') event.respondWith(shell(event))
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
