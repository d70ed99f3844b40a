import { store } from './store'

/** What the app does with messaging when it starts, comes to the front and goes to the background. */
export { setGlobalIMlistener } from './listeners'
export { background, wakeUp } from './presence'
export { tryLogin } from './session'
export const { getAppConfig } = store.user
