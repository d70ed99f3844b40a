import { settings } from '@/backend/settings'
import { systemInfo } from '@/kit/device'
import { openInApp } from '@/kit/otherApps'
import { fromOthers } from '@/kit/values'

type Target = typeof settings.paymentApp

/** Opens an app, by default the one that takes exchanged points, or else its page in the store. */
export async function launchApp(param?: string | null) {
  let target: Target = settings.paymentApp
  try {
    target = { ...target, ...fromOthers(JSON.parse(param || '{}') as Partial<Target>) }
  } catch {
    // The payment app it is.
  }
  const { packageName, scheme, appStore } = target
  const isAndroid = systemInfo().platform === 'android'
  // Android asks only apps that know the link's scheme.
  const named = encodeURIComponent(scheme.split(':')[0]!)
  const link = isAndroid
    ? `intent://#Intent;scheme=${named};package=${encodeURIComponent(packageName)};end`
    : scheme
  // What a record names may open an app, but never run in this one.
  const isApp = /^(?!javascript|data|blob|file)[a-z][\w+.-]*:/i.test(link)
  if (isApp && (await openInApp(link))) return
  const store = isAndroid ? `market://details?id=${encodeURIComponent(packageName)}` : appStore
  if (isAndroid) await openInApp(store)
  else if (/^https:/i.test(store)) open(store, '_blank', 'noopener')
}
