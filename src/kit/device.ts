import { storage } from './storage'

export interface SystemInfo {
  platform: 'android' | 'ios' | 'web'
  /** The operating system with its version. */
  system: string
  deviceBrand: string
  deviceType: 'phone' | 'pad' | 'pc'
  deviceId: string
  deviceOrientation: 'portrait' | 'landscape'
  devicePixelRatio: number
  appVersion: string
}

declare module './storage' {
  interface StorageKeys {
    /** Stands for the phone's own id, which browsers keep to themselves. */
    installationId: string
  }
}

/** A random version-4 UUID; browsers offer their own only over HTTPS. */
export function uuid() {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  bytes[6] = (bytes[6]! & 0x0f) | 0x40
  bytes[8] = (bytes[8]! & 0x3f) | 0x80
  const hex = [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('')
  return hex.replace(/(.{8})(.{4})(.{4})(.{4})(.{12})/, '$1-$2-$3-$4-$5')
}

function installationId() {
  const kept = storage.get('installationId')
  if (kept) return kept
  const id = uuid()
  storage.set('installationId', id)
  return id
}

/** The phone lays the page out for this answer. */
export function statusBarHeight() {
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;height:env(safe-area-inset-top,0px)'
  document.body.append(probe)
  const height = probe.offsetHeight
  probe.remove()
  return height
}

export function systemInfo(): SystemInfo {
  const agent = navigator.userAgent
  const platform = /Android/i.test(agent) ? 'android' : /iPhone|iPad|iPod/i.test(agent) ? 'ios' : 'web'
  // Some phones have a system of their maker's, which is neither Android nor iOS.
  const isPhone = platform !== 'web' || /Mobile/.test(agent)
  return {
    platform,
    system: /\(([^;)]*;)?\s*([^;)]+)/.exec(agent)?.[2] ?? '',
    deviceBrand: /;\s*([^;)]+?)(?: Build[^)]*)?\)/.exec(agent)?.[1] ?? '',
    deviceType: /iPad|Tablet/i.test(agent) ? 'pad' : isPhone ? 'phone' : 'pc',
    deviceId: installationId(),
    deviceOrientation: innerWidth > innerHeight ? 'landscape' : 'portrait',
    devicePixelRatio,
    appVersion: __APP_VERSION__,
  }
}

/**
 * Whether another Android app shows the page: it saves no files, and may let nobody choose any. Those that bring an engine
 * of their own, as work platforms do, lack the mark of the phone's.
 */
export const isInOtherApp = () => /; wv\)|Android.* AliApp\(/.test(navigator.userAgent)

/** Whether its user works with a mouse and keys. */
export const hasMouse = () => matchMedia('(pointer: fine)').matches

/** Over plain http, except from the phone itself, browsers withhold camera, microphone and position. */
export const isSecure = () => globalThis.isSecureContext !== false
