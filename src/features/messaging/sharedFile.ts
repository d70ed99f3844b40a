import { isLoginExpired } from '@/backend/session'
import { notice } from '@/kit/dialogs'
import { openPage } from '@/kit/pages'
import { isShareLost, takeSharedFiles, type SharedFile } from '@/kit/sharing'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The documents that another app shared into this one. */
    shareFile: SharedFile[]
  }
}

/** Offers documents that another app shared into this one to the chats, if somebody is signed in. */
export async function handleShareFile() {
  if (isShareLost()) void notice('手机存储空间不足，没能收到分享的文件，请清理后重新分享')
  const files = await takeSharedFiles()
  if (!files.length || isLoginExpired()) return
  storage.set('shareFile', files)
  openPage('/pages/common/contactChooseShare/index')
}
