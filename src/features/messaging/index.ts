export { checkLoginError } from './loginErrors'
