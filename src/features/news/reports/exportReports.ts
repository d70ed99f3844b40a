/*
 * Fetches the user's reports as a PDF and opens it in the reader, with the page masked meanwhile.
 * A failure ends in a toast, and the mask goes either way.
 */
import { addressOf } from '@/backend/client'
import { fetchFile } from '@/backend/files'
import { me } from '@/backend/me'
import { showToast } from '@/kit/dialogs'
import { isOnTop, openPage, type Page } from '@/kit/pages'
import { maskPage } from '@/kit/pages/page'
import { REPORTS_PDF } from '../api'

/** Opens all reports of the user as one document. */
export async function exportReports(page: Page) {
  const release = maskPage(page, '文件正在导出中，请稍等...')
  try {
    const file = await fetchFile(addressOf('worker', REPORTS_PDF), 'worker')
    // The Swedish locale writes dates like 2026-03-01, which have no slashes to upset a file name.
    const fileName = `${me.name}${new Date().toLocaleDateString('sv')}导出个人工作动态.pdf`
    if (isOnTop(page))
      openPage('/pages/common/plugin_android_reader', { path: URL.createObjectURL(file), fileName })
  } catch {
    showToast('失败请重新下载')
  } finally {
    release()
  }
}
