import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openPage, pressBack, startPages, topPage, usePageTable, type PagePath } from './pages'
import { previewPictures } from './preview'

// Node reads no styles.
vi.mock('vant/es/image-preview/style', () => ({}))

test('a picture that was tapped twice closes with one back press, and the next one leaves the page', async () => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  openPage('/album' as PagePath)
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
