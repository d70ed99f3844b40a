import { watch } from 'vue'
import { scene } from './pages'

/** Where somebody composes a word by now: an input method leaves it unfinished until one is chosen. */
let field: HTMLElement | undefined
addEventListener('compositionupdate', ({ target }) => (field = target as HTMLElement), true)
addEventListener('compositionend', () => (field = undefined), true)

/** Waits until nobody composes a word: what the app fills in meanwhile would mix with its letters. */
export async function wordEnded() {
  if (!field?.isConnected) return
  // Its field takes the word with the same event.
  await new Promise((resolve) =>
    addEventListener('compositionend', () => setTimeout(resolve), { capture: true, once: true }),
  )
}

/**
 * Ends a word that is still composed, as it stands, before its field is emptied, hidden or gone without a tap, as by a
 * swipe back. WebKit would go on writing into the place of that word, and no field of the app would take anything more.
 */
export function endWord() {
  const composed = field
  field = undefined
  // One that was taken out amid its word never ended it. The text would be deleted where the caret is by now.
  if (!composed?.isConnected) return
  if (composed instanceof HTMLInputElement || composed instanceof HTMLTextAreaElement) {
    const { value, selectionEnd: caret } = composed
    composed.select()
    document.execCommand('delete')
    composed.value = value
    // Fields of type number tell of none.
    if (caret !== null) composed.setSelectionRange(caret, caret)
    composed.dispatchEvent(new Event('compositionend', { bubbles: true }))
  } else {
    // The text goes over to a node of its own, and the caret with it.
    const { focusNode } = getSelection()!
    if (focusNode instanceof Text) focusNode.splitText(0)
  }
}
watch(scene, endWord, { flush: 'sync' })
