import type { CellObject, Range, WorkBook, WorkSheet } from '@e965/xlsx'
import { decode } from './decode'

type Library = typeof import('@e965/xlsx')

/** A sheet as whoever opens the file on a desktop sees it: without what its author has hidden. */
export interface Sheet {
  name: string
  texts: string[][]
  merged: Range[]
  /** There may be more rows in the file than were read. */
  isCut: boolean
}

/** Dates and times that a file names by a number alone: each country writes them in its own way. */
const formats: [text: string, ...ids: number[]][] = [
  ['yyyy/m/d', 14],
  ['yyyy/m/d h:mm', 22],
  ['yyyy年m月', 27, 36, 50, 52, 57],
  ['m月d日', 28, 29, 51, 53, 54, 58],
  ['m-d-yy', 30],
  ['yyyy年m月d日', 31],
  ['h时mm分', 32],
  ['h时mm分ss秒', 33],
  ['上午/下午h时mm分', 34, 55],
  ['上午/下午h时mm分ss秒', 35, 56],
]
const numbered = formats.flatMap(([text, ...ids]) =>
  ids.map((id) => [id, text.replace(/[年月日时分秒]/g, '\\$&')] as const),
)

/** Those that a desktop writes as its own country does: 长日期 and 时间 in its menu. */
const national: Record<string, string> = { '[$-F800]': 'yyyy\\年m\\月d\\日', '[$-F400]': 'h:mm:ss' }

/** The styles of a packed file say them first, so that what the file itself says counts more. */
function withFormats(styles: string) {
  const ours = numbered.map(([id, text]) => `<numFmt numFmtId="${id}" formatCode="${text}"/>`).join('')
  const own = /<(\w+:)?numFmts[^<>]*[^/<>]>/
  return own.test(styles)
    ? styles.replace(own, (start) => start + ours)
    : styles.replace(/<(\w+:)?fonts/, (next) => `<numFmts>${ours}</numFmts>${next}`)
}

/** Other systems leave it to the desktop to work a sum out: an empty cell in its place would say that there is none. */
const withSums = (cells: string) =>
  cells.replace(
    /<(\w+:)?c( [^<>]*)>(<\1f\b[^<>]*>([^<]+)<\/\1f>)(?:<\1v ?\/>|<\1v><\/\1v>)?<\/\1c>/g,
    (cell, prefix = '', about: string, formula: string, text: string) =>
      / t="str"/.test(about)
        ? cell
        : `<${prefix}c${about.replace(/ t="\w*"/, '')} t="str">${formula}<${prefix}v>=${text}</${prefix}v></${prefix}c>`,
  )

/** How workbooks of older programs begin, and texts of two bytes a character. */
const binary = [0x0900, 0x0902, 0x0904, 0x0908, 0xd0cf, 0xfffe]

function open(library: Library, bytes: Uint8Array<ArrayBuffer>, sheetRows: number): WorkBook {
  const { CFB, SSF, read } = library
  const options = { sheetRows, cellStyles: true, cellNF: true }
  const start = bytes[0]! * 256 + bytes[1]!
  if (start !== 0x504b) {
    for (const [id, text] of numbered) SSF.load(text, id)
    // What else is called a spreadsheet is a page of the web, or plain text.
    return binary.includes(start) ? read(bytes, options) : read(decode(bytes), { ...options, type: 'string' })
  }
  const parts = CFB.read(bytes, { type: 'buffer' })
  const rewrite = (part: { content: Uint8Array }, change: (text: string) => string) => {
    const text = new TextDecoder().decode(part.content)
    const changed = change(text)
    if (changed !== text) part.content = new TextEncoder().encode(changed)
  }
  const styles = CFB.find(parts, '/xl/styles.xml')
  if (styles) rewrite(styles, withFormats)
  for (const [index, path] of parts.FullPaths.entries())
    if (/\/worksheets\/[^/]+\.xml$/.test(path)) rewrite(parts.FileIndex[index], withSums)
  // Its types leave this out.
  return (library as unknown as { parse_zip: typeof read }).parse_zip(parts, options)
}

/** The library knows no Chinese days of the week. */
const weekday = ({ v }: CellObject) => '六日一二三四五'[Math.floor(Number(v)) % 7]!
function numberText(cell: CellObject, { format }: Library['SSF']) {
  const ownWay = national[String(cell.z).slice(0, 8)]
  if (ownWay) return format(ownWay, cell.v) as string
  return cell.w!.replace(/\$?(a{3,4})/i, (_, code: string) => (code.length > 3 ? '星期' : '') + weekday(cell))
}

function textsOf({ utils, SSF }: Library, sheet: WorkSheet) {
  const { '!ref': area = 'A1', ...cells } = sheet
  // Programs give whole rows and columns a colour: only those with texts count.
  const last = { r: 0, c: 0 }
  for (const address in cells) {
    const cell = cells[address] as CellObject
    if (address[0] === '!' || cell.w === '' || cell.t === 'z') continue
    if (cell.t === 'n' && cell.w) cell.w = numberText(cell, SSF)
    const { r, c } = utils.decode_cell(address)
    last.r = Math.max(last.r, r)
    last.c = Math.max(last.c, c)
  }
  const range = { s: { r: 0, c: 0 }, e: last }
  return utils.sheet_to_json<string[]>(
    { ...cells, '!ref': area },
    { header: 1, raw: false, defval: '', range },
  )
}

/** The places of the rows or columns that are not hidden. */
const shown = (all: unknown[], infos: { hidden?: boolean }[] = []) =>
  [...all.keys()].filter((place) => !infos[place]?.hidden)

/** The sheets of a file, of each its first rows. */
export async function readSheets(bytes: ArrayBuffer, sheetRows: number): Promise<Sheet[]> {
  const library = await import('@e965/xlsx')
  const { SheetNames, Sheets, Workbook } = open(library, new Uint8Array(bytes), sheetRows)
  return SheetNames.filter((_, place) => !Workbook?.Sheets?.[place]?.Hidden).map((name) => {
    const sheet = Sheets[name]!
    const all = textsOf(library, sheet)
    const [rows, columns] = [shown(all, sheet['!rows']), shown(all[0] ?? [], sheet['!cols'])]
    const texts = rows.map((row) => columns.map((column) => all[row]![column]!))

    /** How many of the places before this one are shown. */
    const before = (places: number[], place: number) => {
      const next = places.findIndex((other) => other >= place)
      return next < 0 ? places.length : next
    }
    const merged = (sheet['!merges'] ?? []).flatMap(({ s, e }) => {
      const start = { r: before(rows, s.r), c: before(columns, s.c) }
      const end = { r: before(rows, e.r + 1) - 1, c: before(columns, e.c + 1) - 1 }
      if (end.r < start.r || end.c < start.c) return []
      // Its text may stand in a hidden part.
      texts[start.r]![start.c] = all[s.r]![s.c]!
      return { s: start, e: end }
    })
    const isCut = library.utils.decode_range(sheet['!ref'] ?? 'A1').e.r + 1 >= sheetRows
    return { name, texts, merged, isCut }
  })
}
