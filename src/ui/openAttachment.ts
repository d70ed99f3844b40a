import { downloadFile } from '@/backend/files'
import { me } from '@/backend/me'
import type { StoredFile } from '@/backend/records'
import { sizeText } from '@/kit/cache'
import { showToast } from '@/kit/dialogs'
import { localFiles } from '@/kit/localFiles'
import { isOnTop, openPage, topPage } from '@/kit/pages'
import { maskPage } from '@/kit/pages/page'
import { isReadable, type DownloadOptions } from '@/kit/transfer'
import { kindOf } from './attachments'
import { fullName } from './fileKinds'
import type { PictureStore } from './storedPictures'

/** Where the phone keeps a file that was fetched once. The files of its last user stay there. */
const pathOf = (id: string, store: PictureStore) => [me.workerId, store, id].join('/')

const sent = new Map<string, File>()
/** A file that was just stored from this phone need not come back to be looked at. */
export const rememberFile = (file: File, id: string, store: PictureStore = 'governance') =>
  void sent.set(pathOf(id, store), file)

/** A stored file, from this phone where it has it. */
export async function fetchAttachment(
  { id, name }: StoredFile,
  store: PictureStore,
  options?: DownloadOptions,
) {
  const own = sent.get(pathOf(id, store))
  return own && (await isReadable(own)) ? own : downloadFile(id, store, name, options)
}

/** Tells whoever waits for a file how far it is. */
type Tell = (part: string) => void

/** The phone's own file and its name; files of one name are different ones. */
async function localFile(path: string, { id, name, kind }: StoredFile, store: PictureStore, tell: Tell) {
  // Other apps go by the name.
  const named = ({ type }: Blob) => fullName(name || '附件', kindOf({ id, name, kind }), type)
  const kept = await localFiles.find(path).catch(() => undefined)
  if (kept) return { path, fileName: named(kept) }
  const progress = (bytes: number, all: number) =>
    tell(all >= bytes ? `${Math.floor((100 * bytes) / all)}%` : sizeText(bytes))
  const file = await fetchAttachment({ id, name }, store, { progress })
  const fileName = named(file)
  return localFiles.keep(path, fileName, file).then(
    () => ({ path, fileName }),
    // A full phone still shows it.
    () => ({ path: URL.createObjectURL(file), fileName }),
  )
}

/** Files on their way: whoever asks for one again waits for the same one. */
const arriving = new Map<string, { found: ReturnType<typeof localFile>; tell: Tell }>()

function arrivalOf(file: StoredFile, store: PictureStore, tell: Tell) {
  const path = pathOf(file.id, store)
  const found =
    arriving.get(path)?.found ??
    localFile(path, file, store, (part) => arriving.get(path)?.tell(part)).finally(() =>
      arriving.delete(path),
    )
  arriving.set(path, { found, tell })
  return found
}

/** Opens a stored file in the document reader, which hands on what it can't show. */
export async function openAttachment(file: StoredFile, store: PictureStore = 'governance') {
  const page = topPage()!
  const text = '附件打开中...'
  let release = maskPage(page, text)
  /** A film may take minutes: back gives up waiting for it, and leaves its user with the record and what he has written. */
  const giveUp = () => {
    release()
    return page.backHandlers.delete(giveUp)
  }
  page.backHandlers.add(giveUp)
  const isAwaited = () => page.backHandlers.has(giveUp)
  const tell = (part: string) => {
    if (!isAwaited()) return
    release()
    release = maskPage(page, text + part)
  }
  try {
    const found = await arrivalOf(file, store, tell)
    // Who did not wait has gone on.
    if (isAwaited() && isOnTop(page)) openPage('/pages/common/plugin_android_reader', found)
  } catch {
    if (isAwaited()) showToast('失败请重新下载')
  } finally {
    giveUp()
  }
}
