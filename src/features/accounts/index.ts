import { defineAsyncComponent } from 'vue'
import { lateComponent } from '@/ui/lateComponent'
import { renewBorder } from './border'
import { handleLoginJCZL, signOnTobacco } from './governance'
import { interrupt } from './interruption'
import { signInAgain } from './signOut'
import { renewToken } from './workerSession'

export { readBorderUser, signOnBorder } from './border'
export { fetchOrgSet, handleLoginJCZL } from './governance'
export { lacksLoginType } from './loginTypes'
export { askToSignOut, beforeSignOut, signOut } from './signOut'

/** How a session goes on when its tokens run out, and where it ends. */
export const renewals = {
  worker: renewToken,
  governance: handleLoginJCZL,
  border: renewBorder,
  tobacco: signOnTobacco,
  ended: interrupt,
  lost: signInAgain,
}

/** Asks how the user wants to sign in on this phone: `<LoginTypePrompt v-model:show="asking" required />`. */
export const LoginTypePrompt = defineAsyncComponent(() => import('./LoginTypePrompt.vue'))

/** In place of a form, for whoever acts in another organisation than he got the work in: see `otherOrg`. */
export const OtherOrg = lateComponent(() => import('./OtherOrg.vue'))
