import { watch } from 'vue'
import { hasMouse } from '../device'
import { livePages } from './stack'

/**
 * The pages that other windows of the app have open: what is written there is theirs. Only those of computers tell each other: on a
 * phone the other window is one that its user has forgotten, and he goes on here with what he wrote there.
 */
export const openInOtherWindows = new Set<number>()

interface Told {
  open: number[]
  left: number[]
  /** A window that has just begun asks the others in return. */
  asks: boolean
}

function follow() {
  const windows = new BroadcastChannel('pages')
  const ids = () => livePages.value.map(({ id }) => id)
  let told: number[] = []
  function tell(open: number[], asks = false) {
    windows.postMessage({ open, left: told.filter((id) => !open.includes(id)), asks } satisfies Told)
    told = open
  }
  windows.onmessage = ({ data: { open, left, asks } }: MessageEvent<Told>) => {
    for (const id of left) openInOtherWindows.delete(id)
    for (const id of open) openInOtherWindows.add(id)
    if (asks) tell(ids())
  }
  tell(ids(), true)
  watch(livePages, () => tell(ids()))
  // What was written in a window that was closed can be taken over.
  addEventListener('pagehide', () => tell([]))
}
if (hasMouse()) follow()
