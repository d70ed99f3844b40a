import { isTrouble, RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { storage } from '@/kit/storage'
import { dropDatabases } from '@/kit/tables'
import { loginApi } from './api'
import { forgetPassword } from './loginInformation'
import type { TokenGrant } from './records'

/** Seconds before its end from which on a token is no longer trusted. */
const MARGIN = 60

export const trustedUntil = (seconds: number) => Date.now() + 1000 * (seconds - MARGIN)

function storeToken({ access_token, expires_in }: TokenGrant) {
  storage.set('token', access_token)
  storage.set('tokenexp', trustedUntil(expires_in))
}

/** What belongs to the phone or, with a user's id and "_" in front, to a user who may come back. */
const stays = (key: string) => /^(deviceId|installationId|deviceInfo)$|_/.test(key)

/** The last sign-in is replaced by the next one; copies of photos and drafts of mails keep their users apart. */
const tableStays = (name: string) =>
  /^(protected_storage|login_information|last_mail_record|photo_copies)/.test(name)

/**
 * The next user of a phone finds nothing of the one before. Databases go a moment later: whoever loads the app anew has to
 * wait for that.
 */
export async function claimPhone(account: string) {
  const before = storage.get('account')
  const isAnother = before && before !== account
  if (isAnother) storage.clear(stays)
  storage.set('account', account)
  storage.remove('codeSent')
  if (!isAnother) return
  await Promise.allSettled([
    dropDatabases((name) => !tableStays(name)),
    // Not every sign-in puts a password of its own in the place of the remembered one.
    forgetPassword(),
    // What was shared while nobody was signed in may be another user's.
    globalThis.caches?.delete('shared'),
  ])
}

export function startSession(grant: TokenGrant) {
  const { id, name, account, organizationId, organizationName, roles, avatarUrl } = grant.expand
  void claimPhone(account)
  storeToken(grant)
  storage.set('signInTime', Date.now())
  storage.set('userid', id)
  storage.set('username', name)
  storage.set('organizationId', organizationId)
  storage.set('organizationName', organizationName)
  storage.set('roles', roles)
  storage.set('regionCode', grant.regionCode)
  storage.set('avatarUrl', avatarUrl)
}

/** What a backend answers to a sign-on. One in trouble refuses nobody, and whoever has a session keeps it. */
export async function answered<Data>(sent: Promise<ReplyEnvelope<Data>>) {
  const reply = await sent
  if (isTrouble(reply.code)) throw new RequestFailed(reply.code, reply)
  return reply
}

/** Replaces a token that ran out, without the user. */
export async function renewToken() {
  const old = storage.get('token')
  const reply = await answered(loginApi.deviceIdLogin({ deviceId: storage.get('deviceId')! }))
  // The user has signed out meanwhile, or in again.
  if (storage.get('token') !== old) return
  const isSameUser = reply.code === 0 && reply.data.expand.account === storage.get('account')
  if (isSameUser) return storeToken(reply.data)
  // The phone is no longer trusted: the next session check leads to the sign-in page.
  storage.remove('token')
  throw new RequestFailed(401, undefined)
}
