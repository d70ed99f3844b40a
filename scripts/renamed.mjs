import { existsSync } from 'node:fs'
import { build } from 'vite'

/** Prints how many files phones fetch anew after a word of one page has changed since the last build. */
const page = 'src/features/grids/GridList.vue'
const changedWord = {
  name: 'changed-word',
  enforce: 'pre',
  transform: (code, id) => (id.endsWith(page) ? code.replace('<template>', '<template>字') : undefined),
}
const { output } = await build({ logLevel: 'error', build: { write: false }, plugins: [changedWord] })
const renamed = output.filter(({ fileName }) => !existsSync(`dist/app/${fileName}`)).length
if (!renamed) throw new Error(`the app does not show ${page} any more`)
console.log(renamed)
