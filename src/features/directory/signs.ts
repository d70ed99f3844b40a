/** What stands at the places of two fonts that no phone has: the boxes and ticks of forms, and the points of lists. */
const fonts = {
  Wingdings: {
    l: '●',
    n: '■',
    o: '☐',
    q: '❑',
    u: '◆',
    v: '❖',
    '§': '▪',
    '¨': '☐',
    Ø: '➢',
    à: '→',
    û: '✗',
    ü: '✓',
    ý: '☒',
    þ: '☑',
  },
  'Wingdings 2': { O: '✗', P: '✓', Q: '☒', R: '☑', S: '☒', T: '☒', '£': '☐' },
}

function signOf(character: string, font: string) {
  const signs: Record<string, string> = fonts[font.includes('Wingdings 2') ? 'Wingdings 2' : 'Wingdings']
  // Word writes a place as it is, or above all other characters.
  return signs[String.fromCharCode(character.charCodeAt(0) & 0xff)]
}

/** Writes those of a text as characters that every phone has. */
export function showSigns(text: ParentNode) {
  for (const { style, childNodes } of text.querySelectorAll('span'))
    if (style.fontFamily.includes('Wingdings'))
      for (const node of childNodes)
        if (node instanceof Text)
          node.data = node.data.replace(
            /[!-ÿ\uf020-\uf0ff]/g,
            (sign) => signOf(sign, style.fontFamily) ?? sign,
          )
}

/** The same for the points of lists, which stand in the rules of a document. */
export const withSigns = (rules: string) =>
  rules.replace(/(content: ")([\uf020-\uf0ff])([^}]*)/g, (_, start: string, sign: string, rest: string) =>
    [start, signOf(sign, rest) ?? '•', rest].join(''),
  )
