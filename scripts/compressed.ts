import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import type { Plugin } from 'vite'
import { isAppBuild } from './appFiles.ts'

const squeeze = promisify(brotliCompress)

/** As small as it can travel: too slow for a server to do at each request. */
export const compress = (content: string | Uint8Array) =>
  squeeze(content, {
    params: { [constants.BROTLI_PARAM_QUALITY]: 11, [constants.BROTLI_PARAM_SIZE_HINT]: content.length },
  })

/** Puts a compressed copy beside each built text, which servers send in its place. */
export const compressedCopies = (): Plugin => ({
  name: 'compressed-copies',
  apply: isAppBuild,
  async writeBundle({ dir = '' }, bundle) {
    const texts = Object.keys(bundle).filter((name) => /\.(html|js|css|json|wasm)$/.test(name))
    await Promise.all(
      texts.map(async (name) => {
        const path = join(dir, name)
        await writeFile(`${path}.br`, await compress(await readFile(path)))
      }),
    )
  },
})
