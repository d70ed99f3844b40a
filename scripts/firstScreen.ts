import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import type { Plugin } from 'vite'
import { isAppBuild } from './appFiles.ts'
import { compress } from './compressed.ts'

/**
 * Kilobytes that travel before the first screen; what the backends answer until then comes on top, and so do the settings
 * of who builds it, such as addresses and keys: no code can do without them.
 */
const LIMIT = 98

/** The sources of the last build that kept to the limit, with their sizes. */
const MEMORY = '.cache/first-screen.json'
function remembered(memory: string): Record<string, number> | undefined {
  try {
    return JSON.parse(readFileSync(memory, 'utf8')) as Record<string, number>
  } catch {
    return undefined
  }
}

const sizeOf = async (content: string | Uint8Array) => (await compress(content)).length / 1024

/** On a weak signal every 50 KB are a second, so a build that lets more than the limit into the start fails. */
export const firstScreen = (limit = LIMIT): Plugin => ({
  name: 'first-screen',
  apply: isAppBuild,
  generateBundle: {
    order: 'post',
    async handler(_, bundle) {
      const page = bundle['index.html']
      if (page?.type !== 'asset') throw new Error('the build has no index.html')
      const html = String(page.source)
      const files = [...html.matchAll(/(?:src|href)="\/(assets\/[^"]+)"/g)].map(([, path]) => bundle[path!]!)

      const sources: Record<string, number> = {}
      let total = await sizeOf(html)
      for (const file of files) {
        total += await sizeOf(file.type === 'chunk' ? file.code : file.source)
        if (file.type === 'asset') continue
        for (const [id, { renderedLength }] of Object.entries(file.modules)) {
          const name = id.replace(`${process.cwd()}/`, '').replace(/\?.*/, '')
          sources[name] = (sources[name] ?? 0) + renderedLength
        }
      }
      const { env, root } = this.environment.config
      const settings = Object.entries(env).filter(([name]) => name.startsWith('VITE_'))
      const most = limit + (await sizeOf(settings.join('\n')))
      const memory = join(root, MEMORY)
      if (total <= most) {
        mkdirSync(dirname(memory), { recursive: true })
        writeFileSync(memory, JSON.stringify(sources))
        return
      }
      const known = remembered(memory)
      const grown = Object.entries(sources)
        .map(([name, size]) => ({ name, size, more: size - (known?.[name] ?? 0) }))
        .filter(({ more }) => more > 0)
        .sort((a, b) => b.more - a.more)
        .slice(0, 20)
        .map(({ name, size, more }) => `  ${name} (${more === size ? 'new' : 'grown'}, ${more} characters)`)
      this.error(
        `${total.toFixed(1)} KB travel before the first screen, ${most.toFixed(1)} at most. ` +
          `${known ? 'Since the last build that kept to it' : 'What is in it'}:\n${grown.join('\n')}\n` +
          'Load what the home tab can do without by import(), or import it from a smaller file.',
      )
    },
  },
})
