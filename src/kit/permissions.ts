import { isInOtherApp } from './device'

declare global {
  /** A native shell opens the app's page in the phone's permission settings; browsers let no page do so. */
  var openAppSettings: (() => void) | undefined
}

export const openAppSettings = () => globalThis.openAppSettings?.()

type Kind = 'audio' | 'video'

/** What the user has answered last since the app started. */
const answers = new Map<string, PermissionState>()

const close = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop())

/** Seconds until silence counts as a refusal; cheap phones take some to open a camera once their user has allowed it. */
const SILENT = 10

/** Another app that shows the page may answer neither yes nor no. While its question is open, the page has no focus. */
function answered(asked: Promise<MediaStream>) {
  if (!isInOtherApp()) return asked
  return new Promise<MediaStream>((resolve, reject) => {
    let seconds = 0
    const silence = setInterval(() => {
      seconds = document.hasFocus() ? seconds + 1 : 0
      if (seconds < SILENT) return
      clearInterval(silence)
      reject(new DOMException('Nobody has answered', 'NotAllowedError'))
      // Nobody would close what comes now.
      asked.then(close, console.warn)
    }, 1000)
    asked.then(resolve, reject).finally(() => clearInterval(silence))
  })
}

/** Opens the microphone, or a camera. */
export async function openMedia(kind: Kind, wanted: true | MediaTrackConstraints = true) {
  try {
    const stream = await answered(navigator.mediaDevices.getUserMedia({ [kind]: wanted }))
    answers.set(kind, 'granted')
    return stream
  } catch (error) {
    if ((error as Error).name === 'NotAllowedError') answers.set(kind, 'denied')
    throw error
  }
}

/** Questions that their user may still have before him. */
const asked = new Map<Kind, Promise<void>>()

/** Asks in the tap itself; what the app opens later is then granted. */
const ask = (kind: Kind) => asked.set(kind, openMedia(kind).then(close, console.warn))

/**
 * What was refused once WebKit refuses until the page loads anew, unless it is asked for in a tap; its user may have
 * allowed it since. So the tap asks that answers a call, or records.
 */
export function askAgain(...kinds: Kind[]) {
  for (const kind of kinds) if (answers.get(kind) === 'denied') void ask(kind)
}

const names = { audio: 'microphone', video: 'camera', place: 'geolocation' } as const
/** Other apps that show the page don't tell, nor do iPhones before iOS 16: there it is what their user has answered. */
const stateOf = async (kind: keyof typeof names) => {
  const permission = await navigator.permissions
    ?.query({ name: names[kind] as PermissionName })
    .catch(() => undefined)
  return permission?.state ?? answers.get(kind) ?? 'prompt'
}

/**
 * Whoever has allowed it for one time only is asked again, and iPhones ask after each start. The tap that calls does so:
 * once the other one answers, the phone may be at its user's ear, and neither would hear anything.
 */
export function askAhead(...kinds: Kind[]) {
  askAgain(...kinds)
  for (const kind of kinds)
    if (answers.get(kind) !== 'denied')
      void stateOf(kind).then((state) => void (state === 'prompt' && ask(kind)))
}

/** Whether the user has refused one of these for good, once he has answered. */
export async function isRefused(...kinds: Kind[]) {
  await Promise.all(kinds.map((kind) => asked.get(kind)))
  return (await Promise.all(kinds.map(stateOf))).includes('denied')
}

/** Whether the phone tells its place without a question. */
export const tellsPlace = async () => (await stateOf('place')) === 'granted'
