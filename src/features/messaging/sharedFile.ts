import { isLoginExpired } from '@/backend/session'
import { openPage } from '@/kit/pages'
import { takeSharedFiles, type SharedFile } from '@/kit/sharing'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The documents that another app shared into this one. */
    shareFile: SharedFile[]
  }
}

/** Offers documents that another app shared into this one to the chats, if somebody is signed in. */
export async function handleShareFile() {
  const files = await takeSharedFiles()
  if (!files.length || isLoginExpired()) return
  storage.set('shareFile', files)
  openPage('/pages/common/contactChooseShare/index')
}
