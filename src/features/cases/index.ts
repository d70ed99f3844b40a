export { caseKinds } from './kinds'
