export { checkLoginError } from './loginErrors'
export { saveFace, signInMessaging, signOutMessaging, uploadFace } from './session'
