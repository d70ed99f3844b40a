import { store } from '@/features/messaging'

/** How large a chat's texts are: like all others they grow with the phone's own size. */
export const textSize = (size = store.storeRootFontSize) => ({ fontSize: `${parseFloat(size) / 16}rem` })
