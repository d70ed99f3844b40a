import { randomUUID } from 'node:crypto'
import { readdirSync, readFileSync, statSync } from 'node:fs'
import { mkdir, readFile, rename, rm, utimes, writeFile } from 'node:fs/promises'
import { dirname, join, relative } from 'node:path'
import type { Plugin } from 'vite'
import { isAppBuild } from './appFiles.ts'
import { compress } from './compressed.ts'

/** Milliseconds for which open apps still ask for the files of a release after the next one has taken its place. */
const WEEK = 7 * 86_400_000

const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => relative(folder, join(parentPath, name)))

/** What the release that is served by now has among its assets, also the small copies. */
function servedAssets(folder: string) {
  try {
    const text = readFileSync(join(folder, 'pages.json'), 'utf8')
    return (name: string) => text.includes(`"/${name.replace(/\.br$/, '')}"`)
  } catch {
    // The first release follows none.
    return () => false
  }
}

/**
 * A server hands the folder out while the next release is built. So that whoever asks gets each file whole, the release
 * is made beside it, with a small copy of each text; then its files take their places, last the page that names them.
 * Those of earlier releases go a week after they were replaced, or at once with `--emptyOutDir`.
 */
export function release(): Plugin {
  let folder = ''
  let next = ''
  let isAlone = false
  return {
    name: 'release',
    apply: isAppBuild,
    config({ build = {} }) {
      folder = build.outDir!
      // Inside, since a file keeps whole only where it moves within one disk; and apart from another build's.
      next = join(folder, `.next-${randomUUID()}`)
      isAlone = Boolean(build.emptyOutDir)
      return { build: { outDir: next, emptyOutDir: true } }
    },
    writeBundle: {
      order: 'post',
      sequential: true,
      async handler({ dir = '' }, bundle) {
        const texts = Object.keys(bundle).filter((name) => /\.(html|js|css|json|wasm)$/.test(name))
        await Promise.all(
          texts.map(async (name) => {
            const path = join(dir, name)
            await writeFile(`${path}.br`, await compress(await readFile(path)))
          }),
        )

        // First of all, since a build may be interrupted: the week of the former release begins now.
        const now = new Date()
        for (const name of filesIn(folder).filter(servedAssets(folder)))
          await utimes(join(folder, name), now, now)

        const built = filesIn(dir)
        const isPage = (name: string) => name.startsWith('index.html')
        for (const name of [...built.filter((name) => !isPage(name)), ...built.filter(isPage)]) {
          await mkdir(dirname(join(folder, name)), { recursive: true })
          await rename(join(dir, name), join(folder, name))
        }

        // Those of another build that runs at the same time may have moved on by now.
        const age = (name: string) =>
          +now - (statSync(join(folder, name), { throwIfNoEntry: false })?.mtimeMs ?? +now)
        const isOver = (name: string) => isAlone || (/^(assets\/|\.next-)/.test(name) && age(name) > WEEK)
        for (const name of filesIn(folder).filter((name) => !built.includes(name) && isOver(name)))
          await rm(join(folder, name), { force: true })
      },
    },
    // Also after a failure, such as a full disk.
    closeBundle: () => rm(next, { recursive: true, force: true }),
  }
}
