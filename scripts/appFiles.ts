import type { Plugin } from 'vite'

interface Graph {
  getModuleInfo: (id: string) => { importedIds: string[]; dynamicallyImportedIds: string[] } | null
}

/** Which modules name the files of rooms, or call one that does: those names change with every change of a page. */
const opening = new Map<string, boolean>()
function opensRooms(id: string, graph: Graph): boolean {
  const known = opening.get(id)
  if (known !== undefined) return known
  opening.set(id, false)
  const info = graph.getModuleInfo(id)
  const opens =
    info?.dynamicallyImportedIds.some((other) => other.includes('/src/')) ||
    info?.importedIds.some((other) => opensRooms(other, graph)) ||
    false
  opening.set(id, opens)
  return opens
}

const isHomeTab = (id: string) => /\/home\/(HomePage\.vue|dashboards\/)/.test(id)
/** All that the home tab needs, whatever room it stands in; a dashboard is one of the pages it may show. */
let homeTab: Set<string> | undefined
function neededAtHome(graph: Graph) {
  const found = new Set([`${process.cwd()}/src/features/home/HomePage.vue`])
  for (const id of found) {
    const { importedIds = [], dynamicallyImportedIds = [] } = graph.getModuleInfo(id) ?? {}
    for (const other of [...importedIds, ...dynamicallyImportedIds.filter(isHomeTab)]) found.add(other)
  }
  return found
}

const isEntry = (id: string) => /index\.html|\/main\.ts$/.test(id)
/** What a room shows to others belongs to no room: who needs it would load the whole room. */
const isShown = (id: string) => /\/features\/[\w-]+\/(\w*[aA]pi|records|todos|index)\.ts$/.test(id)
const roomOf = (id: string) => /\/src\/features\/([\w-]+)\//.exec(id)?.[1]

/**
 * Into which files the app is cut. On a weak signal every file costs a round trip, so the pages of a room are one, and
 * what the app starts with is another. What names the files of others stands apart: a changed word in a page renames
 * its room and those few, and phones keep the rest.
 * Nearly every start leads to the home tab: its page and the dashboards of all levels are one file, which the browser
 * loads beside the app's own code instead of after it. Vant's many small parts come as one, with the first page that
 * has a field or a popup.
 */
export const appFiles = (): Plugin => ({
  name: 'app-files',
  // Only the app itself: the server and scripts for tests are one file each.
  apply: ({ build }, { command, isSsrBuild }) => command === 'build' && !isSsrBuild && !build?.lib,
  config: () => ({
    build: {
      rolldownOptions: {
        output: {
          // Files that need one another still run in the order that their modules ask for.
          strictExecutionOrder: true,
          codeSplitting: {
            includeDependenciesRecursively: false,
            groups: [
              {
                name: (id, graph) => (opensRooms(id, graph) ? 'doors' : 'start'),
                debugName: 'start and doors',
                tags: ['$initial'],
                test: (id) => !isEntry(id),
                priority: 5,
              },
              {
                name(id, graph) {
                  if (!(homeTab ??= neededAtHome(graph)).has(id)) return null
                  return roomOf(id) === 'home' && !isShown(id) ? 'first' : 'base'
                },
                debugName: 'home tab',
                priority: 4,
              },
              // The map library is large.
              { name: 'map', test: /\/src\/ui\/(map\.ts|MapView)|\/leaflet\//, priority: 3 },
              { name: 'vant', test: /node_modules[\\/]@?vant/, priority: 3 },
              { name: 'shown', test: isShown, priority: 2 },
              { name: 'blocks', test: /\/src\/(ui|kit|backend)\//, minShareCount: 2, priority: 1 },
              { name: (id) => roomOf(id) ?? null, debugName: 'rooms' },
            ],
          },
        },
      },
    },
  }),
  /** All files by name: the pages with what they import, which phones fetch ahead, and libraries that few pages need. */
  generateBundle(_, bundle) {
    const isPage = (file: (typeof bundle)[string]) =>
      file.type === 'chunk'
        ? // The file that opens a page may hold nothing itself.
          [file.facadeModuleId ?? '', ...file.moduleIds].some((id) => /\/src\/|\/vant\//.test(id))
        : /\.(css|woff2)$/.test(file.fileName)
    const files = Object.values(bundle)
    const pages = new Set(files.filter(isPage).map(({ fileName }) => fileName))
    for (const name of pages) {
      const file = bundle[name]
      if (file?.type === 'chunk') file.imports.forEach((other) => pages.add(other))
    }
    const pathsOf = (wanted: boolean) =>
      files.filter(({ fileName }) => pages.has(fileName) === wanted).map(({ fileName }) => `/${fileName}`)
    const source = JSON.stringify({ pages: pathsOf(true), others: pathsOf(false) })
    this.emitFile({ type: 'asset', fileName: 'pages.json', source })
  },
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle = {} }) {
      // The splash screen waits for no style sheet.
      const styles = html.match(/ *<link rel="stylesheet".*\n/g) ?? []
      const splashFirst = styles.reduce((text, link) => text.replace(link, ''), html)
      return {
        html: splashFirst.replace('  </body>', `${styles.join('')}  </body>`),
        tags: Object.values(bundle)
          .filter((file) => file.type === 'chunk' && ['first', 'base'].includes(file.name))
          .map(({ fileName }) => ({
            tag: 'link',
            attrs: { rel: 'modulepreload', crossorigin: true, href: `/${fileName}` },
            injectTo: 'head',
          })),
      }
    },
  },
})
