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

/** Push by alias, the messaging user id. In a browser only notifications of the running app are shown. */
export const push = {
  bindAlias: (alias: string) => globalThis.pushService?.bindAlias(alias),
  unbindAlias: (alias: string) => globalThis.pushService?.unbindAlias(alias),
  turnOn: () => globalThis.pushService?.turnOnPush(),
  turnOff: () => globalThis.pushService?.turnOffPush(),
}
