import { downloadFile, type FileStoreName } from '@/backend/files'
import { localFiles } from '@/kit/localFiles'
import { isOnTop, openPage, usePage } from '@/kit/pages'
import { storage } from '@/kit/storage'

/** Where the reader finds the file; it is fetched once and then lies on the phone. */
async function localPath(fileId: string, fileName: string, store: FileStoreName) {
  // The files of the phone's last user stay there.
  const path = [storage.get('userid'), store, fileId].join('/')
  if (await localFiles.find(path).catch(() => undefined)) return path
  const file = await downloadFile(fileId, store)
  return localFiles.keep(path, fileName, file).then(
    () => path,
    // A full phone still shows it.
    () => URL.createObjectURL(file),
  )
}

/** Opens a stored file, an attachment for instance, in the document reader. */
export function useOpenFile() {
  const { loading, toast, page } = usePage()
  return async (fileId: string, fileName: string, store: FileStoreName = 'governance') => {
    const release = loading('附件打开中...')
    try {
      const path = await localPath(fileId, fileName, store)
      // Who did not wait has gone on.
      if (isOnTop(page)) openPage('/pages/common/plugin_android_reader', { path, fileName })
    } catch {
      toast('失败请重新下载')
    } finally {
      release()
    }
  }
}
