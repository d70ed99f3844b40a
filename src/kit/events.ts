import { onScopeDispose } from 'vue'

/** Events that everyone who listens hears. The room that emits one declares it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppEvents {}

type Listener<Payload> = (payload: Payload) => unknown
const listeners = new Map<string, Set<Listener<never>>>()

/** Tells everyone. An event without a payload takes none. */
export function emit<Name extends keyof AppEvents & string>(
  name: Name,
  ...[payload]: AppEvents[Name] extends void ? [] : [AppEvents[Name]]
) {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(payload as never)
}

/** Listens until the calling component ends, or outside of components until the returned function is called. */
export function onEvent<Name extends keyof AppEvents & string>(
  name: Name,
  listener: Listener<AppEvents[Name]>,
) {
  const heard = listeners.get(name) ?? new Set()
  listeners.set(name, heard.add(listener as Listener<never>))
  const stop = () => void heard.delete(listener as Listener<never>)
  onScopeDispose(stop, true)
  return stop
}
