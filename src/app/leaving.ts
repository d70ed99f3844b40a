import { watch } from 'vue'
import { foreground } from '@/kit/foreground'
import { storage } from '@/kit/storage'
import { table } from '@/kit/tables'
import { inTime } from '@/kit/until'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** When the user last left the app. */
    leftAt: number
  }
}

/** Milliseconds after which a phone whose databases are silent starts all the same, with what it has. */
const PATIENCE = 2000

const copies = table<{ id: 'storage'; texts: Record<string, string> }>('left_storage', 'id')

/** Brings back what was there as the user left, unless that has been written down. */
async function recall() {
  // What comes later would undo what the user has done since, such as sign in.
  const left = (await inTime(copies.get('storage'), PATIENCE))?.texts
  if (!left || left.leftAt === localStorage.getItem('leftAt')) return
  localStorage.clear()
  Object.assign(localStorage, left)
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
  await recall()
  watch(foreground, (isSeen) => (isSeen ? copies.clear() : keep()).catch(console.warn), { immediate: true })
}
