/** As large as the user has set it on the phone: written in pixels, text is its share of the phone's own size. */
const isText = /^font$|font-size|line-height/
const scaled = (value: string) => value.replace(/([\d.]+)px/g, (_, pixels: string) => `${+pixels / 16}rem`)

/** For style sheets. */
export const textSizes = {
  postcssPlugin: 'text-sizes',
  Declaration(declaration: { prop: string; value: string }) {
    if (isText.test(declaration.prop) && declaration.value.includes('px'))
      declaration.value = scaled(declaration.value)
  },
}

/** For the classes of templates. */
export function scaleText({ entries }: { entries: [string, string | number | undefined, ...unknown[]][] }) {
  for (const entry of entries) if (isText.test(entry[0])) entry[1] = scaled(String(entry[1]))
}
