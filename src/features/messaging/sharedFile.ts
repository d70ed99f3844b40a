import { isLoginExpired } from '@/backend/session'
import { openPage } from '@/kit/pages'
import { takeSharedFile, type SharedFile } from '@/kit/sharing'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The document that another app shared into this one. */
    shareFile: SharedFile
  }
}

/** Offers a document that another app shared into this one to the chats, if somebody is signed in. */
export async function handleShareFile() {
  const file = await takeSharedFile()
  if (!file || isLoginExpired()) return
  storage.set('shareFile', file)
  openPage('/pages/common/contactChooseShare/index')
}
