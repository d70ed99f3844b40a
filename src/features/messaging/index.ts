export { friendApplicationKey, groupApplicationKey } from './applications'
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
export { callOutcomes, idOfCall, isCallOpen, isSameCall } from './callPage'
export { insertRtcMessage, setAnswered } from './callRecord'
export { saveFace, uploadFace } from './face'
export * from './imCommon'
export { inCurrentConversation, isChatSeen, showsChat } from './incoming'
export { formatInputHtml, html2Text, inputPieces, readInput, type AtUser } from './inputText'
export { chooseMedia, startCall } from './outgoing'
export { fileCopy } from './photoCopies'
export { signInMessaging } from './session'
export { forwardTo, sendAgain, sendTo } from './sending'
export { parseAt, parseMessageByType, tipMessaggeFormat } from './summaries'
export * from './texts'
export { signedIn } from './signedIn'
export { fillStore, store } from './store'
export { noticePicture } from './store/previews'
export { unitIfRenamed, unitOf, unitsOf } from './units'
export { uploadFile } from './uploads'
export { whole } from './whole'
export { attach, attachPicture } from '@/kit/messaging'
