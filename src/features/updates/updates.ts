import { ref, watch } from 'vue'
import { addressOf } from '@/backend/client'
import { systemInfo } from '@/kit/device'
import { banner, modal, showToast } from '@/kit/dialogs'
import { comesWithPage, installPackage } from '@/kit/packages'
import { restart } from '@/kit/pages'
import { servedRelease } from '@/kit/release'
import { download, isFile } from '@/kit/transfer'
import { updateApi } from './api'

export const appShowVersion = __APP_VERSION__

export function isNewer(version: string, than = appShowVersion) {
  const [parts, others] = [version, than].map((text) => (text.match(/\d+/g) ?? []).map(Number))
  const at = parts!.findIndex((part, index) => part !== (others![index] ?? 0))
  return at >= 0 && parts![at]! > (others![at] ?? 0)
}

export interface UpdateInfo {
  appId: string
  updateVersion: string
  updateContent: string
  suffix: '.apk' | '.wgt'
  fileSize: number
}

async function askNewest(): Promise<UpdateInfo | undefined> {
  const isIos = systemInfo().platform === 'ios'
  const ask = isIos ? updateApi.getIosUpdateinfo : updateApi.getUpdateinfo
  const { code, data } = await ask()
  if (code !== 0 || !data) return undefined
  return {
    appId: data.id,
    updateVersion: data.versionCode,
    updateContent: data.updateContent || '修复了一些问题',
    // iPhones take no packages: all that is new comes with the page.
    suffix: !isIos && [1, 11].includes(Number(data.updateFlag)) ? '.apk' : '.wgt',
    fileSize: data.fileSize || 50_100_000,
  }
}

let asked: ReturnType<typeof askNewest> | undefined

/** The newest package for this phone, whether the app has it already or not. Who asks at the same time shares the answer. */
export const newestVersion = () => (asked ??= askNewest().finally(() => (asked = undefined)))

const nameOf = ({ suffix }: UpdateInfo) => `velmara${suffix}`

let found: UpdateInfo | undefined

/** A package newer than the app, if there is one to be had; while nobody can be asked, the one found last. */
export async function findUpdate() {
  const newest = await newestVersion().catch(() => undefined)
  if (!newest) return found
  // What comes with the page may be published before the page is.
  const isThere =
    isNewer(newest.updateVersion) && (!comesWithPage(nameOf(newest)) || (await servedRelease())?.isNewer)
  return (found = isThere ? newest : undefined)
}

/** Progress of a download in per cent. */
export const appRate = ref(0)

/** Downloads and installs a package. */
export async function downloadFile(update: UpdateInfo) {
  const { appId, fileSize } = update
  const name = nameOf(update)
  if (comesWithPage(name)) {
    await (await servedRelease())?.take()
    return restart()
  }
  appRate.value = 0
  const reply = await download(
    addressOf('worker', `back-stage-server/api/app-version/v1/download/qr/${encodeURIComponent(appId)}`),
    { progress: (bytes) => (appRate.value = Math.min(100, Math.round((bytes / fileSize) * 1e4) / 100)) },
  ).catch(() => ({ statusCode: 0, file: new Blob() }))
  if (!isFile(reply, name))
    return showToast(`下载升级包失败，请手动去站点下载安装，错误码: ${reply.statusCode}`)
  await installPackage(reply.file, name).catch((error: unknown) =>
    showToast(`安装升级包失败:${JSON.stringify(error)}`),
  )
}

/** The same with its progress in a line over the pages. */
export async function forceDownloadFile(update: UpdateInfo) {
  banner('开始下载')
  const stop = watch(appRate, (rate) => banner(`下载进度:${rate}%`))
  await downloadFile(update)
  stop()
  banner('')
}

/** Tells what is new and updates when the user agrees. */
export async function offerUpdate(update: UpdateInfo) {
  const { updateContent: content } = update
  if (await modal({ title: '更新提示', content, confirm: '立即升级', cancel: '关闭' }))
    await forceDownloadFile(update)
}
