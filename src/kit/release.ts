/** Whether a newer release has taken the place of the running one; pages that were not opened yet are gone then. */
export async function isOutdated() {
  const running = document.querySelector('script[type=module][src]')?.getAttribute('src')
  const newest = await fetch('/').then(
    (reply) => reply.text(),
    () => '',
  )
  return Boolean(running && newest && !newest.includes(running))
}
