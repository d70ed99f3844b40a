import { onScopeDispose, watch } from 'vue'
import film from './awake.mp4?inline'
import { systemInfo } from './device'
import { foreground } from './foreground'

/**
 * Before iOS 18.4 an app on the home screen has no lock to hold the screen, but a film does: one in sight, with a sound
 * track, that neither loops nor ends. This is a minute of black and silence. As it is muted it needs no tap, stands in no
 * list of what plays, and leaves the sound to a call.
 */
function showFilm() {
  const player = document.createElement('video')
  player.src = film
  player.muted = player.playsInline = true
  player.style.cssText = 'position:fixed;top:0;left:0;width:1px;height:1px'
  player.ontimeupdate = () => player.currentTime > 50 && (player.currentTime = 0)
  document.body.append(player)
  return player
}

/** The screen stays on until what this returns is called; phones release it whenever the app is covered. */
export function stayAwake() {
  let lock: Promise<WakeLockSentinel | undefined> | undefined
  const player = systemInfo().platform === 'ios' ? showFilm() : undefined
  const play = () => void player?.play().catch(console.warn)
  const stop = watch(
    foreground,
    (shown) => {
      if (!shown) return
      lock = navigator.wakeLock?.request('screen').catch(() => undefined)
      play()
    },
    { immediate: true },
  )
  // With a low battery iPhones play nothing without a tap, such as the one that answers.
  addEventListener('click', play)
  return () => {
    stop()
    void lock?.then((held) => held?.release())
    removeEventListener('click', play)
    player?.remove()
  }
}

/** The screen stays on while the component is there. */
export const useAwake = () => onScopeDispose(stayAwake())
