/** The value of a query parameter in the text of a scanned code, as it stands there; null without one. */
export function gup(name: string, address: string) {
  const literal = name.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  return new RegExp(`[?&]${literal}=([^&#]*)`).exec(address)?.[1] ?? null
}
