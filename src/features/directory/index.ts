import { defineAsyncComponent } from 'vue'

export { regionPath, regionTree } from './regions'
export { useIdCardScan } from './useIdCardScan'

/** Loaded with the first form that has it: this file is part of what the app starts with. */
export const IdCardField = defineAsyncComponent(() => import('./IdCardField.vue'))
