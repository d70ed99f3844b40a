import type { Graph } from './appFiles.ts'

/** As many kilobytes travel on a weak signal while a file more is asked for. */
const FILE = 7
/** A page with more of its own is a file of its own; a shared file with less decides nothing about a room's pages. */
const LARGE = 8
const NOTABLE = 2

/** Files of sources that the same pages need. */
interface Part {
  ids: string[]
  /** In kilobytes, as far as it can be told before the build has made them small. */
  size: number
  /** The pages that load it, a bit for each. */
  pages: bigint
  count: number
  imports: Set<Part>
}

const BITS = [...'0123456789abcdef'].map(
  (digit) => parseInt(digit, 16).toString(2).replaceAll('0', '').length,
)
function count(pages: bigint) {
  let found = 0
  for (const digit of pages.toString(16)) found += BITS[parseInt(digit, 16)]!
  return found
}

/** All parts that come along with the given ones. */
function withImports(parts: Iterable<Part>) {
  const found = new Set(parts)
  for (const part of found) for (const other of part.imports) found.add(other)
  return found
}

/** How many kilobytes less all pages load together when two parts become one file. */
const savedRequests = (a: Part, b: Part, together = a.pages | b.pages) =>
  FILE * count(a.pages & b.pages) -
  (count(together) - a.count) * a.size -
  (count(together) - b.count) * b.size

function saved(a: Part, b: Part) {
  const together = a.pages | b.pages
  let found = savedRequests(a, b, together)
  for (const part of withImports([...a.imports, ...b.imports]))
    if (part !== a && part !== b) found -= (count(together | part.pages) - part.count) * (part.size + FILE)
  return found
}

interface Pair {
  a: Part
  b: Part
  /** It saves no more than this. */
  most: number
}
const pairsOf = (part: Part, others: Iterable<Part>): Pair[] =>
  [...others]
    .filter((other) => other !== part && other.pages & part.pages)
    .map((other) => ({ a: part, b: other, most: savedRequests(part, other) }))
    .filter(({ most }) => most > 0)

function bestOf(pairs: Pair[]) {
  let best: { a: Part; b: Part; gain: number } | undefined
  for (const { a, b, most } of pairs.sort((one, other) => other.most - one.most)) {
    if (most <= (best?.gain ?? 0)) break
    const gain = saved(a, b)
    if (gain > (best?.gain ?? 0)) best = { a, b, gain }
  }
  return best
}

/** Makes one part of two for as long as that saves the pages more requests than it burdens them with. */
function joined(given: Part[]) {
  const parts = new Set(given)
  let pairs = given.flatMap((part, index) => pairsOf(part, given.slice(index + 1)))
  for (let best = bestOf(pairs); best; best = bestOf(pairs)) {
    const { a, b } = best
    const whole: Part = {
      ids: [...a.ids, ...b.ids],
      size: a.size + b.size,
      pages: a.pages | b.pages,
      count: count(a.pages | b.pages),
      imports: new Set([...a.imports, ...b.imports]),
    }
    parts.delete(a)
    parts.delete(b)
    parts.add(whole)
    for (const { imports } of parts)
      if ([a, b].filter((part) => imports.delete(part)).length) imports.add(whole)
    whole.imports.delete(whole)
    const changed = new Set([a, b, whole])
    for (const part of withImports(whole.imports)) {
      if ((part.pages | whole.pages) === part.pages) continue
      part.pages |= whole.pages
      part.count = count(part.pages)
      changed.add(part)
    }
    pairs = pairs.filter((pair) => !changed.has(pair.a) && !changed.has(pair.b))
    const settled = new Set([...parts].filter((part) => !changed.has(part)))
    for (const part of changed) {
      if (!parts.has(part)) continue
      pairs.push(...pairsOf(part, settled))
      settled.add(part)
    }
  }
  return [...parts]
}

const roomOf = (id: string) => /\/src\/features\/([\w-]+)\//.exec(id)?.[1]

/**
 * Names the file of every source that the app does not start with. What several pages need is cut so that a page
 * brings little that it has no use for, in few files. What only one page needs stands with the other pages of its room
 * that need the same.
 */
export function pageFiles(graph: Graph, start: Set<string>) {
  const importsOf = (id: string) =>
    graph.getModuleInfo(id)?.importedIds.filter((other) => !start.has(other)) ?? []
  const sizeOf = (id: string) => (graph.getModuleInfo(id)?.code?.length ?? 0) / 5000

  const pages = new Set<string>()
  const all = new Set(start)
  for (const id of all) {
    const { importedIds = [], dynamicallyImportedIds = [] } = graph.getModuleInfo(id) ?? {}
    for (const other of dynamicallyImportedIds) if (!start.has(other)) pages.add(other)
    for (const other of [...importedIds, ...dynamicallyImportedIds]) all.add(other)
  }
  const order = [...pages].sort()
  const users = new Map<string, bigint>()
  for (const [index, page] of order.entries()) {
    const needed = new Set([page])
    for (const id of needed) {
      users.set(id, (users.get(id) ?? 0n) | (1n << BigInt(index)))
      for (const other of importsOf(id)) needed.add(other)
    }
  }

  const partOf = new Map<string, Part>()
  const bySet = new Map<bigint, Part>()
  for (const [id, set] of [...users].sort(([a], [b]) => (a < b ? -1 : 1))) {
    const part = bySet.get(set) ?? {
      ids: [],
      size: 0,
      pages: set,
      count: count(set),
      imports: new Set<Part>(),
    }
    bySet.set(set, part)
    partOf.set(id, part)
    part.ids.push(id)
    part.size += sizeOf(id)
  }
  for (const [id, part] of partOf)
    for (const other of importsOf(id)) if (partOf.get(other) !== part) part.imports.add(partOf.get(other)!)

  const parts = [...bySet.values()]
  const shared = joined(parts.filter((part) => part.count > 1))
  for (const part of shared) for (const id of part.ids) partOf.set(id, part)

  const rooms = new Map<string, string[]>()
  for (const own of parts.filter((part) => part.count === 1)) {
    const page = order[own.pages.toString(2).length - 1]!
    const needed = withImports(own.ids.flatMap(importsOf).map((id) => partOf.get(id)!))
    const large = shared.flatMap((part, index) => (needed.has(part) && part.size > NOTABLE ? [index] : []))
    const room = own.size > LARGE ? undefined : roomOf(page)
    const key = room ? `${room} ${large.join()}` : page
    rooms.set(key, [...(rooms.get(key) ?? []), ...own.ids])
  }

  const files = new Map<string, string>()
  for (const ids of [...shared.map((part) => part.ids), ...rooms.values()]) {
    // Named by its largest source, which stays the same when others come and go.
    const [largest] = [...ids].sort((a, b) => sizeOf(b) - sizeOf(a) || (a < b ? -1 : 1))
    const [path] = largest!.replace(/.*\/(src|node_modules)\/(features\/|@)?/, '').split(/\.\w+(?:\?|$)/)
    const name = path!.replace(/\W+/g, '-')
    for (const id of ids) files.set(id, name)
  }
  return files
}
