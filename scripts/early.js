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
// Where the app itself got lost on the way, it starts once the line is back.
addEventListener(
  'error',
  ({ target }) => {
    const isApp = target.type === 'module'
    const fetchAgain = async () => {
      const reply = await fetch(isApp ? target.src : target.href).catch(() => undefined)
      if (!reply || reply.status >= 500) setTimeout(fetchAgain, 1000)
      else if (isApp && reply.ok) location.reload()
    }
    if (isApp || target.rel === 'modulepreload') void fetchAgain()
  },
  true,
)
