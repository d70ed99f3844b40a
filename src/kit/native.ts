type Handler<Payload> = (payload: Payload) => unknown

const handlers = new Map<string, Set<Handler<never>>>()

/** The one channel on which native plugins report; a plugin names its own events. */
export const nativeEvents = {
  on<Payload>(event: string, handler: Handler<Payload>) {
    handlers.set(event, (handlers.get(event) ?? new Set()).add(handler))
  },
  off<Payload>(event: string, handler: Handler<Payload>) {
    handlers.get(event)?.delete(handler)
  },
  /** A handler that fails keeps neither the others nor the plugin from going on. */
  raise(event: string, payload: unknown) {
    for (const handler of [...(handlers.get(event) ?? [])]) {
      try {
        handler(payload as never)
      } catch (error) {
        console.error(event, error)
      }
    }
  },
}

declare global {
  /** Plugins that a native shell brings, by name. */
  var nativePlugins: Record<string, unknown> | undefined
  /** The full path of the app's private documents, where a native shell names it. */
  var nativeDocuments: string | undefined
  /** A native shell calls this for every event of its plugins. */
  var raiseNativeEvent: typeof nativeEvents.raise | undefined
}
globalThis.raiseNativeEvent = nativeEvents.raise

/** A folder among the app's private documents. */
export const documentsFolder = (name: string) => [globalThis.nativeDocuments, name].filter(Boolean).join('/')

export const nativePlugin = (name: string) => globalThis.nativePlugins?.[name]
