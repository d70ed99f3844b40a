export { checkLoginError } from './loginErrors'
export * from './compatibleIM'
export * from './imConstants'
export { fillStore, store } from './store'
