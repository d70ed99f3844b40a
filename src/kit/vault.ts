import { table } from './tables'

interface Secret {
  name: string
  iv: Uint8Array<ArrayBuffer>
  cipher: ArrayBuffer
}

const secrets = table<Secret>('protected_storage', 'name')
const keys = table<{ id: string; key: CryptoKey }>('protected_storage_key', 'id')

/** The key stays inside the browser: scripts can use it, none can read it. */
async function ownKey() {
  const kept = await keys.get('own')
  if (kept) return kept.key
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  await keys.put({ id: 'own', key })
  return key
}

/**
 * Protected storage for credentials. Without HTTPS browsers offer no cryptography:
 * then nothing is kept, and `get` finds nothing.
 */
export const vault = {
  available: () => Boolean(globalThis.crypto?.subtle && globalThis.indexedDB),

  async get(name: string): Promise<string | undefined> {
    if (!vault.available()) return undefined
    const secret = await secrets.get(name)
    if (!secret) return undefined
    const plain = await crypto.subtle
      .decrypt({ name: 'AES-GCM', iv: secret.iv }, await ownKey(), secret.cipher)
      .catch(() => undefined)
    return plain && new TextDecoder().decode(plain)
  },

  async set(name: string, text: string) {
    if (!vault.available()) return
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const cipher = await crypto.subtle.encrypt(
      { name: 'AES-GCM', iv },
      await ownKey(),
      new TextEncoder().encode(text),
    )
    await secrets.put({ name, iv, cipher })
  },

  async remove(name: string) {
    if (vault.available()) await secrets.remove(name)
  },
}
