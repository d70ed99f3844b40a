export { activityOf } from './signInCode'
