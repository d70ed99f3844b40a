// Another app may show the page and keep nothing for it, and browsers can be told to refuse that: there everything that
// the app remembers lives until it closes.
{
  let kept
  try {
    kept = localStorage
  } catch {}
  const memory = {
    getItem(key) {
      return this[key] ?? null
    },
    setItem(key, text) {
      this[key] = text
    },
    removeItem(key) {
      delete this[key]
    },
  }
  if (!kept) Object.defineProperty(window, 'localStorage', { value: Object.create(memory) })
}
// Stands in the page itself: what the home tab asks first is asked while the app is still on its way.
{
  const url = JSON.parse(localStorage.firstRequest ?? '""')
  const authorization = `bearer ${JSON.parse(localStorage.tokenJCZL ?? '""')}`
  if (url) {
    const reply = fetch(url, { headers: { Authorization: authorization } })
    reply.catch(() => undefined)
    window.early = { url, authorization, reply }
  }
}
// iPhones never ask again for a script whose preload failed, not even after a reload, until it has come otherwise.
// Where the app itself got lost on the way, it starts once all has come; else pages that lack their files are told.
// A server in trouble is asked ever less often.
{
  let lost = 0
  let isAppLost = false
  // In maintenance everything may be answered with a page.
  const fetchScript = async (path) => {
    const reply = await fetch(path)
    return reply.ok && /script/.test(reply.headers.get('content-type')) && reply.arrayBuffer()
  }
  addEventListener(
    'error',
    async ({ target }) => {
      const isApp = target.type === 'module'
      if (!isApp && target.rel !== 'modulepreload') return
      isAppLost ||= isApp
      lost++
      let wait = 0
      do await new Promise((resolve) => setTimeout(resolve, (wait += 1000)))
      while (!(await fetchScript(target.src ?? target.href).catch(() => false)))
      lost--
      if (lost) return
      if (isAppLost) location.reload()
      else dispatchEvent(new Event('files-found'))
    },
    true,
  )
}
// A gateway's page in place of styles counts as loaded and says nothing: its page would stand there bare.
document.addEventListener(
  'load',
  (event) => {
    const { target } = event
    if (target.rel !== 'stylesheet' || target.sheet?.cssRules.length) return
    event.stopImmediatePropagation()
    target.dispatchEvent(new Event('error'))
  },
  true,
)
