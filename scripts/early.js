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
