/*
 * Mounts the map with a label full of markup and waits until its callout shows that label letter
 * for letter.
 */
import { render } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import MapView from './MapView.vue'

test('the words over a place are no markup', async () => {
  const label = '<img src="x" alt="照片">李家村'
  const { container } = render(MapView, { props: { coordinate: { lat: 24.1, lng: 100.1 }, label } })
  await vi.waitFor(() => expect(container.querySelector('.map-callout')?.textContent).toBe(label))
})
