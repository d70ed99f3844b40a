import { scene } from '@/kit/pages'

const tappedIn = (target: EventTarget | null) =>
  (target as Element).closest?.('button, a, [role]') ?? (target as Element)

/**
 * What a tap takes away, such as a photo or a name, leaves its place to something else: the second tap of a double one
 * was not meant for that.
 */
function follow({ target }: Event) {
  const tapped = tappedIn(target)
  setTimeout(() => tapped.isConnected || scene.value++)
}
// Where the keyboard is to stay open, a button acts before the click.
for (const event of ['click', 'touchend']) document.addEventListener(event, follow, true)

/** The second tap of a double one comes within so many milliseconds, for which the shield stays, and pixels. */
const SOON = 250
const NEAR = 20

let last: MouseEvent | undefined
document.addEventListener('click', (event) => (last = event), true)

/** Neither was it meant for what has slid there since, such as the next chat when one is pinned. */
function check({ target, changedTouches, timeStamp }: TouchEvent) {
  const { clientX, clientY } = changedTouches[0]!
  if (!last || timeStamp - last.timeStamp > SOON) return
  if (Math.hypot(clientX - last.clientX, clientY - last.clientY) > NEAR) return
  const tapped = tappedIn(last.target)
  // A wheel turns by one row with each tap.
  if (tapped.closest('.van-picker-column')) return
  const { left, right, top, bottom } = tapped.getBoundingClientRect()
  const stays = left <= last.clientX && last.clientX <= right && top <= last.clientY && last.clientY <= bottom
  if (!stays && !tapped.contains(target as Node)) scene.value++
}
document.addEventListener('touchstart', check, { capture: true, passive: true })
