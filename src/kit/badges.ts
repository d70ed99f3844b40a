import { shallowReactive } from 'vue'

/** What the tab bar shows on each tab, by index: a short text, or a red dot. */
export const tabMarks = shallowReactive(new Map<number, string | true>())

/** A tab's badge: the count below 99, "99+" from 99 on, nothing at 0. */
export function setTabBadge(index: number, count: number) {
  if (count > 0) tabMarks.set(index, count < 99 ? String(count) : '99+')
  else tabMarks.delete(index)
}

export function setRedDot(index: number, shown: boolean) {
  if (shown) tabMarks.set(index, true)
  else tabMarks.delete(index)
}

/** The number on the app's icon, where the phone shows one. */
export function setAppBadge(count: number) {
  const phone = navigator as { setAppBadge?: (count: number) => Promise<void> }
  void phone.setAppBadge?.(count).catch(() => undefined)
}
