export interface SharedFile {
  name: string
  type: string
  size: number
  /** Where the document lies until it is sent on. */
  path: string
}

/** Takes the documents that another app handed to this one, once; the service worker keeps them until then. */
export async function takeSharedFiles(): Promise<SharedFile[]> {
  if (!globalThis.caches) return []
  const inbox = await caches.open('shared')
  const taken: SharedFile[] = []
  for (const request of await inbox.keys()) {
    const kept = await inbox.match(request)
    // Of several who ask at the same moment one gets it.
    if (!kept || !(await inbox.delete(request))) continue
    const file = await kept.blob()
    const name = decodeURIComponent(kept.headers.get('x-file-name') ?? '') || 'file'
    taken.push({ name, type: file.type, size: file.size, path: URL.createObjectURL(file) })
  }
  return taken
}

/** Whether the service worker had no room for what another app has handed over. It says so in the address, once. */
export function isShareLost() {
  const isLost = location.search === '?share=lost'
  if (isLost) history.replaceState(history.state, '', location.pathname + location.hash)
  return isLost
}
