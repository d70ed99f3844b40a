import { watch } from 'vue'
import { foreground } from './foreground'
import { until } from './until'

/** The phone's push service, where a native shell brings one. */
interface PushService {
  bindAlias(alias: string): void
  unbindAlias(alias: string): void
  turnOnPush(): void
  turnOffPush(): void
}

declare global {
  var pushService: PushService | undefined
}

const clicks = new Set<() => void>()

/** A tap on a notification brought the user to the app. */
export const onPushClick = (run: () => void) => void clicks.add(run)

globalThis.navigator?.serviceWorker?.addEventListener('message', ({ data }: MessageEvent) => {
  if (data === 'notification-click') clicks.forEach((run) => run())
})

/** A browser lets the user decide, and may ask him only at a touch. */
function askPermission() {
  if (globalThis.Notification?.permission !== 'default') return
  addEventListener('click', () => void Notification.requestPermission(), { once: true })
}

/** Each window of the app that the user sees holds this lock, so that one behind it has nothing to tell him. */
const SEEN = 'seen'
watch(
  foreground,
  (isSeen) => {
    const hold = () => until(() => !foreground.value)
    if (isSeen) globalThis.navigator?.locks?.request(SEEN, { mode: 'shared' }, hold).catch(console.warn)
  },
  { immediate: true },
)
const isSeenElsewhere = async () =>
  Boolean((await navigator.locks?.query())?.held?.some(({ name }) => name === SEEN))

/** Push by alias, the messaging user id. In a browser only notifications of the running app are shown. */
export const push = {
  bindAlias(alias: string) {
    if (globalThis.pushService) pushService!.bindAlias(alias)
    else askPermission()
  },
  unbindAlias: (alias: string) => globalThis.pushService?.unbindAlias(alias),
  turnOn: () => globalThis.pushService?.turnOnPush(),
  turnOff: () => globalThis.pushService?.turnOffPush(),

  /**
   * Tells of news while the user doesn't see the app; a push service does so by itself. What says the same as an earlier
   * notice takes its place, and phones keep still about that unless they are to alert their user anew.
   */
  async show(title: string, body: string, silent = false) {
    if (foreground.value || globalThis.pushService || globalThis.Notification?.permission !== 'granted')
      return
    if (await isSeenElsewhere()) return
    const worker = await navigator.serviceWorker.ready
    const notice = { body, icon: '/icons/icon-192.png', tag: body, renotify: true, silent }
    await worker.showNotification(title, notice)
  },
}
