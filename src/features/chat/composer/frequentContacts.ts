import { store } from '@/features/messaging'
import type { Conversation } from '@/kit/messaging/records'
import { storage } from '@/kit/storage'

interface FrequentContact {
  userID: string
  faceURL: string
  nickname: string
  /** Milliseconds. */
  updateTime: number
}
declare module '@/kit/storage' {
  interface StorageKeys {
    /** To whom the user has written by himself, by his own id; one entry each, in no order. */
    [key: `${string}_frequentContacts`]: FrequentContact[]
  }
}

/** Remembers that the user has written to the partner of a chat. */
export function countContact({ userID, faceURL, showName }: Conversation) {
  if (!userID) return
  const key = `${store.storeCurrentUserID}_frequentContacts` as const
  const others = (storage.get(key) ?? []).filter((contact) => contact.userID !== userID)
  storage.set(key, [...others, { userID, faceURL, nickname: showName, updateTime: Date.now() }])
}
