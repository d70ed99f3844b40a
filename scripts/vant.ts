import { VantResolver } from '@vant/auto-import-resolver'
import type { ComponentInfo } from 'unplugin-vue-components'
import Components from 'unplugin-vue-components/vite'
import type { Plugin } from 'vite'

// Tests take Vant as it is, without styles, which saves compiling the whole library.
const vant = VantResolver({ importStyle: !process.env.VITEST })

const lateParts = ['VanPickerGroup', 'VanTimePicker', 'VanSignature']

/** Vant's components are loaded where a template names them; src/vant.d.ts holds their types. */
export const vantComponents = () =>
  Components({
    dts: false,
    dirs: [],
    resolvers: [
      {
        type: 'component',
        async resolve(name) {
          const found = (await vant.resolve(name)) as ComponentInfo | undefined
          // The built app has to know which parts a page needs: from the whole library it seems to need all.
          if (!found || process.env.NODE_ENV !== 'production') return found
          if (lateParts.includes(name)) return { name, from: '@/ui/lateParts' }
          const folder = name.replace(/^Van/, '').replace(/\B[A-Z]/g, '-$&')
          return { ...found, from: `vant/es/${folder.toLowerCase()}/index.mjs` }
        },
      },
    ],
  })

const KEY = "Symbol.for('van-picker-group')"
/**
 * A picker asks whether it stands in a group: for that name alone every date field would bring tabs and carousel along.
 *
 * A popup holds every finger, so that the page below doesn't scroll. Ours doesn't anyway, and what was enlarged or lies behind
 * a keyboard could not be moved into sight.
 */
const changes: [file: RegExp, from: RegExp, to: string][] = [
  [/picker\/Picker\.mjs$/, /import \{ PICKER_GROUP_KEY \} from "[^"]+"/, `const PICKER_GROUP_KEY = ${KEY}`],
  [/picker-group\/PickerGroup\.mjs$/, /(?<=PICKER_GROUP_KEY = )Symbol\(name\)/, KEY],
  [/(popup\/shared|overlay\/Overlay)\.mjs$/, /(?<=lockScroll: )truthProp/, 'Boolean'],
]

export const changedVant = (): Plugin => ({
  name: 'changed-vant',
  apply: 'build',
  transform(code, id) {
    const change = changes.find(([file]) => file.test(id))
    if (!change) return undefined
    const [, from, to] = change
    if (!from.test(code)) this.error(`Vant has no ${from} in ${id} now`)
    return { code: code.replace(from, to), map: null }
  },
})
