import { watch } from 'vue'
import { settings } from '@/backend/settings'
import { imAccountApi } from '@/backend/imAccountApi'
import { systemInfo } from '@/kit/device'
import { showToast } from '@/kit/dialogs'
import { SessionError } from '@/kit/messaging/codes'
import { documentsFolder } from '@/kit/native'
import { storage } from '@/kit/storage'
import { dropDatabases } from '@/kit/tables'
import { hasCall } from './callPage'
import { compatibleAPI, IMApi, IMMethods, uuidv4, type Answer } from './compatibleIM'
import { displaced, setGlobalIMlistener } from './listeners'
import { checkLoginError } from './loginErrors'
import { fillStore, store } from './store'
import { handleShareFile } from './sharedFile'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** Since when the phone has its messaging token; an earlier release kept none. */
    IMTokenTime: number
  }
}

/** From which age on a token is replaced, in milliseconds. */
const OLD = 7 * 86_400_000

/** 1 is iOS, 2 any other. */
const platform = () => (systemInfo().platform === 'ios' ? 1 : 2)

/** The folder of the local databases; each is called like its user. */
const DATA = documentsFolder('user')

const eventKinds = ['User', 'Friend', 'Group', 'AdvancedMsg', 'Conversation', 'BatchMsg'] as const
let started: boolean | undefined

/** Starts the messaging client, which then stays until the app ends. */
function startSDK() {
  if (started !== undefined) return started
  // Also a sign-in that is faster than the app's own start is heard.
  setGlobalIMlistener()
  const { addresses, messaging } = settings
  started = IMApi.initSDK(uuidv4(), {
    platform: platform(),
    api_addr: addresses.IMServer,
    ws_addr: messaging.wsUrl,
    data_dir: DATA,
    object_storage: messaging.objectStorage,
    log_level: 6,
  })
  if (started) for (const kind of eventKinds) IMApi[`set${kind}Listener`]()
  else showToast('初始化IMSDK失败！')
  return started
}

/** Without a connection it succeeds too, with what the phone holds. */
async function enter(userID: string, imToken: string) {
  const isOthers = (name: string) => name.startsWith(`${DATA}/`) && name !== `${DATA}/${userID}`
  // Whoever used the phone before may come back to his messages until somebody else is there.
  dropDatabases(isOthers).catch(console.warn)
  await compatibleAPI(IMMethods.Login, uuidv4(), userID, imToken)
  // The user may have signed out meanwhile.
  if (storage.get('tencent_im_id') !== userID) {
    await compatibleAPI(IMMethods.Logout, uuidv4(), userID)
    return
  }
  storage.set('IMUserID', userID)
  if (storage.get('IMToken') !== imToken) storage.set('IMTokenTime', Date.now())
  storage.set('IMToken', imToken)
  store.user.SET_AUTH_DATA({ imToken, userID })
  // A first load fills the store when it is over.
  if (!store.storeIsSyncing) fillStore()
}

let signingIn: Promise<void> | undefined

/** Goes on with the session of the last time. */
export async function tryLogin() {
  const [userID, imToken] = [storage.get('IMUserID'), storage.get('IMToken')]
  if (!startSDK() || !userID || !imToken) {
    if (!signingIn) store.user.SET_IS_CONNECTED(false)
    return
  }
  try {
    await enter(userID, imToken)
  } catch (error) {
    // The user has gone on with another phone: he decides whether he comes back to this one.
    if ((error as Answer).errCode === SessionError.Displaced) return displaced()
    if (!signingIn) store.user.SET_IS_CONNECTED(false)
    return storage.remove('IMToken', 'BusinessToken')
  }
  // Only once the server has taken this phone, or its user would come back to it without having decided that.
  if (store.storeIsConnected) renewToken(userID, imToken).catch(console.warn)
  await handleShareFile()
}

/** A token lasts for a month, and whoever uses the app stays signed in for longer. */
async function renewToken(userID: string, old: string) {
  if (Date.now() < (storage.get('IMTokenTime') ?? 0) + OLD) return
  const { code, data } = await imAccountApi.getIMUserSig({ platform: platform() })
  if (code === 0 && storage.get('IMToken') === old && !hasCall()) await enter(userID, data)
}

async function signIn(userID: string, isOver: () => boolean) {
  store.user.SET_IS_CONNECTED()
  const { code, data: signature } = await imAccountApi.getIMUserSig({ platform: platform() })
  if (code !== 0 || isOver() || !startSDK()) return
  await enter(userID, signature).catch((error: { errCode?: number }) => showToast(checkLoginError(error)))
}

/** Signs in to messaging in the background; nothing in the app waits for it. Asked twice, it signs in once. */
export function signInMessaging(userID: string) {
  if (signingIn) return signingIn
  // After a sign-out the next one may be under way.
  const isOver = () => signingIn !== own
  const own: Promise<void> = signIn(userID, isOver).finally(() => {
    if (isOver()) return
    signingIn = undefined
    store.user.SET_IS_CONNECTED(store.storeIsConnected ?? false)
  })
  return (signingIn = own)
}

/** The phone no longer counts or receives anything for the user. */
export async function signOutMessaging() {
  signingIn = undefined
  const { userID = storage.get('IMUserID') } = store.storeAuthData
  // Pages that open by now wait for the next sign-in.
  store.user.SET_AUTH_DATA({})
  store.conversation.SET_UNREAD_COUNT(0)
  // Whoever uses the phone next finds none of his people and requests.
  store.contact.resetContactState()
  // Nobody hears of the end of a first load that the sign-out interrupts.
  store.user.SET_IS_SYNCING(false)
  if (userID) await compatibleAPI(IMMethods.Logout, uuidv4(), userID)
  else storage.remove('IMToken')
}

// A session also runs out, or a backend ends it: whoever holds the phone at the sign-in page takes no calls of the former user.
watch(
  () => storage.get('tokenexp'),
  (end) => end === undefined && signOutMessaging().catch(console.warn),
)
