import { defineAsyncComponent, h, shallowRef, type Component } from 'vue'
import { latePart } from '@/kit/release'

/** Shows how it stands with a part until it is there; one that got lost on its way comes with a tap. */
function late(load: () => Promise<[{ default: Component }, unknown]>) {
  const again = shallowRef<() => void>()
  const button = () =>
    h(
      'button',
      { class: 'quiet-button', type: 'button', onClick: again.value },
      h('span', '加载失败，点击重试'),
    )
  return defineAsyncComponent({
    loader: latePart(async () => (await load())[0]),
    loadingComponent: () =>
      h('div', { class: 'grid h-264px place-content-center text-mist', role: 'status' }, [
        again.value ? button() : h('p', '加载中...'),
      ]),
    onError(_, retry) {
      again.value = () => {
        again.value = undefined
        retry()
      }
    },
  })
}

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
