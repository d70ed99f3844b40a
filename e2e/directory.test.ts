/*
 * Checks the pickers for people and organisations, and the viewer for a document's attachments.
 * The picker tests follow a selection through searching, scrolling and going back. The Word tests
 * build the body of a document from small XML helpers, hand it to openWord, which serves it in
 * place of the real download, and then compare what the page shows with what the XML says.
 */
import JSZip from 'jszip'
import { expect, test } from 'vitest'
import { docx } from '@sandbox/files/officeFiles'
import { takePhone } from './phone'

const PICKERS = '/grassrootsGovernance/components'

test('a user walks to a police station, ticks two people and is back where he started', async () => {
  const phone = await takePhone('/pages/home/toDoReminder')
  await phone.getByRole('tab', { name: '任务发布' }).tap()
  await phone.getByRole('button', { name: /交办对象/ }).tap()
  await phone.getByText('成员单位').tap()
  await phone.getByText('云溪乡派出所').tap()
  const people = phone.getByRole('checkbox')
  await people.first().tap()
  await people.last().tap()
  expect(await phone.getByRole('list', { name: '已选' }).getByRole('button').count()).toBe(2)
  const name = phone.getByPlaceholder('请输入姓名进行查询')
  await name.fill('没有此人')
  await name.press('Enter')
  await phone.getByText('没有找到“没有此人”').waitFor()
  // The search found nobody, yet both ticks must still be listed: the selection may not depend on
  // which people are shown at the moment.
  expect(await phone.getByRole('list', { name: '已选' }).getByRole('button').count()).toBe(2)
  await phone.getByRole('button', { name: '确定' }).tap()
  await phone.getByPlaceholder('请填写交办事项').waitFor()
  expect(await phone.getByRole('button', { name: /^移除/ }).count()).toBe(2)
})

test('organisations grow while they are scrolled, and the region popup closes before the page', async () => {
  const phone = await takePhone(`${PICKERS}/selectOrg`)
  const units = phone.getByRole('checkbox')
  await units.nth(9).scrollIntoViewIfNeeded()
  // Index 25 is the 26th box, and the locator waits until that many exist. Stopping at the 10th
  // first scrolls the list in steps, as a user would.
  await units.nth(25).scrollIntoViewIfNeeded()
  await units.nth(25).tap()
  // The bar at the foot stays in sight.
  const confirm = await phone.getByRole('button', { name: '确定' }).boundingBox()
  expect(confirm!.y + confirm!.height).toBeLessThanOrEqual(844)

  await phone.getByRole('button', { name: '云溪乡', exact: true }).tap()
  await phone.getByRole('treeitem').first().waitFor()
  // The first step back may only close the popup. The tick on the 26th unit, read afterwards,
  // shows that the page below kept its state.
  await phone.goBack()
  await phone.getByRole('treeitem').first().waitFor({ state: 'hidden' })
  expect(await units.nth(25).getAttribute('aria-checked')).toBe('true')
})

test.each(['关于做好汛期群众安全工作的通知.pdf', '汛期巡查工作方案.docx'])(
  '%s is open where its reader was when the phone closed the app',
  async (name) => {
    const phone = await takePhone('/office/documentFlow/receive/receiveSign?recordId=doc-record-387')
    await phone.getByRole('button', { name }).tap()
    // All of it would fit on a high screen.
    await phone.setViewportSize({ width: 390, height: 200 })
    const area = phone.locator('.zoom-area')
    const place = () => area.evaluate(({ scrollTop }) => Math.round(scrollTop))
    // A browser cuts scrollTo down to the height there is, so while the document is still growing
    // the result may be less than 90. Each poll therefore scrolls again before it reads.
    await expect.poll(() => area.evaluate((area) => area.scrollTo(0, 90)).then(place)).toBe(90)
    // Browsers tell of it with their next frame.
    await phone.evaluate(() => new Promise(requestAnimationFrame))
    // The own property hides the browser's getter, so handlers of the event see a hidden page.
    // This must come before the reload, which discards the override together with the old
    // document.
    await phone.evaluate(() => {
      Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    })
    await phone.reload()
    await expect.poll(place).toBe(90)
  },
)

const text = (words: string, look = '') => `<w:r><w:rPr>${look}</w:rPr><w:t>${words}</w:t></w:r>`
const line = (content: string) => `<w:p>${content}</w:p>`

/** Opens an official document's Word file, which says that. */
async function openWord(body: string) {
  // A complete package comes from docx, and only its main part is replaced. The body passed in may
  // use the prefixes w and m, which are declared on the root here.
  const file = await JSZip.loadAsync(docx('', [], []))
  const schemas = 'http://schemas.openxmlformats.org'
  file.file(
    'word/document.xml',
    `<w:document xmlns:w="${schemas}/wordprocessingml/2006/main" xmlns:m="${schemas}/markup-compatibility/2006"><w:body>${body}<w:sectPr/></w:body></w:document>`,
  )
  const sent = await file.generateAsync({ type: 'nodebuffer' })
  const phone = await takePhone('/office/documentFlow/send/index')
  // The route has to stand before the taps below, or the viewer could fetch the real file first.
  await phone.route(/\/download\/document-plan/, (route) => route.fulfill({ body: sent }))
  await phone.getByRole('article').first().tap()
  await phone.getByText('汛期巡查工作方案.docx').tap()
  return phone
}

test('whoever signs a document off has read all that its Word files say', async () => {
  const cell = (content: string) => `<w:tc>${content}</w:tc>`
  const control = (content: string) => `<w:sdt><w:sdtPr/><w:sdtContent>${content}</w:sdtContent></w:sdt>`
  const box = (words: string) =>
    `<w:txbxContent>${line(text(words, '<w:color w:val="FFFFFF"/>'))}</w:txbxContent>`
  // Word stores a drawing twice, once for new readers and once as a fallback, and only one may be
  // shown. The four calls below put eight copies of words into the XML; 接报 and 上报 must each come
  // out once, since 核实 is deleted and the first 上报 is where the text was moved from.
  const chart = (words: string) =>
    `<w:r><m:AlternateContent><m:Choice Requires="w"><w:drawing>${box(words)}</w:drawing></m:Choice><m:Fallback><w:pict>${box(words)}</w:pict></m:Fallback></m:AlternateContent></w:r>`
  const body = [
    line(`${text('拨付')}<w:fldSimple w:instr="MERGEFIELD">${text('八十万元')}</w:fldSimple>`),
    line(`<w:moveFrom>${text('当日到账')}</w:moveFrom><w:moveTo>${text('次日到账')}</w:moveTo>`),
    `<w:customXml>${line(text('不再审计'))}</w:customXml>`,
    line(`<w:r><w:ruby><w:rt>${text('dān')}</w:rt><w:rubyBase>${text('儋州')}</w:rubyBase></w:ruby></w:r>`),
    `<w:tbl><w:tr>${cell(control(line(text('经办人'))))}${control(cell(line(text('岩温'))))}</w:tr></w:tbl>`,
    line(
      `${text('流程如下')}${chart('接报')}<w:del>${chart('核实')}</w:del><w:moveFrom>${chart('上报')}</w:moveFrom>${chart('上报')}`,
    ),
    line(text('以上请批示')),
  ]
  const phone = await openWord(body.join(''))
  const end = phone.getByText('以上请批示')
  await end.waitFor()
  // Text that isn't displayed is left out of innerText. Splitting at white space ignores the
  // layout but not the order, and 拨付八十万元 stays one word only if the field follows its text without
  // a break.
  const words = await end.evaluate((element) => (element.closest('section') as HTMLElement).innerText)
  expect(words.split(/\s+/)).toEqual(
    '拨付八十万元 次日到账 不再审计 儋州 经办人 岩温 流程如下 接报 上报 以上请批示'.split(' '),
  )
  const colourOf = (words: string) =>
    phone.getByText(words, { exact: true }).evaluate((element) => getComputedStyle(element).color)
  // The box asks for white but has no dark ground, so its words must take the colour of ordinary
  // text to be readable.
  expect(await colourOf('接报')).toBe(await colourOf('以上请批示'))
})

test('white words in a box stay white on the dark ground of their cell', async () => {
  const cell = (fill: string, words: string) =>
    `<w:tc><w:tcPr><w:shd w:fill="${fill}"/></w:tcPr>${line(text(words, '<w:color w:val="FFFFFF"/>'))}</w:tc>`
  // Both cells ask for white words. Only the first has a fill of its own, 1F4E79; with auto, white
  // would vanish on a light page.
  const table = `<w:tbl><w:tr>${cell('1F4E79', '值班表')}${cell('auto', '岩温')}</w:tr></w:tbl>`
  const phone = await openWord(line(`<w:r><w:pict><w:txbxContent>${table}</w:txbxContent></w:pict></w:r>`))
  const colourOf = (words: string) =>
    phone.getByText(words).evaluate((element) => getComputedStyle(element).color)
  expect(await colourOf('值班表')).toBe('rgb(255, 255, 255)')
  expect(await colourOf('岩温')).not.toBe('rgb(255, 255, 255)')
})

test('a Word file that holds another document is read elsewhere, not in part', async () => {
  const phone = await openWord(line(text('拨付如下')) + '<w:altChunk/>')
  // Waiting for the offer comes first because count reads at once: on a page still loading it
  // would be 0 whatever the viewer did later.
  await phone.getByText('其他应用打开').waitFor()
  expect(await phone.getByText('拨付如下').count()).toBe(0)
})
