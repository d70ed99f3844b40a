import type { Component } from 'vue'
import { lateComponent } from './lateComponent'

const late = (load: () => Promise<[{ default: Component }, unknown]>) =>
  lateComponent(async () => (await load())[0])

/**
 * Large parts of Vant that stand in sheets: a page opens without them, and they come with the tap. The build takes
 * them from here for the templates that name them.
 */
export const VanPickerGroup = late(() =>
  Promise.all([import('vant/es/picker-group'), import('vant/es/picker-group/style')]),
)
export const VanTimePicker = late(() =>
  Promise.all([import('vant/es/time-picker'), import('vant/es/time-picker/style')]),
)
export const VanSignature = late(() =>
  Promise.all([import('vant/es/signature'), import('vant/es/signature/style')]),
)
