import { once } from 'node:events'
import { createServer, type AddressInfo } from 'node:net'

/** For servers that can't choose a port themselves. */
export async function freePort() {
  const server = createServer().listen(0)
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return port
}
