/*
 * Vite's development server gets a middleware and an upgrade listener that load the sandbox
 * handler on demand; requests it claims as backend ones end there, the others go on to Vite.
 */
import type { Server } from 'node:http'
import type { Plugin } from 'vite'

type Handler = typeof import('../sandbox/machinery/handler')

/** Puts the sandbox behind the development server; a change of its files starts a new world. */
export const sandboxPlugin = (): Plugin => ({
  name: 'sandbox',
  apply: (_, { command, mode }) => command === 'serve' && mode !== 'test',
  configureServer(server) {
    // Asked for at each request, since Vite keeps the module until a file of it changes.
    const load = () => server.ssrLoadModule('/sandbox/machinery/handler.ts') as Promise<Handler>
    const { httpServer } = server as { httpServer: Server | null }
    httpServer?.on('upgrade', (...given) => void load().then(({ upgrade }) => upgrade(...given)))
    server.middlewares.use((request, response, next) => {
      void load().then(({ handle, isBackend, listener }) => {
        if (isBackend(request.url ?? '/')) void listener(handle)(request, response)
        else next()
      }, next)
    })
  },
})
