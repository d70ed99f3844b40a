import { defineAsyncComponent } from 'vue'

/** The messages of the open chat, and the composer that writes into it, for any page. */
export const ChatingList = defineAsyncComponent(() => import('./ChatingList.vue'))
export const ChatingFooter = defineAsyncComponent(() => import('./composer/ChatingFooter.vue'))
