/** Chance that always falls the same way for the same seed. */
export function createRandom(seed: string) {
  let state = [...seed].reduce(
    (hash, letter) => Math.imul(hash ^ letter.codePointAt(0)!, 16777619),
    2166136261,
  )
  const next = () => {
    state = (state + 0x6d2b79f5) | 0
    let bits = Math.imul(state ^ (state >>> 15), 1 | state)
    bits = (bits + Math.imul(bits ^ (bits >>> 7), 61 | bits)) ^ bits
    return ((bits ^ (bits >>> 14)) >>> 0) / 4294967296
  }
  // Both ends can come up, since next() stays below 1: for int(1, 3) a next() of 0.5 gives 1 +
  // floor(1.5) = 2.
  const int = (from: number, to: number) => from + Math.floor(next() * (to - from + 1))
  return {
    next,
    int,
    chance: (part: number) => next() < part,
    // The list must not be empty: int(0, -1) gives 0, and items[0] is then undefined.
    pick: <Item>(items: readonly Item[]) => items[int(0, items.length - 1)]!,
  }
}
export type Random = ReturnType<typeof createRandom>
