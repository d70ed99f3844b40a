/*
 * Drives the whole app to check how attachments, kept files and web links are shown, or handed on
 * to another app where the reader cannot show them. A test either keeps a file in `localFiles` and
 * opens the reader with its id as `path`, or calls `openAttachment`, which looks for a kept copy
 * before it fetches one. Faults of the backend come from `trouble`, those of the phone from spies
 * on browser prototypes. Such spies reach all code of the page, so a test restores them as soon as
 * their part is played.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import JSZip from 'jszip'
import { beforeEach, expect, test, vi } from 'vitest'
import { openApp, trouble } from '@test/app'
import { fileStores } from '@/backend/files'
import { localFiles } from '@/kit/localFiles'
import { goBack, openPage, pressBack, topPage } from '@/kit/pages'
import { openAttachment, rememberFile } from '@/ui/openAttachment'
import { openLink } from '@/ui/openLink'
import { showSigns } from './signs'

const READER = '/pages/common/plugin_android_reader'

// Several tests open `document-minutes` and count requests: a copy kept by an earlier test would
// spoil the count.
beforeEach(localFiles.clear)

/** The phone has lost the next file that the app looks at. */
function loseFile() {
  // It can do nothing but reject `arrayBuffer`, with the error that a browser gives for a file
  // whose bytes are gone.
  const lost = { arrayBuffer: () => Promise.reject(new DOMException('', 'NotFoundError')) } as Blob
  // One call of `slice` gets the lost blob and later ones reach the real method, so a second
  // reading succeeds. The spy is handed out for the test to restore.
  return vi.spyOn(Blob.prototype, 'slice').mockReturnValueOnce(lost)
}

test('a document is fetched once, and again when it had not arrived', async () => {
  const { world } = openApp('/pages/my/changePassword')
  const minutes = { id: 'document-minutes', name: '会议纪要.txt' }
  const download = { row: { name: `${fileStores.governance.download}:fileId` } }
  // The 502 meets a single request: the second opening below gets the document.
  trouble(world, download, { status: 502 })
  await openAttachment(minutes)
  await screen.findByText('失败请重新下载')

  await openAttachment(minutes)
  await screen.findByText(/各乡镇综治中心/)
  await screen.findByRole('heading', { name: '会议纪要.txt' })
  goBack()
  // Watched only from here on, when the document has arrived, so that a single request of whatever
  // kind fails the test.
  const fetched = vi.spyOn(globalThis, 'fetch')
  await openAttachment(minutes)
  expect(fetched).not.toHaveBeenCalled()
})

test('a slow document is fetched once for two taps, and one that was just stored from here not at all', async () => {
  openApp('/pages/my/changePassword')
  const asked = vi.spyOn(globalThis, 'fetch')
  // The app may fetch other things meanwhile, so only addresses of downloads count.
  const downloads = () => asked.mock.calls.filter(([url]) => String(url).includes('/download/'))
  const minutes = { id: 'document-minutes', name: '会议纪要.txt' }
  // Both calls start before either has an answer, so the second has to join the download of the
  // first.
  await Promise.all([openAttachment(minutes), openAttachment(minutes)])
  await screen.findByText(/各乡镇综治中心/)
  expect(downloads()).toHaveLength(1)

  // The id ties the file to the later opening: `stored` is found on the phone, and the count stays
  // at the one download from above.
  rememberFile(new File(['昨日走访记录'], '记录.txt'), 'stored')
  await openAttachment({ id: 'stored', name: '记录.txt' })
  await screen.findByText('昨日走访记录')
  expect(downloads()).toHaveLength(1)
})

test('back gives up waiting for a slow document, and leaves its user where he is', async () => {
  const { world } = openApp('/pages/my/changePassword')
  const page = topPage()!
  trouble(world, { row: { name: `${fileStores.governance.download}:fileId` } }, { delay: 100 })
  // Not awaited, because the test has to press back while the answer is still 100 ms away.
  const opened = openAttachment({ id: 'document-minutes', name: '会议纪要.txt' })
  expect(page.masks).toHaveLength(1)
  pressBack()
  expect(page.masks).toHaveLength(0)
  // Giving up must settle the promise without an error, and neither open the reader nor leave a
  // mask behind.
  await opened
  expect([topPage(), page.masks.length]).toEqual([page, 0])

  // A download that was given up must not stand in the way of the next try.
  await openAttachment({ id: 'document-minutes', name: '会议纪要.txt' })
  await screen.findByText(/各乡镇综治中心/)
})

test('texts of older programs can be read, and a missing name is none', async () => {
  // 通知书 in GBK.
  await localFiles.keep('old', 'a/b:c.txt', new Blob([new Uint8Array([0xcd, 0xa8, 0xd6, 0xaa, 0xca, 0xe9])]))
  // The folder before the slash is dropped, and the colon becomes an underscore.
  expect((await localFiles.find('old'))!.name).toBe('b_c.txt')
  // A missing name arrives in the address as the word `undefined`. It must not become the heading,
  // which falls back to the title of the route.
  openApp(`${READER}?path=old&fileName=undefined`)
  await screen.findByText('通知书')
  await screen.findByRole('heading', { name: '文档预览' })
})

test('other kinds are handed on, and a file that is gone is said to be', async () => {
  await localFiles.keep('letter', '函.doc', new Blob(['x']))
  openApp(`${READER}?path=letter&fileName=函.doc`)
  await screen.findByText('其他应用打开')

  const saved: string[] = []
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click')
  // The click is noted instead of carried out; `download` holds the name under which the file
  // would be saved.
  click.mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(this.download)
  })
  // Some phones share pictures, but no such file, and computers only send what they share.
  const share = vi.fn(() => Promise.reject(new DOMException('no such kind', 'NotAllowedError')))
  vi.stubGlobal('navigator', { ...navigator, canShare: () => true, share })
  // On a phone sharing is tried, fails, and the file is saved instead. A computer saves at once,
  // so `share` still counts one call after the second round.
  for (const isPhone of [true, false]) {
    vi.stubGlobal('matchMedia', () => ({ matches: isPhone }))
    await fireEvent.click(screen.getByText('其他应用打开'))
    // `splice(0)` empties the list, so the second round cannot pass with what the first one saved.
    await waitFor(() => expect(saved.splice(0)).toEqual(['函.doc']))
    expect(share).toHaveBeenCalledTimes(1)
  }
  click.mockRestore()
  // `wv` in the user agent marks a web view inside another Android app. There the user is told to
  // open the page in a browser.
  vi.stubGlobal('navigator', { ...navigator, userAgent: 'Android 12; wv)' })
  await fireEvent.click(screen.getByText('其他应用打开'))
  await screen.findByText(/请在手机浏览器中打开/)
  vi.unstubAllGlobals()

  openApp(`${READER}?path=gone&fileName=函.doc`)
  await screen.findByText('文件已不在手机上，请返回后重新打开')
})

// One address would run as a script, the other is a path of the app itself: both have to end at
// the message.
test.each(['javascript:alert(1)', '/pages/home'])('no web page for %s', async (url) => {
  openApp(`/pages/common/webviewWrapper/index?url=${url}`)
  await screen.findByText('这个地址打不开')
})

// The end of a host name tells whose site it is, while its owner can put anything in front. So the
// long name loses `denglu.gov.cn` and keeps `anquan-renzheng.example`. What comes from the app's
// own origin is called 外部内容, outside content, and not by the app's host.
test.each([
  ['https://news.example/1', 'news.example'],
  ['https://denglu.gov.cn.anquan-renzheng.example/1', '….anquan-renzheng.example'],
  [`${location.origin}/file/1`, '外部内容'],
])('%s stands below the name of whose site it is', async (url, title) => {
  openApp(`/pages/common/webviewWrapper/index?url=${url}`)
  await screen.findByRole('heading', { name: title })
})

// With `allow-same-origin` a frame keeps the origin of its address. For another site that is its
// own storage and cookies; for a file on the app's origin it would be those of the app, so the
// word has to be missing there.
test.each([
  ['https://news.example/1', true],
  [`${location.origin}/file`, false],
])('the frame of %s is itself: %s', async (url, isItself) => {
  openApp(`/pages/common/webviewWrapper/index?url=${url}`)
  // While there is no frame, `!` does not help and the access throws, which is what makes
  // `waitFor` try again.
  const frame = await waitFor(() => document.querySelector('iframe')!.getAttribute('sandbox'))
  expect(frame!.includes('allow-same-origin')).toBe(isItself)
})

// Without a source the frame has no `allow` attribute at all, which reads as null. `as const`
// keeps `article` a literal type instead of any string.
test.each([
  [undefined, null],
  ['article', 'fullscreen'],
] as const)('a page behind a link of %s may take the whole screen: %s', async (source, allowed) => {
  openApp('/pages/home/index2')
  openLink('https://films.example/1', source)
  expect(await waitFor(() => document.querySelector('iframe')!.getAttribute('allow'))).toBe(allowed)
})

test('a film that a locked iPhone has lost is read again from the phone, and one that it cannot play is handed on', async () => {
  await localFiles.keep('film', '现场.mp4', new Blob(['x'], { type: 'video/mp4' }))
  openApp(`${READER}?path=film&fileName=现场.mp4`)
  const film = await waitFor(() => {
    const found = document.querySelector('video')
    // Until the address is set this throws, and `waitFor` looks again.
    expect(found?.src).toBeTruthy()
    return found!
  })
  const before = film.src
  // A player reports a lost file and a kind that it cannot play by the same event. Here the bytes
  // cannot be read, so the film is taken from the phone again and gets a new address.
  const reading = loseFile()
  await fireEvent.error(film)
  await waitFor(() => expect(film.src).not.toBe(before))
  reading.mockRestore()
  // Now the bytes can be read, so the same event means that the film cannot be played.
  await fireEvent.error(film)
  await screen.findByText('其他应用打开')
})

test('the photo of a letter can be enlarged where another app shows the page and enlarges nothing', async () => {
  await localFiles.keep('photo', '来函.png', new Blob(['x'], { type: 'image/png' }))
  openApp(`${READER}?path=photo&fileName=来函.png`)
  const photo = await screen.findByAltText('来函.png')
  // The test says itself what lies under the finger, as no real layout is needed for it.
  document.elementFromPoint = () => photo
  // Two clicks in quick succession count as a double tap, which scales the element around the
  // photo.
  await fireEvent.click(photo)
  await fireEvent.click(photo)
  await waitFor(() => expect(photo.parentElement!.style.transform).toBe('scale(2.2)'))
})

test('a document that a locked iPhone has lost is handed on all the same', async () => {
  await localFiles.keep('letter', '函.doc', new Blob(['x']))
  openApp(`${READER}?path=letter&fileName=函.doc`)
  const share = vi.fn((_: { files: File[] }) => Promise.resolve())
  vi.stubGlobal('navigator', { ...navigator, canShare: () => true, share })
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const handOn = async () => {
    await fireEvent.click(await screen.findByText('其他应用打开'))
    await waitFor(() => expect(share).toHaveBeenCalled())
    // `pop` takes the call out of the record, so the next round waits for its own sharing and not
    // for this one.
    return share.mock.calls.pop()![0].files[0]
  }
  const before = await handOn()
  const reading = loseFile()
  // `toBe` compares identity: another `File` object shows that the document was read from the
  // phone again.
  expect(await handOn()).not.toBe(before)
  reading.mockRestore()
  vi.unstubAllGlobals()
})

test('a document whose copy the phone has lost is fetched anew', async () => {
  openApp('/pages/my/changePassword')
  const minutes = { id: 'document-minutes', name: '会议纪要.txt' }
  await openAttachment(minutes)
  await screen.findByText(/各乡镇综治中心/)
  goBack()
  const asked = vi.spyOn(globalThis, 'fetch')
  // The copy is still listed under its id, but its bytes fail, so exactly one request has to
  // follow.
  const reading = loseFile()
  await openAttachment(minutes)
  expect(asked).toHaveBeenCalledOnce()
  reading.mockRestore()
})

test('a spreadsheet shows its cells, merged ones as one', async () => {
  openApp('/pages/my/changePassword')
  await openAttachment({ id: 'document-duties', name: '责任表.xlsx' })
  const title = await screen.findByRole('cell', { name: '松岭县汛期巡查责任表' })
  expect(title).toHaveProperty('colSpan', 5)
  // The cells that the title covers must not be drawn as empty ones beside it.
  expect(title.parentElement!.children).toHaveLength(1)
  await screen.findByRole('cell', { name: '李志远' })
})

test('a spreadsheet leaves out filtered rows, and ends with its last text', async () => {
  const { utils, write } = await import('@e965/xlsx')
  // The range claims all 1048576 rows that a sheet can have, while the last text stands in the
  // third.
  const sheet = { ...utils.aoa_to_sheet([['姓名'], ['岩温'], ['李志远'], ['']]), '!ref': 'A1:A1048576' }
  Object.assign(sheet, { '!rows': [{}, { hidden: true }] })
  const bytes = write({ SheetNames: ['名单'], Sheets: { 名单: sheet } }, { type: 'array' }) as ArrayBuffer
  await localFiles.keep('list', '名单.xlsx', new Blob([bytes]))
  openApp(`${READER}?path=list&fileName=名单.xlsx`)
  await screen.findByRole('cell', { name: '李志远' })
  // Of four rows the second is hidden and the last is empty, which leaves 姓名 and 李志远.
  expect(screen.getAllByRole('row')).toHaveLength(2)
  // Loading has to end although the claimed range goes on far beyond the last text.
  await waitFor(() => expect(screen.queryByText('加载中...')).toBeNull())
})

// The ways in which a file can leave a value out: no element, a closed one with or without a
// space, and an empty pair.
test.each(['', '<v/>', '<v />', '<v></v>'])(
  'a sum that its file leaves to the desktop reads so: %s',
  async (none) => {
    const { utils, write } = await import('@e965/xlsx')
    const sheet = utils.aoa_to_sheet([['修路', 300000], ['照明', 500000], ['合计']])
    Object.assign(sheet, { B3: { t: 'n', f: 'SUM(B1:B2)' }, '!ref': 'A1:B3' })
    const bytes = write({ SheetNames: ['经费'], Sheets: { 经费: sheet } }, { type: 'array' }) as ArrayBuffer
    const parts = await JSZip.loadAsync(bytes)
    const path = 'xl/worksheets/sheet1.xml'
    const cells = await parts.file(path)!.async('string')
    // Whatever the library wrote between the formula and the end of the cell gives way to the form
    // under test.
    parts.file(path, cells.replace(/<\/f>.*?<\/c>/, `</f>${none}</c>`))
    const file = new Blob([await parts.generateAsync({ type: 'arraybuffer' })])
    await localFiles.keep('budget', '经费.xlsx', file)
    openApp(`${READER}?path=budget&fileName=经费.xlsx`)
    await screen.findByRole('cell', { name: '=SUM(B1:B2)' })
  },
)

test.each(['xlsx', 'biff8'] as const)('a spreadsheet (%s) reads as on a desktop here', async (bookType) => {
  const { utils, write } = await import('@e965/xlsx')
  const rows = [
    ['帮扶台账', '', ''],
    ['身份证号', '姓名', '走访日期'],
    ['530902198001011234', '岩温', 46154],
    ['530902198001019012', '玉香', 46156],
    ['530902198001015678', '岩罕', 46157],
  ]
  const sheet = utils.aoa_to_sheet(rows)
  // A number is all that stands for these formats in a file.
  Object.assign(sheet.C3!, { z: 'short' })
  // `short` and `long` are no real formats: the table given to `write` below maps them to 14 and
  // 31, so only these numbers reach the file and the reader has to know their meaning.
  Object.assign(sheet.C4!, { z: 'long' })
  // `[$-F800]` asks for the long date of the desktop's own country, so the English pattern behind
  // it does not count: 46157 reads 2026年5月15日.
  Object.assign(sheet.C5!, { z: '[$-F800]dddd\\,\\ mmmm\\ dd\\,\\ yyyy' })
  sheet['!cols'] = [{ hidden: true }]
  sheet['!merges'] = [utils.decode_range('A1:C1')]
  const Workbook = { Sheets: [{ Hidden: 0 as const }, { Hidden: 1 as const }] }
  const book = { SheetNames: ['在册', '底表'], Sheets: { 在册: sheet, 底表: sheet }, Workbook }
  const bytes = write({ ...book, SSF: { 14: 'short', 31: 'long' } } as typeof book, {
    type: 'array',
    bookType,
  }) as ArrayBuffer
  // Both kinds are kept as `.xls`, so the first bytes have to tell them apart, not the name.
  await localFiles.keep('ledger', '台账.xls', new Blob([bytes]))
  openApp(`${READER}?path=ledger&fileName=台账.xls`)

  // The title covers A to C. A is hidden, which leaves a span of two, yet the text that stands in
  // A1 has to be shown.
  expect(await screen.findByRole('cell', { name: '帮扶台账' })).toHaveProperty('colSpan', 2)
  const shown = screen.getAllByRole('row').map(({ textContent }) => textContent)
  expect(shown).toEqual([
    '帮扶台账',
    '姓名走访日期',
    '岩温2026/5/12',
    '玉香2026年5月14日',
    '岩罕2026年5月15日',
  ])
  expect(screen.queryByText('底表')).toBeNull()
})

test('a web table that calls itself a spreadsheet is read to its end, also in the characters of older systems', async () => {
  // Numbers start at 0, so the last of the 1001 rows reads 第1000户.
  const rows = Array.from({ length: 1001 }, (_, number) => `<tr><td>第${number}户</td></tr>`)
  await localFiles.keep('export', '台账.xls', new Blob([`<html><table>${rows.join('')}</table></html>`]))
  // An iPhone that is locked meanwhile takes the file from the page.
  const reading = vi.spyOn(File.prototype, 'arrayBuffer').mockImplementationOnce(function (this: File) {
    // The first reading still succeeds, through the method of `Blob`, which this spy does not
    // cover. From then on `arrayBuffer` fails on each `File`, so the later rows have to come
    // without it.
    reading.mockRejectedValue(new DOMException('', 'NotFoundError'))
    return Blob.prototype.arrayBuffer.call(this)
  })
  openApp(`${READER}?path=export&fileName=台账.xls`)
  await screen.findByText('第1000户')
  reading.mockRestore()
  goBack()

  // 通知书 in GBK.
  const name = new Uint8Array([0xcd, 0xa8, 0xd6, 0xaa, 0xca, 0xe9])
  // A blob writes strings as UTF-8 and takes bytes as they are. Together they are no valid UTF-8,
  // so `decode` falls back to the Chinese encoding.
  await localFiles.keep(
    'older',
    '台账.xls',
    new Blob(['<html><table><tr><td>', name, '</td></tr></table></html>']),
  )
  openPage(READER, { path: 'older', fileName: '台账.xls' })
  await screen.findByRole('cell', { name: '通知书' })
})

test('a ticked box of a form is told from an empty one, however it was written', () => {
  const text = document.createElement('p')
  // The font decides what a letter means: R and £ are boxes in Wingdings 2, while the R between
  // the spans has no such font and stays a letter. In Wingdings the signs stand in the private
  // range.
  text.innerHTML = `<span style="font-family: 'Wingdings 2', 仿宋">R是£否</span>R<span style="font-family: Wingdings">\uf0fe\uf0a8</span>`
  showSigns(text)
  expect(text.textContent).toBe('☑是☐否R☑☐')
})

test('a Word file shows its text, and a broken one is handed on', async () => {
  openApp('/pages/my/changePassword')
  await openAttachment({ id: 'document-plan', name: '方案.docx' })
  // Its own tree keeps its styles from the rest of the app.
  await waitFor(() => {
    // Queries on the document do not reach into a shadow tree, so each `div` is asked for its own;
    // those without one add nothing.
    const trees = [...document.querySelectorAll('div')].flatMap(({ shadowRoot }) => shadowRoot ?? [])
    expect(trees[0]?.textContent).toContain('汛期巡查工作方案')
  })
  goBack()
  // The name promises a Word file but the content is plain text, so it cannot be unpacked.
  await openAttachment({ id: 'document-minutes', name: '其实是文本.docx' })
  await screen.findByText('其他应用打开')
})
