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

/** Where the phone keeps a file that was fetched once; files of one name are different ones. */
async function localFile({ id, name }: StoredFile, store: PictureStore) {
  // The files of the phone's last user stay there.
  const path = [me.workerId, store, id].join('/')
  const kept = await localFiles.find(path).catch(() => undefined)
  if (kept) return { path, type: kept.type }
  const file = await downloadFile(id, store, name)
  return localFiles.keep(path, name, file).then(
    () => ({ path, type: file.type }),
    // A full phone still shows it.
    () => ({ path: URL.createObjectURL(file), type: file.type }),
  )
}

/** Opens a stored file in the document reader, which hands on what it can't show. */
export async function openAttachment(file: StoredFile, store: PictureStore = 'governance') {
  const page = topPage()!
  const release = maskPage(page, '附件打开中...')
  try {
    const { path, type } = await localFile(file, store)
    const fileName = fullName(file.name || '附件', kindOf(file), type)
    // Who did not wait has gone on.
    if (isOnTop(page)) openPage('/pages/common/plugin_android_reader', { path, fileName })
  } catch {
    showToast('失败请重新下载')
  } finally {
    release()
  }
}
