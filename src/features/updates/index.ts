export {
  appRate,
  appShowVersion,
  downloadFile,
  findUpdate,
  forceDownloadFile,
  isNewer,
  newestVersion,
  offerUpdate,
  type UpdateInfo,
} from './updates'
