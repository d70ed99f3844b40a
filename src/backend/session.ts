import { storage } from '@/kit/storage'
import type { CurrentOrg, JCUserInfo, UserRole } from './records'

/** A value that counts only for the account it was stored under. */
export interface Owned<Value> {
  account: string
  value: Value
}

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The worker backend's token, and the moment it stops being trusted. */
    token: string
    tokenexp: number
    /** The signed-in mobile number. */
    account: string
    userid: string
    username: string
    tokenJCZL: string
    JCUserInfo: JCUserInfo
    /** The current organisation and the user's roles in it. */
    orgJCZL: CurrentOrg
    orgJCZLRoles: UserRole[]
    JCZLBusinessRoleId: string
    JCZLBusinessRoleName: string
    statisRegion: string
    statisRegionCode: string
    tokenSYZL: string | null
    userIdSYZL: string | null
    orgIdSYZL: string | null
    tokenQBGF: Owned<string>
    /** The stored messaging session. */
    IMToken: string
    IMUserID: string
    tencent_im_id: string
    /** The information-security reminder has been shown today. */
    izTip: boolean
  }
}

type OwnedKey = {
  [
    Key in keyof import('@/kit/storage').StorageKeys
  ]: import('@/kit/storage').StorageKeys[Key] extends Owned<unknown> ? Key : never
}[keyof import('@/kit/storage').StorageKeys]

type OwnedValue<Key extends OwnedKey> =
  import('@/kit/storage').StorageKeys[Key] extends Owned<infer Value> ? Value : never

/** Storage of values that the next account on the same phone must not find. */
export const ownedStorage = {
  get<Key extends OwnedKey>(key: Key) {
    const kept = storage.get(key) as Owned<OwnedValue<Key>> | undefined
    return kept && kept.account === storage.get('account') ? kept.value : undefined
  },
  set<Key extends OwnedKey>(key: Key, value: OwnedValue<Key>) {
    const kept: Owned<unknown> = { account: storage.get('account') ?? '', value }
    storage.set(key, kept as never)
  },
}

/**
 * Tells at once whether the worker session has run out, and drops its tokens when it has.
 * The caller then leads to the sign-in page.
 */
export function isLoginExpired() {
  const end = storage.get('tokenexp')
  if (end && Date.now() <= end) return false
  storage.remove('token', 'IMToken', 'IMUserID')
  return true
}

/** Removes the session when a user signs out or a sign-in fails; names and caches stay. */
export async function clearStorage() {
  storage.remove('token', 'tokenJCZL', 'tencent_im_id', 'tokenexp', 'IMToken', 'izTip')
}
