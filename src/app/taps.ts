import { scene } from '@/kit/pages'

/**
 * What a tap takes away, such as a photo or a name, leaves its place to something else: the second tap of a double one
 * was not meant for that.
 */
function follow({ target }: Event) {
  const tapped = (target as Element).closest?.('button, a, [role]') ?? (target as Element)
  setTimeout(() => tapped.isConnected || scene.value++)
}
// Where the keyboard is to stay open, a button acts before the click.
for (const event of ['click', 'touchend']) document.addEventListener(event, follow, true)
