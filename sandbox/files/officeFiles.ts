/*
 * Writes Word and Excel files by hand. Both formats are zip archives of XML parts, so each writer
 * builds its parts as text and has them packed into one byte array. A part's path appears as a key
 * of the archive, in the list of content types and as the target of a relation, and these must
 * agree or office programs won't find it.
 */
import { crc32 } from 'node:zlib'

const encode = (text: string) => new TextEncoder().encode(text)

function record(signature: number, ...fields: [value: number, bytes: 2 | 4][]) {
  const all: [number, number][] = [[signature, 4], ...fields]
  // Writes each number with its lowest byte first, as zip wants it: 0x04034b50 becomes 50 4b 03
  // 04. Bits beyond the given width are dropped.
  return all.flatMap(([value, bytes]) =>
    Array.from({ length: bytes }, (_, index) => (value >>> (8 * index)) & 255),
  )
}

/** An archive of texts, stored as they are. */
function zip(texts: Record<string, string>) {
  // Collects the entries with their contents, while the list below it collects the directory that
  // follows them in the archive.
  const files: number[] = []
  const index: number[] = []
  for (const [path, text] of Object.entries(texts)) {
    // Encoded before anything is measured, because the headers count bytes: a Chinese character is
    // one letter but three bytes in UTF-8.
    const [name, body] = [encode(path), encode(text)]
    // The fields that an entry's header and its directory record have in common. Method 0 means
    // stored without compression, so both sizes are the same; 33 is the date 1 January 1980, the
    // earliest that zip can express.
    const about: [number, 2 | 4][] = [
      ...([20, 0, 0, 0, 33].map((value) => [value, 2]) as [number, 2][]),
      ...([crc32(body), body.length, body.length].map((value) => [value, 4]) as [number, 4][]),
      ...([name.length, 0].map((value) => [value, 2]) as [number, 2][]),
    ]
    // Has to run before the entry is appended: files.length is then the offset at which its header
    // will begin, 0 for the first.
    index.push(
      ...record(0x02014b50, [20, 2], ...about, [0, 2], [0, 2], [0, 2], [0, 4], [files.length, 4]),
      ...name,
    )
    files.push(...record(0x04034b50, ...about), ...name, ...body)
  }
  const count = Object.keys(texts).length
  // The directory starts right behind the entries, so the length of the entries is also its
  // offset.
  const end = record(0x06054b50, [0, 4], [count, 2], [count, 2], [index.length, 4], [files.length, 4], [0, 2])
  return new Uint8Array([...files, ...index, ...end])
}

/**
 * The declaration has to be the very first thing in a part, so this wraps the finished text.
 */
const xml = (text: string) => `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>${text}`
const office = 'http://schemas.openxmlformats.org'
/**
 * Ids follow the order of the targets, starting at rId1; the workbook below refers to its sheet by
 * that id.
 */
const relations = (...targets: [type: string, target: string][]) =>
  xml(
    `<Relationships xmlns="${office}/package/2006/relationships">${targets
      .map(
        ([type, target], index) =>
          `<Relationship Id="rId${index + 1}" Type="${office}/officeDocument/2006/relationships/${type}" Target="${target}"/>`,
      )
      .join('')}</Relationships>`,
  )
/**
 * Keys are paths as in the archive, without a leading slash; the slash required here is added.
 */
const contents = (parts: Record<string, string>) =>
  xml(
    `<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/>${Object.entries(
      parts,
    )
      .map(
        ([part, type]) =>
          `<Override PartName="/${part}" ContentType="application/vnd.openxmlformats-officedocument.${type}+xml"/>`,
      )
      .join('')}</Types>`,
  )

/** A Word file with a title, paragraphs and a table. */
export function docx(title: string, lines: string[], table: string[][]) {
  const run = (text: string, size: number) =>
    `<w:r><w:rPr><w:sz w:val="${size}"/></w:rPr><w:t>${text}</w:t></w:r>`
  const border = ['top', 'left', 'bottom', 'right', 'insideH', 'insideV']
    .map((side) => `<w:${side} w:val="single" w:sz="4" w:color="808080"/>`)
    .join('')
  // Word requires a paragraph in each cell, even for an empty text.
  const cells = (row: string[]) =>
    row.map((text) => `<w:tc><w:tcPr/><w:p>${run(text, 24)}</w:p></w:tc>`).join('')
  return zip({
    '[Content_Types].xml': contents({ 'word/document.xml': 'wordprocessingml.document.main' }),
    '_rels/.rels': relations(['officeDocument', 'word/document.xml']),
    'word/document.xml': xml(
      `<w:document xmlns:w="${office}/wordprocessingml/2006/main"><w:body><w:p><w:pPr><w:jc w:val="center"/></w:pPr>${run(title, 40)}</w:p>${lines
        .map((text) => `<w:p><w:pPr><w:spacing w:line="480"/></w:pPr>${run(text, 30)}</w:p>`)
        .join(
          '',
        )}<w:tbl><w:tblPr><w:tblW w:w="0" w:type="auto"/><w:tblBorders>${border}</w:tblBorders></w:tblPr>${table
        .map((row) => `<w:tr>${cells(row)}</w:tr>`)
        .join('')}</w:tbl><w:sectPr/></w:body></w:document>`,
    ),
  })
}

/** A spreadsheet with one table below its title. */
export function xlsx(title: string, table: string[][]) {
  // The text stands in the cell itself, so the file needs no part for shared strings. Figures such
  // as '2' stay text too.
  const cell = (text: string) => `<c t="inlineStr"><is><t>${text}</t></is></c>`
  // The title takes row 1, which puts the table's header in row 2.
  const rows = [[title], ...table].map((row) => `<row>${row.map(cell).join('')}</row>`).join('')
  // The title is merged over the width of the table's first row, which must exist: five columns
  // give 64 + 5 = 69, the letter E, so A1:E1. One letter reaches up to 26 columns.
  return zip({
    '[Content_Types].xml': contents({
      'xl/workbook.xml': 'spreadsheetml.sheet.main',
      'xl/worksheets/sheet1.xml': 'spreadsheetml.worksheet',
    }),
    '_rels/.rels': relations(['officeDocument', 'xl/workbook.xml']),
    'xl/_rels/workbook.xml.rels': relations(['worksheet', 'worksheets/sheet1.xml']),
    'xl/workbook.xml': xml(
      `<workbook xmlns="${office}/spreadsheetml/2006/main" xmlns:r="${office}/officeDocument/2006/relationships"><sheets><sheet name="责任表" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    ),
    'xl/worksheets/sheet1.xml': xml(
      `<worksheet xmlns="${office}/spreadsheetml/2006/main"><sheetData>${rows}</sheetData><mergeCells count="1"><mergeCell ref="A1:${String.fromCharCode(64 + table[0]!.length)}1"/></mergeCells></worksheet>`,
    ),
  })
}
