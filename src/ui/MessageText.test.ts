/*
 * Mounts a text of 12000 characters and opens it portion by portion until the container holds
 * exactly that text.
 */
import { fireEvent, render, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { MessageText } from './MessageText'

test('of a text as long as a book some is drawn at a time, and all can be read', async () => {
  const text = '好 '.repeat(6000)
  const { container } = render(MessageText, { props: { text } })
  expect(container.textContent!.length).toBeLessThan(6000)
  // Portions of 5000 reach 10000 here and pass 12000 with the next click, which also removes the
  // button's own words.
  await fireEvent.click(screen.getByText('展开更多'))
  await fireEvent.click(screen.getByText('展开更多'))
  expect(container.textContent).toBe(text)
})
