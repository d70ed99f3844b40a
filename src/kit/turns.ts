/**
 * Only the newest question may use its answer: `const isNewest = takeTurn()` when you ask,
 * `if (!isNewest()) return` when the answer is there.
 */
export function newestOnly() {
  let newest = 0
  return () => {
    const turn = ++newest
    return () => turn === newest
  }
}
