import { defineAsyncComponent, h, type Component } from 'vue'

const wait = (text: string) => () =>
  h('p', { class: 'grid h-264px place-content-center text-mist', role: 'status' }, text)
const late = (load: () => Promise<[{ default: Component }, unknown]>) =>
  defineAsyncComponent({
    loader: async () => (await load())[0],
    loadingComponent: wait('加载中...'),
    errorComponent: wait('网络连接失败，请检查网络后重试'),
  })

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
