import { icons as set } from '@iconify-json/ph'
import { readdirSync, readFileSync } from 'node:fs'
import svg2ttf from 'svg2ttf'
import svgpath from 'svgpath'
import type { Preset } from 'unocss'
import type { Plugin } from 'vite'
import { compress } from 'wawoff2'
import { firstFiles } from './appFiles.ts'

/**
 * The icons of the app are one small font of those that it names. As pictures, each would cost the browser a hidden
 * document, which a cheap phone feels.
 */
const names = Object.keys(set.icons).filter((name) => !/-(bold|light|thin|duotone)$/.test(name))
const places = new Map(names.map((name, index) => [name, 0xe000 + index]))
const glyphOf = (name: string) => `\\${places.get(name)!.toString(16)}`
/** Nobody reads it out; older browsers know only the first half and ignore this. */
const contentOf = (name: string) => `"${glyphOf(name)}" / ""`

/** Vant brings a font of its own; the few icons that its parts show come from ours. */
const vantIcons = {
  arrow: 'caret-right',
  'arrow-left': 'caret-left',
  'arrow-up': 'caret-up',
  'arrow-down': 'caret-down',
  success: 'check',
  checked: 'check-circle-fill',
  cross: 'x',
  search: 'magnifying-glass',
  clear: 'x-circle-fill',
  photo: 'image',
  'photo-fail': 'image-broken',
}
const vantStyle = `.van-icon{position:relative;display:inline-block;font:normal 14px/1 ph;font-size:inherit}
.van-icon:before{display:inline-block}
${Object.entries(vantIcons)
  .map(([vant, name]) => `.van-icon-${vant}:before{content:"${glyphOf(name)}";content:${contentOf(name)}}`)
  .join('\n')}
.van-icon__image{display:block;width:1em;height:1em;object-fit:contain}`

/** The icons that the given files name. */
const namedIn = (files: Iterable<string>) =>
  [...files]
    .filter((file) => /^[^?]+\.(vue|ts)$/.test(file))
    .flatMap((file) => [...readFileSync(file, 'utf8').matchAll(/i-ph-([a-z0-9-]+)/g)])
    .map(([, name]) => name!)
    .filter((name) => places.has(name))

const allIcons = () =>
  new Set([
    ...Object.values(vantIcons),
    ...namedIn(readdirSync('src', { recursive: true, encoding: 'utf8' }).map((file) => `src/${file}`)),
  ])

async function draw(wanted: Iterable<string>) {
  const glyphs = [...wanted].sort().map((name) => {
    // Each path begins anew, whatever the one before it ended with.
    const paths = [...set.icons[name]!.body.matchAll(/ d="([^"]+)"/g)].map(([, path]) => svgpath(path!).abs())
    // Fonts count upwards from the line that letters stand on.
    const drawn = svgpath(paths.join('')).unarc().abs().scale(1, -1).translate(0, 224).round(1)
    return `<glyph unicode="&#x${places.get(name)!.toString(16)};" horiz-adv-x="256" d="${drawn}"/>`
  })
  const font = svg2ttf(
    `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="ph" horiz-adv-x="256">
    <font-face font-family="ph" units-per-em="256" ascent="224" descent="-32"/>${glyphs.join('')}</font></defs></svg>`,
    { ts: 0 },
  )
  return Buffer.from(await compress(Buffer.from(font.buffer)))
}

/** The classes `i-ph-…`. */
export const presetIconFont = (): Preset => ({
  name: 'icon-font',
  layers: { icons: -30 },
  rules: [
    [
      /^i-ph-([a-z0-9-]+)$/,
      function* ([, name], { symbols }) {
        if (!places.has(name!)) return
        yield {
          'font-family': 'ph',
          'font-style': 'normal',
          'font-weight': 400,
          'line-height': 1,
          display: 'inline-block',
          // Phones that enlarge the text enlarge the icon, but not an em.
          'min-width': '1em',
          'min-height': '1em',
          'vertical-align': '-0.125em',
          'flex-shrink': 0,
          'text-align': 'center',
          // A phone that enlarges texts would draw the icon past its box.
          '-webkit-text-size-adjust': 'none',
          'text-size-adjust': 'none',
        }
        yield [
          [symbols.selector, (selector: string) => `${selector}::before`],
          ['content', `"${glyphOf(name!)}"`],
          ['content', contentOf(name!)],
        ] as never
      },
      { layer: 'icons' },
    ],
  ],
})

const FONT = '/icons.woff2'

/** A face that the browser loads once it needs one of its icons. */
const face = (url: string, range = '') =>
  `@font-face{font-family:ph;src:url(${url}) format("woff2")${range && `;unicode-range:${range}`}}`

export const iconFont = (): Plugin => {
  let isApp = false
  let atStart: string[] = []
  return {
    name: 'icon-font',
    enforce: 'pre',
    configResolved: ({ command, build }) => void (isApp = command === 'build' && !build.ssr && !build.lib),
    // The first screen waits for its own icons only.
    async buildEnd(error) {
      if (error || !isApp) return
      const wanted = allIcons()
      atStart = [...new Set(namedIn(firstFiles(this)))].sort()
      for (const name of atStart) wanted.delete(name)
      this.emitFile({ type: 'asset', name: 'icons.woff2', source: await draw(atStart) })
      this.emitFile({ type: 'asset', name: 'other-icons.woff2', source: await draw(wanted) })
    },
    load: (id) => (/vant\/es\/icon\/index\.css$/.test(id) ? vantStyle : undefined),
    configureServer(server) {
      server.middlewares.use(FONT, (_, response) => {
        void draw(allIcons()).then((font) => response.setHeader('Content-Type', 'font/woff2').end(font))
      })
    },
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle }) {
        if (!bundle) return [{ tag: 'style', children: face(FONT) }]
        const [first, others] = ['icons', 'other-icons'].map((name) =>
          Object.keys(bundle).find((file) => file.startsWith(`assets/${name}-`))!,
        )
        const font = bundle[first!]
        if (font?.type !== 'asset') throw new Error('the first icons are missing')
        delete bundle[first!]
        const inline = `data:font/woff2;base64,${Buffer.from(font.source).toString('base64')}`
        const range = atStart.map((name) => `U+${places.get(name)!.toString(16)}`).join()
        return [
          // Of two faces for an icon the last one counts.
          { tag: 'style', children: face(`/${others}`) + face(inline, range), injectTo: 'body' },
        ]
      },
    },
  }
}
