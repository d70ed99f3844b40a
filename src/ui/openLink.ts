import { openOutside } from '@/kit/otherApps'
import { openPage, placeOf, type PagePath } from '@/kit/pages'

/**
 * Opens an address that somebody wrote: pages of this app as such, all others in a frame. One of a notice `isTrusted`, since
 * only the server sends those.
 */
export function openLink(url: string, isTrusted = false) {
  const { protocol, origin, pathname, hash } = Object.assign(document.createElement('a'), { href: url })
  // In a frame iPhones show the first page of a PDF alone, and other phones none.
  if (/^https?:$/.test(protocol) && /\.pdf$/i.test(pathname)) return void openOutside(url)
  if (origin + pathname !== location.origin + location.pathname)
    return openPage('/pages/common/webviewWrapper/index', { url })
  const { path, query } = placeOf(hash.startsWith('#/') ? hash.slice(1) : '', isTrusted)
  openPage(path as PagePath, query as never)
}
