import { screen } from '@testing-library/vue'
import { onTestFinished, vi } from 'vitest'
import { navigateToDesignatedConversation, SessionType } from '@/features/messaging'
import { signOutMessaging, tryLogin } from '@/features/messaging/session'
import type { Socket } from '@/kit/messaging/connection'
import { openApp } from './app'
import { userByRole } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import { dialSandbox, imIdOf, startPhone } from './messaging'

/** Lets the app's messaging reach its server, until the test ends; answers its lines. */
export function connectMessaging(world: World) {
  const sockets: Socket[] = []
  vi.stubGlobal('WebSocket', function () {
    const socket = dialSandbox(world)
    sockets.push(socket)
    return socket
  })
  onTestFinished(signOutMessaging)
  return sockets
}

/** The whole app on its Messages tab, signed in to messaging; `sockets` are its lines to the server. */
export async function openMessages() {
  for (const method of ['info', 'warn'] as const)
    vi.spyOn(console, method).mockImplementation(() => undefined)
  const { world, user } = openApp('/pages/conversation/conversationList/index')
  const sockets = connectMessaging(world)
  await tryLogin()
  await screen.findByText('平安建设工作群')
  return { world, user, sockets }
}

/** The app in a chat with a colleague, who has a phone of his own. */
export async function openChat() {
  const { world, user, sockets } = await openMessages()
  const colleague = userByRole(world, 'wg_02')
  const phone = startPhone(world)
  await phone.signIn(colleague)
  await navigateToDesignatedConversation(imIdOf(colleague), SessionType.Single)
  const input = await screen.findByRole('textbox')
  return { world, user, colleague, phone, sockets, input }
}
