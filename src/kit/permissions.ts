declare global {
  /** A native shell opens the app's page in the phone's permission settings; browsers let no page do so. */
  var openAppSettings: (() => void) | undefined
}

export const openAppSettings = () => globalThis.openAppSettings?.()

type Kind = 'audio' | 'video'

/** What the user has refused since the app started. */
const refused = new Set<Kind>()

/** Opens the microphone, or a camera. */
export async function openMedia(kind: Kind, wanted: true | MediaTrackConstraints = true) {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ [kind]: wanted })
    refused.delete(kind)
    return stream
  } catch (error) {
    if ((error as Error).name === 'NotAllowedError') refused.add(kind)
    throw error
  }
}

/**
 * What was refused once WebKit refuses until the page loads anew, unless it is asked for in a tap; its user may have
 * allowed it since. So the tap asks that leads to a call, and what the call opens later is granted.
 */
export function askAgain(...kinds: Kind[]) {
  for (const kind of kinds)
    if (refused.has(kind))
      openMedia(kind).then((stream) => stream.getTracks().forEach((track) => track.stop()), console.warn)
}

/** Whether the user has refused one of these for good. Browsers that don't tell ask him again. */
export async function isRefused(...names: ('microphone' | 'camera')[]) {
  const asked = names.map((name) => navigator.permissions?.query({ name: name as PermissionName }))
  const states = await Promise.all(asked).catch(() => [])
  return states.some((permission) => permission?.state === 'denied')
}
