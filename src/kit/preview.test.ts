/*
 * Opens the picture viewer on a page of the app and reads the document to see which pictures it
 * shows and how back presses treat it. The pages are set up and started in the first test alone,
 * so the others can't run without it.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openPage, pressBack, startPages, topPage, usePageTable, type PagePath } from './pages'
import { previewPictures, previewRemote } from './preview'

// Node reads no styles.
vi.mock('vant/es/image-preview/style', () => ({}))

test('a picture that was tapped twice closes with one back press, and the next one leaves the page', async () => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  openPage('/album' as PagePath)
  // The element bears the id of the top page, so it can be made only once that page is open.
  document.body.innerHTML = `<div id="popups-${topPage()!.id}"></div>`
  await previewPictures(['a.jpg'])
  await previewPictures(['a.jpg'])
  const viewer = () => document.querySelector<HTMLElement>('.van-image-preview')!
  await vi.waitFor(() => expect(viewer().style.display).toBe(''))
  pressBack()
  await nextTick()
  expect(topPage()!.path).toBe('/album')
  pressBack()
  expect(topPage()!.path).toBe('/home')
})

test('the neighbours of a picture that is still with a server wait until it is there', async () => {
  openPage('/album' as PagePath)
  document.body.innerHTML = `<div id="popups-${topPage()!.id}"></div>`
  const asked: { src?: string; onload?: () => void }[] = []
  // Keeps each image that is asked for, so the test decides when one has loaded.
  vi.stubGlobal('Image', function (this: object) {
    asked.push(this)
  })
  await previewRemote(['a.jpg', 'b.jpg', 'c.jpg', 'd.jpg'], 3)
  const shown = () =>
    [...document.querySelectorAll('.van-image-preview img')].map((image) => image.getAttribute('src'))
  await vi.waitFor(() => expect(shown()).toEqual(['d.jpg']))
  // The row goes round: a.jpg follows d.jpg and appears with c.jpg, while b.jpg is no neighbour
  // and stays out.
  asked[0]!.onload!()
  await vi.waitFor(() => expect(shown()).toEqual(['a.jpg', 'c.jpg', 'd.jpg']))
})

test('of the hundreds of pictures in a chat those around the tapped one can be turned to', async () => {
  openPage('/album' as PagePath)
  document.body.innerHTML = `<div id="popups-${topPage()!.id}"></div>`
  const all = Array.from({ length: 1000 }, (_, place) => `${place}.jpg`)
  await previewRemote(all, 500)
  const place = () => document.querySelector('.van-image-preview__index')!.textContent
  // Picture 500 has a hundred others on either side, which makes it number 101 of 201.
  await vi.waitFor(() => expect(place()).toBe('101 / 201'))
})
