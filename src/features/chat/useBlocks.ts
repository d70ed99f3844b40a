import { computed, onBeforeUnmount, shallowReactive, type ComponentPublicInstance } from 'vue'
import type { Message } from '@/features/messaging/records'

/** Messages that come and go together. */
const SIZE = 20
const AHEAD = '1500px 0px'

interface Row {
  message: Message
  before: Message | undefined
}
interface Block {
  key: number
  rows: Row[]
}

/**
 * Cuts a long list of messages into blocks, of which only those near the screen are drawn: the others leave a gap of
 * their height.
 */
export function useBlocks(messages: () => Message[]) {
  const blocks = computed(() => {
    const list = messages()
    const made: Block[] = []
    // Unsent messages have no number yet and stand with those before them.
    let key = Math.floor((list.find(({ seq }) => seq)?.seq ?? 0) / SIZE)
    list.forEach((message, index) => {
      key = Math.max(key, Math.floor(message.seq / SIZE))
      if (made.at(-1)?.key !== key) made.push({ key, rows: [] })
      made.at(-1)!.rows.push({ message, before: list[index - 1] })
    })
    return made
  })

  /** Pixels that the blocks far away take, by key. */
  const gaps = shallowReactive(new Map<number, number>())
  const watched = new Map<number, HTMLElement>()
  let observer: IntersectionObserver | undefined

  function follow(entries: IntersectionObserverEntry[]) {
    // The last one still grows: what came into a gap would push the reader's row away as he comes near.
    const growing = blocks.value.at(-1)?.key
    for (const { target, isIntersecting } of entries) {
      const key = Number((target as HTMLElement | undefined)?.dataset.block)
      if (isIntersecting) gaps.delete(key)
      if (isIntersecting || key === growing) continue
      // It may have grown since the observer measured it. A covered page has no heights.
      const { height } = target.getBoundingClientRect()
      if (height) gaps.set(key, height)
    }
  }
  onBeforeUnmount(() => observer?.disconnect())

  /** Hears of each block's element when it comes and goes. */
  function watchBlock(key: number, element: Element | ComponentPublicInstance | null) {
    const known = watched.get(key)
    if (known === element) return
    if (known) observer?.unobserve(known)
    watched.delete(key)
    if (!(element instanceof HTMLElement)) return
    // Only the area that scrolls can see a little further than the user.
    observer ??= new IntersectionObserver(follow, { root: element.closest('.messages'), rootMargin: AHEAD })
    watched.set(key, element)
    observer.observe(element)
  }
  return { blocks, gaps, watchBlock }
}
