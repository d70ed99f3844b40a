import { nextTick, reactive, shallowRef } from 'vue'
import { showToast } from './dialogs'
import { layOver } from './layers'
import { popupsOf } from './pages/page'
import { topPage } from './pages/stack'
import { latePart } from './release'

/** There is one viewer: whoever taps again before it appears gets no second one to close. */
const layer = shallowRef<ReturnType<typeof layOver>>()
/** Whether pictures lie over the page. */
export const isPreviewing = () => Boolean(layer.value)

const load = latePart(() =>
  Promise.all([import('vant/es/image-preview'), import('vant/es/image-preview/style')]),
)

const STEPS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 }
/** Turns the viewer by so many pictures. */
let turn: (step: number) => void
addEventListener('keydown', ({ key, altKey, metaKey }) => {
  const step = STEPS[key]
  if (step && isPreviewing() && !altKey && !metaKey) turn(step)
})

/** On paper the picture that is seen takes the place of the page below it. */
addEventListener('beforeprint', () => {
  const seen = isPreviewing() && document.elementFromPoint(innerWidth / 2, innerHeight / 2)
  if (!(seen instanceof HTMLImageElement)) return
  const printed = seen.cloneNode() as HTMLImageElement
  printed.className = 'printed-picture'
  seen.closest('.page')!.prepend(printed)
  addEventListener('afterprint', () => printed.remove(), { once: true })
})

/**
 * Shows pictures over the whole screen, the tapped one first; a back press closes them, and the arrows of a computer turn them.
 * `onChange` hears which is seen next.
 */
export async function previewPictures(urls: string[], start = 0, onChange?: (place: number) => void) {
  const page = topPage()
  const loaded = await load().catch(() => undefined)
  if (page !== topPage()) return
  if (!loaded) return showToast('图片打不开，请检查网络后重试')
  const [{ showImagePreview }] = loaded
  let seen = start
  const preview = showImagePreview({
    images: urls,
    startPosition: start,
    onChange(place: number) {
      seen = place
      onChange?.(place)
    },
    teleport: popupsOf(page!),
    closeOnPopstate: false,
    overlayStyle: { background: '#000' },
    onClose() {
      layer.value?.remove()
      layer.value = undefined
    },
  })
  turn = async (step) => {
    const next = (seen + step + urls.length) % urls.length
    // It turns only to another place than it was told last, and a finger may have turned it since.
    preview.open({ startPosition: seen })
    await nextTick()
    preview.open({ startPosition: next })
  }
  layer.value ??= layOver(() => preview.close())
}

/** So many pictures on each side of the tapped one can be turned to: over all that a chat has, phones stand still for seconds. */
const NEAR = 100

/**
 * The same for pictures that are still with a server: the one that is seen comes first, its neighbours once it is there. Side
 * by side on a weak signal it would come last.
 */
export function previewRemote(all: string[], tapped = 0) {
  const first = Math.max(0, tapped - NEAR)
  const urls = all.slice(first, tapped + NEAR + 1)
  const start = tapped - first
  const shown = reactive(urls.map(() => ''))
  const show = (place: number) => (shown[place] = urls[place]!)
  let seen = start
  function see(place: number) {
    seen = place
    show(place)
    const picture = new Image()
    picture.onload = () => {
      if (seen === place) [place + 1, place + urls.length - 1].forEach((near) => show(near % urls.length))
    }
    picture.src = urls[place]!
  }
  see(start)
  return previewPictures(shown, start, see)
}
