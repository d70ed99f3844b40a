import { openPage, parseAddress, publicPlace, switchTab, type PagePath } from '@/kit/pages'

/**
 * Opens an address that somebody wrote: pages of this app as such, all others in a frame. One of a notice `isTrusted`, since
 * only the server sends those.
 */
export function openLink(url: string, isTrusted = false) {
  const { protocol, origin, pathname, hash } = Object.assign(document.createElement('a'), { href: url })
  // In a frame iPhones show the first page of a PDF alone, and other phones none.
  if (/^https?:$/.test(protocol) && /\.pdf$/i.test(pathname)) return void open(url, '_blank', 'noopener')
  if (origin + pathname !== location.origin + location.pathname)
    return openPage('/pages/common/webviewWrapper/index', { url })
  // Who shares the app itself may have the sign-in page open, which would end the session.
  if (!/^#\/(?!pages\/login\/)/.test(hash)) return switchTab('/pages/home/index2')
  const { path, query } = publicPlace(parseAddress(hash.slice(1)), isTrusted)
  openPage(path as PagePath, query as never)
}
