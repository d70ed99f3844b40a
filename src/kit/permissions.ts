declare global {
  /** A native shell opens the app's page in the phone's permission settings; browsers let no page do so. */
  var openAppSettings: (() => void) | undefined
}

export const openAppSettings = () => globalThis.openAppSettings?.()

/** Whether the user has refused one of these for good. Browsers that don't tell ask him again. */
export async function isRefused(...names: ('microphone' | 'camera')[]) {
  const asked = names.map((name) => navigator.permissions?.query({ name: name as PermissionName }))
  const states = await Promise.all(asked).catch(() => [])
  return states.some((permission) => permission?.state === 'denied')
}
