/** Milliseconds. Phones that can't do it stay still. */
export const vibrate = (duration = 500) => void navigator.vibrate?.(duration)
