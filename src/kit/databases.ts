/** What a database hands out. */
const kinds = [
  'IDBRequest',
  'IDBDatabase',
  'IDBTransaction',
  'IDBObjectStore',
  'IDBIndex',
  'IDBCursor',
] as const

/** The newest counts. The one before stays, or whoever is asking there would never be answered. */
const frames: HTMLIFrameElement[] = []
const current = () => frames.at(-1)?.contentWindow!.indexedDB ?? indexedDB

/** What comes from the new frame counts as the page's own, since `idb` asks for its kind. */
function renew() {
  if (frames.length > 1) frames.shift()!.remove()
  const frame = Object.assign(document.createElement('iframe'), { hidden: true })
  document.body.append(frame)
  frames.push(frame)
  const inner = frame.contentWindow as Window & typeof globalThis
  for (const kind of kinds) {
    const { prototype } = inner[kind]
    for (const name of Object.getOwnPropertyNames(prototype)) Reflect.deleteProperty(prototype, name)
    Object.setPrototypeOf(prototype, window[kind].prototype)
  }
}

/**
 * Asks the phone for its databases. While an iPhone is locked it ends the process that keeps them, and a page that has used
 * them reads "Indexed Database server lost. Refresh the page" from then on; a frame that is new on it has them again.
 */
export async function askDatabases<Result>(ask: (databases: IDBFactory) => Promise<Result>) {
  const asked = current()
  try {
    return await ask(asked)
  } catch (error) {
    if (!/server lost/i.test(String(error))) throw error
    // Others may have noticed it too.
    if (asked === current()) renew()
    return ask(current())
  }
}

/** Opens a database; `upgrade` builds what is missing there. */
export const openDatabase = (name: string, version: number, upgrade: (request: IDBOpenDBRequest) => void) =>
  askDatabases(
    (databases) =>
      new Promise<IDBDatabase>((resolve, reject) => {
        const request = databases.open(name, version)
        request.onupgradeneeded = () => upgrade(request)
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error)
      }),
  )
