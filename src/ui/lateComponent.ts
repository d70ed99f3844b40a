import { defineAsyncComponent, h, shallowRef, type Component } from 'vue'
import { latePart } from '@/kit/release'

/**
 * A component that travels by itself: `lateComponent(() => import('./TaskForm.vue'))`. Shows how it stands with it until
 * it is there; one that got lost on its way comes with a tap.
 */
export function lateComponent<Part extends Component>(load: () => Promise<{ default: Part }>) {
  const again = shallowRef<() => void>()
  const button = () =>
    h(
      'button',
      { class: 'quiet-button', type: 'button', onClick: again.value },
      h('span', '加载失败，点击重试'),
    )
  return defineAsyncComponent<Part>({
    loader: latePart(async () => (await load()).default),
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
