import { shallowReactive } from 'vue'
import { showToast } from '@/kit/dialogs'
import { storage } from '@/kit/storage'
import { imBusinessApi, type AppConfig } from '../api'
import { compatibleAPI, IMMethods, uuidv4 } from '../compatibleIM'
import type { SelfInfo } from '../records'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The chat's font size with its unit. */
    RootFontSize: string
    /** The address of the user's own picture. */
    IMUserFaceImg: string
  }
}

/** Empty while nobody is signed in to messaging. */
interface AuthData {
  imToken?: string
  userID?: string
}

const state = shallowReactive({
  selfInfo: {} as SelfInfo,
  appConfig: {} as Partial<AppConfig>,
  authData: {} as AuthData,
  /** The plugin is loading from its server. */
  isSyncing: false,
  /** Whether the plugin reaches its server; unknown while it signs in. */
  isConnected: undefined as boolean | undefined,
  rootFontSize: storage.get('RootFontSize') ?? '16px',
})

export const user = {
  state,

  SET_SELF_INFO(selfInfo: SelfInfo) {
    state.selfInfo = { ...selfInfo }
    storage.set('IMUserFaceImg', selfInfo.faceURL)
  },
  SET_APP_CONFIG: (appConfig: Partial<AppConfig>) => void (state.appConfig = { ...appConfig }),
  SET_AUTH_DATA: (authData: AuthData) => void (state.authData = { ...authData }),
  SET_IS_SYNCING: (isSyncing: boolean) => void (state.isSyncing = isSyncing),
  SET_IS_CONNECTED: (isConnected?: boolean) => void (state.isConnected = isConnected),
  SET_ROOT_FONT_SIZE: (rootFontSize: string) => void (state.rootFontSize = rootFontSize),

  async getSelfInfo() {
    try {
      const { data } = await compatibleAPI(IMMethods.GetSelfUserInfo, uuidv4())
      user.SET_SELF_INFO(data)
    } catch (error) {
      console.warn(error)
      showToast('获取个人信息失败')
    }
  },

  /** Lays the business server's fuller record over the own one. */
  async updateBusinessInfo() {
    try {
      const { userFullInfoList = [] } = await imBusinessApi.businessGetUserInfo(state.selfInfo.userID)
      const given = Object.entries(userFullInfoList[0] ?? {}).filter(([, value]) => value !== '')
      user.SET_SELF_INFO({ ...state.selfInfo, ...Object.fromEntries(given) })
    } catch (error) {
      console.warn(error)
    }
  },

  async getAppConfig() {
    try {
      user.SET_APP_CONFIG(await imBusinessApi.getAppConfigFromSvr())
    } catch (error) {
      console.warn(error)
    }
  },
}
