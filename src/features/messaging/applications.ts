import { computed } from 'vue'
import { storage } from '@/kit/storage'
import type { FriendApplication, GroupApplication } from './records'
import { store } from './store'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** Received applications that the user has seen, by their applicant and time. */
    [key: `${string}_accessedFriendApplications`]: string[]
    [key: `${string}_accessedGroupApplications`]: string[]
  }
}

/** How the seen lists name an application. */
export const friendApplicationKey = ({ fromUserID, createTime }: FriendApplication) =>
  `${fromUserID}_${createTime}`
export const groupApplicationKey = ({ userID, createTime }: GroupApplication) => `${userID}_${createTime}`

const WAITING = 0

/** How many wait for the user that he hasn't seen yet. */
const countNew = <Application extends FriendApplication | GroupApplication>(
  received: Application[],
  keyOf: (application: Application) => string,
  seen: string[] = [],
) =>
  received.filter((application) => application.handleResult === WAITING && !seen.includes(keyOf(application)))
    .length

export const newFriendApplications = computed(() =>
  countNew(
    store.storeRecvFriendApplications,
    friendApplicationKey,
    storage.get(`${store.storeCurrentUserID}_accessedFriendApplications`),
  ),
)
export const newGroupApplications = computed(() =>
  countNew(
    store.storeRecvGroupApplications,
    groupApplicationKey,
    storage.get(`${store.storeCurrentUserID}_accessedGroupApplications`),
  ),
)
