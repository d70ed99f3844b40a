import { decrypt } from '@/backend/ciphers'
import { identityNumber } from '@/ui/checks'

/** The identity number in somebody's personal code; other codes hold none. */
export function idCardOf(text: string): string | undefined {
  try {
    const card = JSON.parse(decrypt(text.trim()) ?? '') as { idCard?: unknown } | null
    return typeof card?.idCard === 'string' ? identityNumber(card.idCard) : undefined
  } catch {
    return undefined
  }
}
