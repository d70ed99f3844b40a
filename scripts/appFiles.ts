import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { HtmlTagDescriptor, Plugin } from 'vite'
import { pageFiles } from './pageFiles.ts'

/** The server and the scripts for tests are built too, into one file each. */
export const isAppBuild: Plugin['apply'] = ({ build }, { command, isSsrBuild }) =>
  command === 'build' && !isSsrBuild && !build?.lib

export interface Graph {
  getModuleInfo: (
    id: string,
  ) => { importedIds: string[]; dynamicallyImportedIds: string[]; code?: string | null } | null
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

const isDashboard = (id: string) => id.includes('/home/dashboards/')
/** All that a file needs, whatever room it stands in; a dashboard is one of the pages that the home tab may show. */
const needs = new Map<string, Set<string>>()
function neededBy(file: string, graph: Graph) {
  const known = needs.get(file)
  if (known) return known
  const found = new Set([`${process.cwd()}/src/${file}`])
  for (const id of found) {
    const { importedIds = [], dynamicallyImportedIds = [] } = graph.getModuleInfo(id) ?? {}
    for (const other of [...importedIds, ...dynamicallyImportedIds.filter(isDashboard)]) found.add(other)
  }
  needs.set(file, found)
  return found
}

/** The sources that the first screen needs, and what their templates and tables name. */
export const firstFiles = (graph: Graph) =>
  new Set([...neededBy('app/main.ts', graph), ...neededBy('features/home/HomePage.vue', graph)])

/** The tables of pages with all that they need: small, and whatever opens comes after them. */
const isTable = (id: string, graph: Graph) => neededBy('app/routes.ts', graph).has(id)

/** The table of pages names the files of all, so no page may import it: each would get another name with every change. */
function tableFileOf(id: string, graph: Graph) {
  if (id.endsWith('/routes.ts')) return 'doors'
  return opensRooms(id, graph) ? 'openers' : 'blocks'
}
const TABLES = ['doors', 'openers', 'blocks']

/** The style sheets that `index.html` brings itself. */
const inPage: string[] = []

let files: Map<string, string> | undefined
function pageFileOf(id: string, graph: Graph) {
  files ??= pageFiles(graph, new Set([...firstFiles(graph), ...neededBy('app/routes.ts', graph)]))
  return files.get(id) ?? null
}

const isEntry = (id: string) => /index\.html|\/app\/(main|firstRoutes|ahead)\.ts$/.test(id)
/** What a room shows to others belongs to no room: who needs it would load the whole room. */
const isShown = (id: string) => /\/features\/[\w-]+\/(\w*[aA]pi|records|todos|index)\.ts$/.test(id)
const roomOf = (id: string) => /\/src\/features\/([\w-]+)\//.exec(id)?.[1]

/**
 * Into which files the app is cut. Nearly every start leads to the home tab: its page and the dashboards of all levels
 * are one file, which the browser loads beside the app's own code instead of after it. What names the files of others
 * stands apart: a changed word in a page renames its file and those few, and phones keep the rest.
 */
export const appFiles = (): Plugin => ({
  name: 'app-files',
  apply: isAppBuild,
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
                name: (id, graph) => (opensRooms(id, graph) ? 'frame' : 'start'),
                debugName: 'start and frame',
                tags: ['$initial'],
                test: (id) => !isEntry(id),
                priority: 5,
              },
              {
                name(id, graph) {
                  if (!neededBy('features/home/HomePage.vue', graph).has(id)) return null
                  return roomOf(id) === 'home' && !isShown(id) ? 'first' : 'base'
                },
                debugName: 'home tab',
                priority: 4,
              },
              {
                name: (id, graph) => (isTable(id, graph) ? tableFileOf(id, graph) : null),
                debugName: 'tables',
                priority: 4,
              },
              { name: (id, graph) => pageFileOf(id, graph), debugName: 'pages' },
            ],
          },
        },
      },
    },
  }),
  /** All files by name: the pages with what they import, which phones fetch ahead, and libraries that few pages need. */
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      // Files that belong to the first styles wait for one that has arrived with them.
      const start = Object.values(bundle).find(({ type, name }) => type === 'chunk' && name === 'start')!
      for (const file of Object.values(bundle))
        if (file.type === 'chunk')
          for (const name of inPage) file.code = file.code.replace(`"${name}"`, `"${start.fileName}"`)
      const isPage = (file: (typeof bundle)[string]) =>
        file.type === 'chunk'
          ? // The file that opens a page may hold nothing itself. Voices are recorded without a signal too.
            [file.facadeModuleId ?? '', ...file.moduleIds].some((id) =>
              /\/src\/|\/vant\/|mp3-encoder/.test(id),
            )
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
  },
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle = {} }) {
      const early = readFileSync('scripts/early.js', 'utf8')
      const trusted = createHash('sha256').update(early).digest('base64')
      // The page brings the first styles itself, below the splash screen, which waits for none.
      const styles: HtmlTagDescriptor[] = []
      const withoutStyles = html.replace(
        / *<link rel="stylesheet".* href="\/(.+)">\n/g,
        (_, name: string) => {
          const file = bundle[name]
          if (file?.type !== 'asset') throw new Error(`${name} is missing`)
          delete bundle[name]
          styles.push({ tag: 'style', children: String(file.source), injectTo: 'body' })
          inPage.push(name)
          return ''
        },
      )
      return {
        html: withoutStyles.replace("script-src 'self'", `$& 'sha256-${trusted}'`),
        tags: [
          { tag: 'script', children: early, injectTo: 'head' },
          ...styles,
          ...Object.values(bundle).flatMap((file): HtmlTagDescriptor[] => {
            if (file.type === 'asset') return []
            const href = `/${file.fileName}`
            if (['first', 'base'].includes(file.name))
              return [
                { tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href }, injectTo: 'head' },
              ]
            // The service worker keeps whatever is named here, so that a new release opens pages without a signal too.
            return TABLES.includes(file.name)
              ? [{ tag: 'meta', attrs: { name: 'pages', content: href } }]
              : []
          }),
        ],
      }
    },
  },
})
