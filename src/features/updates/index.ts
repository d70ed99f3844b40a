export {
  appRate,
  appShowVersion,
  downloadFile,
  findUpdate,
  forceDownloadFile,
  newestVersion,
  offerUpdate,
  type UpdateInfo,
} from './updates'
