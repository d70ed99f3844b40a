import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** Does something once, as soon as an element comes near the screen. */
export function onceSeen(element: Ref<HTMLElement | undefined>, act: () => unknown) {
  const observer = new IntersectionObserver(
    (entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return
      observer.disconnect()
      act()
    },
    { rootMargin: '300px' },
  )
  onMounted(() => observer.observe(element.value!))
  onBeforeUnmount(() => observer.disconnect())
}
