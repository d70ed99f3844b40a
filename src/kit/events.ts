import { onScopeDispose } from 'vue'
import { usePage } from './pages/page'
import { stack } from './pages/stack'

/** Events that everyone who listens hears. The room that emits one declares it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppEvents {}
/** Answers of pickers; each goes to the nearest page below the picker that listens. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PickerAnswers {}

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

/** Answers from a picker to the form that opened it. */
export function answer<Name extends keyof PickerAnswers & string>(name: Name, payload: PickerAnswers[Name]) {
  for (const page of stack.pages.slice(0, -1).reverse()) {
    const heard = page.listeners.get(name)
    if (!heard?.size) continue
    for (const listener of [...heard]) listener(payload as never)
    return
  }
}

/** Hears a picker that was opened from this page. */
export function onAnswer<Name extends keyof PickerAnswers & string>(
  name: Name,
  listener: Listener<PickerAnswers[Name]>,
) {
  const { page } = usePage()
  const heard = page.listeners.get(name) ?? new Set()
  page.listeners.set(name, heard.add(listener as Listener<never>))
  onScopeDispose(() => heard.delete(listener as Listener<never>))
}
