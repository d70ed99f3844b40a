let asked = 0
const newest = new WeakMap<object, number>()

/**
 * Call it when you ask, and what it returns when the answer is there:
 * that tells whether no later answer to the same question came before.
 */
export function asking(question: object) {
  const turn = ++asked
  return () => {
    const isNewest = turn > (newest.get(question) ?? 0)
    if (isNewest) newest.set(question, turn)
    return isNewest
  }
}
