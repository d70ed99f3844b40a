/*
 * Picks the messaging plugin once, as the module loads: a native one wins, else the client is
 * built on the browser's WebSocket and fetch and on the kit's own upload and events. The folder's
 * public names are passed on from here too.
 */
import { systemInfo } from '../device'
import { nativeEvents, nativePlugin } from '../native'
import { upload } from '../transfer'
import type { Socket } from './connection'
import { createPlugin, type MessagingPlugin } from './plugin'

/** The messaging plugin: the phone's own where a native shell brings one, else the client of this folder. */
export const messagingPlugin =
  (nativePlugin('Lumo-IMSDK') as MessagingPlugin | undefined) ??
  createPlugin({
    device: () => systemInfo().deviceId,
    dial(path) {
      const url = new URL(path, location.href)
      // `https:` becomes `wss:` and `http:` becomes `ws:`, as only the first `http` is replaced.
      url.protocol = url.protocol.replace('http', 'ws')
      return new WebSocket(url) as Socket
    },
    readFile: async (path) => (await fetch(path)).blob(),
    upload,
    raise: nativeEvents.raise,
  })

export { attach, attachPicture } from './attachments'
export type { Methods } from './callingForms'
export type { HistoryPageParams } from './history'
export { events, type EventName, type EventPayload, type Outcome } from './events'
export { compareConversations } from './ownMethods'
