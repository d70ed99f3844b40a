export { checkLoginError } from './loginErrors'
export {
  compatibleAPI,
  hear,
  IMApi,
  IMEvents,
  IMMethods,
  offlinePushInfo,
  subscribe,
  unsubscribe,
  uuidv4,
} from './compatibleIM'
export * from './imConstants'
export { saveFace, signInMessaging, signOutMessaging, uploadFace } from './session'
export { fillStore, store } from './store'
