import { setRedDot } from '@/kit/badges'
import { systemInfo } from '@/kit/device'
import { notice } from '@/kit/dialogs'
import { defineLifecycle } from '@/kit/lifecycle'
import { updateApi } from './api'

const SETTINGS_TAB = 4

/** The first screen doesn't wait for them. */
const updates = () => import('./updates')

/** An Android app that is too old has to be updated before it is used, once there is something newer. */
async function checkVersion() {
  if (systemInfo().platform !== 'android') return
  const { code, data } = await updateApi.getUpdateLimitVersion()
  if (code !== 0 || !data?.limitVersion) return
  const { appShowVersion, findUpdate, forceDownloadFile, isNewer } = await updates()
  if (isNewer(appShowVersion, data.limitVersion)) return
  const update = await findUpdate()
  if (!update) return
  await notice('您的版本过低，为保证您的正常使用和支撑相应工作，请升级至最新版本，谢谢支持！')
  await forceDownloadFile(update)
}

async function versionDot() {
  const { findUpdate } = await updates()
  setRedDot(SETTINGS_TAB, Boolean(await findUpdate()))
}

export default defineLifecycle({ launch: [checkVersion], show: [versionDot] })
