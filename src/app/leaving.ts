import { watch } from 'vue'
import { foreground } from '@/kit/foreground'
import { storage } from '@/kit/storage'
import { table } from '@/kit/tables'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** When the user last left the app. */
    leftAt: number
  }
}

/** Milliseconds after which a phone whose databases are silent starts all the same. */
const PATIENCE = 2000

type Texts = Record<string, string>
const copies = table<{ id: 'storage'; texts: Texts }>('left_storage', 'id')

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
  await Promise.race([recall({ ...localStorage }), new Promise((resolve) => setTimeout(resolve, PATIENCE))])
  watch(foreground, (isSeen) => (isSeen ? copies.clear() : keep()).catch(console.warn), { immediate: true })
}
