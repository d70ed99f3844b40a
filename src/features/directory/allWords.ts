import JSZip from 'jszip'

/** What may stand around words: fields, rows to fill in, what somebody has added or moved. */
const COVERS = ['sdt', 'sdtContent', 'customXml', 'smartTag', 'fldSimple', 'ins', 'moveTo', 'dir', 'bdo']

/** Long tables take seconds to be read and written: a part without any of these stays as it is. */
const isConcerned = new RegExp(`[<:](?:altChunk|txbxContent|ruby|${COVERS.join('|')})\\b`)

const all = (part: Document | Element, name: string) => [...part.getElementsByTagNameNS('*', name)]

function around(element: Element, ...names: string[]) {
  let outer = element.parentElement
  while (outer && !names.includes(outer.localName)) outer = outer.parentElement
  return outer
}

/** Whether words in a box stand on a colour of their own cell, line or run: that one stays. */
const hasGround = (words: Element, box: Element) =>
  all(box, 'shd').some(
    (shade) =>
      /^(?!f{6})[\da-f]{6}$/i.test(shade.getAttribute(`${shade.prefix}:fill`) ?? '') &&
      shade.parentElement!.parentElement!.contains(words),
  )

/** Boxes and charts have their places on a sheet of paper: here their words follow the paragraph that they belong to. */
function openBoxes(part: Document) {
  // A box that was deleted or moved away would be read as if it still stood there.
  for (const gone of [...all(part, 'del'), ...all(part, 'moveFrom')]) gone.remove()

  // Each drawing is there a second time, for older programs.
  for (const both of all(part, 'AlternateContent')) {
    const [drawing] = both.children
    if (drawing && all(drawing, 'txbxContent').length) both.replaceWith(...drawing.childNodes)
  }

  const boxes = all(part, 'txbxContent').reverse()
  for (const box of boxes) {
    // White words stood on a colour that is gone.
    for (const colour of all(box, 'color')) {
      const isWhite = [...colour.attributes].some(({ value }) => /^f{6}$/i.test(value))
      if (isWhite && !hasGround(colour, box)) colour.remove()
    }
    around(box, 'p')?.after(...box.childNodes)
  }
  for (const box of boxes) around(box, 'drawing', 'pict')?.remove()
}

/**
 * A Word file of which all words can be read: the library leaves out much of what stands in boxes, in fields and in forms,
 * and whoever signs a document would not know what it says there.
 */
export async function withAllWords(file: Blob) {
  const parts = await JSZip.loadAsync(file)
  for (const { name } of parts.file(/\.xml$/)) {
    const text = await parts.file(name)!.async('string')
    if (!isConcerned.test(text)) continue
    const part = new DOMParser().parseFromString(text.replace(/^[^<]*<\?.*?\?>/, ''), 'application/xml')
    if (all(part, 'parsererror').length) continue
    // What lies in there would run as a part of the app: other apps show it.
    if (all(part, 'altChunk').length) throw new Error('another document lies in this one')
    openBoxes(part)
    for (const cover of COVERS.flatMap((cover) => all(part, cover))) {
      while (cover.firstChild) cover.before(cover.firstChild)
      cover.remove()
    }
    for (const spoken of all(part, 'ruby'))
      spoken.replaceWith(...all(spoken, 'rubyBase').flatMap((base) => all(base, 't')))
    parts.file(name, new XMLSerializer().serializeToString(part))
  }
  return parts.generateAsync({ type: 'blob' })
}
