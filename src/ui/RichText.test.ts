import { render, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import RichText from './RichText.vue'

test('a film from another site stands in its article as a link, and nothing else of its kind does', async () => {
  const html = `<p>普法短片</p><iframe src="http://film/1"></iframe><iframe src="javascript:alert(1)"></iframe>`
  const { container } = render(RichText, { props: { html } })
  expect((await screen.findByText<HTMLAnchorElement>('点击观看视频')).href).toBe('http://film/1')
  expect(container.querySelector('iframe')).toBeNull()
})
