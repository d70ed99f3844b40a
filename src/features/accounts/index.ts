import { defineAsyncComponent } from 'vue'

export { readBorderUser, signOnBorder } from './border'
export { fetchOrgSet, handleLoginJCZL, signOnTobacco } from './governance'
export { chooseLoginType, lacksLoginType } from './loginTypes'
export { beforeSignOut, endSession, signInAgain, signOut } from './signOut'
export { renewToken } from './workerSession'

/** Asks how the user wants to sign in on this phone: `<LoginTypePrompt v-model:show="asking" required />`. */
export const LoginTypePrompt = defineAsyncComponent(() => import('./LoginTypePrompt.vue'))
