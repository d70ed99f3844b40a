import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import { hasMouse } from '@/kit/device'

const awaited = new Map<Element, () => unknown>()
function see(entries: IntersectionObserverEntry[]) {
  for (const { isIntersecting, target } of entries) if (isIntersecting) awaited.get(target)?.()
}
/** One for all of a page: of several, any may be told first, while one tells in the order of the page. */
const observers = new WeakMap<Node, IntersectionObserver>()

function observerOf(element: Element) {
  // Only the area that scrolls can see a little further than the user.
  const root = element.closest('.page-body')
  const known = observers.get(root ?? document)
  if (known) return known
  const observer = new IntersectionObserver(see, { root, rootMargin: '300px' })
  observers.set(root ?? document, observer)
  return observer
}

/**
 * Does something once, as soon as an element comes near the screen. What belongs on paper comes at once on a computer, where
 * pages are printed; a phone with a pen or a mouse beside the finger is none.
 */
export function onceSeen(element: Ref<HTMLElement | undefined>, act: () => unknown, onPaper = true) {
  let target: HTMLElement | undefined
  let observer: IntersectionObserver | undefined
  function leave() {
    // What is left before it was drawn was never looked at.
    if (!target) return
    observer?.unobserve(target)
    awaited.delete(target)
  }
  onMounted(() => {
    if (onPaper && hasMouse()) return act()
    target = element.value!
    awaited.set(target, () => {
      leave()
      act()
    })
    observer = observerOf(target)
    observer.observe(target)
  })
  onBeforeUnmount(leave)
}
