/*
 * Provides the demo documents, each with a file name, a type and a function that builds its body
 * when called. The PDF and the rich text are written out by hand here, the Word file and the
 * spreadsheet come from the office writers, and the minutes are plain text. All of them draw on
 * the same few lines or on the table of duties.
 */
import { docx, xlsx } from './officeFiles'

const title = '关于做好汛期群众安全工作的通知'
const lines = [
  '各乡镇综治中心、各村（社区）：',
  '近期降雨增多，请各单位做好以下工作：',
  '一、网格员每日巡查沿河住户和地质灾害点，发现隐患立即上报。',
  '二、对独居老人和行动不便的群众逐户上门，落实转移联系人。',
  '三、值班人员保持电话畅通，重大情况一小时内报县综治中心。',
  '松岭县综治中心',
]

/**
 * The first row is the header. Its length also decides how many columns the spreadsheet's title
 * spans.
 */
const duties = [
  ['乡镇', '责任人', '巡查点位', '每日巡查次数', '值班电话'],
  ['云溪乡', '李志远', '沿河住户32户、滑坡隐患点4处', '2', '0990-6210001'],
  ['白杨镇', '周建国', '水库大坝1处、低洼集镇2片', '3', '0990-6210002'],
  ['双河镇', '杨丽', '漫水桥5座、沿河学校1所', '3', '0990-6210003'],
  ['茶林乡', '陈静', '山洪沟6条', '2', '0990-6210004'],
]

/** Text in the way that both formats below write it: the number of each character. */
const hex = (text: string) =>
  [...text].map((letter) => letter.codePointAt(0)!.toString(16).padStart(4, '0')).join('')

/** A page holds so many lines. */
const PAGE = 20

/**
 * Positions and lengths in a PDF count bytes, while this code counts characters. The two agree
 * only because everything written is ASCII, with the text turned into hex digits; a raw Chinese
 * character would put every later offset out.
 */
export function pdf(title: string, lines: string[]) {
  const write = (text: string, size: number, x: number, y: number) =>
    `BT /F1 ${size} Tf ${x} ${y} Td <${hex(text)}> Tj ET`
  // Without lines there is still one page, and 41 lines make three. Only the first page has the
  // title, centred on a width of 595: ten characters of size 20 start at 197.5, and long titles no
  // further left than 40. Lines go down by 30 from 690, so the twentieth stands at 120.
  const pages = Array.from({ length: Math.ceil(lines.length / PAGE) || 1 }, (_, page) =>
    [
      ...(page ? [] : [write(title, 20, Math.max(40, (595 - title.length * 20) / 2), 740)]),
      ...lines.slice(page * PAGE, (page + 1) * PAGE).map((text, at) => write(text, 13, 60, 690 - at * 30)),
    ].join('\n'),
  )
  // Five fixed objects come first, then two for each page: the first page is object 6 with its
  // contents in 7, the second 8 with 9.
  const kids = pages.map((_, page) => `${6 + page * 2} 0 R`).join(' ')
  // An object's number is its place in this list plus one, and references such as "4 0 R" rely on
  // it. Inserting one means renumbering those after it.
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Kids[${kids}]/Count ${pages.length}>>`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[4 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>/FontDescriptor 5 0 R/DW 1000>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[0 -120 1000 880]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 80>>',
    ...pages.flatMap((page, index) => [
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents ${7 + index * 2} 0 R/Resources<</Font<</F1 3 0 R>>>>>>`,
      `<</Length ${page.length}>>stream\n${page}\nendstream`,
    ]),
  ]
  let file = '%PDF-1.4\n'
  const offsets = objects.map((object, index) => {
    // Must be read before the object is appended, so that it points to the object's beginning.
    const offset = file.length
    file += `${index + 1} 0 obj${object}endobj\n`
    // An entry of this table has to be exactly 20 bytes long, which is why a space stands before
    // the line break.
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  const table = file.length
  // The size is one more than the number of objects because entry 0, the head of the free list,
  // counts too.
  return `${file}xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${table}\n%%EOF`
}

/** Rich text, which office programs open as a document of their own. */
function doc() {
  // Writes each character as its decimal code; the question mark is what readers without Unicode
  // support show instead.
  const write = (text: string) => [...text].map((letter) => `\\u${letter.codePointAt(0)}?`).join('')
  const body = lines.map((text) => `\\pard\\fs28 ${write(text)}\\par`).join('\n')
  return `{\\rtf1\\ansi\\ansicpg936\n\\pard\\qc\\b\\fs36 ${write(title)}\\b0\\par\n${body}}`
}

/** The demo documents by file id. */
export const documents: Record<
  string,
  { fileName: string; type: string; body: () => string | Uint8Array<ArrayBuffer> }
> = {
  'document-notice': { fileName: `${title}.pdf`, type: 'application/pdf', body: () => pdf(title, lines) },
  'document-draft': { fileName: `${title}（征求意见稿）.doc`, type: 'application/msword', body: doc },
  'document-minutes': {
    fileName: '会议纪要.txt',
    type: 'text/plain; charset=utf-8',
    body: () => [title, '', ...lines].join('\n'),
  },
  'document-plan': {
    fileName: '汛期巡查工作方案.docx',
    type: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    body: () => docx('汛期巡查工作方案', lines, duties),
  },
  'document-duties': {
    fileName: '汛期巡查责任表.xlsx',
    type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    body: () => xlsx('松岭县汛期巡查责任表', duties),
  },
}
