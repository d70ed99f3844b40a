import { storage, type StorageKey } from '@/kit/storage'

/** While there is no sign-in page, the app starts as a demo user of the sandbox. */
export async function startDemoSession() {
  if (storage.get('token') && Date.now() < (storage.get('tokenexp') ?? 0)) return
  const reply = await fetch(`/sandbox/session${location.search}`).catch(() => undefined)
  const { data } = (await reply?.json()) as { data: Record<StorageKey, never> | null }
  for (const [key, value] of Object.entries(data ?? {})) storage.set(key as StorageKey, value)
}
