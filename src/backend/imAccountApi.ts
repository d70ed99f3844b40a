import { defineApi, get, post } from './api'

/** The messaging identity of the governance backend's users. */
export const imAccountApi = defineApi('ImApi', {
  /** The user signature for messaging; platform 1 is iOS, 2 Android. */
  getIMUserSig: get<{ platform: 1 | 2 }, string>('/account/user-sig/:platform'),
  getIMUserFaceUrl: get<{ userID: string }, string>('/account/get-face-url/:userID'),
  setAvatar: post<{ faceURL: string }>('/account/set-avatar'),
})
