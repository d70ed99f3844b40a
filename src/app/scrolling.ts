/**
 * On a computer the page is a column in the middle of a wide window: the wheel and the keys scroll it also where the mouse is
 * beside it, and where the focus is on its title or its foot.
 */

/** What scrolls around an element. */
function scrollerAround(element: Element | null) {
  let around = element
  while (around && !(around.scrollHeight > around.clientHeight && isScrollable(around)))
    around = around.parentElement
  return around as HTMLElement | null
}
const isScrollable = (element: Element) => /auto|scroll/.test(getComputedStyle(element).overflowY)

/** What its user reads: a page, a popup or a chat. */
const inMiddle = () => scrollerAround(document.elementFromPoint(innerWidth / 2, innerHeight / 2))

addEventListener(
  'wheel',
  ({ target, deltaY, ctrlKey, defaultPrevented }) => {
    if (!defaultPrevented && !ctrlKey && !scrollerAround(target as Element)) inMiddle()?.scrollBy(0, deltaY)
  },
  { passive: true },
)

const KEYS = ['PageUp', 'PageDown', 'Home', 'End', 'ArrowUp', 'ArrowDown', ' ']

/** The browser scrolls around the focus, which goes along. */
addEventListener('keydown', (event) => {
  const { key, target, ctrlKey, altKey, metaKey, defaultPrevented } = event
  if (!KEYS.includes(key) || ctrlKey || altKey || metaKey || defaultPrevented) return
  if (!(target instanceof HTMLElement) || scrollerAround(target)) return
  const isField = target.matches('input, textarea, [contenteditable]')
  if (isField ? !key.startsWith('Page') : key === ' ' && target.matches('button')) return
  const scroller = inMiddle()
  if (!scroller) return
  if (isField) {
    // Whoever writes goes on where he is.
    event.preventDefault()
    return scroller.scrollBy(0, scroller.clientHeight * (key === 'PageUp' ? -0.9 : 0.9))
  }
  scroller.tabIndex = -1
  scroller.focus({ preventScroll: true })
})

// Only a module can be fetched later.
export {}
