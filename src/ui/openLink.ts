import { openOutside } from '@/kit/otherApps'
import { openAddress, openPage } from '@/kit/pages'

/**
 * Opens an address that somebody wrote: pages of this app as such, all others in a frame. Only the server sends notices, and
 * only the back office publishes articles; whatever else holds a link may come from anybody.
 */
export function openLink(url: string, source?: 'notice' | 'article') {
  const { protocol, origin, pathname, hash } = Object.assign(document.createElement('a'), { href: url })
  // In a frame iPhones show the first page of a PDF alone, and other phones none.
  if (/^https?:$/.test(protocol) && /\.pdf$/i.test(pathname)) return void openOutside(url)
  if (origin + pathname !== location.origin + location.pathname)
    return openPage('/pages/common/webviewWrapper/index', { url, films: Boolean(source) })
  openAddress(hash.startsWith('#/') ? hash.slice(1) : '', source === 'notice')
}
