export interface SharedFile {
  name: string
  type: string
  size: number
  /** Where the document lies until it is sent on. */
  path: string
}

/** Takes the document that another app handed to this one, once; the service worker keeps it until then. */
export async function takeSharedFile(): Promise<SharedFile | undefined> {
  if (!globalThis.caches) return undefined
  const inbox = await caches.open('shared')
  const [request] = await inbox.keys()
  const kept = request && (await inbox.match(request))
  // Of several who ask at the same moment one gets it.
  if (!kept || !(await inbox.delete(request))) return undefined
  const file = await kept.blob()
  const name = decodeURIComponent(kept.headers.get('x-file-name') ?? '') || 'file'
  return { name, type: file.type, size: file.size, path: URL.createObjectURL(file) }
}
