import { AES, Base64, ECB, NoPadding, Pkcs7, Utf8 } from 'crypto-es'
import { settings } from './settings'

const BLOCK = 16

/** The bytes without their PKCS7 padding, or nothing when they end in none. */
function unpadded(bytes: Uint8Array) {
  const count = bytes.at(-1) ?? 0
  const padding = bytes.subarray(-count)
  const valid = count > 0 && count <= BLOCK && padding.every((byte) => byte === count)
  return valid ? bytes.subarray(0, -count) : undefined
}

/** AES in ECB mode, from text to Base64 and back. Every key is taken whole, as UTF-8 bytes. */
function cipher(keyText: string) {
  const key = Utf8.parse(keyText)
  return {
    encrypt: (text: string) =>
      AES.encrypt(Utf8.parse(text), key, { mode: ECB, padding: Pkcs7 }).ciphertext!.toString(Base64),

    /** Nothing for what was not enciphered under the key. */
    decrypt(text: string) {
      if (!/^[\w+/]+={0,2}$/.test(text)) return undefined
      const ciphertext = Base64.parse(text)
      if (!ciphertext.sigBytes || ciphertext.sigBytes % BLOCK) return undefined
      const { words, sigBytes } = AES.decrypt({ ciphertext }, key, { mode: ECB, padding: NoPadding })
      const bytes = Uint8Array.from({ length: sigBytes }, (_, at) => words[at >>> 2]! >>> (24 - (at % 4) * 8))
      const plain = unpadded(bytes)
      try {
        return plain && new TextDecoder('utf-8', { fatal: true }).decode(plain)
      } catch {
        return undefined
      }
    },
  }
}

/**
 * Texts of personal QR cards, which are made outside the app. Their key has 36 bytes, no length AES knows;
 * the key schedule simply goes on for 9 words and 15 rounds, most probably also where the cards are made.
 */
export const { encrypt, decrypt } = cipher(settings.cipherKeys.card)

/** Account and password on their way to the worker backend. */
export const { encrypt: loginEncrypt, decrypt: loginDecrypt } = cipher(settings.cipherKeys.signIn)
