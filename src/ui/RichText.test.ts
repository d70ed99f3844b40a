/*
 * Renders an article with two frames and checks that the film becomes a link while no frame is
 * left.
 */
import { render, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import RichText from './RichText.vue'

test.each([
  ['http://film/1', 'http://film/1'],
  // Editors leave out what the page itself begins with.
  ['//film/1', 'http://film/1'],
])('the film at %s stands in its article as a link, and nothing else of its kind does', async (src, href) => {
  const html = `<p>普法短片</p><iframe src="${src}"></iframe><iframe src="javascript:alert(1)"></iframe>`
  const { container } = render(RichText, { props: { html } })
  // This query fails on more than one match, so it also proves that the second frame left no link.
  expect((await screen.findByText<HTMLAnchorElement>('点击观看视频')).href).toBe(href)
  expect(container.querySelector('iframe')).toBeNull()
})
