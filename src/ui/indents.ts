const sides = ['marginLeft', 'marginRight', 'marginInlineStart', 'marginInlineEnd', 'paddingLeft'] as const

/** In a table it is no share of the cell: without that, the cell would be too narrow for its text. */
const MOST = 'var(--most-indent, 40%)'

/**
 * Letters set their issuer and date far to the right, for a sheet of paper: as far as that, a phone has no room left. And
 * nothing begins before the edge.
 */
export function narrowIndents(text: ParentNode) {
  for (const { style } of text.querySelectorAll<HTMLElement>('[style]')) {
    for (const side of sides) if (parseFloat(style[side])) style[side] = `clamp(0px, ${style[side]}, ${MOST})`
    if (parseFloat(style.textIndent) > 0) style.textIndent = `min(${style.textIndent}, ${MOST})`
  }
}

/** The same for the rules of a document. */
export const withNarrowIndents = (rules: string) =>
  rules.replace(/(margin-inline-\w+|text-indent): (\d[^;]*)/g, `$1: min($2, ${MOST})`)
