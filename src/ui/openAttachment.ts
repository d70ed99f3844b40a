import { downloadFile } from '@/backend/files'
import { me } from '@/backend/me'
import type { StoredFile } from '@/backend/records'
import { showToast } from '@/kit/dialogs'
import { localFiles } from '@/kit/localFiles'
import { isOnTop, openPage, topPage } from '@/kit/pages'
import { maskPage } from '@/kit/pages/page'
import { kindOf } from './attachments'
import { fullName } from './fileKinds'
import type { PictureStore } from './storedPictures'

/** Where the phone keeps a file that was fetched once, and its name; files of one name are different ones. */
async function localFile(stored: StoredFile, store: PictureStore) {
  const { id, name } = stored
  // The files of the phone's last user stay there.
  const path = [me.workerId, store, id].join('/')
  // Other apps go by the name.
  const named = ({ type }: Blob) => fullName(name || '附件', kindOf(stored), type)
  const kept = await localFiles.find(path).catch(() => undefined)
  if (kept) return { path, fileName: named(kept) }
  const file = await downloadFile(id, store, name)
  const fileName = named(file)
  return localFiles.keep(path, fileName, file).then(
    () => ({ path, fileName }),
    // A full phone still shows it.
    () => ({ path: URL.createObjectURL(file), fileName }),
  )
}

/** Opens a stored file in the document reader, which hands on what it can't show. */
export async function openAttachment(file: StoredFile, store: PictureStore = 'governance') {
  const page = topPage()!
  const release = maskPage(page, '附件打开中...')
  try {
    const found = await localFile(file, store)
    // Who did not wait has gone on.
    if (isOnTop(page)) openPage('/pages/common/plugin_android_reader', found)
  } catch {
    showToast('失败请重新下载')
  } finally {
    release()
  }
}
