import { watch } from 'vue'
import { foreground } from '@/kit/foreground'
import { restart } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { table } from '@/kit/tables'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** When the user last left the app. */
    leftAt: number
  }
}

type Texts = Record<string, string>
const copies = table<{ id: 'storage'; texts: Texts }>('left_storage', 'id')

const whoIsIn = ({ tokenexp, account }: Texts) => tokenexp && account

/** Brings back what was there as the user left, unless that has been written down. */
async function recall(found: Texts) {
  const left = (await copies.get('storage'))?.texts
  if (!left || left.leftAt === found.leftAt) return
  for (const key of Object.keys({ ...found, ...left })) {
    if (found[key] === left[key]) continue
    if (key in left) localStorage.setItem(key, left[key]!)
    else localStorage.removeItem(key)
  }
  storage.refresh()
  if (whoIsIn(found) === whoIsIn(left)) return
  // An app that keeps no storage at all would find the same again, and start without end.
  await copies.clear()
  await restart()
}

async function keep() {
  storage.set('leftAt', Date.now())
  await copies.put({ id: 'storage', texts: { ...localStorage } })
}

/**
 * Android apps that show this one write its storage down about once a minute. Where the phone closes them before that, such
 * as behind its camera, the last minute is lost: what was written, or that its user has signed out. Databases are written at
 * once, so a copy lies there for as long as he is away.
 */
export async function outlastClosing() {
  await recall({ ...localStorage })
  watch(foreground, (isSeen) => (isSeen ? copies.clear() : keep()).catch(console.warn), { immediate: true })
}
