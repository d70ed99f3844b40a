import { downloadFile, type FileStoreName } from '@/backend/files'
import { me } from '@/backend/me'
import type { StoredFile } from '@/backend/records'
import { showToast } from '@/kit/dialogs'
import { localFiles } from '@/kit/localFiles'
import { isOnTop, openPage, topPage } from '@/kit/pages'
import { maskPage } from '@/kit/pages/page'

/** Where the phone keeps a file that was fetched once; files of one name are different ones. */
async function localPath({ id, name }: StoredFile, store: FileStoreName) {
  // The files of the phone's last user stay there.
  const path = [me.workerId, store, id].join('/')
  if (await localFiles.find(path).catch(() => undefined)) return path
  const file = await downloadFile(id, store, name)
  return localFiles.keep(path, name, file).then(
    () => path,
    // A full phone still shows it.
    () => URL.createObjectURL(file),
  )
}

/** Opens a stored file in the document reader, which hands on what it can't show. */
export async function openAttachment(file: StoredFile, store: FileStoreName = 'governance') {
  const page = topPage()!
  const release = maskPage(page, '附件打开中...')
  try {
    const path = await localPath(file, store)
    // Who did not wait has gone on.
    if (isOnTop(page)) openPage('/pages/common/plugin_android_reader', { path, fileName: file.name })
  } catch {
    showToast('失败请重新下载')
  } finally {
    release()
  }
}
