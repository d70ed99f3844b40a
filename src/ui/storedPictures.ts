import { reactive, watch } from 'vue'
import { downloadFile, isCutOff, type FileStoreName } from '@/backend/files'
import { lastOfBurst } from '@/kit/bursts'
import { foreground } from '@/kit/foreground'
import { localUrl } from '@/kit/localUrl'
import { isPreviewing, previewPictures } from '@/kit/preview'
import { PAUSE } from '@/kit/transfer'
import { until } from '@/kit/until'

export type PictureStore = FileStoreName | 'residentPhoto'

/** Who waits for a picture. */
interface Viewer {
  /** He sees the page. */
  isShown: () => boolean
  /** He sees its place on the page. */
  isInSight?: () => boolean
  /** Ends when he waits no longer. */
  left?: AbortSignal
}

const waiting: { viewers: Set<Viewer>; begin: () => void }[] = []
/** First what the user sees, then the rest of his page. */
const turnOf = ({ isShown, isInSight = () => true }: Viewer) => (isShown() ? Number(!isInSight()) : 2)
let isBusy = false
function next() {
  if (isBusy || !waiting.length) return
  isBusy = true
  const turns = waiting.map(({ viewers }) => Math.min(2, ...[...viewers].map(turnOf)))
  waiting.splice(turns.indexOf(Math.min(...turns)), 1)[0]!.begin()
}

/** Milliseconds without a byte after which the next picture waits no longer. */
const SILENCE = 8000
/**
 * Pictures are fetched one after another, those that the user sees first. Side by side on a weak signal all of them would
 * come late, and nothing else would get through.
 */
async function inTurn<Result>(viewers: Set<Viewer>, run: (heard: () => void) => Promise<Result>) {
  await new Promise<void>((begin) => {
    waiting.push({ viewers, begin })
    next()
  })
  let isMyTurn = true
  function end() {
    if (isMyTurn) isMyTurn = isBusy = false
    next()
  }
  const heard = lastOfBurst(end, SILENCE)
  heard()
  return run(heard).finally(end)
}

/** How often in a row pictures were cut off by now, and may be until they say so: a tap tries again then. */
let breaks = 0
const MOST_BREAKS = 10

async function fetchPicture(
  id: string,
  store: PictureStore,
  cancel: AbortSignal,
  heard: () => void,
): Promise<string> {
  try {
    const picture = await downloadFile(id, store, '', { progress: heard, cancel })
    breaks = 0
    return await localUrl(picture)
  } catch (error) {
    if (!isCutOff(error) || cancel.aborted) throw error
    // Without any signal they wait for it.
    if (navigator.onLine !== false && ++breaks > MOST_BREAKS) throw error
    await new Promise((resolve) => setTimeout(resolve, PAUSE))
    return fetchPicture(id, store, cancel, heard)
  }
}

const keyOf = (id: string, store: PictureStore) => `${store} ${id}`
/** Local addresses of the pictures fetched since the app started, and those on their way. */
const arrived = new Map<string, string>()
const asked = new Map<string, ReturnType<typeof ask>>()

function ask(id: string, store: PictureStore) {
  const key = keyOf(id, store)
  const viewers = new Set<Viewer>()
  const transfer = new AbortController()
  const url = inTurn(viewers, (heard) => fetchPicture(id, store, transfer.signal, heard))
  const picture = { url, viewers, transfer }
  const forget = () => void (asked.get(key) === picture && asked.delete(key))
  url
    .then((found) => arrived.set(key, found))
    .catch(() => undefined)
    .finally(forget)
  transfer.signal.addEventListener('abort', forget)
  asked.set(key, picture)
  return picture
}

/** Those that came before the app was last left: an iPhone that was locked for a while may have lost them. */
let doubtful = new Set<string>()
watch(foreground, () => (doubtful = new Set(arrived.values())), { flush: 'sync' })
const isThere = async (url: string) =>
  !doubtful.has(url) ||
  fetch(url).then(
    ({ body }) => (void body?.cancel(), doubtful.delete(url), true),
    () => false,
  )

/** A local address of a stored picture; each is fetched once, and again after a failure. */
export async function pictureUrl(id: string, store: PictureStore, viewer: Viewer = { isShown: () => true }) {
  const key = keyOf(id, store)
  const known = arrived.get(key)
  if (known && (await isThere(known))) return known
  const { url, viewers, transfer } = asked.get(key) ?? ask(id, store)
  viewers.add(viewer)
  viewer.left?.addEventListener('abort', () => {
    viewers.delete(viewer)
    if (!viewers.size) transfer.abort()
  })
  return url
}

export const arrivedPicture = (id: string, store: PictureStore) => arrived.get(keyOf(id, store))

/** A picture that was just stored from this phone need not come back. */
export const rememberPicture = (id: string, store: PictureStore, url: string) =>
  void arrived.set(keyOf(id, store), url)

/** What no picture ever is: in its place the viewer shows that there is none. */
const LOST = 'data:,'

/** Shows pictures over the whole screen, the tapped one first. Those that are still on their way come into their places. */
export async function previewStored(ids: string[], tapped: string, store: PictureStore) {
  const urls = reactive(ids.map((id) => arrivedPicture(id, store) ?? ''))
  let seen = tapped
  await previewPictures(urls, ids.indexOf(tapped), (place) => (seen = ids[place]!))
  const closed = new AbortController()
  void until(() => !isPreviewing()).then(() => closed.abort())
  // The tapped one comes first, and then whichever is seen.
  new Set([tapped, ...ids]).forEach(async (id) => {
    const viewer = { isShown: isPreviewing, isInSight: () => id === seen, left: closed.signal }
    urls[ids.indexOf(id)] = await pictureUrl(id, store, viewer).catch(() => LOST)
  })
}
