import { screen } from '@testing-library/vue'
import { onTestFinished, vi } from 'vitest'
import { signOutMessaging, tryLogin } from '@/features/messaging/session'
import type { Socket } from '@/kit/messaging/connection'
import { openApp } from './app'
import { dialSandbox } from './messaging'

/** The whole app on its Messages tab, signed in to messaging; `sockets` are its lines to the server. */
export async function openMessages() {
  for (const method of ['info', 'warn'] as const)
    vi.spyOn(console, method).mockImplementation(() => undefined)
  const { world, user } = openApp('/pages/conversation/conversationList/index')
  const sockets: Socket[] = []
  vi.stubGlobal('WebSocket', function () {
    const socket = dialSandbox(world)
    sockets.push(socket)
    return socket
  })
  onTestFinished(signOutMessaging)
  await tryLogin()
  await screen.findByText('平安建设工作群')
  return { world, user, sockets }
}
